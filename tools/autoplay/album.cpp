#include "album.h"

#include <fstream>
#include <map>

#include "engine/text/text.h"
#include "engine/world/scenes.h"
#include "modes/realm/process.h"
#include "plans.h"
#include "story/dialog/dialog_canvas.h"
#include "ui/framework/base_canvas.h"
#include "ui/hud/mission_strip.h"

namespace {

constexpr double opening = 0.8;  // seconds that a window takes to open

// Some fade in, or deal out what they hold piece by piece.
double RestOf(const std::string& window) {
  static const std::map<std::string, double> slow{
      {"OpenAnimCanvas", 3}, {"ShowHumanCardCanvas", 3}, {"DrawDianQuanCanvas", 3}, {"NewBabyCanvas", 6}};
  return slow.contains(window) ? slow.at(window) : opening;
}

// One line for each text that is hard to read: its size, whether it fits, where it is and what it says.
void NoteSmallPrint(const Object& window, const std::string& file) {
  constexpr float comfortable = 30;
  std::ofstream notes(file, std::ios::app);
  for (Text* text : window.allBelow<Text>()) {
    if (text->text.empty()) continue;
    TextBlock& block = text->block();
    if (block.fits() && block.letterSize() >= comfortable) continue;
    notes << format("{0}\t{1}\t{2}\t{3}\n", toInt(block.letterSize()), block.fits() ? "fits" : "overflows",
                    text->object().path(), text->text);
  }
}

}  // namespace

// A fight goes by its scene, the sect anew by each of its levels, and what a speaker covers is taken again without him.
Album::Motif Album::InView() const {
  const std::string scene = Scenes::active();
  const BaseCanvas* window = Novice::TopWindow();
  if (DialogCanvas::IsSpeaking()) return {(window ? window->object().name : scene) + "_spoken", opening};
  if (window && window->object().name != "TeamBattleCanvas")
    return {window->object().name, RestOf(window->object().name)};
  if (const auto run = MiJinGameProcess::singleton(); run && run->Is(MijinProcessState::SelectWay))
    return {scene + "_ways", 2};
  if (window) return {scene + "_fight", 2};
  if (const auto strip = MainCanvasMissionUIPanel::singleton(); strip && strip->closeMask->effective())
    return {"Mission", opening};
  if (scene != "Main") return {scene, scene == "Loading" ? 0 : opening};
  if (!Regular::IsInSect() || !Novice::AtLeisure()) return {};
  return {format("Main_{0:D2}", Plans::Level()), 1.5};
}

// While one thing settles the next may come, and his next tap would close that unseen.
void Album::Look() {
  if (folder_.empty()) return;
  for (Motif motif = InView(); !motif.name.empty() && !pictures_.contains(motif.name);) {
    game_.run(motif.rest, 0.05);
    const Motif settled = std::exchange(motif, InView());
    if (motif.name == settled.name) Take(motif.name);
  }
}

void Album::TakePage(std::string_view page) {
  const BaseCanvas* window = Novice::TopWindow();
  const std::string name = format("{0}_{1}", window ? window->object().name : Scenes::active(), page);
  if (!folder_.empty() && !pictures_.contains(name)) Take(name);
}

void Album::Take(const std::string& name) {
  pictures_.insert(name);
  game_.picture(format("{0}/{1}.png", folder_, name));
  const BaseCanvas* top = Novice::TopWindow();
  if (top) NoteSmallPrint(top->object(), folder_ + "/small-print.txt");
  if (!Regular::IsInGame()) return;
  for (const BaseCanvas* window : Regular::ShownWindows())
    if (!top || window == top || window->canvasType == CanvasType::ShowAlways)
      windows_.insert(window->classInfo().name());
}

std::string Album::Summary() const {
  if (folder_.empty()) return {};
  return format("\n{0} pictures of {1} windows\n{2}", pictures_.size(), windows_.size(),
                Listed("not seen", WindowsBesides(windows_)));
}
