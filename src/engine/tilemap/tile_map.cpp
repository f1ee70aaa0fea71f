/*
 * Keeps the cells of a map in one rectangle and draws them tile by tile or, with a set of grounds,
 * as layers of pieces on the cells' corners. On such a blended map, changed tiles pass through
 * layCorners(), which writes a code for each layer around a corner and raises the version; drawing
 * reads these codes and picks the pictures. A blended map is drawn anew while its view changes and
 * from a kept picture once it rests. cells_ and corners_ share index(), so makeRoom() must grow
 * them together.
 */
#include "engine/tilemap/tile_map.h"

#include <bit>

#include "engine/base/log.h"
#include "engine/draw/card.h"
#include "engine/draw/silhouette.h"
#include "engine/run/time.h"
#include "engine/world/object.h"

namespace engine {
namespace {

constexpr int farthestCell = 4096;  // a damaged save must not ask for all memory
constexpr int worthKeeping = 10;    // drawings; a finger that drags the map rests for a frame now and then

IntVec2 smaller(IntVec2 a, IntVec2 b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
IntVec2 larger(IntVec2 a, IntVec2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }

// Red goes into the lowest byte. Parts are clamped and rounded: 0.5 becomes 128, and 1 or more
// becomes 255, so a white tint equals the constant that drawPlain() takes as untinted.
uint32_t pack(Color c) {
  auto byte = [](float part) { return static_cast<uint32_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
  return byte(c.r) | byte(c.g) << 8 | byte(c.b) << 16 | byte(c.a) << 24;
}
Color unpack(uint32_t c) {
  auto part = [&](int shift) { return static_cast<float>(c >> shift & 255) / 255; };
  return {part(0), part(8), part(16), part(24)};
}

// The same scatter in every run, and in the sample that art/ draws of the map.
class CellDice {
 public:
  explicit CellDice(IntVec2 cell)
      : state_(static_cast<uint32_t>(cell.x) * 0x9E3779B1u ^ static_cast<uint32_t>(cell.y) * 0x85EBCA77u) {}
  // Each call moves the state on, so the order and number of calls decide what a cell gets. The
  // result keeps 24 bits, as many as a float holds exactly; it cannot round up to 1.
  float next() {  // [0, 1)
    state_ += 0x6D2B79F5u;
    uint32_t v = state_;
    v = (v ^ v >> 15) * (v | 1);
    v ^= v + (v ^ v >> 7) * (v | 61);
    return static_cast<float>((v ^ v >> 14) >> 8) / 16777216.0f;
  }
  float between(float min, float max) { return lerp(min, max, next()); }
  template <class T>
  const T& pick(const std::vector<T>& list) {
    // The list must not be empty. With three entries 0.99 gives 2.97, so index 2.
    return list[static_cast<size_t>(next() * static_cast<float>(list.size()))];
  }

 private:
  uint32_t state_;
};

// A picture with its pivot at a place of the layout.
void put(Batch& batch, const Affine& to, const Picture* picture, Vec2 at, const Paint& paint, float scale = 1,
         bool flip = false) {
  Affine place{{flip ? -scale : scale, 0}, {0, scale}, at};
  batch.picture(picture, to * place, picture->worldArea(), paint);
}

// Calls visit for each cell whose lower corner lies in the area, from back to front.
template <class Visit>
void eachCell(const Area& area, Vec2 cellSize, const CellArea& within, Visit&& visit) {
  auto floor = [](float v) { return toInt(std::floor(v)); };
  // Lower corners lie at (x - y) * w / 2 and (x + y) * h / 2, so twice the position over the cell
  // size gives the difference and the sum. At w = 0.8, 1.2 to the right is a difference of 3.
  int left = floor(area.min.x * 2 / cellSize.x), right = floor(area.max.x * 2 / cellSize.x) + 1;
  int low = std::max(floor(area.min.y * 2 / cellSize.y), within.min.x + within.min.y);
  int high = std::min(floor(area.max.y * 2 / cellSize.y) + 1, within.max.x + within.max.y - 2);
  for (int sum = high; sum >= low; --sum) {
    // x - y = difference, of the same parity as x + y; both stay within the map.
    int first = std::max({left, 2 * within.min.x - sum, sum - 2 * (within.max.y - 1)});
    // From x = (sum + difference) / 2 and y = (sum - difference) / 2: the largest x and the
    // smallest y bound the difference above, the smallest x and the largest y below.
    int last = std::min({right, 2 * (within.max.x - 1) - sum, sum - 2 * within.min.y});
    // Sum 5 with first 2 starts at 3, which is cell (4, 1); the next is 5, cell (5, 0).
    for (int difference = first + ((first + sum) & 1); difference <= last; difference += 2)
      visit(IntVec2{(sum + difference) / 2, (sum - difference) / 2});
  }
}

constexpr uint8_t whole = 15;  // the piece that covers all four cells

struct Piece {
  IntVec2 cell;
  uint8_t covered;
  uint8_t hidden;  // the cells that a higher ground covers
};

// Where a whole piece shows, in cells. Pieces lie around the corner of their cell, and overlap a little.
Area openPart(const Piece& piece) {
  // Half a cell and a bit more, so that neighbours leave no seam. A side is drawn in only when
  // both cells there are hidden: at cell (3, 2) with 4 and 8 hidden, x runs from 2.9 to 3.51, y
  // from 1.49 to 2.51.
  constexpr float reach = 0.51f, fray = 0.1f;  // the edge of the higher ground wavers
  auto towards = [&](int cells) { return (piece.hidden & cells) == cells ? fray : reach; };
  const Vec2 corner = toVec2(piece.cell);
  return {corner - Vec2{towards(4 | 8), towards(2 | 4)}, corner + Vec2{towards(1 | 2), towards(1 | 8)}};
}

// Whole pieces of a ground of one colour need no picture, and neighbours along x become one stripe.
class Stripes {
 public:
  void add(const Piece& piece) { parts_.push_back(openPart(piece)); }
  // Only the rim of a piece, towards one of its four neighbours.
  void addRim(IntVec2 cell, IntVec2 side) {
    // The piece is 1.02 wide; cut with itself moved by 0.88, it leaves a strip of 0.14 on that
    // side.
    const Area piece = openPart({cell, whole, 0});
    const Vec2 away = toVec2(side) * 0.88f;
    areas_.push_back(piece.cut({piece.min + away, piece.max + away}));
  }

  // All that was added, which is then forgotten.
  void draw(Batch& batch, const Affine& to, const IsoLayout& place, const Color& color) {
    join();
    const Vec2 half = place.cellSize / 2;
    // The same mapping as lowerCorner(), written as axes: one cell along x goes half a cell right
    // and half up, along y half left and half up.
    const Affine fromCells = to * Affine{{half.x, half.y}, {-half.x, half.y}, {}};
    for (const Area& area : areas_) {
      const auto& [min, max] = area;
      // The indices count from the corners stored so far, so they must be added before this area's
      // own four corners.
      for (size_t corner : {0, 1, 2, 0, 2, 3}) triangles_.push_back(static_cast<uint16_t>(corners_.size() + corner));
      for (Vec2 at : {min, Vec2{max.x, min.y}, max, Vec2{min.x, max.y}}) corners_.push_back({fromCells * at, {}});
      // Indices have 16 bits. A mesh goes out at 60000 corners at the latest, and with the last
      // area whatever has gathered.
      if (&area != &areas_.back() && corners_.size() < 60'000) continue;
      batch.mesh(nullptr, corners_, triangles_, {color});
      corners_.clear();
      triangles_.clear();
    }
    areas_.clear();
  }

 private:
  static constexpr float longest = 5.5f;  // cells, and one more piece; short ones are more often covered whole

  // Exact comparison works because pieces of one row get their y limits from the same sums. A
  // frayed side leaves a gap, 3.1 to 3.49 for instance, and ends the stripe.
  static bool goesOn(const Area& stripe, const Area& part) {
    return part.min.y == stripe.min.y && part.max.y == stripe.max.y && part.min.x <= stripe.max.x;
  }

  void join() {
    // Brings pieces of equal height together, from left to right, so that a stripe need only look
    // at the next one.
    std::ranges::sort(parts_, {}, [](const Area& part) { return std::tuple(part.min.y, part.max.y, part.min.x); });
    for (auto part = parts_.begin(); part != parts_.end();) {
      // A stripe grows from 1.02 by one cell at a time; at 5.02 it still takes another, so it ends
      // at 6.02 at most.
      Area stripe = *part++;
      while (part != parts_.end() && stripe.size().x < longest && goesOn(stripe, *part)) stripe.max.x = part++->max.x;
      areas_.push_back(stripe);
    }
    parts_.clear();
  }

  std::vector<Area> parts_, areas_;  // in cells
  std::vector<Corner> corners_;
  std::vector<uint16_t> triangles_;
};

// The bank has no piece for all four cells, so it has no plain colour either.
std::optional<Color> plainColour(const GroundSet::Layer& layer) {
  return layer.pieces[whole] ? layer.pieces[whole]->silhouette()->plain : std::nullopt;
}

// The layer of one colour that has the most whole pieces; 0 when there is none.
size_t commonestPlain(const GroundSet& grounds, std::span<const std::vector<Piece>> layers) {
  size_t best = 0;
  ptrdiff_t most = 0;
  for (size_t i = 1; i < layers.size(); ++i) {
    const auto count = std::ranges::count(layers[i], whole, &Piece::covered);
    // On equal counts the lower layer stays. Empty layers drop out here too, since `most` starts
    // at 0.
    if (count <= most || !plainColour(grounds.layers()[i])) continue;
    best = i;
    most = count;
  }
  return best;
}

}  // namespace

REFLECT(IsoLayout) { AUTHORED(cellSize); }

IntVec2 IsoLayout::cellAt(Vec3 world) const {
  Vec2 own = object().world().inverse() * world.xy();
  // Undoes lowerCorner(): up + across is x, up - across is y. With cells of 0.8 by 0.4 the point
  // (0.4, 0.4) gives 1.5 and 0.5, cell (1, 0). Rounding down rather than towards zero keeps
  // negative cells apart.
  float across = own.x / cellSize.x, up = own.y / cellSize.y;
  return {toInt(std::floor(up + across)), toInt(std::floor(up - across))};
}

Vec2 IsoLayout::lowerCorner(IntVec2 cell) const {
  return {static_cast<float>(cell.x - cell.y) * cellSize.x / 2, static_cast<float>(cell.x + cell.y) * cellSize.y / 2};
}

Vec2 IsoLayout::center(IntVec2 cell) const { return object().world() * (lowerCorner(cell) + Vec2{0, cellSize.y / 2}); }

REFLECT(TileMap) {
  AUTHORED(tiles, grounds, land);
  EXECUTION_ORDER(-100);  // whoever reads the map when it wakes finds it laid
}

// Where no layout is found, one is added to the map's own object. Even const calls such as
// bounds() can therefore add a component.
IsoLayout& TileMap::layout() const {
  if (auto found = object().getAbove<IsoLayout>()) return *found;
  return *object().add<IsoLayout>();
}

void TileMap::onWake() {
  if (land && grounds) {
    makeRoom({0, 0}, land->size);
    std::vector<uint8_t> layers;
    for (const Picture* tile : land->palette) layers.push_back(static_cast<uint8_t>(grounds->layerOf(tile)));
    for (int y = 0; y < land->size.y; ++y)
      for (int x = 0; x < land->size.x; ++x) cells_[index({x, y})].land = layers[land->place({x, y})];
  }
  if (tiles) {
    makeRoom({0, 0}, tiles->size);
    std::vector<uint16_t> entered;
    // Translates the sheet's palette numbers into those of this map, once per picture instead of
    // once per cell.
    for (const Picture* tile : tiles->palette) entered.push_back(enter(tile));
    for (int y = 0; y < tiles->size.y; ++y)
      for (int x = 0; x < tiles->size.x; ++x) {
        uint16_t tile = entered[tiles->place({x, y})];
        cells_[index({x, y})].tile = tile;
        tileCount_ += tile != 0;
      }
  }
  // Both ends are included here, while area_.max is not, hence the 1. It comes last because a
  // corner depends on land and tiles together.
  if (!cells_.empty()) layCorners(area_.min, area_.max - IntVec2{1, 1});
}

void TileMap::onDestroy() {
  if (kept_) Card::groundKept = -1;
}

// `max` is exclusive on entry. The first tile at (5, 5) asks for (5, 5) to (6, 6) and gets an area
// up to (7, 7), so that all four corners of the cell have a place.
void TileMap::makeRoom(IntVec2 min, IntVec2 max) {
  max = max + IntVec2{1, 1};  // the upper corners of the last cells are the lower ones of their neighbours
  if (!cells_.empty()) {
    min = smaller(min, area_.min);
    max = larger(max, area_.max);
  }
  if (!cells_.empty() && min == area_.min && max == area_.max) return;

  // index() counts by area_, so the new area must be set before the copying; the old rows are
  // found through `before`. New cells start empty and untinted.
  CellArea before = std::exchange(area_, {min, max});
  size_t count = static_cast<size_t>(area_.size().x) * static_cast<size_t>(area_.size().y);
  std::vector<Cell> cells(count);
  std::vector<Corner> corners(grounds ? count : 0);
  for (int y = before.min.y; y < before.max.y; ++y) {
    const int row = y - before.min.y;
    auto width = static_cast<ptrdiff_t>(before.size().x);
    auto to = static_cast<ptrdiff_t>(index({before.min.x, y}));
    std::copy_n(cells_.begin() + row * width, width, cells.begin() + to);
    if (grounds) std::copy_n(corners_.begin() + row * width, width, corners.begin() + to);
  }
  cells_ = std::move(cells);
  corners_ = std::move(corners);
}

// Number 0 is the null picture, so an empty cell needs no special case. With grounds, a tile that
// is none of them also ends as 0, and the cell stays empty.
uint16_t TileMap::enter(const Picture* tile) {
  auto found = std::find(palette_.begin(), palette_.end(), tile);
  if (found == palette_.end()) {
    int layer = grounds ? grounds->layerOf(tile) : 0;
    if (grounds && !layer) {
      logError("{0}: {1} has no edges, this map cannot show it", object().path(), tile->assetPath());
      return 0;
    }
    // Must grow in step with palette_: layerAt() uses the same number for both.
    layerOfTile_.push_back(static_cast<uint8_t>(layer));
    found = palette_.insert(palette_.end(), tile);
  }
  return static_cast<uint16_t>(found - palette_.begin());
}

const Picture* TileMap::tile(IntVec2 cell) const {
  return area_.contains(cell) ? palette_[cells_[index(cell)].tile] : nullptr;
}

void TileMap::setTile(IntVec2 cell, const Picture* tile) {
  if (!tile && !area_.contains(cell)) return;
  // The upper limit is exclusive: coordinates from -4096 to 4095 pass.
  if (!CellArea{{-farthestCell, -farthestCell}, {farthestCell, farthestCell}}.contains(cell))
    return logError("{0}: no map reaches to ({1}, {2})", object().path(), cell.x, cell.y);
  makeRoom(cell, cell + IntVec2{1, 1});
  // Take this reference after makeRoom(), which may replace the whole vector.
  Cell& to = cells_[index(cell)];
  tileCount_ -= to.tile != 0;
  to.tile = enter(tile);
  tileCount_ += to.tile != 0;
  to.tint = white;
  // A cell touches four corners: its own, and the lower ones of its neighbours at +x, at +y and at
  // both.
  if (grounds) layCorners(cell, cell + IntVec2{1, 1});
}

void TileMap::setTiles(std::span<const IntVec2> cells, std::span<const Picture* const> tiles) {
  // Cells beyond the end of `tiles` are emptied.
  for (size_t i = 0; i < cells.size(); ++i) setTile(cells[i], i < tiles.size() ? tiles[i] : nullptr);
}

// The area, the palette and the land stay; where a tile lay, the land shows again.
void TileMap::clear() {
  for (Cell& cell : cells_) {
    cell.tile = 0;
    cell.tint = white;
  }
  tileCount_ = 0;
  if (!cells_.empty()) layCorners(area_.min, area_.max - IntVec2{1, 1});
}

void TileMap::setTint(IntVec2 cell, Color tint) {
  if (area_.contains(cell)) cells_[index(cell)].tint = pack(tint);
}

CellArea TileMap::filled() const {
  if (!tileCount_) return {};
  // Starts inside out, so that the first tile sets both ends. The count above guarantees that
  // there is one. Tiles at (2, 3) and (4, 1) give (2, 1) to (5, 4).
  CellArea found{area_.max, area_.min};
  for (int y = area_.min.y; y < area_.max.y; ++y)
    for (int x = area_.min.x; x < area_.max.x; ++x)
      if (cells_[index({x, y})].tile) found = {smaller(found.min, {x, y}), larger(found.max, {x + 1, y + 1})};
  return found;
}

int TileMap::layerAt(IntVec2 cell) const {
  if (!area_.contains(cell)) return 0;
  const Cell& c = cells_[index(cell)];
  // A tile hides the land beneath it.
  return c.tile ? layerOfTile_[c.tile] : c.land;
}

void TileMap::layCorners(IntVec2 min, IntVec2 max) {
  if (!grounds) return;
  ++version_;
  const int bank = grounds->bankLayer();
  for (int y = min.y; y <= max.y; ++y) {
    for (int x = min.x; x <= max.x; ++x) {
      // Clockwise from the cell above the corner, so that place k stands for bit 1 << k, the
      // numbering of the pieces.
      const int around[] = {layerAt({x, y}), layerAt({x, y - 1}), layerAt({x - 1, y - 1}), layerAt({x - 1, y})};
      uint64_t found = 0;  // a bit for each layer
      // Layer numbers must stay below 64, one bit each. Four cells bring at most four layers, and
      // the bank makes five, the size of a Corner.
      for (int layer : around) found |= uint64_t{1} << layer;
      found &= ~uint64_t{1};
      const uint64_t lands = ~uint64_t{0} << bank;
      if (bank && (found & lands) && (found & ~lands)) found |= uint64_t{1} << bank;

      Corner corner{};
      for (size_t i = 0; found; ++i) {
        const int layer = std::countr_zero(found);
        found &= found - 1;
        int covered = 0;
        // Higher cells count as covered too, so a lower ground runs on beneath a higher one. With
        // layers 4, 4, 2, 0 around and the bank at 3, layer 2 covers 7, bank and land 3 each: the
        // codes are 39, 51, 67.
        for (int k = 0; k < 4; ++k) covered |= (around[k] >= layer) << k;
        corner[i] = static_cast<uint16_t>(layer * 16 + covered);
      }
      corners_[index({x, y})] = corner;
    }
  }
}

std::vector<const Picture*> TileMap::piecesAt(IntVec2 cell) const {
  std::vector<const Picture*> pieces;
  if (grounds && area_.contains(cell))
    for (uint16_t code : corners_[index(cell)])
      if (code) pieces.push_back(grounds->layers()[code / 16].pieces[code % 16]);
  return pieces;
}

Area TileMap::bounds() const {
  if (cells_.empty()) return {};
  const IsoLayout& place = layout();
  // The diamond's lowest and highest points are the corners at min and max; its leftmost has the
  // smallest x with the largest y, its rightmost the reverse.
  Vec2 low = place.lowerCorner(area_.min), high = place.lowerCorner(area_.max);
  Area own{{place.lowerCorner({area_.min.x, area_.max.y}).x, low.y},
           {place.lowerCorner({area_.max.x, area_.min.y}).x, high.y}};
  return place.object().world().bounds(own);
}

void TileMap::draw(Batch& batch, const Affine& view) {
  if ((!tileCount_ && !land) || color.a <= 0) return;  // a clear map only says where one may walk
  Affine to = view * layout().object().world();
  const Area shown = to.inverse().bounds({{}, batch.targetSize()});
  if (grounds)
    drawBlended(batch, to, shown);
  else
    drawPlain(batch, to, shown);
}

void TileMap::drawPlain(Batch& batch, const Affine& to, const Area& shown) const {
  const IsoLayout& place = layout();
  Vec2 half{0, place.cellSize.y / 2};
  // Cells are chosen by their lower corners, so those just outside are taken in: their pictures
  // may still reach into sight.
  Area near{shown.min - place.cellSize, shown.max + place.cellSize};
  eachCell(near, place.cellSize, area_, [&](IntVec2 cell) {
    const Cell& c = cells_[index(cell)];
    if (!c.tile) return;
    Paint paint{c.tint == white ? color : color * unpack(c.tint), dark, material};
    put(batch, to, palette_[c.tile], place.lowerCorner(cell) + half, paint);
  });
}

// Grounds are opaque, but they fray where they meet nothing.
bool TileMap::solidWithin(const Area& area, const IsoLayout& place) const {
  // Not area_: cells beyond the map must be visited as well, to count as nothing.
  constexpr CellArea anywhere{{-farthestCell, -farthestCell}, {farthestCell, farthestCell}};
  bool solid = true;
  // A diamond reaches half a width to either side of its lower corner and a full height up; these
  // are the cells that can touch the area.
  const Area near{area.min - place.cellSize * Vec2{0.5f, 1}, area.max + place.cellSize * Vec2{0.5f, 0}};
  eachCell(near, place.cellSize, anywhere, [&](IntVec2 cell) { solid = solid && layerAt(cell); });
  return solid;
}

// Spares the sky below the land. `from` leads from pixels to the layout.
void TileMap::coverBelow(Batch& batch, const Affine& from, const IsoLayout& place, const Area& pixels,
                         int halvings) const {
  if (solidWithin(from.bounds(pixels), place)) return batch.cover(pixels);
  if (halvings == 0) return;
  Area first = pixels, second = pixels;
  // Halves the longer side. Seven halvings turn 1280 by 720 into pieces of 80 by 90, at most 128
  // of them.
  const auto side = pixels.size().x > pixels.size().y ? &Vec2::x : &Vec2::y;
  first.max.*side = second.min.*side = pixels.center().*side;
  for (const Area& half : {first, second}) coverBelow(batch, from, place, half, halvings - 1);
}

void TileMap::drawBlended(Batch& batch, const Affine& to, const Area& shown) {
  const Vec2 screen = batch.targetSize();
  const View view{to.x, to.y, to.origin, screen, color, dark, material, version_};
  // Stores the new view and compares the old one. Whatever else drawGrounds() comes to depend on
  // must join View, or the kept picture goes stale.
  if (std::exchange(last_, view) != view) {
    kept_.reset();
    rested_ = 0;
  }
  if (rested_ < worthKeeping) {
    ++rested_;
    drawGrounds(batch, to, shown);
  } else {
    if (!kept_) kept_ = std::make_unique<Target>(IntVec2{toInt(screen.x), toInt(screen.y)});
    if (!kept_->drawn()) {
      kept_->draw({0, 0, 0, 0}, [&](Batch& own) { drawGrounds(own, to, shown); });
      Card::groundKept = Time::frame();
    }
    // Colour and darkness are already in the kept picture, so it is laid over the screen with a
    // plain paint.
    batch.picture(kept_->picture(), {}, {{}, screen}, {});
  }
  // Things on water change with time, so they stay out of the kept picture and are drawn over it
  // in every frame.
  strew(batch, to, shown, true);
}

void TileMap::drawGrounds(Batch& batch, const Affine& to, const Area& shown) const {
  const IsoLayout& place = layout();
  const Paint paint{color, dark, material};
  const bool opaque = color.a >= 1 && !material;
  // Stripes and background carry a colour and nothing else, so darkness or a material calls for
  // the pictures.
  const bool ownColours = opaque && dark == Paint().dark;
  // A lower ground must not lie over the edge of a higher one in the next cell: layer after layer.
  static std::vector<std::vector<Piece>> layers;
  // Shared by all maps to spare allocations: the contents hold for this call alone, and drawing
  // must stay on one thread.
  layers.resize(grounds->layers().size());
  for (auto& layer : layers) layer.clear();

  Area near{shown.min - place.cellSize, shown.max + place.cellSize};
  eachCell(near, place.cellSize, area_, [&](IntVec2 cell) {
    const Corner& corner = corners_[index(cell)];
    for (size_t i = 0; i < corner.size() && corner[i]; ++i) {
      // The next code covers all cells of higher layers, so its lower four bits are what hides
      // this piece.
      const uint16_t above = i + 1 < corner.size() ? corner[i + 1] : 0;
      layers[corner[i] / 16].push_back({cell, static_cast<uint8_t>(corner[i] % 16), static_cast<uint8_t>(above % 16)});
    }
  });

  // Where only land is in sight, one of its grounds becomes the background, which costs nothing.
  const size_t backdrop = ownColours && solidWithin(shown, place) ? commonestPlain(*grounds, layers) : 0;
  if (backdrop)
    batch.fill(*plainColour(grounds->layers()[backdrop]) * color);
  else if (opaque)
    coverBelow(batch, to.inverse(), place, {{}, batch.targetSize()}, 7);

  static Stripes stripes;
  // For a whole piece of the background: a neighbour whose lowest layer is lower gets the rim
  // between them painted over. With background 4, a neighbour's code 39 means layer 2, so a rim is
  // added.
  auto mendRims = [&](IntVec2 cell) {  // pieces of a lower ground reach a little into the background
    for (IntVec2 side : {IntVec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
      if (area_.contains(cell + side) && corners_[index(cell + side)][0] / 16u < backdrop) stripes.addRim(cell, side);
  };
  for (size_t i = 1; i < layers.size(); ++i) {
    const GroundSet::Layer& layer = grounds->layers()[i];
    const auto plain = ownColours ? plainColour(layer) : std::nullopt;
    for (const Piece& piece : layers[i]) {
      if (plain && piece.covered == whole)
        i == backdrop ? mendRims(piece.cell) : stripes.add(piece);
      else if (const Picture* picture = layer.pieces[piece.covered])
        put(batch, to, picture, place.lowerCorner(piece.cell), paint);
    }
    if (plain) stripes.draw(batch, to, place, *plain * color);
  }

  strew(batch, to, shown, false);
}

// What lies on water moves, all else rests.
void TileMap::strew(Batch& batch, const Affine& to, const Area& shown, bool onWater) const {
  const IsoLayout& place = layout();
  // Wider than for the grounds, since patches are enlarged up to 2.6 times.
  const Area wide{shown.min - place.cellSize * 2.5f, shown.max + place.cellSize * 2.5f};
  eachCell(wide, place.cellSize, area_, [&](IntVec2 cell) {
    const int layer = layerAt(cell);
    // Layer 0 and the bank have no ground. The first is ruled out here, and layerAt() cannot
    // return the second, as layerOf() skips it.
    if (layer && grounds->layers()[static_cast<size_t>(layer)].ground->water == onWater)
      strewCell(batch, to, place, cell);
  });
}

// Loose things in every third cell, and wide patches of another green.
void TileMap::strewCell(Batch& batch, const Affine& to, const IsoLayout& place, IntVec2 cell) const {
  const int layer = layerAt(cell);
  const Ground& ground = *grounds->layers()[static_cast<size_t>(layer)].ground;
  CellDice dice(cell);
  Vec2 middle = place.lowerCorner(cell) + Vec2{0, place.cellSize.y / 2};

  auto meadowAround = [&] {
    // Looks at nine cells two steps apart, the cell itself among them; those between are not
    // checked.
    for (int dx = -2; dx <= 2; dx += 2)
      for (int dy = -2; dy <= 2; dy += 2) {
        int other = layerAt(cell + IntVec2{dx, dy});
        if (!other || !grounds->layers()[static_cast<size_t>(other)].ground->meadow) return false;
      }
    return true;
  };
  // The dice come first in the condition, so this number is used up whether or not patches exist.
  if (dice.next() < 0.14f && !grounds->patches.empty() && meadowAround()) {
    const Picture* patch = dice.pick(grounds->patches);
    float size = dice.between(1, 2.6f);
    put(batch, to, patch, middle, {color, dark, material}, size, dice.next() < 0.5f);
  }
  if (dice.next() >= 0.34f || ground.details.empty()) return;
  Vec2 at = middle + Vec2{dice.between(-0.1f, 0.1f), dice.between(-0.1f, 0.1f)} * place.cellSize;
  const Picture* detail = dice.pick(ground.details);
  bool flip = dice.next() < 0.5f;
  Color shade = color;
  if (ground.water) {  // ripples come and go
    // Wrapped before it becomes a float, which would lose the small steps of a long running time.
    float phase = dice.next() * 2 * pi, time = static_cast<float>(std::fmod(Time::game(), 3600));
    // The strength swings between 0.2 and 1 of the map's own.
    shade.a *= 0.6f + 0.4f * std::sin(time * 1.4f + phase);
    at.x += 0.05f * std::sin(time * 0.7f + phase);
  }
  put(batch, to, detail, at, {shade, dark, material}, 1, flip);
}

}  // namespace engine
