#include "world/map/path_finder.h"

#include <bit>
#include <cstring>

namespace {

// Places in the open list, of which the first is wanted: a bit for each, and above them a bit for each word that has
// any.
class Places {
 public:
  void Reserve(size_t count) {
    for (size_t level = 0, n = count; level < words_.size(); ++level) words_[level].resize(n = n / 64 + 1);
  }
  void Add(uint32_t place) {
    for (auto& level : words_) level[place >> 6] |= uint64_t{1} << (place & 63), place >>= 6;
  }
  void Remove(uint32_t place) {
    for (auto& level : words_) {
      if (level[place >> 6] &= ~(uint64_t{1} << (place & 63))) return;
      place >>= 6;
    }
  }
  // -1: there is none.
  int First() const {
    size_t word = 0;
    while (!words_[2][word])
      if (++word == words_[2].size()) return -1;
    for (int level = 2; level > 0; --level)
      word = word * 64 + static_cast<size_t>(std::countr_zero(words_[level][word]));
    return static_cast<int>(word * 64) + std::countr_zero(words_[0][word]);
  }
  void Clear() {
    for (int place = First(); place >= 0; place = First()) {
      words_[0][static_cast<size_t>(place) >> 6] = uint64_t{1} << (place & 63);
      Remove(static_cast<uint32_t>(place));
    }
  }

 private:
  std::array<std::vector<uint64_t>, 3> words_;
};

struct OpenCell {
  uint32_t cell;
  int16_t x, y;
};

// Kept between searches, so that none of them allocates.
struct Workshop {
  std::vector<uint8_t> state;     // by cell
  std::vector<uint8_t> cameFrom;  // by cell: the step that led there
  std::vector<uint32_t> place;    // by cell: where it stands in the open list
  std::vector<OpenCell> open;
  Places places[2];

  void Reserve(size_t cells) {
    if (state.size() >= cells) return;
    state.resize(cells), cameFrom.resize(cells), place.resize(cells), open.resize(cells);
    for (Places& all : places) all.Reserve(cells);
  }
};

constexpr uint8_t shut = 0, fresh = 1;  // blocked or finished; not reached yet. Above: 2 + the set that it is open in
constexpr auto& steps = NativePathMap::directions;

}  // namespace

// A* with the distance to the goal as estimate. Of equally good cells the earliest in the open list goes first, and the
// last of the list takes the place of the one taken out; which of several shortest ways a unit walks hangs on that.
//
// Each step costs 1 and brings the goal nearer or farther by 1, so the length of the best way through a cell stays the
// same or grows by 2. All open cells thus belong to one of two sets, `near` and `far`, and no sums are kept at all.
void PathFinderJobs::FindPath(const NativePathMap& map, const OverlayTile* start, const OverlayTile& goal,
                              std::span<const OverlayTilePtr> ignored, bool ignoreAllBlocked, std::vector<Vec3>& path) {
  path.clear();
  if (!start || start->gridIndex == goal.gridIndex) return;
  if (!map.InReach(start->gridIndex) || !map.Contains(goal.gridIndex)) return;

  static Workshop shop;
  const std::vector<uint8_t>& passable = ignoreAllBlocked ? map.exists_ : map.walkable_;
  shop.Reserve(passable.size());
  uint8_t* const state = shop.state.data();
  std::memcpy(state, passable.data(), passable.size());
  for (const OverlayTilePtr& cell : ignored) {
    if (cell && map.Contains(cell->gridIndex) && map.GetWorldPosition(cell->gridIndex) == cell->worldPosition)
      state[map.Place(cell->gridIndex)] = fresh;
  }
  const uint32_t first = static_cast<uint32_t>(map.Place(start->gridIndex));
  const uint32_t last = static_cast<uint32_t>(map.Place(goal.gridIndex));
  if (state[last] == shut) return;

  const int stepCells[] = {map.rowLength_, -map.rowLength_, 1, -1};
  OpenCell* const open = shop.open.data();
  uint32_t* const place = shop.place.data();
  uint32_t count = 0;
  uint8_t near = 0, far = 1;
  const auto add = [&](OpenCell cell, uint8_t set) {
    state[cell.cell] = 2 + set;
    place[cell.cell] = count;
    shop.places[set].Add(count);
    open[count++] = cell;
  };
  add({first, static_cast<int16_t>(start->gridIndex.x), static_cast<int16_t>(start->gridIndex.y)}, near);

  // Once the goal is near, nothing can change the way to it any more.
  while (state[last] != 2 + near) {
    const int best = shop.places[near].First();
    if (best < 0) {
      if (count == 0) return;
      std::swap(near, far);
      continue;
    }
    const OpenCell cell = open[best];
    shop.places[near].Remove(static_cast<uint32_t>(best));
    if (const uint32_t end = --count; end != static_cast<uint32_t>(best)) {
      Places& places = shop.places[state[open[end].cell] - 2];
      places.Remove(end);
      places.Add(static_cast<uint32_t>(best));
      open[best] = open[end];
      place[open[best].cell] = static_cast<uint32_t>(best);
    }
    state[cell.cell] = shut;

    const bool nearer[] = {cell.x<goal.gridIndex.x, cell.x> goal.gridIndex.x,
                           cell.y<goal.gridIndex.y, cell.y> goal.gridIndex.y};
    for (uint8_t step = 0; step < 4; ++step) {
      const uint32_t next = cell.cell + static_cast<uint32_t>(stepCells[step]);
      if (state[next] == fresh) {
        add({next, static_cast<int16_t>(cell.x + steps[step].x), static_cast<int16_t>(cell.y + steps[step].y)},
            nearer[step] ? near : far);
      } else if (state[next] == 2 + far && nearer[step]) {
        shop.places[far].Remove(place[next]);
        shop.places[near].Add(place[next]);
        state[next] = 2 + near;
      } else {
        continue;
      }
      shop.cameFrom[next] = step;
    }
  }
  for (Places& places : shop.places) places.Clear();

  size_t length = 0;
  for (uint32_t at = last; at != first; at -= static_cast<uint32_t>(stepCells[shop.cameFrom[at]])) ++length;
  path.resize(length);
  for (uint32_t at = last; at != first; at -= static_cast<uint32_t>(stepCells[shop.cameFrom[at]]))
    path[--length] = map.worldPositions_[at];
}
