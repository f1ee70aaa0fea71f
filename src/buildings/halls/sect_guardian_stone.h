// The guardian stone, whose level is that of the sect. Each level brings prosperity, buildings and land.
#pragma once

#include "buildings/halls/one_of_a_kind.h"
#include "buildings/has_level_building.h"
#include "core/time/countdown.h"
#include "sect/sect_guardian_so.h"

class SectGuardianStone : public OneOfAKind<SectGuardianStone, HasLevelBuilding<SectLevel>> {
  CLASS(SectGuardianStone, LevelledBuilding)
 public:
  const SectGuardianSingletonSO* singletonSO = nullptr;
  std::vector<Ref<Particles>> risingLights;  // played when it reaches a level

  // When all that the level brings has been given. The levels of the features: KingdomManager::...解锁等级.
  static inline Event<void(int level)> mOnSectLevel;

  const std::vector<SectLevel>& LevelConfig() const override { return singletonSO->levelConfig; }
  bool IsReadyToRise() const override;  // the missions of its level are done
  bool EnterInteraction() override { return OpenWindow(); }
  void ShowForm(Object& look, int level) const override;
  void BuildComplete(int level) override;
  void KingdomManagerLoadEndCall() { CheckCanLevelUp(); }
  void onFrame() override;

 protected:
  void FirstFrame() override;

 private:
  Countdown checkLevelUp{1};  // missions end without telling the stone
};
