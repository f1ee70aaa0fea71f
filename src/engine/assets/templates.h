// Builds object trees from their files, for the engine's own use.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace pugi {
class xml_node;
}

namespace engine {

class Object;

// The dormant tree of an <object> element. `made` learns of the top object before references are resolved, so that
// templates may refer to each other.
Object* buildTemplate(const pugi::xml_node& element, std::string_view file, const std::function<void(Object*)>& made);
// All trees of a scene file; they may refer to each other by "ROOT/child".
std::vector<Object*> buildScene(const pugi::xml_node& file, std::string_view name);

// A class or method that a file names and the program lacks is an error, except in a tool built without the game.
void unknownClass(std::string_view file, const pugi::xml_node& element);
void passOverUnknownClasses();

// "UI/MailCanvas.xml:12", for messages.
std::string placeInFile(std::string_view file, const pugi::xml_node& element);

}  // namespace engine
