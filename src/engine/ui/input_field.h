// One or more lines that the player writes, with the keyboard or an input method.
#pragma once

#include <functional>
#include <string>

#include "engine/run/event.h"
#include "engine/ui/control.h"
#include "engine/ui/event_system.h"
#include "engine/ui/graphic.h"

namespace engine {

class Text;

class InputField : public Control, public Shown, public PressHandler, public ClickHandler, public DragHandler {
 public:
  CLASS(InputField, Control)

  Event<void(const std::string&)> textChanged;  // by the player
  Event<void(const std::string&)> editEnded;    // finished, or left for something else

  const std::string& value() const { return value_; }
  void set(std::string_view value);  // silent; cut at the limit
  bool editing() const;

  Ref<Text> text, hint;                        // what was written, and what shows as long as there is nothing
  int limit = 0;                               // characters; 0: any number
  std::function<bool(std::string_view)> fits;  // where a number of characters is no measure; typing stops at it
  int lines = 1;
  std::string changed, ended;

  void onFieldsRead() override;
  void onWake() override;
  void onDisable() override;
  void arrange() override;
  void type(const InputEvent& event) override;
  void onSelect(bool selected) override;

  void onPress(const Pointer& pointer) override;
  void onClick(const Pointer& pointer) override;
  void onDrag(const Pointer& pointer) override;
  void onEndDrag(const Pointer&) override { marking_ = false; }
  bool drags(Vec2) const override { return editing(); }

  // The caret and what is marked, behind the letters.
  void draw(Batch& batch, const Affine& to, const Paint& paint) override;

 private:
  void key(const std::string& name);
  void replaceMarked(std::string_view by);
  void moveCaret(size_t to, bool marking);
  void show();
  size_t place(Vec2 screen) const;
  void markToFinger();
  void keepCaretInView();
  size_t before(size_t at) const;
  size_t after(size_t at) const;

  std::string value_;
  std::string composition_;        // of an input method that is at work
  size_t caret_ = 0, anchor_ = 0;  // bytes; between them lies what is marked
  Area besideMethod_;              // where the input method was told to stand
  double touched_ = 0;             // the caret does not blink while one types
  Vec2 finger_;                    // that marks
  bool marking_ = false;
};

}  // namespace engine
