/*
 * Gathers line segments during a frame and draws them over the scene as thin strips. Developer
 * adds an outline around the point under the pointer and labels it; GizmosPass runs the timed
 * shapes and adds the lines reported through GizmosTools. Neither keeps its lines, so both must
 * add them again in each frame.
 */
#include "devtools/panel/overlays.h"

#include "buildings/build_manager.h"
#include "buildings/land/game_block.h"
#include "core/gizmos_tools.h"
#include "devtools/gizmos.h"
#include "engine/input/input.h"
#include "engine/text/text.h"
#include "engine/ui/input_field.h"
#include "world/map/camera_manager.h"
#include "world/map/map.h"

REFLECT(ScreenLines) {}
REFLECT(Developer) { AUTHORED(labelStyle, lines); }
REFLECT(GizmosPass) { AUTHORED(lines); }

namespace {

// Between pixels from the lower and from the upper edge, either way.
Vec2 Flipped(Vec2 point) { return {point.x, Camera::main()->pixels().y - point.y}; }

bool IsTyping() {
  const auto* field = dynamic_cast<const InputField*>(EventSystem::selected());
  return field && field->editing();
}

}  // namespace

void ScreenLines::Add(const Line& line) {
  // The first line of a new frame throws out those of the frame before.
  if (std::exchange(frame_, Time::frame()) != Time::frame()) lines_.clear();
  lines_.push_back(line);
}

// A frame in which nothing was added has not cleared the list, so old lines must be held back
// here.
std::span<const ScreenLines::Line> ScreenLines::Lines() const {
  return frame_ == Time::frame() ? lines_ : std::span<const Line>();
}

void ScreenLines::draw(Batch& batch, const Affine&, const Paint&) {
  for (const Line& line : Lines()) {
    // The strip is a rectangle of the line's length by 1, turned into place. From (10, 10) to (13,
    // 14) the length is 5, `along` is (0.6, 0.8) and the axis across it is (-0.8, 0.6).
    const Vec2 way = line.to - line.from, along = way.normalized();
    batch.picture(nullptr, {along, {-along.y, along.x}, line.from}, {{0, 0}, {way.length(), 1}}, {.color = line.color});
  }
}

void Developer::onFrame() {
  // While a field is being edited, the key belongs to its text.
  if (Input::pressed("A") && !IsTyping()) show = !show;
}

void Developer::onLate() {
  const bool shown = show && BuildManager::singleton() && CameraManager::singleton();
  labelStyle->object().setActive(shown);
  if (!shown) return;
  const Vec2 pointer = Input::position();
  const Vec3 world = CameraManager::singleton()->camera->screenToWorld(pointer);
  const Map& map = *BuildManager::singleton()->map;
  const IntVec2 path = map.GetPathMapXY(world), tile = map.GetCellIndex(world, TilemapLayer::GroundBase);
  labelStyle->text = format("({0},{1}) ({2}, {3}, 0)", path.x, path.y, tile.x, tile.y);
  labelStyle->object().setPosition(pointer - Vec2{0, 30});
  DrawIsometric(world, GameBlockManager::cellSize * 3, {0, 1, 0, 1});
}

void Developer::DrawIsometric(Vec3 center, Vec2 size, Color color) {
  // DrawLine takes its colour from `color_`, so it is swapped in for the four sides and put back
  // afterwards.
  const Color before = std::exchange(color_, color);
  const Vec3 up(0, size.y / 2), right(size.x / 2, 0);
  const Vec3 corners[] = {center + up, center + right, center - up, center - right};
  // Flipped because DrawLine counts from the upper edge and flips back: on a screen 1080 high, y =
  // 300 becomes 780 and then 300 again. The remainder closes the outline, as corner 4 is corner 0.
  const auto corner = [&](int i) { return Flipped(Camera::main()->worldToScreen(corners[i % 4])); };
  for (int i = 0; i < 4; ++i) DrawLine(corner(i), corner(i + 1));
  color_ = before;
}

void Developer::DrawLine(Vec3 start, Vec3 end) { lines->Add({Flipped(start.xy()), Flipped(end.xy()), color_}); }

void GizmosPass::onWake() { GizmosTools::OnLine.add(this, &GizmosPass::ShowLine); }
void GizmosPass::onLate() { BGizmos::singleton()->OnDrawGizmos(); }

void GizmosPass::ShowLine(Vec3 from, Vec3 to, Color color) {
  // No flip here, since worldToScreen already counts as ScreenLines does. Without a main camera
  // the line is dropped.
  if (const Camera* camera = Camera::main())
    lines->Add({camera->worldToScreen(from), camera->worldToScreen(to), color});
}
