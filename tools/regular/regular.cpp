/*
 * Diverts the game's log, tells what state the game is in and collects faults while a simulated
 * player plays on. Review adds the time since countedAt_ to played and moves countedAt_ up to now;
 * StartAgain sets it anew once the game has restarted. So Review has to come before a restart for
 * the time up to it to count.
 */
#include "regular.h"

#include <unistd.h>

#include <cstdio>

#include "data/items/player_item_data.h"
#include "engine/world/scenes.h"
#include "ui/framework/canvas_manager.h"
#include "world/player.h"

Say DivertLog(const std::string& file) {
  // Copied before freopen turns the standard output over to the file, so that the answers still
  // have a way to the terminal.
  const int terminal = dup(STDOUT_FILENO);
  if (!std::freopen(file.empty() ? "/dev/null" : file.c_str(), "w", stdout)) return std::perror(file.c_str()), nullptr;
  return [terminal](const std::string& line) { dprintf(terminal, "%s\n", line.c_str()); };
}

Date FirstMorning() { return Date::of(2025, 3, 3, 8, 0, 0, Date::Kind::Local); }

Names WindowsBesides(const Names& seen) {
  Names names;
  const auto classes = Class::all();
  for (const Class* kind : classes) {
    // A class that another one derives from is left out.
    const bool onlyBuiltOn = std::ranges::count(classes, kind, &Class::base) > 0;
    if (kind->is(BaseCanvas::staticClass()) && !onlyBuiltOn && !seen.contains(kind->name())) names.insert(kind->name());
  }
  return names;
}

std::string Listed(std::string_view what, const Names& names) {
  std::string text = format("{0} {1}:", names.size(), what);
  for (const std::string& name : names) text += " " + name;
  return text;
}

bool Regular::IsTaught() { return GameProcessData::IsProcessComplete(GameProcessFlag::新手引导全部结束); }

bool Regular::IsInGame() { return Scenes::active() != "Start" && Scenes::active() != "Loading"; }

bool Regular::IsInSect() {
  return Scenes::active() == "Main" && Player::singleton() && Player::singleton()->isPlayerStartEnd();
}

std::vector<BaseCanvas*> Regular::ShownWindows() {
  std::vector<BaseCanvas*> shown;
  for (Object* child : CanvasManager::singleton()->object().children())
    if (const Ref<BaseCanvas> window = child->get<BaseCanvas>(); window && window->effective()) shown.push_back(window);
  return shown;
}

std::vector<Regular::Fault> Regular::Review() {
  // With countedAt_ at 100 and the clock at 130, this adds 30 and goes on from 130.
  played += Time::unscaled() - std::exchange(countedAt_, Time::unscaled());
  std::vector<Fault> faults;
  for (const LogLine& line : game.takeLog())
    if (line.kind >= LogKind::Error) faults.push_back({"error line: " + line.text, line.stack});
  // Outside a game only the log is looked at.
  if (!IsInGame()) return faults;
  for (const auto& [item, count] : PlayerItemData::GetData())
    if (count < 0) faults.push_back({item + " is below 0", toText(count)});
  return faults;
}

void Regular::StartAgain(bool killed, const std::function<void()>& undone) {
  killed ? game.crashAndRestart("Start", undone) : game.restart("Start");
  countedAt_ = Time::unscaled();
}

const MissionData* Regular::Goal() const { return IsTaught() ? nullptr : Novice::Goal(); }
