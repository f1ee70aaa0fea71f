// Asks before the job that a workshop is working at is cancelled. ProductionQueue::AskToCancel knows when.
#pragma once

#include "ui/framework/base_canvas.h"

class FactoryOutputJob;

class CancelJobCanvas : public SingleCanvas<CancelJobCanvas> {
  CLASS(CancelJobCanvas, BaseCanvas)
 public:
  Ref<Image> icon;
  Ref<Text> hint;

  void Show(std::shared_ptr<FactoryOutputJob> job);
  void CancelOnClick();
  void CancelAllOnClick();
  void KeepOnClick() { Answer({}); }

  void onFrame() override;

 private:
  std::shared_ptr<FactoryOutputJob> job_;
};
