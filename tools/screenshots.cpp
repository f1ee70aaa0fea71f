// The six pictures of docs/pictures, taken of the running game. tools/screenshots.sh makes them small.
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "buildings/build_manager.h"
#include "buildings/building.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/draw/batch.h"
#include "engine/draw/picture.h"
#include "engine/draw/target.h"
#include "engine/world/scenes.h"
#include "modes/campaign/world_system.h"
#include "modes/training/training_map_manager.h"
#include "openings.h"
#include "story/dialog/dialog_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/main_canvas.h"
#include "ui/hud/open_anim_canvas.h"
#include "world/map/camera_manager.h"
#include "world/player.h"

namespace {

constexpr const char* usage = R"(screenshots FOLDER [--places | --windows]
  The six pictures of the README, with --places also the world maps from foot to summit; or every window. Each is listed
  with the screens that it fills and the textures in use.
)";
constexpr IntVec2 phone{1080, 2340};
constexpr double step = 1.0 / 30;

// Writes the frame as it stands, then collects the screen once more into a batch of its own, only
// to tell how many screens it fills.
void Shoot(Driver& game, const std::string& file) {
  if (!game.picture(file)) throw std::runtime_error("cannot write " + file);
  Batch batch;
  batch.begin({phone.x, phone.y});
  Screen::collect(batch);
  batch.finish();
  std::fprintf(stderr, "%s: %.1f screens, %zu MB\n", file.c_str(), batch.screensFilled(),
               PictureStore::bytes() / 1'000'000);
}

void Title(const std::string& folder) {
  Driver game({.scene = "Start", .screen = phone});
  // The game runs on before each tap, so that the button which the last tap leads to is there.
  const auto press = [&](std::string_view button) { game.run(1, step), game.tap(button); };
  press("同意"), press("同意"), press("勾选同意，即可上山"), press("登录");
  game.run(6, step);
  Shoot(game, folder + "/title.png");
}

SectPlan Plan() {
  return {.level = 5,
          .disciples = 12,
          .items = {{"灵石", 86'400}, {"补天石", 1280}, {"高级招募令", 12}, {"招募令", 30}},
          .screen = phone};
}

// One game that the methods pass on to each other: each starts from the state the last one left,
// so Disciple and Draw close what they opened.
class Tour : GrownSect {
 public:
  explicit Tour(std::string folder) : GrownSect(Plan()), folder_(std::move(folder)) {
    for (const char* name : {"青莲剑客", "烈阳子", "素女", "白泽仙子", "金蝉子"}) {
      // The heroes join the sect and the current team, which Fight takes into battle. Disciple
      // shows the third.
      const auto hero = heroes_.emplace_back(BodyManager::CreateSpecialHumanCharacterData(name, 0));
      Recruit(hero);
      for (int i = 0; i < 2; ++i) hero->stage.AddStageNum(false);
      hero->AwakeningLevel = 3;
      Campaign().esData.teamData.GetCurrentTeam().bodysOnlyID.push_back(hero->OnlyID);
    }
  }

  void Sect() {
    Settle("灵树", {3.6f, 22}), Settle("炼丹炉", {4.6f, 19.8f}), Settle("伙房", {4, 14.2f});
    Settle("居所", {-1, 14.4f}), Settle("农田", {1.4f, 13}), Settle("修炼台", {5, 17});
    run(25, 0.1);  // they spread from the gate
    LookAt({2.1f, 19.4f});
    Take("sect");
  }

  void Disciple() {
    ShowDisciple(heroes_[2]);
    run(1, step);
    Take("disciple");
    BodyDetailsCanvas::singleton()->Close();
    run(0.6, step);
  }

  void Draw() {
    Press(place(*MainCanvas::singleton()->招募按钮));
    for (int i = 0; i < 2; ++i) Press(place(at("DrawHumanCanvas/root/框/翻页/右")));
    run(1, step);
    Take("draw");
    Press(place(at("DrawHumanCanvas/底栏/框/返回")));
  }

  // Marks the levels before the place as won, then goes to the map and taps through what is said
  // until its scene is there.
  void Travel(LevelPlace reached) {
    ClearBefore(reached);
    Campaign().GoToMap(reached.worldId);
    Play([&] { return Scenes::active() == format("World_S{0}", reached.worldId); });
    // Never done, so this lasts the full 5 seconds and clears what is said on arrival.
    Play([] { return false; }, 5);
  }

  void Map() {
    Travel({1, 29});
    LookAt({0, 29.4f});
    Take("map");
  }

  void Climb(int world) {
    Travel({world, 29});
    // Three stops on the way up, for world 1 the files world1_02, world1_16 and world1_30.
    for (const int y : {2, 16, 30}) LookAt({0, static_cast<float>(y)}), Take(format("world{0}_{1:D2}", world, y));
  }

  void Windows() {
    BuildHalls(*this);
    for (const auto& [window, open, scene] : EveryWindow(*this)) {
      if (Scenes::active() != scene) Scenes::load(scene), run(2, step);
      open();
      run(1.5, step);
      Take(window);
      // Clears the window away and brings the menu back, so that the next picture does not show
      // this one.
      CanvasManager::singleton()->ClearAllUI();
      CanvasManager::singleton()->OpenMenuUI();
      run(0.5, step);
    }
  }

  void Fight(const std::string& boss, int level) {
    // Set before the scene loads, so that the fight starts with this team and boss.
    TrainingMapManager::SetBossBattleData(Campaign().esData.teamData.GetCurrentTeam(), boss, level);
    Scenes::load("Training");
    run(6.53, step);  // a skill is being cast
    Take("fight");
  }

 private:
  static WorldSystem& Campaign() { return *WorldSystem::singleton(); }

  // On the free place nearest to this one, going round it in a spiral.
  static void Settle(const std::string& name, Vec3 near) {
    Vec3 snapped;
    std::vector<IntVec2> cells, blocking;
    // turn is the angle and, over 25, the radius. The first try is the place itself; around turn
    // 50 the spiral reaches 2 to each side and 1 up and down, and at the end almost 4 and 2.
    for (float turn = 0; turn < 100; turn += 0.5f) {
      const Vec3 place = near + Vec3{std::cos(turn), std::sin(turn) / 2} * (turn / 25);
      if (!BuildManager::singleton()->CheckBuilding(name, place, false, snapped, cells, blocking)) continue;
      Building* building = Player::singleton()->TrySetBuild(BuildingESData::Finished(name, place, false), true, false);
      building->BuildComplete(1);
      return building->StartNow();
    }
    throw std::runtime_error("no room for " + name);
  }

  static void ClearBefore(LevelPlace reached) {
    for (const WorldLevelConfig& row : WorldSystem::WorldLevelConfigs) {
      if (!(LevelPlace{row.worldId, row.level} < reached)) continue;
      // Every fourth level gets 2 stars, the others 3: level 8 gets 2, level 9 gets 3.
      Campaign().esData.UpdateStar(难度::普通, row.worldId, row.level, row.level % 4 ? 3 : 2);
      Campaign().esData.UpdateWorldTaskIsReceive(难度::普通, row.worldId, row.level, true);
    }
    Campaign().esData.UpdateNowLevel(难度::普通, reached.worldId, reached.level - 1);
  }

  // Taps through whatever is said meanwhile.
  void Play(const std::function<bool()>& done, double seconds = 120) {
    // done is asked before each frame. When the time runs out, this returns all the same, and the
    // caller goes on.
    for (; seconds > 0 && !done(); seconds -= step) {
      frame(step);
      if (const auto card = OpenAnimCanvas::singleton(); card && card->isOpen && card->canNext()) card->OnClick();
      if (DialogCanvas::IsSpeaking()) tap("DialogCanvas/root/对话/框");
    }
  }
  void Press(Vec2 point) { tap(point), run(0.6, step); }
  // Moves the point that the camera follows, not the camera itself, and gives it a second to get
  // there.
  void LookAt(Vec3 place) { CameraManager::singleton()->cameraFollowPoint->setPosition(place), run(1, step); }
  void Take(const std::string& name) { Shoot(*this, format("{0}/{1}.png", folder_, name)); }

  std::string folder_;
  std::vector<std::shared_ptr<CharacterData>> heroes_;
};

}  // namespace

int main(int count, char** arguments) {
  // Without a folder the "-" leads to the usage, as does an option in its place. With too many
  // words more stays empty, which leads there too.
  const std::string folder = count > 1 ? arguments[1] : "-", more = count == 3 ? arguments[2] : "";
  if (folder[0] == '-' || (count != 2 && more != "--places" && more != "--windows"))
    return std::fputs(usage, stderr), 2;
  std::filesystem::create_directories(folder);
  // Comes before the first game is made, so that chance falls alike in each run.
  sharedRandom().reseed(1);

  if (more == "--windows") return Tour(folder).Windows(), 0;
  // Its game is gone again before the tour makes its own.
  Title(folder);
  Tour tour(folder);
  tour.Sect();
  tour.Disciple();
  tour.Draw();
  tour.Fight("九尾妖狐", 4);
  tour.Map();
  // The condition is the same for each round: without --places no world is climbed.
  for (int world = 1; more == "--places" && world <= 3; ++world) tour.Climb(world);
}
