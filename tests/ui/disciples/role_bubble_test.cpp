/*
 * Plays a small sect and checks what its people say in speech bubbles: how long words stay, where
 * they are drawn, when they fade and which event brings which line. Words reach a body literally
 * through Speak, by trigger through RoleSpeak, through a tap on him, or unasked as the game runs.
 * The tests read them back from the canvas below the body and look them up in the config table to
 * learn their trigger. Since the game advances while a test waits, each wait counts towards the
 * timing of the next check.
 */
#include "buildings/abandoned_building.h"
#include "buildings/halls/front_door.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/character_data.h"
#include "engine/camera/camera.h"
#include "engine/text/text.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/rect.h"
#include "notices/pass_tasks.h"
#include "sect/kingdom_manager.h"
#include "ui/disciples/role_bubble_mgr.h"
#include "world/map/camera_manager.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

class Bubbles : public testing::Test {
 protected:
  Bubbles() { game_.run(2); }

  // An empty result means silence: either the body has no canvas yet or its bubble is switched
  // off, whatever text may be left in it.
  static std::string Said(const Body* body) {
    const auto canvas = body->getBelow<DialogWordCanvas>();
    return canvas && canvas->dialogBubble->activeInTree() ? canvas->content->text : "";
  }
  // Matches by exact text, so words given through Speak that are not in the table yield null, and
  // of two rows with the same text the first is taken.
  static const RoleBubbleConfig* Row(const Body* body) {
    for (const RoleBubbleConfig& row : DataManager::RoleBubbleConfigData)
      if (row.Content == Said(body)) return &row;
    return nullptr;
  }
  // Lets the game run until such a line shows, or for the whole span if none does. An expected
  // false therefore costs all of that time.
  bool Says(const Body* body, int trigger, double within) {
    return game_.until([&] { return Row(body) && Row(body)->Trigger == trigger; }, within);
  }

  // Must stay the first member: the three below are initialised from the running game, and members
  // are built in the order they are declared.
  GrownSect game_{{.disciples = 2, .traits = false, .halls = false}};
  RoleBubbleMgr& bubbles_ = *RoleBubbleMgr::singleton();
  Body *first_ = game_.Disciple(0), *second_ = game_.Disciple(1);
};

TEST_F(Bubbles, ALineStaysAsLongAsItTakesToRead) {
  bubbles_.Speak(first_, "一二三四五六", true);
  bubbles_.Speak(second_, "一二三四五六七八九十一二三四五六七八九十一二三四五六七八九十", true);
  // Six characters still stand at 1.9 seconds and are gone by 4.9, while thirty outlast 4.9 and
  // are gone by 5.4.
  game_.run(1.9);
  EXPECT_NE(Said(first_), "");
  game_.run(3);
  EXPECT_EQ(Said(first_), "");
  EXPECT_NE(Said(second_), "");
  game_.run(0.5);
  EXPECT_EQ(Said(second_), "");
}

TEST_F(Bubbles, WordsStayBetweenTheHudsButtonsAndTheirTailOverTheSpeaker) {
  bubbles_.Speak(first_, "一二三四五六七八九十一二三四五六七八九十", true);
  game_.run(0.4);
  const auto canvas = first_->getBelow<DialogWordCanvas>();
  const Rect& words = *canvas->dialogBubble->rect();
  // The outer speakers stand 72 inside the limits of 143 and 937, too near for a long line to be
  // centred over them. The words have to shift inwards while the tail keeps to the speaker.
  for (const float x : {215.0f, 540.0f, 865.0f}) {
    first_->object().setPosition(Camera::main()->screenToWorld({x, 900, 0}));
    game_.frame();
    EXPECT_GE(words.toScreen(words.area().min).x, 143);
    EXPECT_LE(words.toScreen(words.area().max).x, 937);
    EXPECT_NEAR(canvas->tail->rect()->toScreen({}).x, x, 8);
  }
}

TEST_F(Bubbles, NobodySaysWhatAnotherIsSaying) {
  for (int i = 0; i < 60; ++i) {
    for (Body* body : {first_, second_}) bubbles_.RoleSpeak(body, RoleBubbleMgr::气泡触发类型::工作完成);
    // Two silent bodies would fail here as well, since both would give an empty string.
    ASSERT_NE(Said(first_), Said(second_));
  }
}

// Whoever joined first is tapped long before the library stands. 金蝉子 is bald, and a child's mother lives in the sect.
TEST_F(Bubbles, NobodySpeaksOfWhatMayBeMissing) {
  auto missing = PrefabManager::canBuildBuildingNames();
  missing.insert(missing.end(), {"头发", "我娘"});
  for (const RoleBubbleConfig& row : DataManager::RoleBubbleConfigData) {
    // 10001 is the line of an arrival and 10501 the answer to a tap, as the tests below show.
    // Lines of other triggers may name such things.
    if (row.Trigger != 10001 && row.Trigger != 10501) continue;
    for (const std::string& what : missing) EXPECT_EQ(row.Content.find(what), std::string::npos) << row.Content;
  }
}

TEST_F(Bubbles, WordsThatTheHudWouldCoverFade) {
  const std::pair<Vec2, float> places[] = {{{20, 900}, 0}, {{540, 900}, 1}, {{540, 1500}, 0}};
  for (const auto& [place, ink] : places) {
    bubbles_.Speak(first_, "一二三四五六", true);
    // The place is set anew before each frame so that neither a walking body nor a moving camera
    // changes it, and thirty frames let the fade reach exactly 0 or 1.
    for (int frame = 0; frame < 30; ++frame) {
      first_->object().setPosition(Camera::main()->screenToWorld(place));
      game_.frame();
    }
    EXPECT_EQ(first_->getBelow<DialogWordCanvas>()->ink->alpha, ink) << place.x << " " << place.y;
  }
}

TEST_F(Bubbles, OfTwoOnOneSpotOnlyOneIsSeen) {
  for (Body* body : {first_, second_}) bubbles_.Speak(body, "一二三四五六", true);
  for (int frame = 0; frame < 40; ++frame) {
    for (Body* body : {first_, second_}) body->object().setPosition(Camera::main()->screenToWorld({540, 900, 0}));
    game_.frame();
  }
  // Which of the two wins is left open: 1 and 0 pass either way round, while two visible bubbles
  // would give 2 and two hidden ones 0.
  EXPECT_EQ(first_->getBelow<DialogWordCanvas>()->ink->alpha + second_->getBelow<DialogWordCanvas>()->ink->alpha, 1);
}

TEST_F(Bubbles, ATypedNameIsNoMarkup) {
  Body* master = KingdomManager::singleton()->kingdomBody;
  first_->characterData()->BodyName = master->characterData()->BodyName = "<b>云";
  bubbles_.OnRoleClick(first_->OnlyID());
  EXPECT_EQ(first_->getBelow<DialogWordCanvas>()->RoleNameText->text, escapeText("<b>云"));
  // The first answer has to close before another body can be tapped.
  game_.run(6);
  bubbles_.OnRoleClick(master->OnlyID());
  EXPECT_EQ(master->getBelow<DialogWordCanvas>()->monsterNameText->text, escapeText("<b>云"));
}

TEST_F(Bubbles, OneTapAtATime) {
  int counted = 0;
  PassTasks::mOnTask.add(first_, [&](TXZTaskType type, auto, int) { counted += type == TXZTaskType::与弟子互动; });
  game_.WorkerOf(0)->ExitWork();
  game_.WorkerOf(0)->workerAI->relax = true;
  first_->object().setPosition(CameraManager::singleton()->cameraFollowPoint->position());
  game_.run(0.1);
  game_.tap(game_.place(first_->object()) + Vec2{0, 40});
  EXPECT_TRUE(Says(first_, 10501, 0.6));
  // While the first answer is up, a tap on someone else brings no words and is not counted as a
  // task either.
  bubbles_.OnRoleClick(second_->OnlyID());
  EXPECT_EQ(Said(second_), "");
  EXPECT_EQ(counted, 1);
  game_.run(5.1);
  EXPECT_TRUE(bubbles_.isColse());

  bubbles_.OnRoleClick(second_->OnlyID());
  game_.run(1);
  bubbles_.RoleSpeak(second_, RoleBubbleMgr::气泡触发类型::工作完成);
  EXPECT_TRUE(second_->getBelow<DialogWordCanvas>()->RoleNameText->object().activeInTree()) << "his work ends";
  game_.tap(Vec2{540, 500});
  EXPECT_TRUE(bubbles_.isColse()) << "a tap beside it";
}

TEST_F(Bubbles, TapsWorkAgainWhenTheSpeakerIsGone) {
  bubbles_.OnRoleClick(first_->OnlyID());
  bubbles_.StopTapTimer();  // as his window does
  Player::singleton()->RemoveBody(first_->characterData());
  game_.frame();
  // The canvas of the first tap went away with its speaker while its timer was stopped, so nothing
  // closed it. One error may be logged for that, but the next real tap must be answered.
  game_.expectError("出错了!nowDialogWordCanvas组件没有");
  bubbles_.OnRoleClick(-5);
  bubbles_.OnRoleClick(second_->OnlyID());
  EXPECT_NE(Said(second_), "");
}

TEST_F(Bubbles, TheLatestRecruitTalksAtWorkAndIsHeardOnce) {
  for (int i : {0, 1}) game_.WorkerOf(i)->workerAI->relax = true;
  auto* site = game_.Build("清除小石头")->get<AbandonedBuilding>().get();
  site->BeginRepair();
  Body* newcomer = game_.Recruit();
  const Ref<Worker> worker = newcomer->get<Worker>();
  // Counted before the listeners are added a second time; one more would make the end of a single
  // job be heard twice.
  const size_t listeners = worker->workerAI->uOnExitWork.size();
  bubbles_.AddEnterAndExitWork();
  EXPECT_EQ(worker->workerAI->uOnExitWork.size(), listeners);

  ASSERT_TRUE(site->Assign(0, *worker));
  ASSERT_TRUE(game_.until([&] { return worker->WorkState() == WorkState::working; }, 30));
  worker->workerAI->relax = true;  // so that the stones last
  newcomer->characterData()->Mood = 60;
  ASSERT_TRUE(Says(newcomer, 10902, 62));
  // The row has to suit a mood of 60: a first value of 60 passes, 59 does not.
  EXPECT_GE(Row(newcomer)->Values[0], 60);
  worker->ExitWork();
  EXPECT_TRUE(Says(newcomer, 10401, 0.1));
}

TEST_F(Bubbles, ATapHoldsTheTalkAtWorkUntilItCloses) {
  auto* site = game_.Build("清除小石头")->get<AbandonedBuilding>().get();
  site->BeginRepair();
  ASSERT_TRUE(site->Assign(0, *game_.WorkerOf(0)));
  ASSERT_TRUE(game_.until([&] { return game_.WorkerOf(0)->WorkState() == WorkState::working; }, 30));
  game_.WorkerOf(0)->workerAI->relax = true;
  first_->characterData()->Mood = 60;
  game_.run(1.1);

  bubbles_.OnRoleClick(first_->OnlyID());
  bubbles_.StopTapTimer();
  // 62 seconds is also the wait within which a line at work must come once the canvas is closed,
  // so silence for that long shows that the tap holds it back.
  EXPECT_FALSE(Says(first_, 10902, 62));
  first_->getBelow<DialogWordCanvas>()->Close();
  EXPECT_TRUE(Says(first_, 10902, 62));
}

TEST_F(Bubbles, HungerAndArrivalAreSpokenOf) {
  second_->characterData()->Mood = 5;
  EXPECT_TRUE(game_.until([&] { return Said(second_) == "没有伙房, 要饿瘪啦!"; }, 40));
  FrontDoor::singleton()->当弟子上山(first_);
  // The failed wait uses up 4.9 seconds and the next adds 0.3, so the greeting has to come between
  // 4.9 and 5.2 seconds after the arrival.
  EXPECT_FALSE(Says(first_, 10001, 4.9));
  EXPECT_TRUE(Says(first_, 10001, 0.3));
}

TEST_F(Bubbles, TheMasterTalksByHimselfAndAnswers) {
  const Body* master = KingdomManager::singleton()->kingdomBody;
  const RoleBubblesingletoSO& lines = *bubbles_._roleBubblesingletoSo;
  ASSERT_TRUE(game_.until([&] { return !Said(master).empty(); }, 61));
  // The master's lines come from lists of their own and not from the config table, so Says is no
  // help here.
  EXPECT_TRUE(std::ranges::count(lines.宗主自动说, Said(master)));
  game_.run(3);
  bubbles_.OnRoleClick(master->OnlyID());
  game_.run(4);
  EXPECT_TRUE(std::ranges::count(lines.宗主点击说, Said(master)));
  // 5.2 seconds after the tap his words are gone but his name still shows.
  game_.run(1.2);
  EXPECT_EQ(Said(master), "");
  EXPECT_TRUE(master->getBelow<DialogWordCanvas>()->monsterNameText->object().activeInTree());
}

}  // namespace
