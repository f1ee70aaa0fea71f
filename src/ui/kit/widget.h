// Filling a window: its parts by path, and its lists.
//
//   Fill(rows, rowPrefab, mails, [&](SimpleKroBehaviour& row, const Mail& mail) {
//     SetText(row, "标题", mail.title);
//     SetShown(row, "红点", !mail.read);
//     OnClick(row, {this, [this, id = mail.id] { OpenMail(id); }});
//   });
//
// A path that leads nowhere costs a log line that names it, and the rest is filled all the same. Only At, which has to
// answer something, ends the handler with that line.
#pragma once

#include <string_view>

#include "core/game.h"
#include "core/self_growth_prefab.h"

class SimpleKroBehaviour;

// An argument that takes an object or any of its components, as reference, pointer or handle.
class Widget {
 public:
  Widget(Object& object) : object_(&object) {}
  Widget(const Component& component) : object_(&component.object()) {}
  template <class T>
  Widget(const Ref<T>& handle) : Widget(*handle) {}
  template <class T>
  Widget(T* pointer) : Widget(Ref<T>(pointer)) {}

  Object& operator*() const { return *object_; }
  Object* operator->() const { return object_; }

  Object& At(std::string_view path) const;  // "" is the widget itself
  template <class T>
  T& At(std::string_view path) const {
    T* found = At(path).get<T>();
    if (!found) ThrowMissing(path, T::staticClass().name());
    return *found;
  }
  template <class T>
  T& GetOrAdd() const {
    T* found = object_->get<T>();
    if (!found) found = object_->add<T>();
    return *found;
  }

 private:
  [[noreturn]] void ThrowMissing(std::string_view path, std::string_view what) const;
  Object* object_;
};

void SetText(Widget widget, std::string_view path,
             FormatArg text);  // a text, a number, the name of an enumeration's value
// Without a picture the image shows nothing.
void SetPicture(Widget widget, const Picture* picture);
void SetPicture(Widget widget, std::string_view path, const Picture* picture);
void SetShown(Widget widget, bool shown);
void SetShown(Widget widget, std::string_view path, bool shown);
// Grey as if it could not be used; a tap still says why.
void SetDim(Widget button, bool dim);
void SetDim(Widget widget, std::string_view path, bool dim);
// In place of all that the button did before. What is no button becomes one.
void OnClick(Widget widget, Callback<void()> action);
void OnClick(Widget widget, std::string_view path, Callback<void()> action);

// One row for each entry, in their order: show(row, entry) or show(row, entry, index).
template <class Row, class Range, class Show>
void Fill(SelfGrowthPrefab<Row>& pool, Range&& entries, Show&& show) {
  pool.DestroyAllGC();
  [[maybe_unused]] int index = 0;
  for (auto&& entry : entries) {
    Row& row = *pool.GetNext(true);  // last: the pool hands out whichever was parked longest
    SetShown(row, true);
    if constexpr (std::is_invocable_v<Show, Row&, decltype(entry), int>)
      show(row, entry, index++);
    else
      show(row, entry);
  }
}

// The same, and makes the pool from its template row the first time.
template <class Row, class Range, class Show>
void Fill(SelfGrowthPrefab<Row>& pool, const Ref<Row>& prefab, Range&& entries, Show&& show) {
  if (!pool) pool = SelfGrowthPrefab<Row>(&*prefab);
  Fill(pool, entries, show);
}

// Lines of a few cells each, centred; a single cell in the last of several lines keeps to the left. Answers `count`
// shown cells.
std::vector<Object*> LayOutCells(SelfGrowthPrefab<SimpleKroBehaviour>& lines, const Ref<SimpleKroBehaviour>& linePrefab,
                                 int count, int rowCount);
