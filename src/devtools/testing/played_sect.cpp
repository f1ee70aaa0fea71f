#include "devtools/testing/played_sect.h"

#include "core/tell_player.h"
#include "engine/text/text.h"

PlayedSect::PlayedSect(const SectPlan& plan) : GrownSect(plan) {
  playerMessages().add(this, [this](const std::string& text, float, bool) { told.push_back(text); });
}

std::string PlayedSect::TakeTold() {
  std::string last = LastTold();
  told.clear();
  return last;
}

void PlayedSect::Tap(std::string_view pathOrText, double wait) {
  tap(pathOrText);
  Wait(wait);
}

void PlayedSect::Tap(const Object& widget, double wait) {
  tap(place(widget));
  Wait(wait);
}

std::string PlayedSect::TextAt(std::string_view path) const {
  const Object* found = find(path);
  return found ? std::string(found->get<Text>()->text) : "(hidden)";
}
