// A grown sect whose five disciples are the campaign's team, and the ways through maps, plots and fights.
#pragma once

#include "devtools/testing/played_sect.h"
#include "engine/text/text.h"
#include "engine/world/scenes.h"
#include "modes/campaign/world_fight_map.h"
#include "modes/campaign/world_fight_map_manager.h"
#include "modes/campaign/world_system.h"
#include "story/dialog/dialog_canvas.h"
#include "ui/battle/result_canvases.h"
#include "ui/hud/open_anim_canvas.h"
#include "world/map/camera_manager.h"

inline WorldFightMapManager& Fight() { return *WorldFightMapManager::singleton(); }

struct Journey : PlayedSect {
  std::string heard;  // all lines of all plots

  explicit Journey(int disciples = 5) : PlayedSect({.disciples = disciples, .traits = false}) { Enlist(team()); }

  static Team& team() { return Campaign().esData.teamData.GetCurrentTeam(); }

  // All levels up to this one are won, and their story tasks paid.
  static void Clear(LevelPlace last, int stars = 3, 难度 difficulty = 难度::普通) {
    for (const WorldLevelConfig& row : WorldSystem::WorldLevelConfigs) {
      if (LevelPlace{row.worldId, row.level} > last) continue;
      Campaign().esData.UpdateStar(difficulty, row.worldId, row.level, stars);
      Campaign().esData.UpdateWorldTaskIsReceive(difficulty, row.worldId, row.level, true);
    }
    Campaign().esData.UpdateNowLevel(difficulty, last.worldId, last.level);
  }

  void Arrive(std::string_view scene) {
    EXPECT_TRUE(until([&] { return Scenes::active() == "Loading"; })) << "on the way to " << scene;
    EXPECT_TRUE(until([&] { return Scenes::active() == scene; })) << scene;
    run(1.2);
  }
  void OpenMap(int world) {
    Campaign().GoToMap(world);
    Arrive(format("World_S{0}", world));
  }
  void StartFight(LevelPlace place) {
    Campaign().SetWorldLevelConfig(*Campaign().GetWorldLevelConfig(place.worldId, place.level));
    Campaign().NowWorldId = place.worldId;
    Scenes::load(format("World_Fight_S{0}", place.worldId));
    run(0.1);
  }

  // A thing of the map, by its name.
  void Touch(std::string_view name) {
    const Vec3 place = at(name).position() + Vec3{0, 0.4f};
    CameraManager::singleton()->cameraFollowPoint->setPosition(place);
    run(0.1);
    tap(Camera::main()->worldToScreen(place));
    run(0.6);
  }

  // Frames until the condition holds, tapping through whatever is said meanwhile.
  bool Play(const std::function<bool()>& done, double seconds = 120, double step = 1.0 / 30) {
    for (; seconds > 0 && !done(); seconds -= step) {
      frame(step);
      if (const auto card = OpenAnimCanvas::singleton(); card && card->isOpen && card->canNext()) card->OnClick();
      if (!DialogCanvas::IsSpeaking()) continue;
      heard += DialogCanvas::singleton()->characterName->text;
      tap("DialogCanvas/root/对话/框");
    }
    return done();
  }
  bool Wins() { return Ends() && IsOpen<SkillTrainingVictoryCanvas>(); }
  bool Ends(double seconds = 120) {
    return Play([] { return IsOpen<SkillTrainingVictoryCanvas>() || IsOpen<SkillTrainingDefeatCanvas>(); }, seconds);
  }

  // So many disciples fall and are gone, then all enemies.
  bool WinLosing(size_t disciples) {
    Play([] { return !Fight().isDialog; });
    for (size_t i = 0; i < disciples; ++i) Slay(Fight().map->playerBody.at(i));
    Play([=] { return disciples == 0 || !Fight().map->playerBody[disciples - 1]; });
    SlayAll(Fight().map->enemyBody);
    return Wins();
  }
};
