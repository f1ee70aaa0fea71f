/*
 * Shows who works in a building, or who holds its place while away, and lets the player lock,
 * release or choose that disciple. UpdateUI takes worker and building and draws everything, and
 * onFrame then follows the worker's state and mood. Without a worker, Holder finds the disciple
 * through the lock on slot 0, the same slot the lock button acts on.
 */
#include "ui/buildings/worker_frame.h"

#include "buildings/building.h"
#include "core/tell_player.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/traits.h"
#include "engine/figures/figure.h"
#include "engine/text/markup.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/buildings/building_window.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/icons.h"
#include "world/units/body.h"
#include "world/work/worker.h"

using WorkerFrame = BuildingDetailsCanvasWorkerUpFrame;

static DiscipleList OrderAllPlayerHuman() {
  return CharacterDataOrderBy::Sort(BodyManagerES::singleton()->GetAllWorkerCharacterDatas().Values(), 排序类型::品质);
}

REFLECT(BuildingDetailsCanvasWorkerUpFrame) {
  AUTHORED(skeleton, bodyName, lockWorkText, MoodImage, lockWorkBtn, vacantHint, 性格Btns, 心情图标, 资质品质图标);
  METHODS(LockWorkBtnOnClick, BodyDetailOnClick);
}

// Falls back from the worker present to the one locked to the slot, who may be elsewhere. A slot
// in another lock state, or a holder whose body is not found, gives null.
Worker* WorkerFrame::WorkerAt(Building& building, int slot) {
  if (Worker* present = building.WorkerOf(slot)) return present;
  const LockWorkSpace& lock = building.lockWorkData()->lockWorkSpaces.at(static_cast<size_t>(slot));
  if (lock.lockWorkSpaceType != LockWorkSpaceType::锁定工作) return nullptr;
  Body* body = BodyManager::FindPlayerBody(lock.HolderID());
  if (!body) return nullptr;
  Worker* away = body->get<Worker>();
  if (!away) logError("没有 Worker 组件");
  return away;
}

void WorkerFrame::UpdateUI(Worker* shown, Building* workplace, std::string_view 显示词条包含字则优先显示) {
  worker = shown;
  building = workplace;
  const DiscipleRecord disciple = Holder();
  ShowPortrait(*skeleton, disciple.get());
  ShowTraits(disciple.get(), 显示词条包含字则优先显示);
  SetShown(vacantHint, !disciple);
  SetShown(MoodImage, shown != nullptr);
  // The mood needs a worker, but this button also serves a holder without one, whose place it then
  // releases.
  SetShown(lockWorkBtn, disciple != nullptr);
  ShowName();
  ShowLock();
  onFrame();
}

// Who is locked to it keeps his place while he rests or travels, and nobody else comes.
DiscipleRecord WorkerFrame::Holder() const {
  if (worker) return worker->body->characterData();
  const LockWorkData& locks = *building->lockWorkData();
  if (!locks.FirstIsLockWorker()) return nullptr;
  return BodyManagerES::singleton()->GetCharacterData(locks.lockWorkSpaces.at(0).HolderID(), false);
}

void WorkerFrame::ShowTraits(const CharacterData* disciple, std::string_view keyword) {
  std::vector<const ICharacterEffect*> traits;
  if (disciple) {
    for (const std::string& name : disciple->personalities) traits.push_back(PrefabManager::personalities[name]);
    for (const std::string& name : disciple->talents) traits.push_back(PrefabManager::talents[name]);
  }
  // Names the tables give nothing for drop out here, before the pointers are read.
  std::erase(traits, nullptr);
  // There may be more traits than buttons, so those with the keyword move to the front, and both
  // groups keep their order. Of A, B and C with the keyword in C, two buttons show C and A. An
  // empty keyword is found in each text and changes nothing.
  std::ranges::stable_partition(traits,
                                [&](auto* trait) { return trait->Description().find(keyword) != keyword.npos; });

  for (size_t i = 0; i < 性格Btns.size(); ++i) {
    SetShown(性格Btns[i], i < traits.size());
    if (i >= traits.size()) continue;
    SetText(性格Btns[i], "", traits[i]->object().name);
    // Quality counts from 1, the pictures from 0.
    SetPicture(性格Btns[i], 资质品质图标.at(static_cast<size_t>(traits[i]->Quality() - 1)));
    OnClick(性格Btns[i], {this, [trait = traits[i]] { TellPlayer(trait->Description()); }});
  }
}

void WorkerFrame::ShowName() {
  const DiscipleRecord disciple = Holder();
  // Escaped, so that signs in the name are not read as markup.
  bodyName->text = disciple ? escapeText(disciple->BodyName) : "没有弟子";
  // The state is kept so that onFrame can tell a new one from the one drawn. An empty state gets
  // no brackets.
  if (worker)
    shownState_ = worker->workerAI->WorkingStateMsg;
  else
    shownState_ = !disciple ? "" : BodyManagerES::singleton()->IsTravelBody(disciple->OnlyID) ? "委托中" : "休息中";
  if (!shownState_.empty()) bodyName->text += format("({0})", shownState_);
}

void WorkerFrame::ShowLock() {
  lockWorkText->text = building->lockWorkData()->FirstIsLockWorker() ? "解除锁定" : "锁定工作";
}

void WorkerFrame::onFrame() {
  if (!worker) return;
  if (worker->workerAI->WorkingStateMsg != shownState_) ShowName();
  MoodImage->picture = MoodFace(*worker->body->characterData(), 心情图标);
}

void WorkerFrame::LockWorkBtnOnClick() {
  if (!worker) {
    building->Release(0);
    return object().getAbove<BuildingWindow>()->Refresh();  // he was away, and the building does not tell
  }
  // A locked worker becomes a temporary one, one at work here becomes locked, and one who has left
  // is assigned anew.
  if (building->lockWorkData()->FirstIsLockWorker())
    worker->UnLockWorkerBuilding(0, LockWorkSpaceType::临时工作);  // he works on, also while the player is away
  else if (building->WorkerOf(0) == worker)
    worker->LockWorkerBuilding(building, 0, LockWorkSpaceType::锁定工作);
  else
    building->Assign(0, *worker);  // he has walked off since
  worker->body->Save();
  building->Save();
  ShowLock();
}

void WorkerFrame::ChooseWorker(Building& workplace) { ChooseWorker(workplace, 0, OrderAllPlayerHuman, 排序类型::品质); }

void WorkerFrame::ChooseWorker(Building& workplace, int slot, WhoIsListed candidates, 排序类型 order) {
  // The workplace is held by reference, so the callback is bound to it below. A choice whose body
  // cannot be found assigns nobody.
  const auto assign = [&workplace, slot](DiscipleRecord chosen) {
    if (Body* body = BodyManager::FindPlayerBody(chosen->OnlyID)) workplace.Assign(slot, *body->get<Worker>());
  };
  DiscipleChoice{.candidates = std::move(candidates), .order = order, .chosen = {&workplace, assign}}.Open();
}

void WorkerFrame::BodyDetailOnClick() {
  // Holder also finds a disciple who is away, so his details open too.
  if (const DiscipleRecord disciple = Holder()) ShowDisciple(disciple);
}
