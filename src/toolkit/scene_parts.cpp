/*
 * Two components that act on waking: one has Scenes keep its object, the other loads a text and
 * leaves fileContent untouched when reading fails.
 */
#include "toolkit/scene_parts.h"

#include "engine/assets/resources.h"
#include "engine/world/scenes.h"

REFLECT(DoNotDestroyGameobject) {}
REFLECT(DotxLoad) { AUTHORED(fileName); }

void DoNotDestroyGameobject::onWake() { Scenes::keep(object()); }

void DotxLoad::onWake() {
  const std::string path = "texts/" + fileName + ".dotx";
  auto text = Resources::readFile(path);
  if (!text) return logError("文件不存在: {0}", path);
  fileContent = std::move(*text);
  logDebug("读取成功: {0}", path);
}
