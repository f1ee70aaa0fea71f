// What happens on one layer of a run. A room is cloned from the template of its kind, given a seed, entered, asked in each
// frame how it stands, and left.
#pragma once

#include "modes/realm/run_data.h"

class Body;
class MiJinGameProcess;

ENUM(房间结束标识, 进行中, 胜利, 失败)

class MiJinRoom : public Component {
  CLASS(MiJinRoom, Component)
 public:
  MiJinRoomType type{};
  bool 是否为大秘境 = false;

  bool IsBattleRoom() const { return type != MiJinRoomType::休息点 && type != MiJinRoomType::奖励房; }

  virtual void Init(Random& random, 秘境难度 difficulty, bool 是否为大秘境, MiJinRoomType type);
  virtual void EnterRoom(MiJinGameProcess& process) = 0;  // as the team begins to walk in
  virtual void LeaveRoom() {}
  virtual 房间结束标识 CheckLeave() const = 0;

 protected:
  秘境难度 difficulty_{};
};

// ---- battles ------------------------------------------------------------------------------------------------------

class BattleMijinRoom : public MiJinRoom {
  CLASS(BattleMijinRoom, MiJinRoom)
 public:
  CharacterRecords enemies;
  std::vector<Ref<Body>> enemyBodies;
  bool enter = false;        // from the last enemy's coming until the room is left
  bool startBattle = false;  // from then on for good

  void EnterRoom(MiJinGameProcess& process) override;
  void LeaveRoom() override;  // the fallen come back
  房间结束标识 CheckLeave() const override;
  virtual void BodyOnSpawn(Body& body) = 0;

 protected:
  struct Factors {
    float health, power;  // power: attack and spirit
  };
  static void Strengthen(Body& enemy, std::string_view name, Factors factors);
  bool IsEasiest() const { return difficulty_ == 秘境难度::结丹期; }
  void DrawBoss(Random& random, int level, std::string_view except);
  void PresentBoss(Body& boss, Factors factors);

  Ref<MiJinGameProcess> process;

 private:
  void BeginFight();
  void Spawn(size_t index);
  void BringBack(const std::shared_ptr<CharacterData>& record);
};

class DefaultBattleMijinRoom : public BattleMijinRoom {
  CLASS(DefaultBattleMijinRoom, BattleMijinRoom)
 public:
  // The quality of the enemies' books. The second only says from where on they have all three.
  static constexpr ByDifficulty<int> qualityDict_主动{0, 0, 1, 2, 2, 3, 4, 4}, qualityDict_被动{0, 0, 0, 1, 2, 3, 3, 4};

  bool 是否是精英房间 = false;  // its enemies have any level of their realm

  void Init(Random& random, 秘境难度 difficulty, bool 是否为大秘境, MiJinRoomType type) override;
  void EnterRoom(MiJinGameProcess& process) override;
  void BodyOnSpawn(Body& body) override;

 private:
  std::shared_ptr<CharacterData> DrawRival(Random& random) const;
};

class JingYinBattleMijinRoom : public DefaultBattleMijinRoom {
  CLASS(JingYinBattleMijinRoom, DefaultBattleMijinRoom)
 public:
  void BodyOnSpawn(Body& body) override;
};

class BossBattleMijinRoom : public BattleMijinRoom {
  CLASS(BossBattleMijinRoom, BattleMijinRoom)
 public:
  void Init(Random& random, 秘境难度 difficulty, bool 是否为大秘境, MiJinRoomType type) override;
  void BodyOnSpawn(Body& body) override { PresentBoss(body, IsEasiest() ? Factors{2, 1} : Factors{3, 1.5f}); }
};

class LastBossBattleMijinRoom : public BattleMijinRoom {
  CLASS(LastBossBattleMijinRoom, BattleMijinRoom)
 public:
  void Init(Random& random, 秘境难度 difficulty, bool 是否为大秘境, MiJinRoomType type) override;
  void BodyOnSpawn(Body& body) override { PresentBoss(body, IsEasiest() ? Factors{3, 1.3f} : Factors{6, 1.8f}); }
};

// ---- the quiet ones -----------------------------------------------------------------------------------------------

class RestMijinRoom : public MiJinRoom {
  CLASS(RestMijinRoom, MiJinRoom)
 public:
  void EnterRoom(MiJinGameProcess& process) override;
  房间结束标识 CheckLeave() const override { return end ? 房间结束标识::胜利 : 房间结束标识::进行中; }

 private:
  bool end = false;
};

class AwardMijinRoom : public MiJinRoom {
  CLASS(AwardMijinRoom, MiJinRoom)
 public:
  Ref<Sprite> 宝箱关, 宝箱开;
  ItemList award;  // granted when the chest opens

  void EnterRoom(MiJinGameProcess& process) override;
  房间结束标识 CheckLeave() const override { return end ? 房间结束标识::胜利 : 房间结束标识::进行中; }

 private:
  ItemList 计算奖励() const;
  void OpenChest();
  void SetOpened(bool opened);

  Ref<MiJinGameProcess> _process;
  bool end = false;
};
