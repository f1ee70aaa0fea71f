// 修炼台: who meditates there, what he gains in a minute, and the choice of another.
#pragma once

#include "disciples/character_data_order_by.h"
#include "engine/tween/curve.h"
#include "ui/buildings/building_window.h"

class BuildingDetailsCanvasWorkerUpFrame;
class TrainingPlatform;

class TrainingPlatformCanvas : public SingleBuildingWindow<TrainingPlatformCanvas> {
  CLASS(TrainingPlatformCanvas, BuildingWindow)
 public:
  Ref<BuildingDetailsCanvasWorkerUpFrame> workerUpFrame;
  Ref<Text> trainingSpeedText;
  Ref<Figure> bodySkeleton;
  Ref<Object> bodySkeletonParent, startPos, endPos;  // it floats between these two
  Curve curve;

  void Show(TrainingPlatform* platform);
  static CharacterDataOrderBy::List OrderAllPlayerHuman();
  void ChangeWorkerHumanOnClick();

  void onFrame() override;

 private:
  void OnWorkersChanged() override;

  Ref<TrainingPlatform> trainingPlatform;
  bool up = true, shownLearning_ = true;
  float time = 0;
};
