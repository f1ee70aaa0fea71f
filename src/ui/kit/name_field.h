// Names that the player types: four Chinese characters at most, or eight others.
//
//   NameField{RenameInput, ReNameBtn}.Edit(disciple->BodyName, {this, &Window::Rename});
#pragma once

#include "core/game.h"

// A field that takes the place of its button while a name is changed.
struct NameField {
  Ref<InputField> field;
  Ref<Object> button;

  // `renamed` hears a good name only; the back key gives up.
  void Edit(std::string_view name, Callback<void(const std::string&)> renamed) const;
  // For windows with a step before the check: `ended` hears whatever was changed, and the field stays.
  void Open(std::string_view name, Callback<void(const std::string&)> ended) const;
  void Hide() const;

  static bool IsChinese(char32_t c) { return c >= 0x4E00 && c <= 0x9FFF; }
  static bool IsValidInput(std::string_view input);
  static bool Accept(std::string_view input);  // also refuses an empty one, and tells the player why
};
