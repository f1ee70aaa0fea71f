// Activities that run for a limited time, and the list of them all.
//
//   const Active* beast = ActiveSystem::singleton()->Find(Active::年兽大作战);
//   countdown->text = beast->日期描述(NetworkTime::GetDateTime());
#pragma once

#include "core/game.h"
#include "engine/assets/asset.h"
#include "engine/base/date.h"

ENUM(ActiveType, 正在开始, 已结束可兑换, 已结束不可兑换, 还没开始)

struct Active {
  static constexpr const char* 年兽大作战 = "年兽大作战";  // also the name of its scene

  std::string Name;
  const Picture* 图片 = nullptr;
  std::string 玩法介绍;
  std::string 开始日期, 结束日期, 结束后奖励兑换截至日期;
  RECORD(Active, Name, 图片, 玩法介绍, 开始日期, 结束日期, 结束后奖励兑换截至日期)

  Date 开始日期转换() const { return ConvertToDateTime(开始日期); }
  Date 结束日期转换() const { return ConvertToDateTime(结束日期); }
  Date 结束后奖励兑换截至日期转换() const { return ConvertToDateTime(结束后奖励兑换截至日期); }

  ActiveType GetActiveType(Date currentDay) const;
  std::string 日期描述(Date currentDay) const;

  static Date ConvertToDateTime(std::string_view date);  // what is no date lies before all others
  static std::string FormatTimeSpan(double seconds);
};

class ActiveSo : public Asset {
  CLASS(ActiveSo, Asset)
 public:
  std::vector<Active> 所有的活动列表;
};

class ActiveSystem : public Component {
  CLASS(ActiveSystem, Component)
  SINGLETON(ActiveSystem)
 public:
  const ActiveSo* 活动单例数据 = nullptr;

  const Active* Find(std::string_view name) const;
  // All that are not over for good: those to come, those that only exchange, those that run.
  std::vector<const Active*> Listed(Date now) const;
};
