/*
 * Takes the typed name, asks for confirmation, stores it, closes and then tells whoever opened the
 * window.
 */
#include "ui/sect/zong_men_ming_zi_canvas.h"

#include "engine/text/text_block.h"
#include "engine/ui/input_field.h"
#include "sect/kingdom_manager.h"
#include "ui/kit/asking.h"

REFLECT(ZongMenMingZiCanvas) {
  AUTHORED(zongmenName);
  METHODS(OnClick);
}

void ZongMenMingZiCanvas::Show(std::string_view kingdomName, Callback<void()> named) {
  zongmenName->set(kingdomName);
  callback = std::move(named);
}

void ZongMenMingZiCanvas::OnClick() {
  // A blank entry falls back to the stored name, so the question never shows only spaces typed by
  // the player.
  if (trim(zongmenName->value()).empty()) zongmenName->set(KingdomMangerData().kingdomName);
  const std::string& name = zongmenName->value();
  Confirm("宗门起名", format("是否要将宗门命名为<color=#8F6500>[{0}]</color>吗?", escapeText(name)),
          {this, [this, name] { Name(name); }});
}

void ZongMenMingZiCanvas::Name(const std::string& name) {
  KingdomManager& sect = *KingdomManager::singleton();
  if (std::exchange(sect.kingdomMgrData.kingdomName, name) != name) sect.Save();
  Close();
  // Emptied before the call, so one Show answers once at most.
  std::exchange(callback, {})();
}
