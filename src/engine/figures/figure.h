// A figure that moves. In the world it is drawn like a sprite, with its soles at the object's place; below a Canvas it
// is as high as its Rect and stands on the lower edge. How to make and use one: docs/figures.md.
//
//   figure.play("walk", true);
//   FigureEntry& cast = figure.play("act", false);
//   cast.event.add(this, &Skill::OnEvent);        // named ones of the animation: the blow lands
//   cast.completed.add(this, &Skill::AfterCast);
//
// What shows always follows from the skin, the tracks and their times; there is nothing to reset or to apply.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/renderer.h"
#include "engine/figures/figure_data.h"
#include "engine/run/event.h"
#include "engine/ui/graphic.h"

namespace engine {

class Figure;

// One animation on one track, from its play until it is replaced or cleared; handles to it read as none from then on.
class FigureEntry final : public Entity {
 public:
  const std::string& name() const { return name_; }  // as it was asked for; empty for the empty animation
  bool loop() const { return loop_; }
  float length() const { return animation_->length; }

  // Seconds since the play, growing over the rounds. Setting it jumps: what is passed over raises nothing.
  double time() const { return loop_ ? rounds_ * span() + position_ : position_; }
  void setTime(double time);

  // The part of the animation that is played; rounds stay inside.
  float start() const { return start_; }
  float end() const { return end_; }
  void setPart(float start, float end);

  // At the end of each round, and once for a single play.
  Event<void(FigureEntry&)> completed;
  // The animation's named events, in order; none is lost on long frames.
  Event<void(FigureEntry&, const std::string&)> event;

 private:
  friend class Figure;
  FigureEntry(Figure& figure, std::string_view name, const FigureAnimation& animation, bool loop);

  double span() const { return double{end_} - start_; }
  float shown() const;  // the moment of the animation
  bool playing(EntityId self) const;
  bool raiseEvents(double position);  // up to there in this round; false when a listener replaced it or jumped

  Figure& figure_;
  std::string name_;
  const FigureAnimation* animation_;
  bool loop_;
  float start_ = 0, end_;
  double rounds_ = 0;    // completed ones, at most one for a single play
  double position_ = 0;  // seconds in this round; grows on after a single play
  bool fresh_ = true;    // events right at the present position are still to be raised
};

class Figure : public Renderer, public Shown {
 public:
  CLASS(Figure, Renderer)
  Figure();
  ~Figure() override;

  float speed = 1;
  bool unscaled = false;  // goes on while the game is paused
  bool mirrored = false;  // art faces left

  FigureData* data() const { return data_; }
  // Starts anew as this figure, in its first look, with the animation of the template if it has that.
  void setData(FigureData* data);
  // The data, the skin and the facing of another figure.
  void become(const Figure& other);

  // Unknown names are thrown as std::invalid_argument.
  FigureEntry& play(std::string_view animation, bool loop, int track = 0);
  // Follows when the last one on the track ends its round.
  FigureEntry& queue(std::string_view animation, bool loop, int track = 0);
  // An animation without length that moves nothing.
  FigureEntry& playNothing(int track = 0);
  void clear(int track);
  void clear();
  FigureEntry* current(int track = 0) const;

  // Instead of all it wore; what the skin leaves open shows the figure's "default" skin.
  void wear(const FigureSkin& skin);
  void wear(std::string_view skin);
  void takeOff(std::string_view slot);  // until it wears something else
  // Several put together, as templates name them; what it does not have is an error line.
  FigureSkin outfit(const std::vector<std::string>& skins) const;

  // Fetches the pictures that it wears; true when they are there.
  bool prepare() const;

  // Where a bone is now, in the object's own coordinates.
  std::optional<Affine> bone(std::string_view name) const;

  // Several skins may be written in a short form of the game's own: "mm 4 3.2 5 5". Answers their names, or nothing.
  using Outfit = std::function<std::vector<std::string>(std::string_view)>;
  static int readOutfits(Outfit read);

  void onFieldsRead() override;
  void onEnable() override;
  void onDisable() override;
  Area bounds() const override;
  void draw(Batch& batch, const Affine& view) override;
  void draw(Batch& batch, const Affine& to, const Paint& paint) override;

 private:
  friend class FigureEntry;
  struct Track;

  FigureEntry& enter(std::string_view name, const FigureAnimation& animation, bool loop, int track, bool queued);
  const FigureAnimation& find(std::string_view animation) const;
  void begin();
  void playFirst();
  FigureSkin overDefault(const FigureSkin& skin) const;
  void advance();
  void advance(int track, double seconds);
  const FigurePose& pose() const;
  Affine placed() const;  // from the figure's coordinates to the object's

  static void advanceAll();
  static const int entered;

  FigureData* data_ = nullptr;
  std::string animation_;
  std::vector<std::string> skins_;
  FigureSkin worn_;
  std::vector<Track> tracks_;
  mutable FigurePose pose_;
  mutable Area box_;  // of the pose, in the figure's coordinates
  mutable bool posed_ = false;
  bool begun_ = false;
};

}  // namespace engine
