// The posts of the sect hall. Seats are saved; their bonuses are temporary offsets, given whenever a unit is bound.
#include "battle/character.h"
#include "disciples/character_data.h"
#include "sect/sect_basilica_system.h"
#include "sect/sect_members.h"

namespace {

// Again with another value replaces.
void Give(const 宗门职位& post, float bonus, Character& character) {
  if (post.职位效果类型 == 宗门职位效果类型::提供宗门所有角色属性)
    character.data->propertiesDict[post.提供给宗门加成的属性].AddPropertyTempOffset(post.OffsetName(), {.z = bonus});
}

void GiveToAll(const 宗门职位& post, const CharacterData& holder) {
  const float bonus = post.Bonus(holder);
  for (const auto& character : SectMembers::Characters()) Give(post, bonus, *character);
}

}  // namespace

float 宗门职位::OwnValue(const CharacterData& holder) const {
  const Property* found = holder.propertiesDict.Find(自己对应的属性);
  if (!found) return 0;
  Property own = *found;
  own.RemovePropertyTempOffset(OffsetName());
  return own.Value();
}

const 宗门职位* SectBasilicaSingletonSO::FindPost(IntVector2 seat) const {
  if (seat.x < 0 || seat.x >= std::ssize(宗门职位表)) return nullptr;
  const auto& row = 宗门职位表[static_cast<size_t>(seat.x)];
  return seat.y >= 0 && seat.y < std::ssize(row) ? &row[static_cast<size_t>(seat.y)] : nullptr;
}

void SectBasilicaSystem::SetPost(int row, int index, const CharacterData* holder) {
  const IntVector2 seat{row, index};
  const 宗门职位* post = SectBasilicaSo->FindPost(seat);
  if (!post) return logError("没有这个职位 {0}", ToString(seat));
  if (GetPost(row, index).onlyID != -1) RemovePost(row, index);
  esData().posts.Set(seat, {holder ? holder->OnlyID : -1, post->职位名称});
  Save();
  if (!holder) return;
  GiveToAll(*post, *holder);
  宗门属性缓存.Set(seat, post->OwnValue(*holder));
}

void SectBasilicaSystem::RemovePost(int row, int index) {
  const 宗门职位* post = SectBasilicaSo->FindPost({row, index});
  if (!post) return;
  SectMembers::RemoveOffset(post->提供给宗门加成的属性, post->OffsetName());
}

// In place, so that whoever is at work keeps his bonus.
void SectBasilicaSystem::RefreshPost(const CharacterData& holder) {
  const auto seat = SeatOf(holder.OnlyID);
  if (!seat) return;
  const 宗门职位& post = *SectBasilicaSo->FindPost(*seat);
  const float value = post.OwnValue(holder);
  GiveToAll(post, holder);
  宗门属性缓存.Set(*seat, value);
  logDebug("刷新职位加成 {0}", value);
}

void SectBasilicaSystem::CheckPosts() {
  for (auto [seat, held] : esData().posts) {
    const 宗门职位* post = SectBasilicaSo->FindPost(seat);
    const auto holder = SectMembers::Find(held.onlyID);
    if (!post || !holder) continue;
    const float value = post->OwnValue(*holder);
    if (std::abs(宗门属性缓存.Get(seat, [&] { return value; }) - value) > 0.01f) RefreshPost(*holder);
  }
}

void SectBasilicaSystem::CharacterSetData(int camp, Character& character) {
  if (camp != 0) return;
  for (auto [seat, held] : esData().posts) {
    const 宗门职位* post = SectBasilicaSo->FindPost(seat);
    const auto holder = SectMembers::Find(held.onlyID);
    if (!post || !holder) continue;
    Give(*post, post->Bonus(*holder), character);
    宗门属性缓存.Get(seat, [&] { return post->OwnValue(*holder); });
  }
}

SectPost SectBasilicaSystem::GetPost(int row, int index) {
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
  return post ? post->职位名称 : "";
}
