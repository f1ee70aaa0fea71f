// What a construction site shows: a fence with a bench, dust and a hammer while somebody works, and at last the pale
// shape of the finished building. Nothing of it is saved.
#pragma once

#include "buildings/building.h"
#include "core/time/countdown.h"
#include "world/map/map.h"

class AbandonedBuilding;

struct WallSegment {
  Vec3 Position;
  int index = 0;
  std::string SpriteName;
  bool flipX = false;
  ::Direction Direction = ::Direction::LeftDown;  // towards the building
};

// A fence around a footprint, with pieces of lengths drawn by chance.
struct FenceLayout {
  int cellScale = 2;                      // path cells along one cell of the fence
  std::vector<WallSegment> wallSegments;  // corners first
  std::vector<Vec3> centers;              // inside it, for the dust
  int bench = 0;                          // among the segments

  FenceLayout() = default;
  FenceLayout(IntVec2 buildScale, Vec3 position, bool flipX);
  Vec3 WorkSpot() const;
};

// Beside an AbandonedBuilding, which adds it when it first has something to show.
class SiteLook : public Component {
  CLASS(SiteLook, Component)
 public:
  static constexpr Color lightGrey{0.776f, 0.776f, 0.776f}, darkGrey{0.588f, 0.588f, 0.588f};

  Direction 施工面向 = Direction::Down;

  void RefreshVisual(bool anim);  // also chooses the way to work
  void ClearVisual();
  void CreateClouds(bool anim);
  void CloseClouds();
  void ShowPreview();
  static void Pulse(Sprite& sprite, Color to);  // pale and outlined

  void onWake() override;
  void onFrame() override;

 private:
  Sprite& AddPiece(const WallSegment& segment, bool withBench);
  Routine ReFreshVisualSync();
  void AddCloud(Vec3 spot, bool anim);
  void Strike();
  void HideHammer();
  Object& AddPreviewOf(const Renderer& model, const Building& target);

  Ref<AbandonedBuilding> site_;
  FenceLayout fence_;
  RoutineHandle raising_;
  std::vector<Ref<Sprite>> 围墙图片;
  std::vector<Ref<Object>> clouds_;
  Ref<Animator> 锤子_;
  Countdown buildingEffectCd{0.65f};
};
