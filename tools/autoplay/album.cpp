#include "album.h"

#include <fstream>

#include "devtools/testing/novice.h"
#include "engine/text/text.h"
#include "engine/world/scenes.h"
#include "modes/realm/process.h"
#include "plans.h"
#include "story/dialog/dialog_canvas.h"
#include "ui/framework/base_canvas.h"
#include "ui/hud/mission_strip.h"
#include "world/player.h"

namespace {

struct Motif {
  std::string name;  // empty: nothing worth a picture
  double rest = 0;   // seconds until it has settled
};

// A fight goes by its scene, the sect anew by each of its levels, and what a speaker covers is taken again without him.
Motif InView() {
  const std::string scene = Scenes::active();
  const BaseCanvas* window = Novice::TopWindow();
  if (DialogCanvas::IsSpeaking()) return {(window ? window->object().name : scene) + "_spoken", 0.8};
  if (const auto run = MiJinGameProcess::singleton(); run && run->Is(MijinProcessState::SelectWay))
    return {scene + "_ways", 2};
  if (window && window->object().name == "TeamBattleCanvas") return {scene + "_fight", 2};
  if (window) return {window->object().name, 0.8};
  if (const auto strip = MainCanvasMissionUIPanel::singleton(); strip && strip->closeMask->effective())
    return {"Mission", 0.8};
  if (scene != "Main") return {scene, scene == "Loading" ? 0 : 0.8};
  if (!Player::singleton() || !Player::singleton()->isPlayerStartEnd() || !Novice::AtLeisure()) return {};
  return {format("Main_{0:D2}", Plans::Level()), 1.5};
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

void Album::Look() {
  if (folder_.empty()) return;
  const Motif motif = InView();
  if (motif.name.empty() || taken_.contains(motif.name)) return;
  game_.run(motif.rest, 0.05);
  if (InView().name != motif.name) return;
  taken_.insert(motif.name);
  game_.picture(format("{0}/{1}.png", folder_, motif.name));
  if (const BaseCanvas* window = Novice::TopWindow()) NoteSmallPrint(window->object(), folder_ + "/small-print.txt");
}
