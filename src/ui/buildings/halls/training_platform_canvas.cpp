/*
 * Shows who trains on one platform, what he gains in a minute, and his figure floating between two
 * points. Show takes over the building, and OnWorkersChanged draws the trainee or clears the view
 * when nobody is there. The frame loop moves the figure and asks for a Refresh when the trainee's
 * ability to learn differs from what the text was written for.
 */
#include "ui/buildings/halls/training_platform_canvas.h"

#include "buildings/halls/training_platform.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "ui/buildings/worker_frame.h"
#include "ui/kit/disciple_views.h"
#include "world/units/body.h"
#include "world/work/worker.h"

using WorkerFrame = BuildingDetailsCanvasWorkerUpFrame;

REFLECT(TrainingPlatformCanvas) {
  AUTHORED(workerUpFrame, trainingSpeedText, bodySkeleton, bodySkeletonParent, startPos, endPos, curve);
  METHODS(ChangeWorkerHumanOnClick);
}

void TrainingPlatformCanvas::Show(TrainingPlatform* platform) {
  platform->StartNow();
  trainingPlatform = platform;
  // OnWorkersChanged reads this worker as the one last in view, so he is cleared before the new
  // platform is bound.
  workerUpFrame->worker = nullptr;  // of another platform
  Bind(platform);
}

void TrainingPlatformCanvas::OnWorkersChanged() {
  Worker* trainee = WorkerFrame::WorkerAt(*building);
  // Who came by himself and gets up stays in view while the place bears his name.
  const Ref<Worker> last = workerUpFrame->worker;
  if (!trainee && last && building->lockWorkData()->lockWorkSpaces[0].bodyOnlyID == toText(last->body->OnlyID()))
    trainee = last.get();
  workerUpFrame->UpdateUI(trainee, building.get(), "修炼速度");
  SetShown(bodySkeletonParent, trainee != nullptr);
  trainingSpeedText->text.clear();
  if (!trainee) return;
  const CharacterData& his = *trainee->body->characterData();
  ShowPortrait(*bodySkeleton, his.skinData, "dazuo");
  const float plain = TraningPlatformWorkingBuildingSpace::GetWorkAddExpTime(*trainingPlatform, trainee);
  // The plain gain goes through the trainee's own hook, and the text shows what that returns.
  const float gain = trainee->mOnExpAddTime.Run(plain, *building->GetWorkingSpace().at(0));
  shownLearning_ = his.CanLearn();
  trainingSpeedText->text = shownLearning_       ? format("当前修炼台每分钟获得{0:0.#}修为", gain)
                            : his.CanCultivate() ? "修为已满，再练也不涨了"
                                                 : "灵力丧失，再练也不涨了";
}

CharacterDataOrderBy::List TrainingPlatformCanvas::OrderAllPlayerHuman() {
  auto workers = BodyManagerES::singleton()->GetAllWorkerCharacterDatas().Values();
  // Those who cannot cultivate are left out before the sort by 品质.
  std::erase_if(workers, [](const auto& disciple) { return !disciple->CanCultivate(); });
  return CharacterDataOrderBy::Sort(workers, 排序类型::品质);
}

void TrainingPlatformCanvas::ChangeWorkerHumanOnClick() {
  WorkerFrame::ChooseWorker(*building, 0, OrderAllPlayerHuman, 排序类型::品质);
}

void TrainingPlatformCanvas::onFrame() {
  const Worker* trainee = workerUpFrame->worker.get();
  if (trainee && trainee->body->characterData()->CanLearn() != shownLearning_) Refresh();
  time += Time::delta();
  if (time >= 1) {
    time = 0;
    up = !up;
  }
  // The clamp keeps an overshooting curve between the two points. At way 0.25 the figure stands a
  // quarter from startPos going up, and three quarters from it coming down.
  const float way = std::clamp(curve.at(time), 0.0f, 1.0f);
  bodySkeletonParent->setLocalPosition(lerp(startPos->localPosition(), endPos->localPosition(), up ? way : 1 - way));
}
