/*
 * Leads a unit to a place, in one of two ways. `MoveTo` has the map find a path over the grid,
 * starts the move on the `Body`, and `onPhysics` then takes one step at a time towards the next
 * point until the stop point is reached. `SmoothMoveTo` rounds the path into a curve, and a
 * routine sets the position along it frame by frame. Both search into `found_`, but only `MoveTo`
 * takes the result over into `movingPath`. `Init` and `map` have to be set before either is
 * called.
 */
#include "world/units/move_agent.h"

#include "core/gizmos_tools.h"
#include "core/time/update_ex.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"

REFLECT(MoveAgent) { AUTHORED(fly, forceMove, smoothness, 偏差); }

MoveAgent* MoveAgent::Init(Body* body) {
  self_ = body;
  body->OnStateChange.add(this, &MoveAgent::OnStateChange);
  return this;
}

// A skill, a stun or death ends a walk. Whoever was held back from it still sets out, unless he dies.
void MoveAgent::OnStateChange(HeroState last, HeroState target) {
  const bool ends = last == HeroState::Run || target == HeroState::Death;
  if (ends && movingState == MovingState::移动中) StopMove();
}

void MoveAgent::End(MovingState state) {
  // Set before `OnMoveUp`, so that a state change raised in there finds the walk already over and
  // does not stop it a second time.
  movingState = state;
  self_->OnMoveUp(forceMove);
}

// ---- places -------------------------------------------------------------------------------------------------------

OverlayTilePtr MoveAgent::TileAt(Vec3 position) const {
  return map->GetPathOverlayTile(map->GetCellIndex(position, TilemapLayer::GroundBase));
}

OverlayTilePtr MoveAgent::SelfTile() const { return TileAt(self_->footPosition()); }
bool MoveAgent::IsInTile(Vec3 position) const { return (position - self_->footPosition()).length() <= 0.04f; }
// A stop point below 1 leaves no way to go, so he has arrived wherever he stands; `EndTilePos`
// then answers with his own feet.
bool MoveAgent::SelfInEndTile() const { return StopPoint() < 1 || IsInTile(Point(StopPoint())); }
Vec3 MoveAgent::EndTilePos() const { return StopPoint() > 0 ? Point(StopPoint()) : self_->footPosition(); }

// ---- over the grid ------------------------------------------------------------------------------------------------

MovingState MoveAgent::MoveTo(Vec3 endPos, Tiles ignoreisBlocked, int stopDistance, MoveType moveType) {
  const Stopwatch stopwatch;
  const OverlayTilePtr endTile = TileAt(endPos);
  MoveTo(endTile, ignoreisBlocked, stopDistance, moveType);
  if (const double took = stopwatch.milliseconds(); took > 30)
    logWarning("{0}: {1} ->: {2}, 执行时长: {3} 毫秒", self_->bodyName(), SelfTile()->worldPosition,
               endTile->worldPosition, toInt(took));
  return movingState;
}

MovingState MoveAgent::MoveTo(const OverlayTilePtr& endTile, Tiles ignoreisBlocked, int stopDistance,
                              MoveType moveType) {
  moveType_ = moveType;
  if (!endTile || !map->FindPath(*SelfTile(), *endTile, ignoreisBlocked, found_, acrossBlocked_, moveType)) {
    End(MovingState::无法抵达);
    return movingState;
  }
  // On foot, a path across blocked cells counts as none. This comes before the swap, so
  // `movingPath` is still the earlier one.
  if (moveType == MoveType::走动 && acrossBlocked_) return movingState = MovingState::无法抵达;

  movingPath.swap(found_);
  currentPathP = 0;
  endPos = endTile->worldPosition;
  movingState = MovingState::移动中;
  this->stopDistance = stopDistance;
  OnChangePath(self_.get());
  // The answer is not looked at: if the unit may not move yet, the state stays 移动中 and `onPhysics`
  // tries again in each step.
  self_->OnMoveDown(acrossBlocked_ || fly, false);
  return movingState;
}

void MoveAgent::onPhysics() {
  if (movingState != MovingState::移动中) return;
  if (currentPathP > StopPoint() || SelfInEndTile()) return SetMoveComplete();
  if (IsInTile(Point(currentPathP))) {
    if (currentPathP == PointCount() - 1) return SetMoveComplete();
    ++currentPathP;
  }
  Step(Point(currentPathP) - self_->footPosition());
}

void MoveAgent::Step(Vec3 way) {
  const bool forced = moveType_ == MoveType::强制位移;
  // A forced move goes by `fly` alone, an automatic one also flies across blocked cells, and
  // otherwise the type decides.
  const bool flies = forced                            ? fly
                     : moveType_ == MoveType::自动选择 ? acrossBlocked_ || fly
                                                       : moveType_ == MoveType::飞行;
  // Whoever is fast would step over the point, there and back for ever.
  const float stride = self_->MoveSpeed() * (flies ? 2 : 1) * Time::physicsStep;
  // With a stride of 0.1 and 0.05 to go, the direction gets length 0.5 and the step ends on the
  // point. With 0.08 to go it stays a full step: the 0.02 beyond is within the 0.04 that
  // `IsInTile` allows.
  const Vec3 direction = stride > way.length() + 0.04f ? way / stride : way.normalized();
  if (forced) return self_->MovePosition(direction, flies, false);
  self_->OnMoveHold(direction, flies, forceMove, Heading());
}

// Where the three cells around him lead. The grid has only slanting steps, twice as wide as high: on the way to the
// side or straight up, one would otherwise turn round at every corner. A flight is one straight line.
Vec3 MoveAgent::Heading() const {
  if (acrossBlocked_) return Point(StopPoint()) - Point(0);
  // At point 5 of a path that stops at 10, this looks from point 4 to 7; at point 10, from 7 to
  // 10.
  const int to = std::min(currentPathP + 2, StopPoint());
  Vec3 way = Point(to) - Point(std::max(to - 3, 0));
  const float x = std::abs(way.x), y = std::abs(way.y);
  // With steps 2 wide and 1 high, three that zigzag upwards sum to (2, 3) and keep the present
  // side. Three that zigzag sideways sum to (6, 1) and keep up or down. Three in one line make (6,
  // 3) and set both.
  if (x < y) way.x = self_->isFaceRight() ? 1.0f : -1.0f;
  if (4 * y < x) way.y = self_->isFaceDown() ? -1.0f : 1.0f;
  return way;
}

// ---- along a curve ------------------------------------------------------------------------------------------------

void MoveAgent::SmoothMoveTo(Vec3 endPos, Tiles, int, MoveType moveType) {
  moveType_ = moveType;
  map->FindPath(*SelfTile(), *TileAt(endPos), {}, found_, acrossBlocked_, moveType);
  // Two routines at once would both pull at the position.
  moveTask.stop();
  moveTask = run(MoveAlongSmoothPath(GenerateSmoothPath(found_, smoothness), self_->MoveSpeed()));
}

void MoveAgent::StopSmoothMove() {
  moveTask.stop();
  // A stopped routine does not reach its own last lines, so idle is played here.
  self_->animator()->PlayAnim(self_->animator()->IdleAnimStr(), true);
}

// The path is taken by value, because the routine outlives the temporary it is given.
Routine MoveAgent::MoveAlongSmoothPath(Points smoothPath, float speed) {
  const Ref<BodyAnimator> animator = self_->animator();
  animator->PlayAnim(animator->FlyAnimStr(), true);
  for (const Vec3 point : smoothPath) {
    for (Vec3 way; (way = point - self_->footPosition()).length() > 0.05f;) {
      // The step is cut to the distance left, so that it does not overshoot.
      object().setPosition(self_->footPosition() + way.normalized() * std::min(way.length(), speed * Time::delta()));
      self_->SetFaceDir(way);
      movingState = MovingState::移动中;
      co_await nextFrame();
    }
  }
  animator->PlayAnim(animator->IdleAnimStr(), true);
  movingState = MovingState::移动完成;
}

MoveAgent::Points MoveAgent::GenerateSmoothPath(const Points& gridPath, int smoothness) const {
  const Points controlPoints = SimplifyStraightLines(gridPath);
  DrawPath(controlPoints, {0, 1, 1});
  // Each stretch gives `steps` + 1 points, so 3 control points and a smoothness of 4 make 10.
  // Joints come twice, but the routine passes over a point it already stands on.
  const int steps = std::max(smoothness, 1);
  Points curve;
  for (int i = 0; i + 1 < static_cast<int>(controlPoints.size()); ++i)
    for (int j = 0; j <= steps; ++j)
      curve.push_back(BSpline(controlPoints, i, static_cast<float>(j) / static_cast<float>(steps)));
  return curve;
}

MoveAgent::Points MoveAgent::SimplifyStraightLines(const Points& controlPoints) const {
  if (controlPoints.empty()) return {};
  Points kept{controlPoints.front()};
  for (size_t i = 1; i + 1 < controlPoints.size(); ++i)
    if (!IsLineSegment(controlPoints[i - 1], controlPoints[i], controlPoints[i + 1])) kept.push_back(controlPoints[i]);
  // Both ends are kept. A path of one point comes back as that point twice, which still makes one
  // stretch for the curve.
  kept.push_back(controlPoints.back());
  return kept;
}

bool MoveAgent::IsLineSegment(Vec3 p0, Vec3 p1, Vec3 p2) const {
  const Vec3 product = (p1 - p0).normalized() * (p2 - p1).normalized();
  // The sum is the cosine of the turn. Steps (2, 1) and (2, -1) give 0.8 - 0.2 = 0.6, a corner if
  // 偏差 is 0.9. Through `abs`, turning straight back counts as a line too.
  return std::abs(product.x + product.y + product.z) > 偏差;
}

Vec3 MoveAgent::BSpline(const Points& controlPoints, int i, float t) {
  const auto at = [&](int index) {
    // Indices beyond the ends repeat the end points. The curve passes near its control points, not
    // through them: from x = 0 to x = 6 it starts at (5 * 0 + 6) / 6 = 1.
    return controlPoints[static_cast<size_t>(std::clamp(index, 0, static_cast<int>(controlPoints.size()) - 1))];
  };
  const float t2 = t * t, t3 = t2 * t, rest = 1 - t;
  return (at(i - 1) * (rest * rest * rest) + at(i) * (3 * t3 - 6 * t2 + 4) +
          at(i + 1) * (-3 * t3 + 3 * t2 + 3 * t + 1) + at(i + 2) * t3) /
         6;
}

void MoveAgent::DrawPath(const Points& path, Color color) const {
  if (GizmosTools::OnLine.empty()) return;
  // Path and colour are copied, since the drawing goes on for 5 seconds after the caller's list is
  // gone.
  const auto draw = [path, color](float) {
    for (size_t i = 1; i < path.size(); ++i) GizmosTools::OnLine(path[i - 1], path[i], color);
  };
  UpdateEx::Add({.owner = this, .timeLength = 5, .updateAction = draw});
}
