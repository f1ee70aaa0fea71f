#include "ui/kit/name_field.h"

#include "core/tell_player.h"
#include "engine/input/input.h"
#include "engine/ui/input_field.h"

void NameField::Edit(std::string_view name, Callback<void(const std::string&)> renamed) const {
  field->set(name);
  field->object().setActive(true);
  button->setActive(false);
  field->editEnded.clear();
  field->editEnded.add(field, [self = *this, renamed](const std::string& typed) {
    const std::string name(trim(typed));
    self.Hide();
    if (!Input::back() && Accept(name)) renamed(name);
  });
  EventSystem::select(field);
}

void NameField::Hide() const {
  field->editEnded.clear();  // hiding ends the edit
  field->object().setActive(false);
  button->setActive(true);
}

bool NameField::IsValidInput(std::string_view input) {
  int width = 0;
  for (size_t at = 0; at < input.size();) width += IsChinese(nextCharacter(input, at)) ? 2 : 1;
  return width <= 8;
}

bool NameField::Accept(std::string_view input) {
  const char* refusal = input.empty() ? "请输入名字" : !IsValidInput(input) ? "输入不合法，字符过长" : nullptr;
  if (refusal) TellPlayer(refusal);
  return !refusal;
}
