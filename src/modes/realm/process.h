// Leads one run through the scene "秘境": into a room, a relic after a won battle, the choice of a way, and on, until the
// last chest or the defeat. It holds the relics, and gives them and the rooms what they share.
//
//   MiJinGameProcess::data() = run;
//   Loading::LoadScene("秘境");
#pragma once

#include <functional>
#include <memory>

#include "core/simple_state.h"
#include "engine/base/random.h"
#include "modes/realm/run_data.h"
#include "world/units/bodies.h"

class CircleMaskController;
class MiJinEffect;
class MiJinMap;
class MiJinRoom;
enum class 遗物品阶 : int;

ENUM(MijinProcessState, Ready, EnterRoom, BattleEndAward, SelectWay, GoNextWay, Victory, Defeat)

// The scheduler's group of all steps that giving up cancels.
inline constexpr const char* mijinTeam = "mijinTeam";
void LaterInRun(Owner owner, float seconds, std::function<void()> step);

class MiJinGameProcess : public Component {
  CLASS(MiJinGameProcess, Component)
  SINGLETON(MiJinGameProcess)
 public:
  using Record = std::shared_ptr<CharacterData>;
  using Names = std::vector<std::string>;

  static std::shared_ptr<MiJinProcessData>& data();  // of the latest run; without one the scene stays empty

  Ref<MiJinMap> map;
  Ref<CircleMaskController> maskController;
  int testSeed = 1000;

  Ref<MiJinRoom> currentRoom;  // stays after it was left, until the next one is entered
  float useTime = 0;
  Bodies playerBodies;                    // kept by the map; the dying are still among them
  CharacterRecords playerCharacterDatas;  // copies, which outlive their units
  SimpleState<MijinProcessState> state;
  std::vector<Ref<MiJinEffect>> miJinEffects;
  std::array<Names, 4> pjCache;  // the relics that are left, by grade
  Event<void(MiJinRoom*)> OnEnterRoom, OnLeaveRoom;

  int currentRoomIndex() const { return data()->currentRoom; }
  int EndRoomIndex() const { return static_cast<int>(data()->rooms.size()) - 1; }
  选择房间位置 select() const { return data()->select; }
  ::秘境难度 秘境难度() const { return data()->秘境难度; }
  bool 是否为大秘境() const { return data()->是否为大秘境; }
  bool Is(MijinProcessState wanted) const { return state.CurrentState() == wanted; }
  bool IsInBattle() const;     // from the walk-in on
  bool IsStartBattle() const;  // once all enemies are there
  bool IsBossBattleRoom() const;
  static bool IsBattleRoom(const MiJinRoom* room);
  std::string 剩余层数提示() const;

  void ReStart();
  void Save() {}                       // a run cannot be taken up again
  void OnMouseUp(Vec3 mousePosition);  // while a way is to be chosen

  // For rooms and relics
  Body* CreateBody(const Record& record, bool isEnemy);
  Body* CreateOtherPlayerBody(const Record& characterData);
  void AllBodyShowHealthUI();
  void ShowHud(Body* boss = nullptr);
  void 获得的奖励(const ItemList& items);

  // Relics
  Names 战斗选择奖励(const MiJinRoom& room) const;
  bool TryGetRandomEffect(遗物品阶 pj, const Names& 不会出现的效果, std::string& effect) const;
  void OnAddEffect(const std::string& effectName);
  void OnRemoveEffect(const std::string& effectName);
  void OnAddPlayerBodyCallAllEffectOn(Body* body);

  void onWake() override;
  void onStart() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  using State = MijinProcessState;

  void AddStates();
  void InitGame();
  const RoomLayer& Layer() const { return data()->rooms.at(static_cast<size_t>(currentRoomIndex())); }
  int RoomSeed();
  bool IsOver() const { return Is(State::Victory) || Is(State::Defeat); }

  void EnterRoom();
  void UpdateRoom();
  void LeaveRoom();
  void BattleEndAward();
  void OfferRelics();
  void TakeRelic(const std::string& name);
  void EnterSelectWay();
  void UpdateSelectWay();
  void LeaveSelectWay();
  void GoNextWay();
  void GiveUp();
  void Victory();
  void Defeat();
  void Settle();

  Random random{0};   // for the seeds of the rooms
  std::string hint_;  // 剩余层数提示, for which the HUD asks in each frame
};
