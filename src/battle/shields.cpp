/*
 * Keeps what named sources give a unit against blows, in two ways. Shield holds amounts in places
 * that stay put: damage drains them from the front, and Calculation sums up what is left after
 * each change. 计数层数 holds a size for each source but one current count for them all, which
 * Recalculate caps at the sum of the sizes.
 */
#include "battle/shields.h"

// ---- shield -------------------------------------------------------------------------------------------------------

std::optional<size_t> Shield::Find(std::string_view fromName) const {
  for (size_t place = 0; place < valueList.size(); ++place)
    if (valueList[place] && valueList[place]->from == fromName) return place;
  return std::nullopt;
}

// The place is emptied, not erased, so that the other indices, those in freed_ among them, stay
// right.
void Shield::Free(size_t place) {
  valueList[place].reset();
  freed_.push_back(place);
}

void Shield::GetShield(std::string_view fromName, float value) {
  Entry entry{std::string(fromName), value};
  if (const auto place = Find(fromName)) {
    // A known source is replaced, not added to: 30 followed by 20 from the same name leaves 20.
    valueList[*place] = std::move(entry);
  } else if (freed_.empty()) {
    valueList.push_back(std::move(entry));
  } else {
    valueList[freed_.back()] = std::move(entry);
    freed_.pop_back();
  }
  Calculation();
}

void Shield::RemoveShield(std::string_view fromName) {
  if (const auto place = Find(fromName)) Free(*place);
  Calculation();
}

// With 30 and 50 in place, a damage of 40 frees the first and leaves 40 in the second. Damage
// beyond the sum is not reported, so a caller that needs the rest must compare with value()
// beforehand.
void Shield::GetDamage(float damage) {
  for (size_t place = 0; place < valueList.size() && damage > 0; ++place) {
    if (!valueList[place]) continue;
    float& amount = valueList[place]->amount;
    const float taken = std::min(amount, damage);
    damage -= taken;
    amount -= taken;
    if (amount <= 0) Free(place);
  }
  Calculation();
}

void Shield::Calculation() {
  value_ = 0;
  for (const auto& entry : valueList)
    if (entry) value_ += entry->amount;
}

// ---- layers -------------------------------------------------------------------------------------------------------

int* 计数层数::Find(std::string_view key) {
  for (auto& [source, count] : countList)
    if (source == key) return &count;
  return nullptr;
}

void 计数层数::AddLayer(std::string_view key, int count) {
  if (!Find(key)) countList.emplace_back(key, count);
  // With one source of 3 and 1 layer left, adding 3 gives 4, which Recalculate cuts back to 3.
  currentCount_ += count;
  Recalculate();
}

void 计数层数::UpdateCount(std::string_view key, int count) {
  // An unknown source is ignored. A larger size raises the cap but adds no layers; a smaller one
  // may cut the current count.
  if (int* known = Find(key)) *known = count;
  Recalculate();
}

void 计数层数::RemoveLayer(std::string_view key, int) {
  std::erase_if(countList, [&](const auto& source) { return source.first == key; });
  Recalculate();
}

void 计数层数::Recalculate() {
  maxCount_ = 0;
  for (const auto& [source, count] : countList) maxCount_ += count;
  currentCount_ = std::min(currentCount_, maxCount_);
}
