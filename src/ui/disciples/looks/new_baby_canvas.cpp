/*
 * Takes a birth from RelationSystem to a named child. Announce tries again every half second until
 * the player is free, then opens the window; Show plays the opening animation and, once it is
 * over, OpenFrame brings up the naming panel. RandomName and typing both change the field, and
 * OnClick settles the name, saves it if it is new, closes the window and opens the child's page.
 * The seen callback runs when that page has closed.
 */
#include "ui/disciples/looks/new_baby_canvas.h"

#include "core/time/update_ex.h"
#include "data/tables/data_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/raising/raising.h"
#include "disciples/relation_system.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "ui/hud/player_is_free.h"
#include "ui/kit/controls.h"
#include "ui/kit/name_field.h"
#include "world/player.h"

// Without a Player the second test is not reached.
static bool IsTimeToAsk() { return Player::singleton() && PlayerIsFree(); }

// The child is there at once; its page waits for draws, guides, fights and buildings that are being placed.
static void Announce(DiscipleRecord father, DiscipleRecord mother, DiscipleRecord child, Callback<void()> seen) {
  const auto again = [=] { Announce(father, mother, child, seen); };
  if (!IsTimeToAsk()) {
    UpdateEx::DelayRun(0.5f, {unowned, again}, UpdateEx::UpdateType::Default, UpdateEx::TimeType::Default,
                       UpdateEx::InstanceType::DontDestroy);
    return;
  }
  const auto ask = [=](NewBabyCanvas& page) {
    if (!IsTimeToAsk()) return again();  // he has left while it loaded
    // A fight loads the roster anew, and the player may have sent the child away.
    const DiscipleRecord known = BodyManagerES::singleton()->GetCharacterData(child->OnlyID, true);
    if (!known) return;
    page.Open(CanvasType::FullPanel);
    page.Show(father, mother, known, seen);
  };
  NewBabyCanvas::GetSingleton({unowned, ask});
}

[[maybe_unused]] static const EventToken hearsBirths = RelationSystem::mOnBirth.add(Announce);

REFLECT(NewBabyCanvas) {
  AUTHORED(skeleton, frame, 确认弹窗, text, babyNameInput);
  METHODS(RandomName, OnClick);
}

void NewBabyCanvas::Show(DiscipleRecord father, DiscipleRecord mother, DiscipleRecord child, Callback<void()> seen) {
  father_ = std::move(father);
  mother_ = std::move(mother);
  if (father_->IsWoman()) std::swap(father_, mother_);  // a couple may be listed either way round
  child_ = std::move(child);
  seen_ = std::move(seen);
  // Kept because RandomName writes to BodyName at once; afterwards only savedName_ can tell
  // whether there is something to save.
  savedName_ = child_->BodyName;
  babyNameInput->set(savedName_);
  babyNameInput->fits = NameField::IsValidInput;
  // Names are escaped because the sentence carries colour tags, and an angle bracket in a name
  // could be read as one.
  text->text = format("恭喜<color=#0537B7>{0}</color>与<color=#CF349F>{1}</color>诞下新生儿",
                      escapeText(father_->BodyName), escapeText(mother_->BodyName));
  SetShown(确认弹窗, false);
  SetShown(skeleton, true);
  skeleton->play("animation", false).completed.add(this, [this](FigureEntry&) { OpenFrame(); });
}

void NewBabyCanvas::OpenFrame() {
  SetShown(skeleton, false);
  InnerPanel{确认弹窗, frame}.Open();
}

void NewBabyCanvas::RandomName() {
  const auto& names = DataManager::HumanNameData;
  // Either parent hands down the first part of the name with equal chance. The index is clamped to
  // the table: with 100 names, -1 gives 0 and 250 gives 99.
  const CharacterData& parent = OtherTool::RandomSuccess(0.5f) ? *father_ : *mother_;
  const HumanName given = OtherTool::RandomPick(names);
  child_->firstNameIndex = std::clamp(parent.firstNameIndex, 0, names.Count() - 1);
  child_->BodyName = names.At(child_->firstNameIndex).ID + (child_->IsMan() ? given.Man : given.Woman);
  babyNameInput->set(child_->BodyName);
}

void NewBabyCanvas::OnClick() {
  const std::string name(trim(babyNameInput->value()));
  if ((name != child_->BodyName && !NameField::Accept(name)) || !MayClose()) return;  // a rolled one is as it is
  child_->BodyName = name;
  if (name != savedName_) Raising::Save(*child_);
  RelationSystem::singleton()->OnNamed(child_->OnlyID);
  CloseNow(false);
  // The callback is moved out and the child captured, so this function needs nothing of the
  // window, which has been told to close by then. If the child had to stay outside, that is
  // explained first.
  const auto shown = [child = child_, seen = std::exchange(seen_, nullptr)] {
    if (BodyManagerES::singleton()->IsOutsideBody(child->OnlyID)) TellWhereNewcomersWait();
    seen();
  };
  ShowDisciple(child_, {unowned, shown});
}
