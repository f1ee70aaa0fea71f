/*
 * Finds parts of a widget by path and changes their text, picture, visibility, dimming or click
 * action. The overloads with a path run inside `guarded`, so that a failed lookup in At gives up
 * that one change and not the caller's whole filling.
 */
#include "ui/kit/widget.h"

#include <ranges>
#include <stdexcept>

#include "core/kro_behaviour.h"
#include "engine/base/log.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/groups.h"
#include "engine/ui/image.h"

Object& Widget::At(std::string_view path) const {
  Object* found = object_->find(path);
  if (!found) ThrowMissing(path, "object");
  return *found;
}

void Widget::ThrowMissing(std::string_view path, std::string_view what) const {
  throw std::invalid_argument(format("{0} has no {1} at \"{2}\"", object_->path(), what, path));
}

void SetText(Widget widget, std::string_view path, FormatArg text) {
  guarded("SetText", [&] {
    std::string& shown = widget.At<Text>(path).text;
    std::string written;  // the argument may look at the old text
    text.write(written, {});
    shown = std::move(written);
  });
}

void SetPicture(Widget widget, const Picture* picture) { SetPicture(widget, "", picture); }

void SetPicture(Widget widget, std::string_view path, const Picture* picture) {
  guarded("SetPicture", [&] {
    Image& image = widget.At<Image>(path);
    image.picture = picture;
    // Switches off the image component alone; the object and its children stay active.
    image.setEnabled(picture != nullptr);
  });
}

void SetShown(Widget widget, bool shown) { widget->setActive(shown); }
void SetShown(Widget widget, std::string_view path, bool shown) {
  guarded("SetShown", [&] { widget.At(path).setActive(shown); });
}

void SetDim(Widget button, bool dim) { SetDim(button, "", dim); }
void SetDim(Widget widget, std::string_view path, bool dim) {
  guarded("SetDim", [&] { widget.At<Button>(path).dim = dim; });
}

void OnClick(Widget widget, Callback<void()> action) {
  Button& button = widget.GetOrAdd<Button>();
  // Rows from a pool are filled again and again, and without this their old actions would pile up.
  // An empty action leaves a button that does nothing.
  button.clicked.clear();
  if (action) button.clicked.add(std::move(action));
}

void OnClick(Widget widget, std::string_view path, Callback<void()> action) {
  guarded("OnClick", [&] { OnClick(widget.At(path), std::move(action)); });
}

std::vector<Object*> LayOutCells(SelfGrowthPrefab<SimpleKroBehaviour>& lines, const Ref<SimpleKroBehaviour>& linePrefab,
                                 int count, int rowCount) {
  std::vector<Object*> cells;
  // Rounds up: 7 cells at 3 a line give 9 / 3 = 3 lines, holding 3, 3 and 1, and the last keeps to
  // the left. A count of 0 gives no line; `rowCount` must be above 0.
  Fill(lines, linePrefab, std::views::iota(0, (count + rowCount - 1) / rowCount),
       [&](SimpleKroBehaviour& line, int index) {
         const int inLine = std::min(count - index * rowCount, rowCount);
         line.get<Row>()->align = index > 0 && inLine == 1 ? Align::left : Align::center;
         int place = 0;
         // Cells are switched both on and off, since a reused line may have shown another number.
         // The line prefab needs at least `rowCount` children, or fewer cells come back than asked
         // for.
         for (Object* cell : line.object().children()) {
           cell->setActive(place++ < inLine);
           if (cell->active()) cells.push_back(cell);
         }
       });
  return cells;
}
