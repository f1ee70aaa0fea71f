// Walks or flies a unit over the path grid of its map, a step in each physics step. Whoever sent it polls its state.
//
//   if (body->moveAgent()->MoveTo(door, {}, 0) != MovingState::移动中) return false;
//
// A second way to move follows a smooth curve, frame by frame; the world map's figure travels so.
#pragma once

#include <span>
#include <vector>

#include "world/map/map.h"

class Body;
enum class HeroState : int;

ENUM(MovingState, 无移动任务, 移动中, 移动完成, 无法抵达)

class MoveAgent : public Component {
  CLASS(MoveAgent, Component)
 public:
  using Tiles = std::span<const OverlayTilePtr>;
  using Points = std::vector<Vec3>;

  Ref<Map> map;  // set by whoever places the unit
  Points movingPath;
  Vec3 endPos;
  int currentPathP = 0;  // the point it is heading for
  int stopDistance = 0;  // so many points before the end it is there
  MovingState movingState = MovingState::无移动任务;
  bool fly = false, forceMove = false;
  int smoothness = 5;  // steps for each piece of a curve
  float 偏差 = 0.6f;   // the cosine from which a bend counts as straight
  Event<void(Body*)> OnChangePath;

  MoveAgent* Init(Body* body);

  // `ignoreisBlocked`: cells that it may cross although something stands there.
  MovingState MoveTo(Vec3 endPos, Tiles ignoreisBlocked, int stopDistance, MoveType moveType = MoveType::自动选择);
  MovingState MoveTo(const OverlayTilePtr& endTile, Tiles ignoreisBlocked, int stopDistance,
                     MoveType moveType = MoveType::自动选择);
  void StopMove() { End(MovingState::无移动任务); }
  void SetMoveComplete() { End(MovingState::移动完成); }
  MovingState GetMovingState() const { return movingState; }

  OverlayTilePtr SelfTile() const;
  bool IsInTile(Vec3 position) const;
  // Of the point at which it will stop.
  bool SelfInEndTile() const;
  Vec3 EndTilePos() const;
  OverlayTilePtr GetEndTile() const { return TileAt(EndTilePos()); }

  void SmoothMoveTo(Vec3 endPos, Tiles ignoreisBlocked = {}, int stopDistance = 0,
                    MoveType moveType = MoveType::自动选择);
  void StopSmoothMove();
  Points GenerateSmoothPath(const Points& gridPath, int smoothness) const;
  Points SimplifyStraightLines(const Points& controlPoints) const;
  bool IsLineSegment(Vec3 p0, Vec3 p1, Vec3 p2) const;
  static Vec3 BSpline(const Points& controlPoints, int i, float t);
  Routine MoveAlongSmoothPath(Points smoothPath, float speed);

  // For the developers' view.
  void DrawPath(const Points& path, Color color) const;  // stays for 5 s

  void onPhysics() override;

 private:
  OverlayTilePtr TileAt(Vec3 position) const;
  int PointCount() const { return static_cast<int>(movingPath.size()); }
  int StopPoint() const { return PointCount() - 1 - std::max(stopDistance, 0); }
  Vec3 Point(int index) const { return movingPath[static_cast<size_t>(index)]; }
  void Step(Vec3 way);
  Vec3 Heading() const;
  void End(MovingState state);
  void OnStateChange(HeroState last, HeroState target);

  Ref<Body> self_;
  MoveType moveType_ = MoveType::自动选择;
  bool acrossBlocked_ = false;
  Points found_;  // the latest answer of the map; kept for its memory
  RoutineHandle moveTask;
};
