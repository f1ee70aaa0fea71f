// Reads the figure format: art/rigs/format.md.
#include <stdexcept>

#include "engine/assets/resources.h"
#include "engine/base/log.h"
#include "engine/draw/picture.h"
#include "engine/figures/figure_data.h"
#include "engine/files/json_reader.h"
#include "engine/files/shipped.h"
#include "engine/run/app.h"

namespace engine {
namespace {

// The file counts downwards and clockwise.
struct BoneChannel {
  std::string_view name;
  float factor;
};
// In the order of a bone's five numbers in FigureMotion, since moveBone() uses the place in this
// table as the offset. The factors turn degrees into radians and flip the direction of turns and
// of y.
constexpr BoneChannel boneChannels[] = {{"rot", -pi / 180}, {"x", 1}, {"y", -1}, {"sx", 1}, {"sy", 1}};
// Also in the order of the numbers, four for each slot as FigureMotion::perTint says.
constexpr std::string_view tints[] = {"r", "g", "b", "a"};

// "../../buildings/伙房" beside the figures' own pictures is the library's "buildings/伙房".
std::string pictureName(std::string name) {
  std::string folder = "figures/pictures/";
  while (name.starts_with("../")) {
    name.erase(0, 3);
    // Cuts the last folder off: "figures/pictures/" becomes "figures/", then nothing. When no
    // slash is found, npos + 1 is 0, so further "../" leave it empty.
    folder.resize(folder.rfind('/', folder.size() - 2) + 1);
  }
  return folder + name;
}

float real(JsonReader& json) { return static_cast<float>(json.number()); }

// What a figure names anew takes the place of its base's.
template <class T, class Name>
void replaceOrAdd(std::vector<T>& list, T entry, Name name) {
  // The whole entry is exchanged, not merged, and keeps its place in the list. A name that comes
  // twice in one file ends with the later entry.
  const auto known = std::ranges::find(list, std::invoke(name, entry), name);
  if (known == list.end())
    list.push_back(std::move(entry));
  else
    *known = std::move(entry);
}

}  // namespace

// Fills one fresh FigureData from its text. read() first notes where each part of the file begins,
// then reads the parts in the order they depend on each other, on top of what the base has given,
// and at the end derives the first look and the still motion from the result.
class FigureReader {
 public:
  FigureReader(FigureData& to, std::string_view text) : to_(to), text_(text) {}

  void read(const std::function<const FigureData*(const std::string&)>& find) {
    JsonReader json(text_);
    json.members([&](std::string_view key) {
      // The copy stays before the value while the original skips over it, so part() can come back
      // to it later.
      parts_.emplace_back(key, json);
      json.skip();
    });
    json.end();

    // Bones must be known before slots, and slots before the rest, whatever order the file has.
    part("base", [&](JsonReader& json) { inherit(json, find); });
    // Only inherit() can have set the list of pics by now, provided that the FigureData was fresh.
    based_ = to_.pics_ != nullptr;
    if (!based_) to_.pics_ = std::make_shared<std::vector<std::string>>();
    part("height", [&](JsonReader& json) { to_.height = real(json); });
    part("unit", [&](JsonReader& json) { to_.unitsPerWorld = real(json); });
    // Needed before the skins, since piece() divides by it. It is not taken from the base; a file
    // that leaves it out has 1.
    part("pixels", [&](JsonReader& json) { pixels_ = real(json); });
    part("bones", [&](JsonReader& json) { bones(json); });
    part("slots", [&](JsonReader& json) { slots(json); });
    part("skins", [&](JsonReader& json) { json.elements([&] { skin(json); }); });
    part("animations", [&](JsonReader& json) { json.members([&](std::string_view name) { animation(json, name); }); });
    part("preview", [&](JsonReader& json) {
      // A list of its own replaces that of the base instead of adding to it.
      to_.worn_.clear();
      json.elements([&] { to_.worn_.push_back(json.text()); });
    });

    // Checked only now, because a name may refer to an animation further down or to one of the
    // base. It also refuses a name that leads to another mere name.
    for (const auto& animation : to_.animations_)
      if (!to_.animation(animation.name)) throw std::runtime_error(animation.name + " is another name for nothing");
    dress();
    settle();
  }

 private:
  template <class Read>
  void part(std::string_view name, Read&& read) {
    // A part that the file leaves out is not read at all, so the default or the value of the base
    // stays.
    for (auto& [key, json] : parts_)
      if (key == name) read(json);
  }

  void inherit(JsonReader& json, const std::function<const FigureData*(const std::string&)>& find) {
    std::string name = json.text();
    const FigureData* base = find(name);
    if (!base) json.fail("no figure called " + name);
    to_.height = base->height;
    to_.unitsPerWorld = base->unitsPerWorld;
    to_.bones_ = base->bones_;
    to_.slots_ = base->slots_;
    to_.skins_ = base->skins_;
    to_.animations_ = base->animations_;
    // Shared, not copied: both figures number their pics in one list, and its address tells that
    // their skins fit together. The look and the still motion are not taken over, as dress() and
    // settle() build them anew.
    to_.pics_ = base->pics_;
    to_.worn_ = base->worn_;
  }

  void bones(JsonReader& json) {
    // Collected apart, so that they can be compared with those of the base before replacing them.
    // Parents are looked up among the bones read so far; one that is named further down is
    // refused.
    std::vector<FigureBone> bones;
    json.elements([&] {
      FigureBone& bone = bones.emplace_back();
      json.members([&](std::string_view key) {
        if (key == "name")
          bone.name = json.text();
        else if (key == "parent")
          bone.parent = index(json, bones);
        else if (key == "x")
          bone.at.x = real(json);
        else if (key == "y")
          bone.at.y = -real(json);
        else if (key == "rot")
          bone.turn = -radians(real(json));
        else if (key == "sx")
          bone.scale.x = real(json);
        else if (key == "sy")
          bone.scale.y = real(json);
        else
          json.fail("bones have no " + std::string(key));
      });
    });
    // Animations of the base know bones by their number.
    bool same =
        std::equal(bones.begin(), bones.end(), to_.bones_.begin(), to_.bones_.end(),
                   [](const FigureBone& a, const FigureBone& b) { return a.name == b.name && a.parent == b.parent; });
    // A figure with a base must list all bones again in the same order, with the same names and
    // parents. Place, turn and scale are free.
    if (based_ && !same) json.fail("bones may move, but not differ from those of the base");
    to_.bones_ = std::move(bones);
  }

  void slots(JsonReader& json) {
    if (based_) json.fail("slots are those of the base");
    json.elements([&] {
      FigureSlot& slot = to_.slots_.emplace_back();
      json.members([&](std::string_view key) {
        if (key == "name")
          slot.name = json.text();
        else if (key == "bone")
          slot.bone = index(json, to_.bones_);
        else if (key == "pic")
          slot.pic = pic(json);
        else
          json.fail("slots have no " + std::string(key));
      });
    });
    // FigurePose::order keeps the numbers of slots in single bytes.
    if (to_.slots_.size() > 255) json.fail("more than 255 slots");
  }

  void skin(JsonReader& json) {
    FigureSkin skin;
    // Serves only as a mark to compare in FigureSkin::add(); it is never followed and keeps
    // nothing alive.
    skin.slots_ = to_.pics_.get();
    json.members([&](std::string_view key) {
      if (key == "name")
        skin.name_ = json.text();
      else if (key == "pics")
        pieces(json, skin);
      else
        json.skip();
    });
    replaceOrAdd(to_.skins_, std::move(skin), &FigureSkin::name_);
  }

  void pieces(JsonReader& json, FigureSkin& skin) {
    json.members([&](std::string_view name) {
      const auto pic = static_cast<size_t>(number(*to_.pics_, name));
      // Pics that this skin does not fill become pieces without a picture. If its first pic has
      // number 6, the list grows to 7 and 0 to 5 stay open.
      if (skin.pieces_.size() <= pic) skin.pieces_.resize(pic + 1);
      skin.pieces_[pic] = piece(json);
    });
  }

  const Picture* picture(JsonReader& json) {
    const std::string name = json.text();
    const Picture* found = Resources::load<Picture>(pictureName(name));
    // One missing picture fails the whole figure.
    if (!found) json.fail("no picture called " + name);
    return found;
  }

  FigureSkin::Piece piece(JsonReader& json) {
    FigureSkin::Piece piece;
    float corner[2] = {};
    // Counts the elements: the picture, x and y of its corner, then perhaps the close-up.
    int at = 0;
    json.elements([&] {
      if (at == 0)
        piece.picture = picture(json);
      else if (at <= 2)
        corner[at - 1] = real(json);
      else
        piece.closeUp = picture(json);
      ++at;
    });
    // Has to come before the size is taken: with three elements or more the picture is surely set.
    if (at != 3 && at != 4) json.fail("a picture and its corner are wanted");
    Vec2 size = piece.picture->size / pixels_;
    // The file gives the upper left corner with y down, the area wants the lower left one with y
    // up. A picture of 40 by 60 at 2 pixels per unit with corner (-10, -30) covers (-10, 0) to
    // (10, 30).
    piece.where = {{corner[0], -corner[1] - size.y}, {corner[0] + size.x, -corner[1]}};
    return piece;
  }

  void animation(JsonReader& json, std::string_view name) {
    FigureData::Animation made{std::string(name), nullptr, {}};
    if (json.next() == JsonReader::Kind::Text)
      made.same = json.text();
    else
      made.motion = motion(json);
    // Other names are resolved at each lookup. If the base has "run" as another name for "walk"
    // and this file brings its own "walk", "run" plays the new one too.
    replaceOrAdd(to_.animations_, std::move(made), &FigureData::Animation::name);
  }

  std::shared_ptr<const FigureAnimation> motion(JsonReader& json) {
    auto made = std::make_shared<FigureAnimation>();
    JsonReader channels = json;  // the length must be known before the channels of a ring
    json.members([&](std::string_view key) {
      if (key == "length")
        made->length = real(json);
      else if (key == "loop")
        made->ring = json.boolean();
      else if (key == "stride")
        made->stride = real(json);
      else if (key == "events")
        json.elements([&] { event(json, *made); });
      else
        json.skip();
    });
    // Stable, so events at the same time keep the order of the file.
    std::stable_sort(made->events.begin(), made->events.end(), [](auto& a, auto& b) { return a.time < b.time; });
    // The second pass over the same value: move() bends the curves by `ring` and `length`, which
    // may stand behind the channels in the file.
    channels.members([&](std::string_view key) {
      if (key == "bones") {
        channels.members([&](std::string_view bone) { moveBone(channels, index(channels, to_.bones_, bone), *made); });
      } else if (key == "slots") {
        channels.members([&](std::string_view slot) { moveSlot(channels, index(channels, to_.slots_, slot), *made); });
      } else {
        channels.skip();
      }
    });
    return made;
  }

  void event(JsonReader& json, FigureAnimation& animation) {
    auto& event = animation.events.emplace_back();
    // The first element is the time, what follows is the name.
    bool timed = false;
    json.elements([&] {
      if (timed)
        event.name = json.text();
      else
        event.time = real(json);
      timed = true;
    });
  }

  void moveBone(JsonReader& json, int bone, FigureAnimation& animation) {
    json.members([&](std::string_view key) {
      int channel = 0;
      for (const BoneChannel& known : boneChannels) {
        // The "y" of bone 3 is number 3 * 5 + 2 = 17, with factor -1. The return leaves only the
        // lambda for this key, so the failure below is reached just by unknown names.
        if (known.name == key) return animation.move(bone * FigureMotion::perBone + channel, keys(json, known.factor));
        ++channel;
      }
      json.fail("bones have no channel " + std::string(key));
    });
  }

  void moveSlot(JsonReader& json, int slot, FigureAnimation& animation) {
    json.members([&](std::string_view key) {
      if (key == "pic")
        return animation.choose(FigureMotion::picOf(slot),
                                choices(json, to_.slots_[slot].pic, [&] { return pic(json); }));
      if (key == "over")
        return animation.choose(FigureMotion::aboveOf(slot),
                                choices(json, -1, [&] { return index(json, to_.slots_); }));
      // Tints lie behind the numbers of all bones, as settle() lays them out: with 10 bones, the
      // "r" of slot 2 is 50 + 8 = 58 and its "a" 61.
      int channel = static_cast<int>(to_.bones_.size()) * FigureMotion::perBone + slot * FigureMotion::perTint;
      for (std::string_view tint : tints) {
        if (tint == key) return animation.move(channel, keys(json, 1));
        ++channel;
      }
      json.fail("slots have no channel " + std::string(key));
    });
  }

  std::vector<FigureAnimation::Key> keys(JsonReader& json, float factor) {
    std::vector<FigureAnimation::Key> keys;
    json.elements([&] {
      auto& key = keys.emplace_back();
      // Time, value and perhaps an ease, of which only the first letter counts. Letters that
      // move() does not know give the smooth curve.
      int at = 0;
      json.elements([&] {
        if (at == 0)
          key.time = real(json);
        else if (at == 1)
          key.value = real(json) * factor;
        else if (std::string ease = json.text(); !ease.empty())
          key.ease = ease[0];
        ++at;
      });
      if (at < 2) json.fail("a key needs a time and a value");
    });
    return keys;
  }

  // Before the first key stands what the slot shows when nothing moves it.
  template <class Read>
  std::vector<FigureAnimation::Choice> choices(JsonReader& json, int unset, Read&& read) {
    // The lowest time puts this key before any other, so apply() finds it until the first real key
    // is reached.
    std::vector<FigureAnimation::Choice> keys{{std::numeric_limits<float>::lowest(), static_cast<int16_t>(unset)}};
    json.elements([&] {
      // The value starts as -1, and null leaves it so: the slot shows nothing, or goes back to its
      // own place.
      auto& key = keys.emplace_back();
      bool timed = false;
      json.elements([&] {
        if (!timed)
          key.time = real(json);
        else if (json.next() == JsonReader::Kind::Null)
          json.null();
        else
          key.value = static_cast<int16_t>(read());
        timed = true;
      });
    });
    return keys;
  }

  void dress() {
    // Goes in first, so that the skins of the preview cover it. A figure may lack "default", but
    // not a skin that its preview names.
    if (const FigureSkin* below = to_.skin("default")) to_.look_.add(*below);
    for (const std::string& name : to_.worn_) {
      if (const FigureSkin* skin = to_.skin(name))
        to_.look_.add(*skin);
      else
        throw std::runtime_error("no skin called " + name);
    }
  }

  void settle() {
    // This layout is what pose() and the channels count on: five numbers for each bone, then four
    // for each slot, and two choices for each slot. Two bones and one slot make 14 numbers and 2
    // choices.
    auto& [numbers, choices] = to_.still_;
    // Neutral values: turn and place are added to those of the bone, width and height multiplied.
    for (size_t i = 0; i < to_.bones_.size(); ++i) numbers.insert(numbers.end(), {0, 0, 0, 1, 1});
    numbers.resize(numbers.size() + to_.slots_.size() * FigureMotion::perTint, 1);
    for (const FigureSlot& slot : to_.slots_)
      choices.insert(choices.end(), {static_cast<int16_t>(slot.pic), int16_t{-1}});
  }

  int pic(JsonReader& json) { return number(*to_.pics_, json.text()); }

  static int number(std::vector<std::string>& names, std::string_view name) {
    auto found = std::find(names.begin(), names.end(), name);
    // New names go only to the end, so numbers already used by the base and by other figures with
    // this list stay valid. `found` is set anew because inserting may move the list.
    if (found == names.end()) found = names.insert(found, std::string(name));
    return static_cast<int>(found - names.begin());
  }

  template <class T>
  int index(JsonReader& json, const std::vector<T>& list) {
    return index(json, list, json.text());
  }
  template <class T>
  int index(JsonReader& json, const std::vector<T>& list, std::string_view name) {
    for (size_t i = 0; i < list.size(); ++i)
      if (list[i].name == name) return static_cast<int>(i);
    // Must not return, since there is no number to answer with.
    json.fail("nothing is called " + std::string(name));
  }

  FigureData& to_;
  std::string_view text_;
  std::vector<std::pair<std::string, JsonReader>> parts_;  // each stands before its value
  float pixels_ = 1;
  bool based_ = false;
};

// When this throws, the object is left half filled and should be dropped, as loadFigure() does.
void FigureData::read(std::string_view text, const std::function<const FigureData*(const std::string&)>& find) {
  FigureReader(*this, text).read(find);
}

namespace {

std::unique_ptr<Asset> loadFigure(std::string_view name) {
  auto text = ShippedFile::whole(App::builtFolder() + "art/figures/" + std::string(name) + ".json");
  // A missing file answers null without an error line; a file that does not fit is logged below.
  if (!text) return nullptr;
  auto made = std::make_unique<FigureData>();
  try {
    // Loads the base in the same way, so a base may have a base itself. If it cannot be loaded,
    // this figure fails as well.
    made->read(*text, [](const std::string& base) { return Resources::load<FigureData>(base); });
  } catch (const std::exception& error) {
    logError("the figure {0}: {1}", name, error.what());
    return nullptr;
  }
  return made;
}

// Runs while the program starts and hands the loader to Resources; the number itself is not used.
[[maybe_unused]] const int provided = Resources::provide(FigureData::staticClass(), loadFigure);

}  // namespace

}  // namespace engine
