// Small pictures that fly, fall, swell and fade: sparks, petals, smoke. All of it is authored, see
// assets/Base/特效.xml; each particle follows its path exactly, whatever the length of the frames. Works in the world
// and in widgets.
#pragma once

#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/ui/graphic.h"

namespace engine {

class Particles : public Renderer, public Shown {
 public:
  CLASS(Particles, Renderer)

  const Picture* picture = nullptr;
  bool frames = false;  // plays the strip once in a life

  int count = 1;   // how many in all; with `loop` how many at a time
  float rate = 0;  // a second, 0: all at once, with `loop` evenly
  bool loop = false;
  float life = 1;
  bool playOnEnable = true;
  float ahead = 0;  // seconds that have passed already when it begins
  float simulationSpeed = 1;

  // Where and how. Directions are degrees, 0 to the right and 90 up. The object's own rotation turns the pictures only.
  Vec2 from;
  float radius = 0;  // they begin within this distance
  Vec2 area;         // or anywhere in a rectangle of this size
  float speed = 0, turn = 0, spread = 0;
  float gravity = 0;
  float spin = 0;   // degrees a second
  float orbit = 0;  // circles at `radius` instead, degrees a second
  float waver = 0;  // swings this far to both sides, like a falling leaf

  // Over a life
  Vec2 size{1, 1};
  Vec2 alpha{1, 1};
  Vec2 fade;       // parts of the life in which it appears and vanishes
  Color endColor;  // from `color` to this

  void play();   // from the beginning; those that still live go on
  void stop();   // no new ones
  void clear();  // nor old ones
  bool playing() const { return emitting_ || !living_.empty(); }
  size_t living() const { return living_.size() - first_; }

  void onEnable() override;
  void onDisable() override;
  Area bounds() const override;
  void draw(Batch& batch, const Affine& view) override;
  void draw(Batch& batch, const Affine& to, const Paint& paint) override;

 private:
  struct Particle {
    double birth;
    Vec2 place, velocity;
    float angle;
  };

  float interval() const;  // between two births
  static void advanceAll();
  void advance(double seconds);
  void emit(double birth);
  void drawParticles(Batch& batch, const Affine& to, const Paint& paint) const;

  // All live equally long: the oldest are the first.
  std::vector<Particle> living_;
  size_t first_ = 0;
  double time_ = 0, next_ = 0;
  int left_ = 0;
  bool emitting_ = false;
};

}  // namespace engine
