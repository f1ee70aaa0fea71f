// How every other window has a disciple chosen, or shows one.
//
//   DiscipleChoice{.candidates = {this, &FactoryCanvas::Workers}, .chosen = {this, &FactoryCanvas::Assign}}.Open();
//   SlotMenu{.change = {this, &Post::Choose}, .unload = {this, &Post::Release}}.Open(card, disciple);
//   ShowDisciple(disciple);
#pragma once

#include "disciples/character_data_order_by.h"
#include "ui/kit/widget.h"

using DiscipleRecord = std::shared_ptr<CharacterData>;
using DiscipleList = CharacterDataOrderBy::List;

enum class DisciplePickerMode { 选择工人, 选择战斗, 选择结契, 仅查看, 弟子活动 };

// Who is listed. It is asked again when somebody may have come or gone.
using WhoIsListed = Callback<DiscipleList()>;

// The list, then the page of whoever is tapped, where the player says yes or no.
struct DiscipleChoice {
  WhoIsListed candidates{};
  DisciplePickerMode mode = DisciplePickerMode::选择工人;
  排序类型 order = 排序类型::不排序;                       // in which the page's arrows lead through them
  DiscipleList (*paging)(DiscipleList) = nullptr;          // whom of the candidates they lead through, if not all
  std::string (*refusal)(const CharacterData&) = nullptr;  // why he cannot be chosen; empty when he can
  Callback<void(DiscipleRecord)> chosen{};

  void Open() const;

  static std::string RefuseLocked(const CharacterData& disciple);  // whoever is locked to a building
};

// The small card beside a slot that holds a disciple.
struct SlotMenu {
  Callback<void()> change{};  // none: he cannot be exchanged
  Callback<void()> unload{};

  // Below the slot, or above it.
  void Open(Widget slot, DiscipleRecord disciple, bool down = true) const;
};

// His page alone.
void ShowDisciple(DiscipleRecord disciple, Callback<void()> closed = {}, bool isCanPurge = true);
// The page of somebody who was just drawn.
void ShowDrawnDisciple(DiscipleRecord disciple, bool canRedraw, bool isCanPurge, Callback<void()> closed = {});

// The page of one who was not asked for: he can be sent away from it.
void ShowGiftDisciple(DiscipleRecord disciple, Callback<void()> closed);

// There was no room for somebody new: where he is now.
void TellWhereNewcomersWait();

// The roster to look through and dismiss from; and those who wait at the gate, who can also be taken in.
void BrowseDisciples();
void BrowseOutsideDisciples();
