/*
 * Sizes and places the widgets of a whole tree. settle() first lets findChanges() compare their
 * inputs with the last ones and mark what is stale up to the root; then place() goes down twice, X
 * before Y, since heights may depend on widths. On the way need() gathers from the members what a
 * fitted or unsized widget takes. bringUpToDate() starts this for the tree of a Rect if the root's
 * `seen` differs from changes_.
 */
#include "engine/ui/layout.h"

#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/parts.h"

namespace engine {
namespace {

constexpr int X = 0, Y = 1;

float before(const Insets& margins, int axis) { return axis == X ? margins.left : margins.bottom; }
float both(const Insets& margins, int axis) {
  return axis == X ? margins.left + margins.right : margins.bottom + margins.top;
}

// Fit::both differs from either name and so counts on both axes.
bool fits(const WidgetParts& parts, int axis) {
  return works(parts.fitter) && parts.fitter->fit != (axis == X ? Fit::height : Fit::width);
}

void setLocal(Object& object, int axis, float value) {
  Vec3 position = object.lastLocalPosition();
  (axis == X ? position.x : position.y) = value;
  object.setLocalPosition(position);
}
float local(const Object& object, int axis) {
  return axis == X ? object.lastLocalPosition().x : object.lastLocalPosition().y;
}

Rect* parentRect(const Rect& rect) {
  Object* parent = rect.object().parent();
  return parent ? parent->rect() : nullptr;
}

bool ignored(const WidgetParts& parts) { return works(parts.element) && parts.element->ignore; }

// Counting, adding up and placing go through here, so they agree on who is a member: active and
// not ignored.
template <class Visit>
void eachMember(const Rect& group, Visit&& visit) {
  for (Object* child : group.object().children())
    if (child->active() && !ignored(partsOf(Rect::of(*child)))) visit(Rect::of(*child));
}

int countMembers(const Rect& group) {
  int count = 0;
  eachMember(group, [&](Rect&) { ++count; });
  return count;
}

// The share of the free room that lies left of or below the content: of 40 units, middle gives 20
// and top 40.
float shareBefore(const LayoutGroup& group, int axis) {
  if (axis == X) return group.align == Align::left ? 0 : group.align == Align::center ? 0.5f : 1;
  return group.valign == VerticalAlign::bottom ? 0 : group.valign == VerticalAlign::middle ? 0.5f : 1;
}

bool runsAlong(const LayoutGroup& group, int axis) {
  return axis == (group.classInfo().is(Column::staticClass()) ? Y : X);
}
const Grid* gridOf(const LayoutGroup& group) {
  return group.classInfo().is(Grid::staticClass()) ? static_cast<const Grid*>(&group) : nullptr;
}

}  // namespace

// ---- what changed -------------------------------------------------------------------------------------------------

LayoutInputs Layout::inputsOf(Rect& rect) {
  const WidgetParts& parts = partsOf(rect);
  LayoutInputs now;
  if (works(parts.group)) {
    now.spacing = parts.group->spacing;
    now.margins = parts.group->margins;
    now.align = static_cast<int>(parts.group->align) + 1;
    now.valign = static_cast<int>(parts.group->valign);
    if (const Grid* grid = gridOf(*parts.group)) {
      now.cell = grid->cell;
      now.columns = grid->columns;
    }
  }
  if (works(parts.fitter)) now.fit = static_cast<int>(parts.fitter->fit) + 1;
  if (works(parts.element)) {
    now.minimum = {parts.element->minWidth, parts.element->minHeight};
    now.grow = parts.element->grow;
    now.ignored = parts.element->ignore;
  }
  // Watched once workOutNeed() has asked the content for its size. That also notes the number at
  // once, so the first asking does not pass for a change.
  if (parts.asksContent && parts.content) now.content = parts.content->needNumber();
  return now;
}

// Also true when it changed in an earlier frame and nobody has laid it out since.
bool Layout::findChanges(Rect& rect) {
  LayoutInputs now = inputsOf(rect);
  bool below = false;
  for (Object* child : rect.object().children()) {
    if (!child->active() && !hiddenToo_) continue;
    // Takes the order into account, so that two members swapping places count as a change.
    if (child->active()) now.members = now.members * 31 + child->id().slot * 7 + child->id().generation + 1;
    // `|=` and not `||`: the child has to store its inputs even if a change is already known.
    below |= findChanges(Rect::of(*child));
  }
  WidgetParts& parts = *rect.parts_;
  // A change deep down makes what is above it stale, too; otherwise place() would turn back at the
  // first ancestor of unchanged size.
  if (below || now != parts.inputs) parts.stale = true;
  parts.inputs = now;
  return parts.stale;
}

// ---- sizes and places ---------------------------------------------------------------------------------------------

void Layout::place(Rect& rect, int axis, float size) {
  const WidgetParts& known = partsOf(rect);
  // Same size and nothing stale below: the whole branch stays. X leaves `stale` set and Y clears
  // it, so X must be followed by Y; a widget that got narrower is then looked at again even if its
  // height stays.
  if (!known.stale && on(known.size, axis) == size) return;
  WidgetParts& parts = *rect.parts_;
  parts.stale = true;  // heights may follow the new width
  on(parts.size, axis) = size;

  bool group = works(parts.group);
  for (Object* child : rect.object().children()) {
    if (!child->active() && !hiddenToo_) continue;
    Rect& inner = Rect::of(*child);
    if (!group || !child->active() || ignored(partsOf(inner))) placeByAnchors(inner, axis);
  }
  if (group) {
    if (gridOf(*parts.group))
      arrangeGrid(rect, axis);
    else if (runsAlong(*parts.group, axis))
      arrangeAlong(rect, axis);
    else
      arrangeAcross(rect, axis);
  }
  if (axis == Y) parts.stale = false;
}

void Layout::placeByAnchors(Rect& rect, int axis) {
  const Rect* outer = parentRect(rect);
  float room = outer ? on(outer->parts_->size, axis) : 0, roomPivot = outer ? on(outer->place_.pivot, axis) : 0;
  Rect::Place& place = rect.place_;
  float low = on(place.anchorMin, axis), span = on(place.anchorMax, axis) - low, pivot = on(place.pivot, axis);
  // The size further down is span * room + difference, so this difference makes it exactly the
  // need.
  if (fits(partsOf(rect), axis)) on(place.difference, axis) = need(rect, axis) - span * room;

  Object& object = rect.object();
  // In a parent 200 wide with its pivot at 0.5, both anchors at 1 give 200 * (1 - 0.5) = 100; a
  // position of -30 then puts the object at 70.
  float anchor = room * (low + span * pivot - roomPivot);
  // If held, the object's place counts as it is and the position follows from it. Else what has
  // moved it since the last time is added: put at 70, found at 75, a position of -30 becomes -25.
  if (place.held)
    on(place.position, axis) = local(object, axis) - anchor;
  else
    on(place.position, axis) += local(object, axis) - on(place.put, axis);
  on(place.put, axis) = anchor + on(place.position, axis);
  setLocal(object, axis, on(place.put, axis));
  if (axis == Y) place.held = false;
  Layout::place(rect, axis, span * room + on(place.difference, axis));
}

// Members hang on the upper left corner of their group: code reads their places from there.
void Layout::placeMember(Rect& rect, int axis, float low, float size, const Rect& group) {
  Rect::Place& place = rect.place_;
  float room = on(group.parts_->size, axis), corner = axis == X ? 0 : 1, pivot = on(place.pivot, axis);
  on(place.anchorMin, axis) = on(place.anchorMax, axis) = corner;
  on(place.difference, axis) = size;
  // A member 50 high, its lower edge at 150 in a group of 200, pivots at 0.5: position 150 + 25 -
  // 200 = -25, local place 175 - 100 = 75. `asked` is left alone, so this size does not become a
  // wish.
  on(place.position, axis) = low + pivot * size - corner * room;
  on(place.put, axis) = low + pivot * size - on(group.place_.pivot, axis) * room;
  place.held = false;
  setLocal(rect.object(), axis, on(place.put, axis));
  Layout::place(rect, axis, size);
}

void Layout::arrangeAlong(Rect& group, int axis) {
  const LayoutGroup& rules = *group.parts_->group;
  auto length = [axis](Rect& member) {
    float size = asked(member, axis);
    return size == Rect::unset ? need(member, axis) : size;
  };
  auto share = [](Rect& member) {
    const LayoutElement* element = partsOf(member).element;
    return works(element) ? element->grow : 0;
  };
  float sum = 0, shares = 0, gap = on(rules.spacing, axis);
  int count = 0;
  eachMember(group, [&](Rect& member) {
    sum += length(member);
    shares += share(member);
    ++count;
  });
  sum += gap * static_cast<float>(count - 1);

  float room = on(group.parts_->size, axis) - both(rules.margins, axis);
  // In a row 300 wide, three members of 80 with gaps of 10 take 260; if one of them grows, it gets
  // the free 40 and becomes 120. Without enough room nobody shrinks, and the row hangs over.
  float free = shares > 0 ? std::max(0.0f, room - sum) : 0;
  float at = before(rules.margins, axis) + (room - sum - free) * shareBefore(rules, axis);
  if (axis == Y) at += sum + free;  // columns run downwards
  eachMember(group, [&](Rect& member) {
    float size = length(member) + (free > 0 ? free * share(member) / shares : 0);
    if (axis == Y) at -= size;
    placeMember(member, axis, at, size, group);
    at += axis == Y ? -gap : size + gap;
  });
}

void Layout::arrangeAcross(Rect& group, int axis) {
  const LayoutGroup& rules = *group.parts_->group;
  float room = on(group.parts_->size, axis) - both(rules.margins, axis), start = before(rules.margins, axis);
  eachMember(group, [&](Rect& member) {
    float size = asked(member, axis);
    if (size == Rect::unset) size = room;
    placeMember(member, axis, start + (room - size) * shareBefore(rules, axis), size, group);
  });
}

void Layout::arrangeGrid(Rect& group, int axis) {
  const Grid& grid = *gridOf(*group.parts_->group);
  int count = countMembers(group), across = columns(group, count);
  // columns() gives at least 1, so the division holds. Seven members in three columns make (7 + 2)
  // / 3 = 3 rows; n = 4 lies in column 1 and, counted from below, in row 3 - 1 - 1 = 1.
  int lines = axis == X ? std::min(across, count) : (count + across - 1) / across;
  float cell = on(grid.cell, axis), step = cell + on(grid.spacing, axis);
  float sum = step * static_cast<float>(lines) - on(grid.spacing, axis);
  float room = on(group.parts_->size, axis) - both(grid.margins, axis);
  float start = before(grid.margins, axis) + (room - sum) * shareBefore(grid, axis);
  int n = 0;
  eachMember(group, [&](Rect& member) {
    int line = axis == X ? n % across : lines - 1 - n / across;
    ++n;
    placeMember(member, axis, start + step * static_cast<float>(line), cell, group);
  });
}

// A grid that is as wide as its content stands in one column unless told otherwise.
int Layout::columns(Rect& rect, int members) {
  const WidgetParts& parts = *rect.parts_;
  const Grid& grid = *gridOf(*parts.group);
  if (grid.columns > 0) return grid.columns;
  if (fits(parts, X)) return 1;
  // The last cell needs no gap after it, so one is added to the room: a width of 340 with cells of
  // 100 and gaps of 10 is 350 / 110, three columns.
  float room = parts.size.x - both(grid.margins, X) + grid.spacing.x, step = grid.cell.x + grid.spacing.x;
  return step > 0 ? std::max(1, toInt(std::floor(room / step))) : std::max(1, members);
}

// ---- wishes -------------------------------------------------------------------------------------------------------

float Layout::asked(Rect& rect, int axis) {
  return fits(partsOf(rect), axis) ? need(rect, axis) : on(rect.place_.asked, axis);
}

Vec2 Layout::needed(Rect& rect) {
  beforeReading(rect);
  return {workOutNeed(rect, X), workOutNeed(rect, Y)};
}

float Layout::need(Rect& rect, int axis) {
  WidgetParts& parts = const_cast<WidgetParts&>(partsOf(rect));
  // Worked out at most once in a pass, as the layout asks repeatedly; what is not stale keeps its
  // old value. A needPass of 0 means it has not been asked yet.
  if (parts.needPass[axis] != pass_ && (parts.stale || !parts.needPass[axis]))
    on(parts.need, axis) = workOutNeed(rect, axis);
  parts.needPass[axis] = pass_;
  return on(parts.need, axis);
}

float Layout::workOutNeed(Rect& rect, int axis) {
  WidgetParts& parts = *rect.parts_;
  float size = 0;
  if (works(parts.group)) {
    const LayoutGroup& rules = *parts.group;
    float border = both(rules.margins, axis), gap = on(rules.spacing, axis);
    if (const Grid* grid = gridOf(rules)) {
      int count = countMembers(rect), across = columns(rect, count);
      int lines = axis == X ? across : (count + across - 1) / across;
      size = border + static_cast<float>(lines) * (on(grid->cell, axis) + gap) - gap;
    } else {
      int count = 0;
      float sum = 0, most = 0;
      eachMember(rect, [&](Rect& member) {
        float length = asked(member, axis);
        if (length == Rect::unset) length = need(member, axis);
        sum += length;
        most = std::max(most, length);
        ++count;
      });
      size = border + (runsAlong(rules, axis) ? sum + gap * static_cast<float>(count - 1) : most);
    }
    // An empty row with margins of 10 and a spacing of 8 comes to 20 - 8 = 12; the margins raise
    // that to 20 again.
    size = std::max(size, border);
  } else if (parts.content) {
    parts.asksContent = true;
    parts.inputs.content = parts.content->needNumber();
    size = axis == X ? parts.content->neededWidth() : parts.content->neededHeight(parts.size.x);
  }
  if (!works(parts.element)) return size;
  return std::max(size, axis == X ? parts.element->minWidth : parts.element->minHeight);
}

// ---- when ---------------------------------------------------------------------------------------------------------

namespace {

struct Running {
  explicit Running(bool& flag) : flag(flag) { flag = true; }
  ~Running() { flag = false; }
  bool& flag;
};

}  // namespace

void Layout::settle(Rect& root) {
  Running running(running_);
  partsOf(root);
  root.parts_->seen = changes_;
  Canvas* canvas = root.parts_->canvas;
  Vec2 size = canvas ? canvas->standOnScreen() : Vec2{};
  bool changed = findChanges(root);
  // Without a size from a canvas the root stands by its own anchors in a room of 0, so its size is
  // its difference alone.
  if (size == Vec2{}) {
    if (!changed) return;
    ++pass_;
    placeByAnchors(root, X);
    placeByAnchors(root, Y);
  } else if (changed || size != root.parts_->size) {
    ++pass_;
    place(root, X, size.x);
    place(root, Y, size.y);
  }
}

void Layout::bringUpToDate(const Rect& rect) {
  // Sizes come from above, so settling starts at the outermost Rect that an unbroken chain of
  // parents with a Rect leads to.
  const Rect* root = &rect;
  while (const Rect* outer = parentRect(*root)) root = outer;
  if (partsOf(*root).seen != changes_) settle(const_cast<Rect&>(*root));
  if (rect.object().activeInTree() || partsOf(rect).seen == changes_) return;
  bringHiddenUpToDate(rect.object());
  rect.parts_->seen = changes_;
}

// What is switched off has no place in the layout; asked for all the same, it stands where its own Rect says.
void Layout::bringHiddenUpToDate(const Object& object) {
  // From the outside in, since placeByAnchors() reads the parent's size.
  if (object.parent() && object.parent()->rect()) bringHiddenUpToDate(*object.parent());
  // Active ones in a hidden branch have been laid out together with the switched-off one above
  // them.
  if (!object.active() && object.rect()) layOutAlone(*object.rect());
}

void Layout::layOutAlone(Rect& rect) {
  Running running(running_);
  findChanges(rect);
  ++pass_;
  placeByAnchors(rect, X);
  placeByAnchors(rect, Y);
}

void Layout::rebuild(Rect& top) {
  // While `seen` equals changes_, bringUpToDate() would settle nothing. What it settles is the
  // whole tree around `top`, this time with the switched-off children.
  changed();
  Running withHidden(hiddenToo_);
  bringUpToDate(top);
}

}  // namespace engine
