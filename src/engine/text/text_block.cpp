/*
 * Breaks letters into lines, places them and draws them from shared glyph sheets, redoing only
 * what is stale. set() reads the letters and clears `placed`; place() finds size, lines and pens
 * in units and clears `collected`; draw() chooses a pixel scale and collects quads from Glyphs.
 * Quads are also collected anew when the generation of the sheets changes, since their places are
 * then void. Effects on single letters are applied at drawing and leave both layout and quads
 * alone.
 */
#include "engine/text/text_block.h"

#include <limits>

#include "engine/draw/batch.h"
#include "engine/draw/picture.h"
#include "engine/text/glyphs.h"
#include "engine/text/markup.h"

namespace engine {
namespace {

constexpr float lineSizes = 1.2f, baseSizes = 0.98f;  // height of a line, and its base line below its top
constexpr float endless = std::numeric_limits<float>::infinity();
constexpr uint32_t longWord = 24;  // letters; only longer words are broken anywhere

bool oneOf(std::u32string_view list, char32_t c) { return list.find(c) != list.npos; }

// May a line end between these two?
bool breakable(char32_t a, char32_t b) {
  // Words in ASCII hold together unless a blank is on either side; one character beyond ASCII is
  // enough to allow a break. The next line keeps closing signs from starting a line and opening
  // ones from ending it.
  if (a < 128 && b < 128 && a != ' ' && b != ' ') return false;
  return !oneOf(U"，。！？；：、）》”’】…—%,.!?;:)", b) && !oneOf(U"（《“‘【(", a);
}

struct Line {
  // `end` is exclusive. A line break character lies between two lines and belongs to neither,
  // which is how fillLastLine tells a wrapped line from a new paragraph.
  uint32_t begin, end;
  float width;  // without the blanks at its end, in sizes
};

// A letter on its way to the screen: pixels around the pen of the first one, as it was drawn.
struct Quad {
  SheetPlace place;
  Vec2 min, max;
  uint32_t letter;
  bool outline;
};

// One colour for all, an upper and a lower one, or four from the upper left on; as a batch wants them.
std::array<Color, 4> cornersOf(const std::vector<Color>& gradient) {
  // Needs at least one colour. The order returned is lower left, lower right, upper right, upper
  // left; with two colours the first is the upper one.
  if (gradient.size() < 4) return {gradient.back(), gradient.back(), gradient[0], gradient[0]};
  return {gradient[2], gradient[3], gradient[1], gradient[0]};
}

// Relative to b, so with b at 0, an unknown rest, no positive scale is near.
bool near(float a, float b) { return std::abs(a - b) <= 0.001f * b; }
// Halves go up on both sides of zero: 2.5 becomes 3, -2.5 becomes -2.
float wholePixel(float v) { return std::floor(v + 0.5f); }

}  // namespace

struct TextBlock::Layout {
  std::string text;
  TextStyle style;
  std::vector<Letter> letters;
  float widestLine = 0;  // without wrapping, in sizes
  uint32_t changes = 0;

  // In the rectangle.
  Vec2 room, origin;
  bool placed = false, fits = true;
  float size = 0;  // of the letters, once they have shrunk
  Vec2 end;        // the pen behind the last one
  std::vector<Line> lines;

  // On the screen.
  float rest = 0;    // pixels per unit while nothing zooms, if the owner knows
  float pixels = 0;  // pixels per unit at which the letters were drawn
  float seenScale = 0;
  int still = 0;  // drawings at that scale
  bool collected = false;
  uint32_t generation = 0;
  std::vector<Quad> quads;

  size_t shown = SIZE_MAX;  // characters
  // Lifts and bends are either empty or hold one entry per letter; drawing indexes them without a
  // check.
  std::vector<float> lifts;
  std::vector<Affine> bends;  // around each letter's pen

  Line line(uint32_t begin, uint32_t end) const;
  uint32_t lastBreak(uint32_t begin, uint32_t cut) const;  // at or before the cut
  void breakLines(float width, std::vector<Line>& out) const;
  void fillLastLine(float width, std::vector<Line>& out) const;
  float linesHeight(size_t count, float letterSize) const { return count * letterSize * lineSizes * style.lineHeight; }
  void place();
  GlyphKey key(const Letter& letter, float pen, bool outline) const;
  template <class Visit>
  void eachGlyph(Visit&& visit) const;
  void collect();
  void chooseScale(const Affine& to);
};

// Blanks move the pen but not `filled`, so those at the end do not count: two letters of 0.5 and
// two blanks of 0.25 are 1 wide, not 1.5.
Line TextBlock::Layout::line(uint32_t begin, uint32_t end) const {
  float pen = 0, filled = 0;
  for (uint32_t i = begin; i < end; ++i) {
    pen += letters[i].advance;
    if (letters[i].character != ' ') filled = pen;
  }
  return {begin, end, filled};
}

// Gives `begin` when there is no place to break. The cut must be the index of an existing letter,
// as that letter is read.
uint32_t TextBlock::Layout::lastBreak(uint32_t begin, uint32_t cut) const {
  while (cut > begin && !breakable(letters[cut - 1].character, letters[cut].character)) --cut;
  return cut;
}

// `width` in sizes of the letters.
void TextBlock::Layout::breakLines(float width, std::vector<Line>& out) const {
  out.clear();
  uint32_t begin = 0;
  float pen = 0;
  // Runs one step past the last letter to close the last paragraph; an empty text therefore has
  // one empty line.
  for (uint32_t i = 0; i <= letters.size(); ++i) {
    if (i == letters.size() || letters[i].character == '\n') {
      out.push_back(line(begin, i));
      fillLastLine(width, out);
      begin = i + 1;
      pen = 0;
      continue;
    }
    pen += letters[i].advance;
    // Blanks may hang over the edge, so a line does not begin with the blank that overflowed.
    if (pen <= width || letters[i].character == ' ') continue;
    // With "hello world" overflowing at "r", the cut goes back to "w" and the blank stays on the
    // first line. A word without a break runs over the edge until it has 24 letters before the
    // current one, then it is cut right here.
    uint32_t cut = lastBreak(begin, i);
    if (cut == begin && i - begin >= longWord) cut = i;
    if (cut == begin) continue;
    out.push_back(line(begin, cut));
    begin = cut;
    // The letters from the cut up to this one have already been passed, so the new line starts
    // with their width.
    pen = line(begin, i + 1).width;
  }
}

// A sign that would stand alone on a paragraph's last line takes another one down with it.
void TextBlock::Layout::fillLastLine(float width, std::vector<Line>& out) const {
  if (out.size() < 2) return;
  Line &before = out[out.size() - 2], &last = out.back();
  const bool wrapped = before.end == last.begin && last.begin < last.end;
  // Left alone if the paragraph did not wrap, if its last line starts with ASCII, or if that line
  // could itself be broken and so holds more than one sign.
  if (!wrapped || letters[last.begin].character < 128 || lastBreak(last.begin, last.end - 1) > last.begin) return;
  // With "真" ending one line and "好。" alone on the last, the cut falls before "真" and the last
  // line becomes "真好。". It is dropped if the line before would be left empty or the last one too
  // wide.
  const uint32_t cut = lastBreak(before.begin, last.begin - 1);
  const Line fuller = line(cut, last.end);
  if (cut == before.begin || letters[cut].character < 128 || fuller.width > width) return;
  before = line(before.begin, cut);
  last = fuller;
}

void TextBlock::Layout::place() {
  // Shrinks by one unit at a time until the lines fit or the minimum is reached: 30 with a minimum
  // of 24 tries 30, 29 and so on to 24. A minimum of 0 forbids shrinking. The last try is kept
  // even if it does not fit.
  for (size = style.size;; size = std::max(size - 1, style.min)) {
    breakLines(style.wrap ? (room.x + 0.01f) / size : endless, lines);
    float widest = 0;
    for (const Line& line : lines) widest = std::max(widest, line.width);
    // One unit of width and 0.3 sizes of height may stick out before the letters shrink.
    fits = widest * size <= room.x + 1 && linesHeight(lines.size(), size) <= room.y + size * 0.3f;
    if (fits || style.min <= 0 || size <= style.min) break;
  }
  float step = linesHeight(1, size);
  constexpr float shares[] = {0, 0.5f, 1};
  float top =
      room.y - (room.y - step * lines.size()) * shares[static_cast<int>(style.valign)] - (step - size * lineSizes) / 2;
  float base = top - size * baseSizes;
  for (const Line& line : lines) {
    float pen = (room.x - line.width * size) * shares[static_cast<int>(style.align)];
    for (uint32_t i = line.begin; i < line.end; ++i) {
      letters[i].x = pen;
      letters[i].y = base;
      pen += letters[i].advance * size;
    }
    end = {pen, base};
    // The line break gets a pen too, so that a caret can stand at the end of its line.
    if (line.end < letters.size() && letters[line.end].character == '\n') {
      letters[line.end].x = pen;
      letters[line.end].y = base;
    }
    base -= step;
  }
  placed = true;
  collected = false;
}

GlyphKey TextBlock::Layout::key(const Letter& letter, float pen, bool outline) const {
  auto quarters = [&](float units) {
    // The cap of 1000 pixels keeps the quarters at 4000, well within 16 bits.
    return static_cast<uint16_t>(std::lround(std::min(units * pixels, 1000.0f) * 4));
  };
  GlyphKey key{letter.character, letter.bold};
  key.size = std::max<uint16_t>(quarters(size * letter.scale), 1);
  key.outline = quarters(size * style.thicken);
  // At least one quarter more than the letter itself, or a very thin outline would share its key
  // and picture.
  if (outline) key.outline += std::max<uint16_t>(quarters(size * style.outlineWidth), 1);
  key.shift = static_cast<uint8_t>((pen - std::floor(pen)) * 4);
  return key;
}

// Outlines come first, so that none covers a neighbour.
template <class Visit>
void TextBlock::Layout::eachGlyph(Visit&& visit) const {
  if (letters.empty()) return;
  // Pens count from the first letter, so a text that merely moves keeps its keys and quads.
  Vec2 first{letters[0].x, letters[0].y};
  for (bool outline : {true, false}) {
    if (outline && style.outline.a <= 0) continue;
    for (const Letter& letter : letters) {
      if (!letter.seen() || (outline && letter.picture)) continue;
      Vec2 pen = (Vec2{letter.x, letter.y} - first) * pixels;
      // Full characters stand on whole pixels; between narrow ones half a pixel would show.
      bool narrow = letter.advance < 0.9f * letter.scale;
      // A narrow letter at 7.6 goes to 7.5 and a full one to 8. Quarters are also what the key's
      // shift can express.
      pen = {narrow ? wholePixel(pen.x * 4) / 4 : wholePixel(pen.x), wholePixel(pen.y)};
      visit(letter, pen, outline);
    }
  }
}

void TextBlock::Layout::collect() {
  quads.clear();
  generation = Glyphs::generation();
  eachGlyph([&](const Letter& letter, Vec2 pen, bool outline) {
    Quad quad{{}, pen, pen, static_cast<uint32_t>(&letter - letters.data()), outline};
    if (letter.picture) {
      float height = size * letter.scale * pixels;
      // Pictures reach 0.12 of their height below the base line; quad() uses the same share and
      // must agree.
      quad.min.y -= height * 0.12f;
      quad.max = quad.min + Vec2{letter.advance * size * pixels, height};
    } else {
      const Glyph& glyph = Glyphs::get(key(letter, pen.x, outline));
      quad.place = glyph.place;
      // Only the whole part of the pen: its fraction is already in the glyph's picture, through
      // the shift in the key.
      quad.min = Vec2{std::floor(pen.x), pen.y} + glyph.min;
      quad.max = Vec2{std::floor(pen.x), pen.y} + glyph.max;
    }
    quads.push_back(quad);
  });
  collected = true;
}

// Letters keep the pixel size they were drawn at while something zooms. Much larger ones are drawn anew at once, in
// steps that many texts share; what stands still for a while gets exactly its own size.
void TextBlock::Layout::chooseScale(const Affine& to) {
  constexpr float step = 1.25f;
  float scale = to.y.length(), before = pixels;
  if (pixels == 0) pixels = rest > 0 ? rest : scale;
  still = near(scale, seenScale) ? still + 1 : 0;
  seenScale = scale;
  // Two further drawings suffice at the known scale of rest; elsewhere it takes 45, so that a
  // pause in a zoom does not draw new letters.
  int aWhile = near(scale, rest) ? 2 : 45;
  if (scale > pixels * 1.3f) {
    float start = rest > 0 ? rest : 1;
    // Steps are counted from the scale at rest, so texts with the same rest meet at the same
    // sizes: rest 2 and scale 3 give two steps, 2 * 1.25 * 1.25 = 3.125.
    pixels = start * std::pow(step, std::ceil(std::log(scale / start) / std::log(step)));
  } else if (still >= aWhile && !near(scale, pixels) && scale * size > 4) {
    pixels = scale;
  }
  if (pixels != before) collected = false;
}

TextBlock::TextBlock() : layout_(std::make_unique<Layout>()) {}
TextBlock::~TextBlock() = default;
TextBlock::TextBlock(TextBlock&&) noexcept = default;
TextBlock& TextBlock::operator=(TextBlock&&) noexcept = default;

void TextBlock::set(std::string_view text, const TextStyle& style) {
  Layout& l = *layout_;
  // Only these three change the letters; other fields of the style just need a new placing.
  bool sameLetters = text == l.text && style.bold == l.style.bold && style.raw == l.style.raw;
  if (sameLetters && style == l.style) return;
  if (!sameLetters) {
    l.text = text;
    readLetters(text, style.bold, style.raw, l.letters);
    // Endless lines are the paragraphs. Their widest is kept in sizes, so a new letter size needs
    // no new measuring.
    l.breakLines(endless, l.lines);
    l.widestLine = 0;
    for (const Line& line : l.lines) l.widestLine = std::max(l.widestLine, line.width);
    // Effects go by the letter's index and would hit the wrong ones in a new text.
    l.shown = SIZE_MAX;
    l.lifts.clear();
    l.bends.clear();
  }
  l.style = style;
  l.placed = false;
  ++l.changes;
}

uint32_t TextBlock::changes() const { return layout_->changes; }

float TextBlock::preferredWidth() const { return layout_->widestLine * layout_->style.size; }

float TextBlock::preferredHeight(float width) const {
  const Layout& l = *layout_;
  // A list of its own, so that asking for a height leaves the placed lines alone. It is shared by
  // all blocks, so calls must not overlap. The height is that of the full size, before any
  // shrinking.
  static std::vector<Line> lines;
  l.breakLines(l.style.wrap ? (width + 0.01f) / l.style.size : endless, lines);
  return l.linesHeight(lines.size(), l.style.size);
}

void TextBlock::layOut(const Area& room) {
  Layout& l = *layout_;
  // The origin is kept apart from the pens: a room that only moves needs no new placing.
  l.origin = room.min;
  if (l.placed && l.room == room.size()) return;
  l.room = room.size();
  l.place();
}

bool TextBlock::fits() const { return layout_->fits; }

float TextBlock::letterSize() const { return layout_->size; }

void TextBlock::setRest(float pixelsPerUnit) { layout_->rest = pixelsPerUnit; }

bool TextBlock::prepare() {
  Layout& l = *layout_;
  if (l.pixels == 0) l.pixels = l.rest;
  // Without a scale no key can be made, so there is nothing to wait for; draw() gets the letters
  // itself.
  if (l.pixels == 0) return true;
  // The key needs a size, and the shrunk one is known only after place(), which sets it anew.
  if (!l.placed) l.size = l.style.size;
  static std::vector<GlyphKey> keys;
  keys.clear();
  for (const Letter& letter : l.letters) {
    if (!letter.seen() || letter.picture) continue;
    // Only the picture without a shift is asked for; narrow letters at other quarters are drawn
    // when collect() first needs them.
    keys.push_back(l.key(letter, 0, false));
    if (l.style.outline.a > 0) keys.push_back(l.key(letter, 0, true));
  }
  return Glyphs::prepare(keys);
}

void TextBlock::draw(Batch& batch, const Affine& to, Color colour, const Paint& paint) {
  Layout& l = *layout_;
  // A flat transform shows nothing, and refusing it here also keeps a scale of 0 out of the
  // division by `pixels`.
  if (l.letters.empty() || to.determinant() == 0) return;
  // The order matters: chooseScale needs the size found by place(), and collect needs the scale.
  if (!l.placed) l.place();
  l.chooseScale(to);
  if (!l.collected || l.generation != Glyphs::generation()) l.collect();

  // From the pixels of the letters to those of the screen; onto whole ones where nothing is turned or zoomed.
  Affine place = to * Affine{{1 / l.pixels, 0}, {0, 1 / l.pixels}, l.origin + Vec2{l.letters[0].x, l.letters[0].y}};
  if (near(place.x.x, 1) && near(place.y.y, 1) && place.upright())
    place = {{1, 0}, {0, 1}, {wholePixel(place.origin.x), wholePixel(place.origin.y)}};

  std::array<Color, 4> corners;
  bool shaded = !l.style.gradient.empty();
  if (shaded) corners = cornersOf(l.style.gradient);
  for (const Quad& quad : l.quads) {
    // Hidden letters keep their place, so lines do not jump while a text appears bit by bit.
    if (quad.letter >= l.shown) continue;
    const Letter& letter = l.letters[quad.letter];
    // A tag's colour replaces the text's but is multiplied by its alpha, as is the outline below,
    // so they fade together.
    Color own = letter.coloured ? letter.colour.withAlpha(letter.colour.a * colour.a) : colour;
    if (quad.outline) own = l.style.outline.withAlpha(l.style.outline.a * own.a);
    Paint painted{paint.color * own, paint.dark, paint.material};
    Area where{quad.min, quad.max};
    if (!l.lifts.empty()) {
      where.min.y += l.lifts[quad.letter] * l.pixels;
      where.max.y += l.lifts[quad.letter] * l.pixels;
    }
    Affine at = place;
    if (!l.bends.empty()) {
      Vec2 pen = Vec2{letter.x - l.letters[0].x, letter.y - l.letters[0].y} * l.pixels;
      Affine bend = l.bends[quad.letter];
      // Turns about the pen instead of the origin: bend(pen) comes out as the pen plus the bend's
      // own offset, which is in units and so needs `pixels`.
      bend.origin = pen + bend.origin * l.pixels - bend.direction(pen);
      at = place * bend;
    }
    if (letter.picture)
      batch.picture(letter.picture, at, where, painted);
    else
      batch.place(quad.place, at, where, painted, shaded && !quad.outline ? &corners : nullptr);
  }
}

size_t TextBlock::characterCount() const { return layout_->letters.size(); }

void TextBlock::showOnly(size_t characters) { layout_->shown = characters; }

void TextBlock::lift(size_t character, float height) {
  Layout& l = *layout_;
  // An index past the end is ignored. A lift lasts until the letters change.
  if (character >= l.letters.size()) return;
  if (l.lifts.empty()) l.lifts.resize(l.letters.size());
  l.lifts[character] = height;
}

std::optional<std::array<Vec2, 4>> TextBlock::quad(size_t character) const {
  const Layout& l = *layout_;
  if (character >= l.letters.size() || !l.letters[character].seen()) return std::nullopt;
  const Letter& letter = l.letters[character];
  float height = l.size * letter.scale, width = l.size * letter.advance;
  Vec2 min = l.origin + Vec2{letter.x, letter.y - height * 0.12f};
  // From the lower left corner clockwise, in the coordinates of the room, without lifts or bends;
  // setQuad relies on both.
  return std::array{min, min + Vec2{0, height}, min + Vec2{width, height}, min + Vec2{width, 0}};
}

void TextBlock::setQuad(size_t character, const std::array<Vec2, 4>& corners) {
  Layout& l = *layout_;
  auto before = quad(character);
  if (!before) return;
  Vec2 pen = l.origin + Vec2{l.letters[character].x, l.letters[character].y};
  // Corners 0, 1 and 3 fix the transform; corner 2 follows from them and is not read.
  auto spanned = [&](const std::array<Vec2, 4>& by) { return Affine{by[3] - by[0], by[1] - by[0], by[0] - pen}; };
  l.bends.resize(l.letters.size());
  // Undoes the quad at rest, then applies the new one: corners all moved 5 to the right give a
  // plain shift by 5. As quad() leaves out earlier bends, repeated calls replace each other
  // instead of adding up.
  l.bends[character] = spanned(corners) * spanned(*before).inverse();
}

Vec2 TextBlock::caret(size_t byte) const {
  const Layout& l = *layout_;
  Vec2 pen = l.end;
  for (const Letter& letter : l.letters) {
    // A byte inside a tag leads to the next letter; behind the last one the pen at the end is
    // used.
    if (letter.byte < byte) continue;
    pen = {letter.x, letter.y};
    break;
  }
  // From the base line down to the bottom of a normal line, 0.22 sizes.
  return l.origin + pen - Vec2{0, l.size * (lineSizes - baseSizes)};
}

size_t TextBlock::byteAt(Vec2 point) const {
  const Layout& l = *layout_;
  point -= l.origin;
  float step = l.linesHeight(1, l.size);
  // Reckoned back from the last base line: size 20, step 24, two lines and end.y 10 give 10 + 19.6
  // + 24 = 53.6. A point at 20 is then 1.4 steps down, on the second line.
  float top = l.end.y + l.size * baseSizes + step * (l.lines.size() - 1);  // of the first line
  int below = toInt((top - point.y) / step);
  if (l.lines.empty()) return 0;
  const Line& line = l.lines[static_cast<size_t>(std::clamp<int>(below, 0, static_cast<int>(l.lines.size()) - 1))];
  // The middle of a letter decides: left of it gives its own byte, right of it goes on to the
  // next.
  for (uint32_t i = line.begin; i < line.end; ++i)
    if (point.x < l.letters[i].x + l.letters[i].advance * l.size / 2) return l.letters[i].byte;
  // Right of the line means the letter that follows it, often the line break, or the end of the
  // text.
  return line.end < l.letters.size() ? l.letters[line.end].byte : l.text.size();
}

}  // namespace engine
