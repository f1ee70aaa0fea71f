// The pigeon loft: after each interval a visitor waits to be recruited. Higher levels bring them sooner, and better ones.
#pragma once

#include <array>

#include "buildings/halls/one_of_a_kind.h"
#include "buildings/simple_buildings.h"
#include "core/developer.h"
#include "core/time/countdown.h"

class Body;
class CharacterData;
enum class 角色品质 : int;

// A new loft has its first visitor already.
class GeLongEsData : public BuildingESSaveComponent {
  CLASS(GeLongEsData, BuildingESSaveComponent)
 public:
  float timeRight = 86400;  // seconds since the last recruitment
  float needTime = 86400;
  int quality = 3;  // the visitor's 角色品质 + 1; below 1: not drawn yet
};

class GeLong : public OneOfAKind<GeLong, DefaultFunctinalBuilding> {
  CLASS(GeLong, DefaultFunctinalBuilding)
 public:
  // By level.
  static constexpr std::array<float, 5> 等级对应的拜访时间{86400, 64800, 50400, 28800, 14400};
  static const std::array<std::vector<float>, 5> 弟子拜访品质概率表;

  Picture* 任务完成气泡icon = nullptr;
  float taskBubbleHeight = 0;
  GeLongEsData* esData = &unloaded_;

  bool isComplete() const { return esData->timeRight >= esData->needTime; }
  // Recruits the visitor. He has no unit while the sect is full.
  std::pair<std::shared_ptr<CharacterData>, Body*> DrawHuman();
  std::shared_ptr<CharacterData> DrawBody();
  static std::shared_ptr<CharacterData> RandomCharacter(角色品质 quality);
  void TestTimeJump(float seconds);  // does nothing for players

  bool IsReadyToRise() const override;
  bool EnterInteraction() override { return OpenWindow(); }
  std::string GetUpgradeData() const override { return toText(esData->quality); }
  void LoadUpgradeData(const std::string& levelUpData) override;
  void onFrame() override;

 protected:
  bool Load(BuildingESSaveComponent& record) override;
  std::shared_ptr<BuildingESSaveComponent> FirstCreate() override { return std::make_shared<GeLongEsData>(); }
  bool ApplyOfflineEarnings(double offlineSeconds) override;

 private:
  void Pass(double seconds);
  void DrawQuality();
  void ShowBubble();

  GeLongEsData unloaded_;
  Countdown interval{1};
  double timeCarry_ = 0;  // what of a frame is too small for a float that counts hours
};
