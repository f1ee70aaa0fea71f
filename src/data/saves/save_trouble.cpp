// Tells the player when his progress is not safe: once of a loss, and again and again while nothing can be saved.
#include "core/per_game.h"
#include "core/tell_player.h"
#include "engine/files/files.h"
#include "engine/world/scenes.h"

namespace {

constexpr float shownFor = 5, reminderAfter = 30;

struct Told {
  DiskTrouble trouble = DiskTrouble::None;
  double at = 0;
  std::string scene;
};
PerGame<Told> told;

const char* WordsFor(DiskTrouble trouble) {
  switch (trouble) {
    case DiskTrouble::Lost:
      return "部分存档已损坏，相关进度无法恢复";
    case DiskTrouble::Refused:
      return "进度无法保存，请检查存储空间";
    case DiskTrouble::Unreadable:
      return "存档无法读取，本次进度不会保存，请重启游戏";
    case DiskTrouble::None:
      break;
  }
  return "进度已保存";
}

bool IsDue(DiskTrouble trouble) {
  if (trouble != told->trouble) return true;
  if (trouble == DiskTrouble::None) return false;
  const double since = Time::unscaled() - told->at;
  if (since < shownFor) return Scenes::active() != told->scene;  // the words went with their scene
  return trouble != DiskTrouble::Lost && since >= reminderAfter;
}

void Watch() {
  const DiskTrouble trouble = Files::trouble();
  if (!IsDue(trouble) || App::inBackground()) return;
  *told = {trouble, Time::unscaled(), Scenes::active()};
  TellPlayer(WordsFor(trouble), shownFor, false);
}

const int watching = App::atPhase(Phase::Input, Watch);

}  // namespace
