/*
 * Seats one disciple and moves him up and down while he trains. Entering the seat only notes who
 * comes; the float begins when the action stored by StartWorkAnim runs, and ExitWorkAnim ends it.
 */
#include "buildings/halls/training_platform.h"

#include "buildings/build_ex.h"
#include "sect/kingdom_manager.h"
#include "world/work/worker.h"

REFLECT(TrainingPlatformESData) {}
REFLECT(TrainingPlatform) { AUTHORED(levelConfigs, curve); }

std::shared_ptr<BuildingESSaveComponent> TrainingPlatform::FirstCreate() {
  return std::make_shared<TrainingPlatformESData>();
}

void TrainingPlatform::InitWorkSpace() {
  const auto seat = std::make_shared<TraningPlatformWorkingBuildingSpace>(*this, *this);
  seat->OnEnterWork.add(this, [this](WorkAINode* node) { worker = node->self; });
  seat->OnExitWork.add(this, [this](WorkAINode*) {
    worker = nullptr;
    startWorking = false;
  });
  SetWorkingSpaces({seat});
}

void TrainingPlatform::BuildComplete(int level) {
  Building::BuildComplete(level);
  // Level 1 brings no prosperity here; each later one brings 3000.
  if (level > 1) KingdomManager::singleton()->添加宗门繁荣度(3000, true);
}

void TrainingPlatform::StartWorkAnim(Worker* trainee) {
  const auto sitDown = [this, seated = Ref(trainee)] {
    worker = seated;
    time = 0;
    up = false;
    startWorking = true;
    startPos = WorkWayEndWorldPos(worker.get());
    endPos = startPos + Vec3(0, offsetValue);
  };
  // Set before the base call, so that it is in place whenever the animation asks for it.
  tempWorkAnimPlayAfter = {this, sitDown};
  Building::StartWorkAnim(trainee);
}

void TrainingPlatform::ExitWorkAnim(Worker* trainee, Action callback) {
  Building::ExitWorkAnim(trainee, std::move(callback));
  // From here Float no longer sets his position, though worker stays until OnExitWork.
  startWorking = false;
}

void TrainingPlatform::onFrame() {
  StoringBuilding::onFrame();
  if (!startWorking || !worker) return;
  Float();
  SavedBehaviour::onFrame();  // a full store saves no more, and after a kill he would be paid for these hours again
}

// Each way takes a second. At 1.02 the time goes back to 0 and the direction turns, so the curve
// is not read at 1 or beyond.
void TrainingPlatform::Float() {
  time += Time::delta();
  if (time >= 1) {
    time = 0;
    up = !up;
  }
  const float way = std::clamp(curve.at(time), 0.0f, 1.0f);
  worker->object().setPosition(up ? lerp(startPos, endPos, way) : lerp(endPos, startPos, way));
}

bool TrainingPlatform::ApplyOfflineEarnings(double offlineSeconds) {
  logDebug("修炼台离线收益 {0} {1}", offlineSeconds, esData->timeRight + offlineSeconds);
  StoringBuilding::ApplyOfflineEarnings(offlineSeconds);
  logDebug("{0}", esData->生产数量);
  BuildEx::ApplyOfflineEarnings(*this, offlineSeconds);
  return true;
}
