// The posts of the sect hall. Seats are saved; their bonuses are temporary offsets, given anew after each load.
#include "battle/character.h"
#include "disciples/character_data.h"
#include "sect/sect_basilica_system.h"
#include "sect/sect_members.h"
#include "world/units/body.h"
#include "world/work/worker.h"

// On a unit, one for each filled post that is bound to a building: its bonus holds while he has a work slot there.
class SectPostTempOffset : public Component {
  CLASS(SectPostTempOffset, Component)
 public:
  // A unit may carry several of these, one for each post, so they are told apart by the post's
  // address. The table of posts must therefore stay where it is while units hold them.
  static SectPostTempOffset* Find(const Character& character, const 宗门职位& post) {
    for (Component* each : character.object().components())
      if (auto* found = dynamic_cast<SectPostTempOffset*>(each); found && found->post_ == &post) return found;
    return nullptr;
  }

  // The fields are filled before anything is hooked, because Hook can reach Apply at once when he
  // is already working in the right building.
  SectPostTempOffset* OnAdd(Character& character, const 宗门职位& post, float bonus) {
    self_ = &character;
    record_ = character.data;
    post_ = &post;
    bonus_ = bonus;
    character.body()->mOnAddWorker.add(this, &Self::Hook);
    character.body()->mOnRemoveWorker.add(this, &Self::Unhook);
    logDebug("加成：{0}", bonus);
    // The listener above hears only of workers added from now on; one that is there already has to
    // be hooked by hand.
    if (Worker* worker = get<Worker>()) Hook(worker);
    return this;
  }

  void SetBonus(float bonus) {
    // Read before Withdraw, which clears the flag. The old offset leaves the record that got it,
    // and the new one goes to the record that the unit has now.
    const bool atWork = active_;
    Withdraw();  // his unit may have another record now
    record_ = self_->data;
    bonus_ = bonus;
    if (atWork) Apply();
  }

  // Its listeners end with it.
  void OnRemove() {
    Withdraw();
    destroy();
  }

  void onDestroy() override { Withdraw(); }  // the record outlives the unit

 private:
  void Hook(Worker* worker) {
    worker->workerAI->mOnEnterWork.add(this, &Self::EnterWork);
    worker->workerAI->uOnExitWork.add(this, &Self::ExitWork);
    EnterWork(worker->workingSpace(), worker);  // he may be at work already
  }
  void Unhook(Worker* worker) {
    worker->workerAI->mOnEnterWork.remove(this, &Self::EnterWork);
    worker->workerAI->uOnExitWork.remove(this, &Self::ExitWork);
    // With the exit listener gone, nothing else would end the bonus when the work stops.
    Withdraw();
  }

  void EnterWork(WorkingSpace* space, Worker*) {
    // Null when he has no slot or one of another kind; then nothing is given.
    const auto* slot = dynamic_cast<WorkingBuildingSpace*>(space);
    if (slot && slot->fromBuild->buildName() == post_->特定工作建筑) Apply();
  }
  void ExitWork(WorkingSpace*, Worker*) { Withdraw(); }  // the slot may be gone with its building

  void Apply() {
    active_ = true;
    self_->AddPropertyTempOffset(post_->提供给宗门加成的属性, post_->OffsetName(), {.z = bonus_});
  }
  // The flag is cleared in the same step as it is tested, so OnRemove and onDestroy may both come
  // here and the offset is taken once. It also keeps record_ from being touched before OnAdd has
  // set it.
  void Withdraw() {
    if (std::exchange(active_, false))
      record_->propertiesDict[post_->提供给宗门加成的属性].RemovePropertyTempOffset(post_->OffsetName());
  }

  Ref<Character> self_;
  // The record that got the offset, held here so that it can be taken back after the unit has
  // changed its record or is gone.
  std::shared_ptr<CharacterData> record_;
  const 宗门职位* post_ = nullptr;
  float bonus_ = 0;
  bool active_ = false;
};
REFLECT(SectPostTempOffset) {}

namespace {

// Again with another value replaces.
void Give(const 宗门职位& post, float bonus, CharacterData& member) {
  // Callers hand each post to Give and GiveAtWork alike, and each passes over the kinds that are
  // not its own. A post of the kind 宗主 gets through neither and brings no bonus.
  if (post.职位效果类型 == 宗门职位效果类型::提供宗门所有角色属性)
    SectMembers::Give(member, post.提供给宗门加成的属性, post.OffsetName(), {.z = bonus});
}
void GiveAtWork(const 宗门职位& post, float bonus, Character& character) {
  if (post.职位效果类型 != 宗门职位效果类型::只给进入特定工作的角色提供临时属性) return;
  // A component that is there already keeps its listeners and only changes its value.
  if (auto* known = SectPostTempOffset::Find(character, post)) return known->SetBonus(bonus);
  character.object().add<SectPostTempOffset>()->OnAdd(character, post, bonus);
}

void GiveToAll(const 宗门职位& post, const CharacterData& holder) {
  // Reckoned once for everybody: a holder with 200 in a post of 0.1 lends 20 to each.
  const float bonus = post.Bonus(holder);
  for (const auto& member : SectMembers::All()) Give(post, bonus, *member);
  for (const auto& character : SectMembers::Characters()) GiveAtWork(post, bonus, *character);
}

}  // namespace

// Works on a copy from which this post's own offset is removed; those of other names still count.
// Where a post raises the very attribute that it is reckoned from, the bonus would otherwise feed
// on itself and creep up with each refresh. A holder without the attribute counts as 0.
float 宗门职位::OwnValue(const CharacterData& holder) const {
  const Property* found = holder.propertiesDict.Find(自己对应的属性);
  if (!found) return 0;
  Property own = *found;
  own.RemovePropertyTempOffset(OffsetName());
  return own.Value();
}

const 宗门职位* SectBasilicaSingletonSO::FindPost(IntVector2 seat) const {
  // Seats also come from the save, which may name places that the table does not have, and rows
  // may differ in length.
  if (seat.x < 0 || seat.x >= std::ssize(宗门职位表)) return nullptr;
  const auto& row = 宗门职位表[static_cast<size_t>(seat.x)];
  return seat.y >= 0 && seat.y < std::ssize(row) ? &row[static_cast<size_t>(seat.y)] : nullptr;
}

void SectBasilicaSystem::SetPost(int row, int index, const CharacterData* holder) {
  const IntVector2 seat{row, index};
  const 宗门职位* post = SectBasilicaSo->FindPost(seat);
  if (!post) return logError("没有这个职位 {0}", ToString(seat));
  // The former bonus goes before the seat is overwritten, so that nothing of it stays when the
  // seat is only emptied.
  if (GetPost(row, index).onlyID != -1) RemovePost(row, index);
  esData().posts.Set(seat, {holder ? holder->OnlyID : -1, post->职位名称});
  Save();
  if (!holder) return;
  GiveToAll(*post, *holder);
  // CheckPosts measures later changes against this value.
  宗门属性缓存.Set(seat, post->OwnValue(*holder));
}

// Clears both forms of the bonus without asking for the kind of post: the components on units and
// the offsets on records. The saved seat stays as it is, and SetPost overwrites it afterwards.
void SectBasilicaSystem::RemovePost(int row, int index) {
  const 宗门职位* post = SectBasilicaSo->FindPost({row, index});
  if (!post) return;
  for (const auto& character : SectMembers::Characters())
    if (auto* offset = SectPostTempOffset::Find(*character, *post)) offset->OnRemove();
  for (const auto& member : SectMembers::All())
    SectMembers::Take(*member, post->提供给宗门加成的属性, post->OffsetName());
}

// In place, so that whoever is at work keeps his bonus.
void SectBasilicaSystem::RefreshPost(const CharacterData& holder) {
  const auto seat = SeatOf(holder.OnlyID);
  if (!seat) return;
  // Never null, since SeatOf returns only seats that the table has.
  const 宗门职位& post = *SectBasilicaSo->FindPost(*seat);
  const float value = post.OwnValue(holder);
  GiveToAll(post, holder);
  宗门属性缓存.Set(*seat, value);
  logDebug("刷新职位加成 {0}", value);
}

// Seats that the table lacks, vacant ones and those whose holder the roster does not find are left
// out. The list shares ownership of the holders, so their records last while bonuses are being
// given.
std::vector<SectBasilicaSystem::HeldPost> SectBasilicaSystem::HeldPosts() const {
  std::vector<HeldPost> all;
  for (auto [seat, held] : esData().posts) {
    const 宗门职位* post = SectBasilicaSo->FindPost(seat);
    const auto holder = SectMembers::Find(held.onlyID);
    if (post && holder) all.push_back({seat, *post, holder});
  }
  return all;
}

void SectBasilicaSystem::RefreshAllPosts() {
  for (const auto& [seat, post, holder] : HeldPosts()) RefreshPost(*holder);
}

void SectBasilicaSystem::CheckPosts() {
  for (const auto& [seat, post, holder] : HeldPosts()) {
    const float value = post.OwnValue(*holder);
    // A seat without a remembered value is compared with itself and passes. From 200 to 200.005
    // nothing happens; from 200 to 203 the post is refreshed, and at a fraction of 0.1 its bonus
    // goes from 20 to 20.3.
    if (std::abs(宗门属性缓存.Get(seat, [=] { return value; }) - value) > 0.01f) RefreshPost(*holder);
  }
}

// Brings one record up to date with the posts that serve the whole sect; those bound to a building
// reach units through CharacterSetData.
void SectBasilicaSystem::GiveBonuses(CharacterData& member) {
  for (const auto& [seat, post, holder] : HeldPosts()) Give(post, post.Bonus(*holder), member);
}

void SectBasilicaSystem::CharacterSetData(int camp, Character* character) {
  if (camp != Character::PlayerCamp) return;
  // If the unit has its component already, this ends in SetBonus, which moves a running bonus to
  // its present record.
  for (const auto& [seat, post, holder] : HeldPosts()) GiveAtWork(post, post.Bonus(*holder), *character);
}

SectPost SectBasilicaSystem::GetPost(int row, int index) {
  // A seat that was never written reads as vacant, with -1, just like one that was emptied.
  return esData().posts.Get(IntVector2{row, index}, [] { return SectPost{}; });
}

bool SectBasilicaSystem::GetPost(const CharacterData& holder, const 宗门职位*& post) const {
  post = PostOf(holder.OnlyID);
  return post;
}

bool SectBasilicaSystem::GetPost(const CharacterData& holder, std::string& postName) const {
  const 宗门职位* post = PostOf(holder.OnlyID);
  postName = post ? post->职位名称 : "无";
  return post;
}

std::optional<IntVector2> SectBasilicaSystem::SeatOf(int64_t onlyID) const {
  // Vacant seats hold -1 as well, so without this test the search would find one of them.
  if (onlyID == -1) return std::nullopt;
  for (auto [seat, held] : esData().posts)
    if (held.onlyID == onlyID && SectBasilicaSo->FindPost(seat)) return seat;
  return std::nullopt;
}

const 宗门职位* SectBasilicaSystem::PostOf(int64_t onlyID) const {
  const auto seat = SeatOf(onlyID);
  return seat ? SectBasilicaSo->FindPost(*seat) : nullptr;
}

std::string SectBasilicaSystem::PostNameOf(int64_t onlyID) {
  const 宗门职位* post = PostOf(onlyID);
  // Empty without a post, where GetPost gives "无".
  return post ? post->职位名称 : "";
}
