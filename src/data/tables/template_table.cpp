/*
 * Gathers components of one class from a folder, by position and by name.
 */
#include "data/tables/template_table.h"

#include "engine/assets/resources.h"

void TemplateTableBase::Load(std::string_view folder, const char* className) {
  const Class* type = Class::find(className);
  if (!type) return;
  for (Object* object : Resources::loadTemplates(folder)) {
    for (Component* component : object->components()) {
      if (!component->classInfo().is(*type)) continue;
      // A repeated name keeps its first position; the later template is reached only by position.
      index_.try_emplace(object->name, all_.size());
      all_.push_back(component);
      break;
    }
  }
}
