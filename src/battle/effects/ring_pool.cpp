/*
 * Sorts the templates of a library into a list indexed by enumeration value. If the library is
 * missing, each place stays empty; if two templates share a name, the later one wins.
 */
#include "battle/effects/ring_pool.h"

#include "data/tables/prefab_manager.h"
#include "engine/assets/resources.h"

std::vector<Ref<Object>> LoadTemplateLibrary(std::string_view path, const Enumeration& names) {
  std::vector<Ref<Object>> prefabs(names.values().size());
  const PrefabLib* library = Resources::load<PrefabLib>(path);
  if (!library) {
    logError("{0} 不存在", path);
    return prefabs;
  }
  for (const auto& [prefab, name] : library->prefabs) {
    const auto value = names.find(name);
    if (!value) continue;
    Ref<Object>& entry = prefabs.at(static_cast<size_t>(*value));
    if (entry) logError("{0} 里有两个 {1}", path, name);
    entry = prefab;
  }
  return prefabs;
}
