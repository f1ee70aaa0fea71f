/*
 * Stages a wedding with two dressed-up copies of the couple. Marriage records the relation, puts
 * the figures at their starting points, hides the real disciples and runs Ceremony, which drives
 * both walks at once and then clears up. A non-empty bodys means that a ceremony is under way;
 * onDisable relies on this to decide whether there is anything to end.
 */
#include "buildings/halls/xi_ge.h"

#include "disciples/body_manager.h"
#include "disciples/relation_system.h"
#include "world/map/camera_manager.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"
#include "world/units/move_agent.h"

REFLECT(XiGe) { AUTHORED(leftPoint, rightPoint, center, 观众位置); }

namespace {

// Works on a deep clone, so the disciple's own hair and clothes stay as they are. The copy keeps
// his id, by which ShowInPerson later finds the real body.
std::shared_ptr<CharacterData> InWeddingDress(const CharacterData& disciple) {
  const auto copy = disciple.DeepClone();
  const std::string wardrobe = disciple.IsWoman() ? "xifu/mm" : "xifu/gg";
  copy->skinData.humanSkinData.hair = wardrobe + "_1_1_xifa_1";
  copy->skinData.humanSkinData.clothes = wardrobe + "_1_1_xifu";
  return copy;
}

// Answers how long it takes.
float Play(Body& figure, std::string_view step, bool loop) {
  // Ends what ran before, such as the looping walk, which would not stop by itself. Without an
  // entry the length is 0, and a caller that waits for it goes straight on.
  figure.animator()->ClearTracks();
  const FigureEntry* entry = figure.animator()->PlayAnim(format("jianzhu/xige/xig_{0}", step), loop);
  return entry ? entry->length() : 0;
}

Tween WalkTo(Body& figure, const Object& point, float time) {
  Play(figure, "walk", true);
  return tween(figure).moveTo(point.position(), time).ease(Ease::Linear);
}

void Turn(Body& figure, bool down, bool mirrored) {
  figure.SetFaceDown(down);
  figure.SetFaceRight(mirrored);
}

// Whoever marries is not seen at work meanwhile.
void ShowInPerson(const Body& figure, bool shown) {
  if (Body* disciple = BodyManager::FindPlayerBody(figure.OnlyID())) disciple->SetAlpha(shown ? 1 : 0);
}

void ReleaseCamera() {
  const auto camera = CameraManager::singleton();
  // This is also reached from onDisable, when the camera manager may already be gone.
  if (!camera) return;
  camera->CanDragCamera = true;
  camera->BackDefaultOrthographicSize(2);
}

}  // namespace

void XiGe::Marriage(const CharacterData& left, const CharacterData& right) {
  RelationSystem::singleton()->SetRelationType(left.OnlyID, right.OnlyID, 0, RelationType::伴侣);
  // A ceremony still running is stopped first, and its couple shown again, before bodys is filled
  // anew.
  RemoveFigures();
  bodys = {AddFigure(left, leftPoint, true), AddFigure(right, rightPoint, false)};
  for (const Ref<Body>& figure : bodys) ShowInPerson(*figure, false);
  ceremony_ = run(Ceremony());
}

Body* XiGe::AddFigure(const CharacterData& disciple, const Path& path, bool isLeft) {
  Body* figure = clone(disciple.IsWoman() ? *BodyManager::womanPrefab() : *BodyManager::manPrefab(), &object());
  figure->onStartSetFace = {-1, 1};
  figure->SetData(InWeddingDress(disciple));
  figure->NeverSave();               // it bears his id
  figure->SetColliderEnable(false);  // and must not be tapped for him
  figure->moveAgent()->map = map;
  figure->object().setPosition(path.at(0)->position());
  // The left figure gets the higher order of the two, and both lie above the building's own.
  figure->sortingGroup()->order = SortingOrder() + (isLeft ? 2 : 1);
  return figure;
}

Routine XiGe::Ceremony() {
  CameraManager::singleton()->CameraLookAt(center->position(), {}, 0.2f, 4);
  CameraManager::singleton()->CanDragCamera = false;
  PlayAnim("work", true);
  co_await nextFrame();  // the figures have started

  // The left part runs beside this routine while the right one is awaited. Both take the same
  // walking times, 3 + 1 + 1 seconds, so they keep in step.
  leftPart_ = run(Perform(bodys[0], leftPoint, true));
  co_await Perform(bodys[1], rightPoint, false);

  ReleaseCamera();
  co_await seconds(2);
  PlayIdle();
  // RemoveFigures would not do here, as it stops ceremony_, the very routine that is running.
  DestroyFigures();
  mOnCeremonyEnd();
}

// Figure and path are taken by value, so they last through the waits even when bodys is emptied.
// The path needs four points; at() throws on a shorter one, and each plain index follows a checked
// one.
Routine XiGe::Perform(Ref<Body> figure, Path path, bool isLeft) {
  co_await WalkTo(*figure, *path.at(1), 3);
  figure->SetFaceDir(Mirrored(path.at(2)->position() - path[1]->position()));
  co_await WalkTo(*figure, *path[2], 1);

  Turn(*figure, !isLeft, false);
  co_await seconds(Play(*figure, "duib", false));

  figure->SetFaceRight(isLeft);
  co_await WalkTo(*figure, *path.at(3), 1);
  Turn(*figure, true, false);
  co_await seconds(Play(*figure, isLeft ? "kaot_z" : "kaot_y", false));
}

// Cuts a ceremony short.
void XiGe::RemoveFigures() {
  ceremony_.stop();
  leftPart_.stop();
  DestroyFigures();
}

void XiGe::DestroyFigures() {
  // bodys is emptied before the loop, so nothing called from here on finds half-removed figures.
  // The disciple is shown again before his figure goes, because the figure supplies the id to look
  // him up.
  for (const Ref<Body>& figure : std::exchange(bodys, {})) {
    if (!figure) continue;
    ShowInPerson(*figure, true);
    figure->object().destroy();
  }
}

void XiGe::onDisable() {
  // With no figures there is no ceremony to end, and the camera is left alone. Otherwise the
  // stopped routine can no longer free the camera or raise the end event, so both happen here.
  if (bodys.empty()) return;
  RemoveFigures();
  ReleaseCamera();
  mOnCeremonyEnd();
}
