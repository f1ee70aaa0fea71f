// What tests of every folder ask of the running game, or do to it behind the player's back.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/base/date.h"
#include "engine/testing/driver.h"

class Body;
class CharacterData;
class Factory;
struct SkillData;
struct Team;

// Tables and templates as they stand once the game has started, for a Driver without a scene.
void LoadContent();
struct GameWithContent : Driver {
  GameWithContent() { LoadContent(); }
};

void SetClock(Date local);  // the game's own, as the server's answer would

int Held(std::string_view item);
void Give(std::string_view item, int count);
void Hold(std::string_view item, int count);  // exactly so many from now on

std::shared_ptr<SkillData> Book(std::string_view skill, int level = 1);
void Queue(Factory& factory, int jobs = 1);  // of its first recipe, unpaid

std::vector<std::shared_ptr<CharacterData>> Roster();
void Enlist(Team& team, size_t most = SIZE_MAX);  // the first of the roster, as many as have room

// One who is down or gone already is left alone.
void Slay(Ref<Body> body);                  // one deadly blow
void SlayAll(std::vector<Ref<Body>> side);  // also those who cheat death

bool Says(std::string_view words);  // some text that shows is exactly this

// With LOOK set to a folder in the environment, Snapshot leaves a picture of the screen there.
bool Looking();
void Snapshot(Driver& game, std::string_view name);
