#include "world/map/path_finder.h"

#include <bit>

namespace {

// Places in the open list, of which the first is wanted: a bit for each, and above them a bit for each word that has
// any.
class Places {
 public:
  void Reserve(size_t count) {
    for (auto& level : words_) {
      count = count / 64 + 1;
      level.resize(count);
    }
  }
  void Add(uint32_t place) {
    for (auto& level : words_) {
      level[place >> 6] |= uint64_t{1} << (place & 63);
      place >>= 6;
    }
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

constexpr auto& steps = NativePathMap::directions;

// A* with the distance to the goal as estimate. Of equally good cells the earliest in the open list goes first, and the
// last of the list takes the place of the one taken out; which of several shortest ways a unit walks hangs on that.
//
// Each step costs 1 and brings the goal nearer or farther by 1, so the length of the best way through a cell stays the
// same or grows by 2. All open cells thus belong to one of two sets, near and far, and no sums are kept at all.
//
// One serves all searches, so that none of them allocates.
class Search {
 public:
  void Begin(const std::vector<uint8_t>& passable, int rowLength) {
    if (state_.size() < passable.size()) Reserve(passable.size());
    std::ranges::copy(passable, state_.begin());
    stepCells_ = {rowLength, -rowLength, 1, -1};
    for (Places& places : places_) places.Clear();
    count_ = 0;
  }
  void LetThrough(uint32_t cell) { state_[cell] = fresh; }

  // False when there is no way.
  bool Run(OpenCell start, OpenCell goal) {
    if (state_[goal.cell] == shut) return false;
    Open(start, near_);
    // Once the goal is near, nothing can change the way to it any more.
    while (state_[goal.cell] != opened + near_) {
      if (count_ == 0) return false;
      if (const int best = places_[near_].First(); best >= 0)
        Expand(TakeOut(static_cast<uint32_t>(best)), goal);
      else
        std::swap(near_, far_);
    }
    return true;
  }
  uint32_t Before(uint32_t cell) const { return cell - static_cast<uint32_t>(stepCells_[cameFrom_[cell]]); }

 private:
  // A cell is blocked or finished; not reached yet; or `opened` plus the set that it is open in.
  static constexpr uint8_t shut = 0, fresh = 1, opened = 2;

  void Reserve(size_t cells) {
    state_.resize(cells);
    cameFrom_.resize(cells);
    place_.resize(cells);
    open_.resize(cells);
    for (Places& places : places_) places.Reserve(cells);
  }

  void Open(OpenCell cell, uint8_t set) {
    state_[cell.cell] = opened + set;
    place_[cell.cell] = count_;
    places_[set].Add(count_);
    open_[count_++] = cell;
  }

  OpenCell TakeOut(uint32_t place) {
    const OpenCell taken = open_[place];
    places_[near_].Remove(place);
    if (const uint32_t end = --count_; end != place) {
      Places& places = places_[state_[open_[end].cell] - opened];
      places.Remove(end);
      places.Add(place);
      open_[place] = open_[end];
      place_[open_[place].cell] = place;
    }
    state_[taken.cell] = shut;
    return taken;
  }

  void Expand(OpenCell from, OpenCell goal) {
    const bool nearer[] = {from.x < goal.x, goal.x < from.x, from.y < goal.y, goal.y < from.y};
    for (uint8_t step = 0; step < 4; ++step) {
      const uint32_t next = from.cell + static_cast<uint32_t>(stepCells_[step]);
      if (state_[next] == fresh) {
        Open({next, static_cast<int16_t>(from.x + steps[step].x), static_cast<int16_t>(from.y + steps[step].y)},
             nearer[step] ? near_ : far_);
        cameFrom_[next] = step;
      } else if (state_[next] == opened + far_ && nearer[step]) {
        places_[far_].Remove(place_[next]);
        places_[near_].Add(place_[next]);
        state_[next] = opened + near_;
        cameFrom_[next] = step;
      }
    }
  }

  std::vector<uint8_t> state_;     // by cell
  std::vector<uint8_t> cameFrom_;  // by cell: the step that led there
  std::vector<uint32_t> place_;    // by cell: where it stands in the open list
  std::vector<OpenCell> open_;
  uint32_t count_ = 0;  // of the open list
  Places places_[2];
  uint8_t near_ = 0, far_ = 1;
  std::array<int, 4> stepCells_{};
};

}  // namespace

void PathFinderJobs::FindPath(const NativePathMap& map, const OverlayTile* start, const OverlayTile& goal,
                              std::span<const OverlayTilePtr> ignored, bool ignoreAllBlocked, std::vector<Vec3>& path) {
  path.clear();
  if (!start || start->gridIndex == goal.gridIndex) return;
  if (!map.InReach(start->gridIndex) || !map.Contains(goal.gridIndex)) return;
  const auto cellAt = [&](IntVec2 index) {
    return OpenCell{static_cast<uint32_t>(map.Place(index)), static_cast<int16_t>(index.x),
                    static_cast<int16_t>(index.y)};
  };

  static Search search;
  search.Begin(ignoreAllBlocked ? map.exists_ : map.walkable_, map.rowLength_);
  for (const OverlayTilePtr& cell : ignored)
    if (cell && map.Contains(cell->gridIndex) && map.GetWorldPosition(cell->gridIndex) == cell->worldPosition)
      search.LetThrough(cellAt(cell->gridIndex).cell);

  const OpenCell first = cellAt(start->gridIndex), last = cellAt(goal.gridIndex);
  if (!search.Run(first, last)) return;
  for (uint32_t at = last.cell; at != first.cell; at = search.Before(at)) path.push_back(map.worldPositions_[at]);
  std::ranges::reverse(path);
}
