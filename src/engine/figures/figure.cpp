/*
 * Plays a figure's animations on tracks and draws the pose that results. play, queue and
 * playNothing put entries on a track; advanceAll, run in the Skeletons phase, takes the current
 * ones through their events and ends. The pose is worked out only when bounds, a bone or drawing
 * asks for it and posed_ is false, so whatever changes time, tracks or skin has to clear that
 * flag. Listeners may replace entries or hide or delete the figure while it advances, so ids are
 * checked after each call to them, and ended entries stay in memory until the next advanceAll.
 */
#include "engine/figures/figure.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/assets/resources.h"
#include "engine/base/log.h"
#include "engine/draw/card.h"
#include "engine/draw/picture.h"
#include "engine/run/app.h"
#include "engine/run/time.h"

namespace engine {
namespace {

// Entries keep a pointer to their animation, so playNothing needs one that outlives them.
const FigureAnimation nothing;

// Those that move, in the order in which they appeared. Gaps are closed after each frame.
std::vector<Figure*>& running() {
  static std::vector<Figure*> all;
  return all;
}

// Listeners may replace the entry that is talking to them, so entries outlive their end by a frame.
std::vector<std::unique_ptr<FigureEntry>>& ended() {
  static std::vector<std::unique_ptr<FigureEntry>> all;
  return all;
}

// Each step and stop of a figure is a new entry. It takes the memory of an ended one.
std::vector<void*>& spareRoom() {
  static auto* all = new std::vector<void*>;
  return *all;
}

// Raw memory for the caller to construct in. It comes from plain operator new, so a unique_ptr may
// also delete the entry in the usual way.
void* roomForEntry() {
  if (spareRoom().empty()) return ::operator new(sizeof(FigureEntry));
  void* room = spareRoom().back();
  spareRoom().pop_back();
  return room;
}

void buryEnded() {
  while (!ended().empty()) {
    // Released first, or the unique_ptr would free the memory that the next entry is to take.
    FigureEntry* entry = ended().back().release();
    ended().pop_back();
    std::destroy_at(entry);
    spareRoom().push_back(entry);
  }
}

std::vector<Figure::Outfit>& outfits() {
  static std::vector<Figure::Outfit> all;
  return all;
}

}  // namespace

// ---- one animation -------------------------------------------------------------------------------------------------

FigureEntry::FigureEntry(Figure& figure, std::string_view name, const FigureAnimation& animation, bool loop)
    : figure_(figure), name_(name), animation_(&animation), loop_(loop), end_(animation.length) {}

// Splits the time into whole rounds and a rest: 5 seconds in a loop with a span of 2 are 2 rounds
// and position 1. Without a loop all of it is position. An event right at the new position is
// still to come, which fresh_ remembers.
void FigureEntry::setTime(double time) {
  rounds_ = loop_ && span() > 0 ? std::floor(time / span()) : 0;
  position_ = time - rounds_ * span();
  fresh_ = true;
  figure_.posed_ = false;
}

void FigureEntry::setPart(float start, float end) {
  // Read before the part changes and set again afterwards, because rounds and position are counted
  // in spans of the part.
  double now = time();
  start_ = std::clamp(start, 0.0f, animation_->length);
  end_ = std::clamp(end, start_, animation_->length);
  setTime(now);
}

float FigureEntry::shown() const { return start_ + static_cast<float>(std::min(position_, span())); }

// After a listener: not replaced, and the figure is neither gone nor hidden.
bool FigureEntry::playing(EntityId self) const { return alive(self) && figure_.effective(); }

// Raises what lies after the old position, up to and including the new one: from 0.5 to 1 that is
// an event at 1, but one at 0.5 only if fresh_, or it would come twice. The events must be sorted
// by time, as the first one beyond ends the search. False means that a listener changed the course
// and the caller must stop.
bool FigureEntry::raiseEvents(double position) {
  const EntityId self = id();
  const double from = position_;
  const bool including = std::exchange(fresh_, false);
  for (const auto& [time, name] : animation_->events) {
    double at = double{time} - start_;
    if (at > position) break;
    if (at < from || (at == from && !including)) continue;
    // The listener finds the entry at the event's own time. If the position differs afterwards,
    // the listener has moved it, and the rest of this way no longer counts.
    position_ = at;
    event(*this, name);
    if (!playing(self) || position_ != at) return false;
  }
  position_ = position;
  return true;
}

// ---- the figure ----------------------------------------------------------------------------------------------------

struct Figure::Track {
  // Entries wait in next only while now is set.
  std::unique_ptr<FigureEntry> now;
  std::vector<std::unique_ptr<FigureEntry>> next;
};

REFLECT(Figure) {
  using engine::Field;
  reflected.add({Field{"data", offsetof(Figure, data_), Field::Authored, &valueType<FigureData*>()},
                 Field{"animation", offsetof(Figure, animation_), Field::Authored, &valueType<std::string>()},
                 Field{"skins", offsetof(Figure, skins_), Field::Authored, &valueType<std::vector<std::string>>()},
                 Field{"worn", offsetof(Figure, worn_), Field::Authored, &valueType<FigureSkin>()}});
  AUTHORED(speed, unscaled, mirrored);
}

Figure::Figure() = default;

// Entries refer to their figure, so they are retired with it; their memory goes later, with the
// other ended ones.
Figure::~Figure() { clear(); }

// Names become skins once, in the template, and copies take them over.
void Figure::onFieldsRead() {
  posed_ = false;
  if (const Object* parent = object().parent(); parent && parent->rect()) Rect::of(object());
  // The names are emptied as they are read, so another call does not put them over what is worn by
  // then.
  if (data_ && !skins_.empty()) worn_ = overDefault(outfit(std::exchange(skins_, {})));
}

void Figure::onEnable() {
  Renderer::onEnable();
  begin();
  running().push_back(this);
}

void Figure::onDisable() {
  Renderer::onDisable();
  // Only a gap, since advanceAll may be walking the list at this moment, and erasing would make it
  // skip a figure.
  std::replace(running().begin(), running().end(), this, static_cast<Figure*>(nullptr));
}

// Once, before anything else happens to it: as its template says.
void Figure::begin() {
  // Marked before playFirst, because play calls begin again.
  if (std::exchange(begun_, true) || !data_) return;
  if (worn_.empty()) worn_ = data_->look();
  playFirst();
}

void Figure::playFirst() {
  // A name that the data do not know is passed over here, where play would throw.
  if (const FigureAnimation* first = data_->animation(animation_)) play(animation_, first->ring);
}

void Figure::setData(FigureData* data) {
  begun_ = true;
  // Before the data change, as the entries still point to animations of the old ones.
  clear();
  data_ = data;
  worn_ = data ? data->look() : FigureSkin();
  if (data) playFirst();
}

void Figure::become(const Figure& other) {
  setData(other.data_);
  // After setData, which has just put on the data's own look.
  worn_ = other.worn_;
  mirrored = other.mirrored;
}

const FigureAnimation& Figure::find(std::string_view animation) const {
  const FigureAnimation* found = data_ ? data_->animation(animation) : nullptr;
  if (found) return *found;
  throw std::invalid_argument(data_ ? "the figure " + data_->assetName() + " has no animation " + std::string(animation)
                                    : "a figure without data has no animation " + std::string(animation));
}

FigureEntry& Figure::play(std::string_view animation, bool loop, int track) {
  // Otherwise the template's first animation would start later and replace this one. An unknown
  // name throws in find, before the track is touched.
  begin();
  return enter(animation, find(animation), loop, track, false);
}

FigureEntry& Figure::queue(std::string_view animation, bool loop, int track) {
  begin();
  return enter(animation, find(animation), loop, track, true);
}

FigureEntry& Figure::playNothing(int track) {
  begin();
  return enter({}, nothing, false, track, false);
}

// A queued entry starts at once on an empty track; behind a loop it takes over when the running
// round ends.
FigureEntry& Figure::enter(std::string_view name, const FigureAnimation& animation, bool loop, int track, bool queued) {
  std::unique_ptr<FigureEntry> made(new (roomForEntry()) FigureEntry(*this, name, animation, loop));
  FigureEntry& entry = *made;
  if (!queued) clear(track);
  // Tracks in between stay empty: using track 3 first makes four.
  if (tracks_.size() <= static_cast<size_t>(track)) tracks_.resize(track + 1);
  if (tracks_[track].now)
    tracks_[track].next.push_back(std::move(made));
  else
    tracks_[track].now = std::move(made);
  posed_ = false;
  return entry;
}

void Figure::clear(int track) {
  if (static_cast<size_t>(track) >= tracks_.size()) return;
  // Taken out before anything is retired, so whatever that brings about meets an empty track.
  Track old = std::move(tracks_[track]);
  tracks_[track] = {};
  posed_ = false;
  auto end = [](auto& entry) {
    if (!entry) return;
    entry->retire();
    ended().push_back(std::move(entry));
  };
  for (auto& entry : old.next) end(entry);
  end(old.now);
}

void Figure::clear() {
  for (size_t i = 0; i < tracks_.size(); ++i) clear(static_cast<int>(i));
}

FigureEntry* Figure::current(int track) const {
  return static_cast<size_t>(track) < tracks_.size() ? tracks_[track].now.get() : nullptr;
}

FigureSkin Figure::overDefault(const FigureSkin& skin) const {
  FigureSkin worn;
  if (const FigureSkin* below = data_ ? data_->skin("default") : nullptr) worn.add(*below);
  return worn.add(skin);
}

void Figure::wear(const FigureSkin& skin) {
  begin();
  // Built up from the default skin again, so nothing of what was worn before remains.
  worn_ = overDefault(skin);
  posed_ = false;
}

void Figure::takeOff(std::string_view slot) {
  for (const FigureSlot& each : data_->slots())
    if (each.name == slot) worn_.drop(each.pic);
  posed_ = false;
}

void Figure::wear(std::string_view skin) {
  const FigureSkin* found = data_ ? data_->skin(skin) : nullptr;
  if (!found) throw std::invalid_argument("no skin " + std::string(skin));
  wear(*found);
}

FigureSkin Figure::outfit(const std::vector<std::string>& skins) const {
  FigureSkin mixed;
  auto add = [&](const std::string& name) {
    const FigureSkin* skin = data_ ? data_->skin(name) : nullptr;
    if (skin) mixed.add(*skin);
    return skin != nullptr;
  };
  // Each text is tried as the name of a skin first. Then the readers are asked in the order in
  // which they were added, and the first list that is not empty counts. If there is none, the text
  // itself is tried once more and so ends up in the log.
  for (const std::string& text : skins) {
    if (add(text)) continue;
    std::vector<std::string> names;
    for (size_t i = 0; names.empty() && i < outfits().size(); ++i) names = outfits()[i](text);
    if (names.empty()) names = {text};
    for (const std::string& name : names)
      if (!add(name))
        logError("{0}: the figure {1} has no skin {2}", object().path(), data_ ? data_->assetName() : "", name);
  }
  return mixed;
}

int Figure::readOutfits(Outfit read) {
  outfits().push_back(std::move(read));
  return 0;
}

// ---- moving and drawing --------------------------------------------------------------------------------------------

void Figure::advanceAll() {
  buryEnded();
  // The count is fixed beforehand: figures that a listener enables join at the end and first move
  // in the next frame. An index stays valid when the list grows, an iterator would not.
  for (size_t i = 0, count = running().size(); i < count; ++i)
    if (Figure* figure = running()[i]) guarded("a listener of a figure", [&] { figure->advance(); });
  std::erase(running(), nullptr);
}

void Figure::advance() {
  const EntityId self = id();
  double seconds = double{unscaled ? Time::unscaledDelta() : Time::delta()} * speed;
  // Put this way round, the test stops a NaN as well. A figure that stands still keeps its pose.
  if (!(seconds > 0) || !std::isfinite(seconds)) return;
  posed_ = false;
  // The figure may be gone after any track, so alive comes before tracks_ is touched.
  for (size_t track = 0; alive(self) && track < tracks_.size(); ++track) advance(static_cast<int>(track), seconds);
}

void Figure::advance(int track, double seconds) {
  while (FigureEntry* entry = current(track)) {
    const EntityId self = entry->id();
    const double span = entry->span(), rest = span - entry->position_;
    // What has no length is over at once, but only one time.
    const bool ends = seconds >= rest && (entry->rounds_ == 0 || (entry->loop_ && span > 0));
    if (!ends) {
      // A finished animation without a loop comes here too: its position runs on, and shown()
      // holds the last moment.
      entry->raiseEvents(entry->position_ + seconds);
      return;
    }
    if (!entry->raiseEvents(span)) return;
    seconds -= rest;
    ++entry->rounds_;
    if (entry->loop_) {
      entry->position_ = 0;
      // So that an event at the very start is raised in every round.
      entry->fresh_ = true;
    }
    entry->completed(*entry);
    // If the entry was replaced or the figure hidden or deleted, the remaining time is dropped;
    // after a deletion tracks_ must not be read at all.
    if (!entry->playing(self)) return;

    auto& [now, next] = tracks_[track];
    // A loop goes on with the time that is left; anything else stays at its end.
    if (next.empty()) continue;
    now->retire();
    ended().push_back(std::exchange(now, std::move(next.front())));
    next.erase(next.begin());
  }
}

const FigurePose& Figure::pose() const {
  if (posed_) return pose_;
  posed_ = true;
  static std::vector<FigureData::Moment> moments;
  // One list serves all figures to keep its memory, so poses must be made on one thread.
  moments.clear();
  for (const Track& track : tracks_)
    if (track.now) moments.push_back({track.now->animation_, track.now->shown()});
  data_->pose(moments, pose_);

  constexpr float far = std::numeric_limits<float>::max();
  // Inside out, so that the first piece sets the box, and without pieces it stays empty.
  box_ = {{far, far}, {-far, -far}};
  for (uint8_t slot : pose_.order) {
    if (const FigureSkin::Piece* piece = worn_.piece(pose_.motion.choices[FigureMotion::picOf(slot)]))
      box_ = box_.joined(pose_.bones[data_->slots()[slot].bone].bounds(piece->where));
  }
  return pose_;
}

// From units of the figure to the object's own space. In a rect the height decides, and the origin
// stands in the middle of the lower edge: a figure 200 units high in a rect of 100 is scaled by
// 0.5.
Affine Figure::placed() const {
  float scale = 1 / data_->unitsPerWorld;
  Vec2 soles;
  if (const Rect* rect = object().rect()) {
    Area area = rect->area();
    scale = area.size().y / data_->height;
    soles = {area.center().x, area.min.y};
  }
  return {{mirrored ? -scale : scale, 0}, {0, scale}, soles};
}

std::optional<Affine> Figure::bone(std::string_view name) const {
  int index = data_ ? data_->bone(name) : -1;
  if (index < 0) return std::nullopt;
  // Still in the object's own space; bounds and draw add the world transform themselves.
  return placed() * pose().bones[index];
}

Area Figure::bounds() const {
  if (!data_) return {};
  // Called for box_, which is measured along with the pose.
  pose();
  return box_.empty() ? Area() : (object().world() * placed()).bounds(box_);
}

namespace {

constexpr float closeUpFrom = 1.1f;  // pixels of the screen for a unit of the figure

// Asks for all of them, and they come in together: a sharp head never sits on a blurred body.
bool closeUpsReady(const FigureSkin& skin) {
  bool ready = true;
  // prepare stands before the &&, or the first picture that is not ready would keep the others
  // from being asked for.
  for (const FigureSkin::Piece& piece : skin.pieces())
    if (piece.closeUp) ready = piece.closeUp->prepare() && ready;
  return ready;
}

}  // namespace

void Figure::draw(Batch& batch, const Affine& view) { draw(batch, view * object().world(), {}); }

void Figure::draw(Batch& batch, const Affine& to, const Paint& around) {
  if (!data_) return;
  const Paint paint{around.color * color, dark, material ? material : around.material};
  const Affine from = to * placed();
  const FigurePose& pose = this->pose();
  // The tints of the slots lie behind the numbers of all bones.
  const float* tints = &pose.motion.numbers[data_->bones().size() * FigureMotion::perBone];
  // Measured along y, which mirroring leaves alone. Close-ups are not asked for below this size,
  // and until all have come the ordinary pictures are drawn.
  const bool close = from.y.length() > closeUpFrom && closeUpsReady(worn_);
  for (uint8_t slot : pose.order) {
    const FigureSkin::Piece* piece = worn_.piece(pose.motion.choices[FigureMotion::picOf(slot)]);
    const float* tint = tints + slot * FigureMotion::perTint;
    if (!piece || tint[3] <= 0) continue;
    Paint tinted = paint;
    tinted.color = paint.color * Color{tint[0], tint[1], tint[2], tint[3]};
    const Picture* picture = close && piece->closeUp ? piece->closeUp : piece->picture;
    batch.picture(picture, from * pose.bones[data_->slots()[slot].bone], piece->where, tinted);
  }
}

bool Figure::prepare() const {
  if (!data_) return true;
  bool ready = true;
  // Before begin nothing may be worn yet; the data's look is what begin would put on.
  for (const FigureSkin::Piece& piece : (worn_.empty() ? data_->look() : worn_).pieces())
    if (piece.picture) ready = piece.picture->prepare() && ready;
  return ready;
}

const int Figure::entered = App::atPhase(Phase::Skeletons, &Figure::advanceAll);

namespace {

[[maybe_unused]] const int emptied = App::service(nullptr, [] { ended().clear(); });
[[maybe_unused]] const int fetched = Resources::beforeShowing([](const Object& tree) {
  if (!Card::watched()) return true;  // as pictures do: nobody sees what is missing
  bool ready = true;
  // Here too each figure is asked, even after one was not ready, so that they load together.
  for (const Figure* figure : tree.allBelow<Figure>(true)) ready = figure->prepare() && ready;
  return ready;
});

}  // namespace
}  // namespace engine
