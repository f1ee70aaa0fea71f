/*
 * Puts one question about the job in job_ and carries out the answer. Each frame it also checks
 * whether that job has meanwhile finished, and then takes the question back as if the player had
 * kept the job.
 */
#include "ui/buildings/workshops/cancel_job_canvas.h"

#include "buildings/factory.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "ui/kit/widget.h"

REFLECT(CancelJobCanvas) {
  AUTHORED(icon, hint);
  METHODS(CancelOnClick, CancelAllOnClick, KeepOnClick);
}

void CancelJobCanvas::Show(std::shared_ptr<FactoryOutputJob> job) {
  const ItemSO& product = *job->outputSO->Output.at(0).item;
  SetPicture(icon, product.icon);
  hint->text = format("确定要取消生产{0}？", product.Name);
  job_ = std::move(job);
  Ask();
}

void CancelJobCanvas::CancelOnClick() {
  Answer({this, [this] {
            // Asked again here, as the job may have finished since the question was put.
            if (job_->CanWork()) job_->selfFactory->RemoveOutput(*job_);
            job_->selfFactory->Save();
          }});
}

void CancelJobCanvas::CancelAllOnClick() {
  Answer({this, [this] { job_->selfFactory->RemoveCanNotHarvestJob(); }});
}

void CancelJobCanvas::onFrame() {
  if (!isOpen || !job_ || !job_->CanHarvest()) return;
  KeepOnClick();
  EventSystem::ignoreTaps();
}
