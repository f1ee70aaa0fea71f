/*
 * Turns the beast's death into a comeback: it revives, rises a rank, grows to match, refills its
 * health and flashes. The colours follow from its total level, so the rise changes them without
 * further work.
 */
#include "battle/fight/year_beast.h"

#include "battle/character.h"
#include "battle/effects/msg_float.h"
#include "battle/fight/fighters.h"
#include "data/tables/prefab_manager.h"

REFLECT(年兽Body) { AUTHORED(colors); }

Color 年兽Body::ColorOf(int ranksAhead) const {
  if (colors.empty()) return {};
  // The colours repeat: with three of them and a total level of 7, the bar shows colour 1 and the
  // next rank colour 2.
  return colors[static_cast<size_t>(characterData()->stage.AllLevel() + ranksAhead) % colors.size()];
}

void 年兽Body::onStart() {
  Animal::onStart();
  playDeathAnimWhenDeath = false;
  OnDeathAnimPlayComponent.add(this, [this] {
    ComeBack();
    return false;
  });
}

bool 年兽Body::RiseInRank() {
  Stage& stage = characterData()->stage;
  if (!stage.CurrentStageIsMaxLevel())
    stage.AddLevel(1);
  else if (stage.stageNum != 境界::大罗金仙)
    stage.AddStageNum(false);
  else
    return false;
  MsgFloatCanvas::singleton()->AddTextMsgString(character().get(), stage.StageStr() + stage.LevelStr(),
                                                headPosition() + Vec3(0, 1), currentHealthColor(), 2, 2,
                                                MsgAnimType::UpFloat);
  return true;
}

void 年兽Body::ComeBack() {
  Revive(false);
  // The rise comes first, so the flash has the new rank's colour; at the top rank it takes the
  // element's.
  const Color flash = RiseInRank() ? currentHealthColor() : PrefabManager::spriteDict().GetColor(characterData()->灵根);
  Fighters::Grow(*characterData());
  // After Grow, so that health is filled to the new rank's maximum.
  character()->MaxHealth(true);
  Fighters::Flare(*this, flash, 0.3f, false);
}
