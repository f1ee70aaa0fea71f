// What disciples and the master say on the sect's map: on their way, at work, at the gate, and when they are tapped.
// RoleBubbleMgr chooses who says what; DialogWordCanvas is the bubble over one head. The lines are in RoleBubbleConfig.
//
//   RoleBubbleMgr::singleton()->OnRoleClick(body->OnlyID());
#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/collections/b_dictionary.h"
#include "core/game.h"
#include "engine/assets/asset.h"
#include "ui/disciples/dialog_word_canvas.h"

class Body;
class Worker;
class WorkerAI;
class WorkingSpace;
struct RoleBubbleConfig;

class RoleBubblesingletoSO : public Asset {
  CLASS(RoleBubblesingletoSO, Asset)
 public:
  int 自动对话触发最大时间 = 0, 自动对话触发最小时间 = 0;  // seconds between two lines
  std::vector<std::string> 宗主自动说, 宗主点击说;
};

class RoleBubbleMgr : public Component {
  CLASS(RoleBubbleMgr, Component)
  SINGLETON(RoleBubbleMgr)
 public:
  enum class 气泡触发类型 {
    刚进宗门 = 10001,
    离开宗门 = 10002,
    时间全天 = 10101,
    时间段 = 10102,
    进行修炼时 = 10201,
    去伙房路上 = 10301,
    伙房吃饭 = 10302,
    工作完成 = 10401,
    闲逛 = 10501,
    发现妖兽 = 10601,
    发现头目 = 10701,
    消灭妖兽 = 10801,
    前往工作中 = 10901,
    低心情安排工作 = 10902,
    宗主自动说 = 11001,
    宗主点击说 = 11002,
  };
  using Lines = std::vector<const RoleBubbleConfig*>;

  const RoleBubblesingletoSO* _roleBubblesingletoSo = nullptr;

  // A tap opens a bubble for 5 s, and the view follows its speaker until dragged or called away, as by the next tap.
  void OnRoleClick(int64_t onlyId);
  bool isColse() const { return isColse_; }
  Ref<Body> OnSelectBody() const { return onSelectBody; }
  void StopTapTimer() { nowTimer.stop(); }
  void EndTap();

  // One line.
  void RoleSpeak(Body* body, 气泡触发类型 type);
  void Speak(Body* body, std::string_view content, bool isOnlySpeak);
  DialogWordCanvas* InstanceCanvas(Body* body);
  bool WordsBehind(const Rect& widget) const;              // of an overlay, which would hide them
  bool SpokenOver(const DialogWordCanvas& speaker) const;  // of bubbles that overlap, only one is to be read

  // A line now and then, for as long as a worker holds a slot.
  void StartSpeak(WorkingSpace* space, Worker* worker);
  void StopSpeak(WorkingSpace* space, Worker* worker);
  void StopSpeak(int64_t onlyId);
  Lines Switch触发气泡触发类型(WorkingSpace* space);
  void AddEnterAndExitWork();  // of the workers whom it does not hear yet
  void OnRoleClear(int64_t id);

  void onStart() override { Init(); }
  void onFrame() override;

 private:
  void Init();
  void RoleSatrtSpeak();
  Routine 等待角色加载完毕();
  Routine 等待弟子上山(Ref<Body> body);
  Routine WaitMoveEnd();
  Routine AutoSpeak(Ref<Body> body, Lines lines);
  Routine MonsterAutoSpeak();
  Routine AutoClose();

  void OnEnterWork(WorkingSpace* space, Worker* worker);
  void OnExitWork(WorkingSpace* space, Worker* worker);
  bool StillOnHisWay(int64_t onlyId, const WorkerAI* workerAI);
  void Silence(const Body& body);
  void LetGo();
  void GreetAsDisciple(Body& body);
  void KeepMasterNamed();
  float SpeakPause() const;
  Lines PreferUnsaid(const Lines& all) const;

  const DialogWordCanvas* dialogCanvasPrefab = nullptr;
  std::map<int64_t, Ref<DialogWordCanvas>> ID_CanvasDic;
  std::vector<Ref<WorkerAI>> OnListenList;
  std::map<int64_t, RoutineHandle> talks_;
  int64_t lastTalkFrame_ = -1;
  BDictionary<int64_t, Ref<WorkerAI>> OnWorkStateChangeActionDic;  // on their way; they change the subject on arrival

  bool isColse_ = true;
  Ref<Body> onSelectBody;
  Ref<DialogWordCanvas> tapped_;
  RoutineHandle nowTimer;

  Ref<DialogWordCanvas> monsterCanvas;
  RoutineHandle monsterTalk_;
};
