// A grown sect whose disciples are a team of 结丹期, and the ways into and through the secret realm.
#pragma once

#include "battle/battle.h"
#include "battle/fight/battle_ai.h"
#include "devtools/testing/played_sect.h"
#include "disciples/character_data.h"
#include "engine/draw/sprite.h"
#include "engine/world/scenes.h"
#include "modes/realm/process.h"
#include "modes/realm/realm_map.h"
#include "modes/realm/relics/relic.h"
#include "modes/realm/windows/end_canvases.h"
#include "modes/realm/windows/relic_canvases.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/award_items_canvas.h"

// Enter loads the scene for a run; after that AwaitTruce stills the fight for a measured test, or
// PlayOut plays the run to its end. The static accessors look up the running process at each call,
// so a reference kept from before an Enter belongs to the earlier run.
struct RealmRun : PlayedSect {
  using State = MijinProcessState;
  static constexpr double coarse = 1.0 / 20;

  Team team;

  explicit RealmRun(SectPlan plan = {.disciples = 3, .traits = false}) : PlayedSect(plan) {
    Enlist(team);
    Promote(境界::结丹期, 3);
  }
  void Promote(境界 stage, int level) {
    for (const auto& member : team.Members()) {
      member->stage.stageNum = stage, member->stage.level = level;
      member->stage.Calculation();
    }
  }

  static MiJinGameProcess& Process() { return *MiJinGameProcess::singleton(); }
  static MiJinProcessData& Data() { return *MiJinGameProcess::data(); }
  static Body& Ally(size_t index = 0) { return *Process().playerBodies.at(index); }
  static Body& Enemy(size_t index = 0) { return *Process().map->enemyBody.at(index); }
  static void Slay(Body& body) { Realm::Execute(body, nullptr); }
  // The list is taken by value, since a death may take a body out of the very list that the caller
  // passed.
  static void SlayAll(Bodies side) {
    for (const Ref<Body>& body : side) Slay(*body);
  }

  // The plan is copied and its team replaced by this one, so one plan can serve several runs. The
  // data is in place before the scene that plays it loads, and two frames let the scene start.
  void Enter(const MiJinProcessData& run) {
    MiJinGameProcess::data() = std::make_shared<MiJinProcessData>(run);
    Data().team = team;
    CanvasManager::singleton()->ClearAllUI();
    Scenes::load("秘境");
    frame(), frame();
  }
  // One room on each layer.
  void Enter(const std::vector<MiJinRoomType>& rooms, 秘境难度 difficulty = 秘境难度::结丹期) {
    MiJinProcessData run(1, difficulty, 0, false, 0);
    for (MiJinRoomType type : rooms) run.rooms.push_back({{type}});
    Enter(run);
  }

  // Tests before each frame and once more at the end, so a condition that acts, like play in
  // PlayOut, is run again right after it has answered true. Only the frames stepped here count
  // against the limit: 20 seconds are about 400 steps, whatever time the condition itself spends.
  bool Soon(const std::function<bool()>& condition, double seconds = 20) {
    for (; seconds > 0 && !condition(); seconds -= coarse) frame(coarse);
    return condition();
  }
  bool Reach(State state) {
    return Soon([=] { return Process().Is(state); });
  }
  template <class Window>
  static bool Shows() {
    return IsOpen<Window>() && Window::singleton()->object().active();
  }
  template <class Window>
  bool Opens() {
    return Soon(Shows<Window>);
  }
  // All count as fighting, and nobody strikes.
  void AwaitTruce() {
    ASSERT_TRUE(Soon([] { return Process().IsStartBattle(); }));
    for (const Bodies* side : {&Process().map->playerBody, &Process().map->enemyBody})
      for (const Ref<Body>& body : *side) {
        // The AI stays off for good, whereas battle is off just for the pause below. Bodies that
        // join later keep their AI.
        body->get<BattleAI>()->setEnabled(false);
        body->OnMoveUp(true);
        body->battle()->SetActive(false);
      }
    run(1.5, coarse);  // what was in the air lands on nobody
    for (const Bodies* side : {&Process().map->playerBody, &Process().map->enemyBody})
      for (const Ref<Body>& body : *side) body->battle()->SetActive(true);
  }
  void TapWay(size_t way) { tap(place(Process().map->路线图标.at(way)->object())); }
  void TakeCard(int card) {
    tap(format("MiJinEffectChooseCanvas/root/框/卡/{0}/点", card));
    tap("确定");
  }
  void GiveUp() {
    tap("TeamBattleCanvas/root/暂停");
    run(0.4);
    Look("pause");
    tap("认输");
  }
  // Real fights, any way and the middle card. He gives up when the enemies lose no ground for a minute, as against a boss
  // and a healer who cannot beat each other. False when the run is stuck.
  bool PlayOut() {
    constexpr float patience = 60, untouched = std::numeric_limits<float>::max();
    float weakest = untouched;
    double headway = 0;
    const auto isHopeless = [&] {
      float left = 0;
      for (const Ref<Body>& enemy : Process().map->enemyBody) left += enemy ? enemy->CurrentHealth() : 0;
      const bool fights = Process().IsStartBattle();
      // Only a new low counts as headway; healing back and forth does not. With 500 health left at
      // second 10 and never less by second 71, the run is given up. Outside a fight both marks are
      // reset, so stairs and windows use up no patience.
      if (!fights || left < weakest) weakest = fights ? left : untouched, headway = Time::game();
      return Time::game() - headway > patience;
    };
    const auto play = [&] {
      if (isHopeless()) {
        GiveUp();
      } else if (Shows<MiJinEffectChooseCanvas>()) {
        TakeCard(1), run(0.3, coarse);
      } else if (Shows<AwardItemsCanvas>()) {
        run(2, coarse), tap(Vec2{540, 200});
      } else if (Process().Is(State::SelectWay)) {
        const auto& ways = Data().rooms[static_cast<size_t>(Process().currentRoomIndex())].types;
        run(1, coarse);  // until the view shows all ways
        TapWay(static_cast<size_t>(randomInt(0, static_cast<int>(ways.size()))));
      }
      return Shows<MiJinVictoryCanvas>() || Shows<MiJinDefeatCanvas>();
    };
    return Soon(play, 200.0 * Data().roomLayer);
  }
};
