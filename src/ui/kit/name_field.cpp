/*
 * Swaps a button for an input field, and back when the name is done or given up. Edit is Open with
 * a check that hides the field and passes on accepted names.
 */
#include "ui/kit/name_field.h"

#include "core/tell_player.h"
#include "engine/input/input.h"
#include "engine/ui/input_field.h"

void NameField::Open(std::string_view name, Callback<void(const std::string&)> ended) const {
  field->set(name);
  field->fits = IsValidInput;
  field->object().setActive(true);
  button->setActive(false);
  // Each Open adds a listener, so the one from an earlier name must go first.
  field->editEnded.clear();
  field->editEnded.add(field, [self = *this, ended, old = field->value()](const std::string& typed) {
    if (!self.field->effective() || !EventSystem::current()) return;  // the page went away, or the game ends
    const std::string name(trim(typed));
    Input::back() || typed == old || name == old ? self.Hide() : ended(name);
  });
  EventSystem::select(field);
}

void NameField::Edit(std::string_view name, Callback<void(const std::string&)> renamed) const {
  const auto check = [self = *this, renamed](const std::string& typed) {
    self.Hide();
    if (Accept(typed)) renamed(typed);
  };
  Open(name, {field, check});
}

void NameField::Hide() const {
  field->object().setActive(false);
  button->setActive(true);
}

bool NameField::IsValidInput(std::string_view input) {
  int width = 0;
  // Two Chinese characters and five letters make 2 * 2 + 5 = 9, one too wide.
  for (size_t at = 0; at < input.size();) width += IsChinese(nextCharacter(input, at)) ? 2 : 1;
  return width <= 8;
}

bool NameField::Accept(std::string_view input) {
  // Emptiness is asked separately, since width 0 passes IsValidInput.
  const char* refusal = input.empty() ? "请输入名字" : !IsValidInput(input) ? "输入不合法，字符过长" : nullptr;
  if (refusal) TellPlayer(refusal);
  return !refusal;
}
