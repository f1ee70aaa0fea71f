/*
 * Derives the state of an activity from its authored date texts and the moment it is given, and
 * puts the time left into words. Nothing is stored: the texts are parsed anew at each question.
 * ActiveSystem answers with pointers into the asset's list.
 */
#include "economy/events/activities.h"

#include <algorithm>

#include "core/time/calendar.h"
#include "engine/draw/picture.h"

using enum ActiveType;

REFLECT(ActiveSo) { AUTHORED(所有的活动列表); }

Date Active::ConvertToDateTime(std::string_view date) {
  const auto parsed = Date::parse(date);
  if (!parsed) logError("日期转换失败: {0}", date);
  return parsed.value_or(Date{});
}

// Each date belongs to the stage it opens, so at the exact end the activity is over. A start that
// cannot be parsed counts as long past.
ActiveType Active::GetActiveType(Date currentDay) const {
  if (currentDay < 开始日期转换()) return 还没开始;
  if (currentDay < 结束日期转换()) return 正在开始;
  return currentDay < 结束后奖励兑换截至日期转换() ? 已结束可兑换 : 已结束不可兑换;
}

std::string Active::日期描述(Date currentDay) const {
  switch (GetActiveType(currentDay)) {
    case 还没开始:
      return "距离活动开启：" + FormatTimeSpan(开始日期转换() - currentDay);
    case 正在开始:
      if (IsForGood(toInt((结束日期转换() - currentDay) / 86400))) return staysOpen;
      return "剩余时间：" + FormatTimeSpan(结束日期转换() - currentDay);
    case 已结束可兑换:
      return "活动已结束，兑换时间：" + FormatTimeSpan(结束后奖励兑换截至日期转换() - currentDay);
    case 已结束不可兑换:
      break;
  }
  return "活动已结束";
}

std::string Active::FormatTimeSpan(double seconds) {
  const auto whole = static_cast<int64_t>(seconds);
  // 93784 seconds give 1 day, 2 hours, 3 minutes and 4 seconds.
  return format("{0}天{1}小时{2}分钟{3}秒", whole / 86400, whole / 3600 % 24, whole / 60 % 60, whole % 60);
}

REFLECT(ActiveSystem) { AUTHORED(活动单例数据); }

const Active* ActiveSystem::Find(std::string_view name) const {
  const auto& all = 活动单例数据->所有的活动列表;
  const auto found = std::ranges::find(all, name, &Active::Name);
  return found == all.end() ? nullptr : &*found;
}

std::vector<const Active*> ActiveSystem::Listed(Date now) const {
  std::vector<const Active*> listed;
  // One pass per state; within a state the asset's order holds.
  for (const ActiveType state : {还没开始, 已结束可兑换, 正在开始})
    for (const Active& active : 活动单例数据->所有的活动列表)
      if (active.GetActiveType(now) == state) listed.push_back(&active);
  return listed;
}
