/*
 * Shows parts of the world on the screen or in pictures, and converts places between world,
 * viewport and pixels. Enabled cameras and virtual cameras stand in two lists of plain pointers,
 * which onEnable fills and onDisable clears, so an object must be disabled before it goes away. In
 * the cameras phase the virtual ones set the size and position that view() reads whenever a camera
 * draws or converts.
 */
#include "engine/camera/camera.h"

#include "engine/camera/shake.h"
#include "engine/draw/renderer.h"
#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/run/app.h"

namespace engine {
namespace {

std::vector<Camera*> cameras;
std::vector<VirtualCamera*> steering;

[[maybe_unused]] const int entered = App::atPhase(Phase::Cameras, [] {
  // Going by index stays valid if the list grows during apply.
  for (size_t i = 0; i < steering.size(); ++i) steering[i]->apply();
});

constexpr int beforeTheWorld = -100, theWorld = 0;

}  // namespace

REFLECT(Camera) { AUTHORED(size, background, texture); }

Camera::Camera() = default;
Camera::~Camera() = default;

void Camera::onEnable() {
  // Registered once, when the first camera is enabled; the step then serves all cameras in the
  // list.
  [[maybe_unused]] static const int textures = Screen::paint(beforeTheWorld, [](Batch&) {
    for (Camera* camera : cameras)
      if (camera->picture()) camera->target_->draw(camera->background, [&](Batch& batch) { camera->draw(batch); });
  });
  [[maybe_unused]] static const int world = Screen::paint(theWorld, [](Batch& batch) {
    for (const Camera* camera : cameras) {
      if (!camera->onScreen()) continue;
      batch.fill(camera->background);
      camera->draw(batch);
    }
  });
  cameras.push_back(this);
}
void Camera::onDisable() { std::erase(cameras, this); }

const std::vector<Camera*>& Camera::all() { return cameras; }

Camera* Camera::main() {
  // Only enabled cameras are in the list; of several with the tag, the one enabled first wins.
  for (Camera* camera : cameras)
    if (camera->object().tag() == "MainCamera") return camera;
  return nullptr;
}

const Picture* Camera::picture() {
  if (onScreen()) return nullptr;
  // Made at the first request. The paint step calls picture() before it uses target_, so the
  // target exists by then.
  if (!target_) target_ = std::make_unique<Target>(texture);
  return target_->picture();
}

void Camera::draw(Batch& batch) const { Renderer::drawAll(batch, toPixels(), view()); }

Vec2 Camera::pixels() const { return toVec2(onScreen() ? Window::size() : texture); }

float Camera::aspect() const { return pixels().x / pixels().y; }

Area Camera::view() const {
  // With size 5 on 1920 by 1080 pixels the view is 10 units high and about 17.8 wide.
  Vec2 middle = object().position().xy(), half{size * aspect(), size};
  return {middle - half, middle + half};
}

Affine Camera::toPixels() const {
  Area shown = view();
  Vec2 scale{pixels().x / shown.size().x, pixels().y / shown.size().y};
  // Moves the lower left corner of the view to pixel 0, 0. A view 10 units high on 1080 pixels
  // gets 108 pixels per unit.
  return {{scale.x, 0}, {0, scale.y}, -(shown.min * scale)};
}

Vec2 Camera::worldToScreen(Vec3 point) const { return viewportToScreen(worldToViewport(point)); }
Vec2 Camera::screenToWorld(Vec3 point) const { return viewportToWorld(screenToViewport(point)); }

Vec2 Camera::worldToViewport(Vec3 point) const {
  Area shown = view();
  return {(point.x - shown.min.x) / shown.size().x, (point.y - shown.min.y) / shown.size().y};
}
Vec2 Camera::viewportToWorld(Vec3 point) const {
  Area shown = view();
  return shown.min + shown.size() * point.xy();
}
Vec2 Camera::screenToViewport(Vec3 point) const { return {point.x / pixels().x, point.y / pixels().y}; }
Vec2 Camera::viewportToScreen(Vec3 point) const { return point.xy() * pixels(); }

REFLECT(VirtualCamera) { AUTHORED(camera, follow, size); }

void VirtualCamera::onEnable() { steering.push_back(this); }
void VirtualCamera::onDisable() { std::erase(steering, this); }

void VirtualCamera::apply() {
  Camera* steered = camera ? camera.get() : Camera::main();
  if (!steered) return;
  steered->size = size;
  Object& mount = steered->object();
  // The shake is added to the place of the followed object, not to where the camera stood last, so
  // offsets do not pile up over the frames.
  Vec2 at = (follow ? follow->position() : object().position()).xy() + shakeOffset();
  // Only a real move sets the position, and the camera keeps its own depth.
  if (mount.position().xy() != at) mount.setPosition({at, mount.position().z});
}

}  // namespace engine
