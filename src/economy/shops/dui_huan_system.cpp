/*
 * Keeps how much of each shop's goods was bought and when its stock and its random lines were last
 * refreshed. Entry makes a shop's record at its first use, and the other methods reach the saved
 * data through it. RefreshIfDue checks the random lines and then the shop's own period, and tells
 * whether anything was renewed. RandomCostumes turns a line's saved names into goods with prices.
 * Changes to the record are followed by Save at once.
 */
#include "economy/shops/dui_huan_system.h"

#include "core/other_tool.h"
#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/saves/player_data.h"
#include "data/tables/data_manager.h"
#include "disciples/looks/skin_struct.h"
#include "engine/draw/picture.h"

namespace {

constexpr int unlimited = 999;
constexpr int costumesALine = 12;

// Collects pointers in the order of the arguments. They point into the lists given, so they hold
// as long as those lists stay unchanged.
template <class... Kinds>
std::vector<const 商品*> Joined(const std::vector<Kinds>&... lists) {
  std::vector<const 商品*> all;
  const auto add = [&](const auto& list) {
    for (const 商品& goods : list) all.push_back(&goods);
  };
  (add(lists), ...);
  return all;
}

bool IsFacePart(const SkinStruct& skin) { return skin.部位 == "yanj" || skin.部位 == "meim"; }

std::vector<std::string> CostumesOnSale() {
  std::vector<std::string> names;
  for (const 皮肤名字Config& row : DataManager::皮肤名字ConfigData) {
    const SkinStruct skin = SkinStruct::Get(row.ID);
    if (skin.quality != SkinQuality::炫彩 && (skin.部位 == "toufa" || skin.部位 == "yifu" || IsFacePart(skin)))
      names.push_back(row.ID);
  }
  return names;
}

}  // namespace

std::vector<const 商品*> 兑换行::Goods() const { return Joined(折扣商品s, 商品s, 礼包s, 服装s); }

std::string 兑换行::GetTimeInterval(std::string_view caption) const {
  return TimeUntil(EndTime.DateTimeValue(), caption);
}

std::string 兑换行::GetTimeInterval(Date lastTime) const { return TimeUntil(lastTime.plusDays(刷新间隔时间)); }

// The first match wins when goods share a name, and discounted goods are searched last here,
// though Goods puts them first.
const 商品* DuiHuanSOData::FindSp(std::string_view name) const {
  for (const 兑换行& line : 兑换行s)
    for (const 商品* goods : Joined(line.商品s, line.礼包s, line.服装s, line.折扣商品s))
      if (goods->商品名 == name) return goods;
  return nullptr;
}

REFLECT(DuiHuanSO) { AUTHORED(_duiHuanSoDatas); }
REFLECT(DuiHuanSystem) { AUTHORED(_duiHuanSo); }

// The present esData goes in as the default for a player without a save.
void DuiHuanSystem::onWake() { esData = PlayerData::ES3Load(key, esData, fileName); }

void DuiHuanSystem::Save() const { PlayerData::ES3Save(key, esData, fileName); }

// lastTimeIfNew matters when the shop has no entry yet; an existing entry keeps its time.
DuiHuanESData& DuiHuanSystem::Entry(DuiHuanType type, int64_t lastTimeIfNew) {
  if (!esData.ContainsKey(type)) {
    esData.Add(type, {.lastTime = lastTimeIfNew});
    Save();
  }
  return *esData.Find(type);
}

const DuiHuanSOData* DuiHuanSystem::GetDuiHuanSo(DuiHuanType type) const {
  for (const DuiHuanSOData& shop : _duiHuanSo->_duiHuanSoDatas)
    if (shop.duiHuanType == type) return &shop;
  return nullptr;
}

const ItemAndType* DuiHuanSystem::GetDuiHuanItemSo(DuiHuanType type, int quality) const {
  const DuiHuanSOData* shop = GetDuiHuanSo(type);
  if (!shop) return logError("兑换配置中缺少 {0} 类型的配置", type), nullptr;
  for (const ItemAndType& pay : shop->获取品质列表)
    if (pay.type == quality) return &pay;
  return logError("兑换配置中缺少 {0} 类型的配置", quality), nullptr;
}

// ---- stock ----------------------------------------------------------------------------------------------------------

int DuiHuanSystem::GetItemStock(DuiHuanType type, const 商品& goods) {
  // Goods that renew at once do not run out, so they need neither a count nor a place in the
  // settings.
  if (goods.是否刷新 && goods.刷新时间真 == 时效::立即) return unlimited;
  auto& bought = Entry(type).shopSaveData;
  const std::string goodsKey = goods.GetKey();
  if (!bought.ContainsKey(goodsKey)) {
    bought.Add(goodsKey, 0);
    Save();
  }
  const DuiHuanSOData* shop = GetDuiHuanSo(type);
  const 商品* listed = shop ? shop->FindSp(goods.商品名) : nullptr;
  if (!listed) return logError("兑换类型{0},没有找到商品名为{1}的商品", type, goods.商品名), 0;
  // The limit comes from the listed goods and not from the argument: a limit of 5 with 2 bought
  // leaves 3.
  return listed->每次可兑换次数 - bought[goodsKey];
}

void DuiHuanSystem::UpdateStock(DuiHuanType type, const 商品& goods, int subCount) {
  // Counts what was bought, so a positive subCount lowers the stock that GetItemStock reports.
  Entry(type).shopSaveData.Get(goods.GetKey(), [] { return 0; }) += subCount;
  Save();
}

void DuiHuanSystem::RefreshStock(DuiHuanType type) {
  DuiHuanESData& entry = Entry(type);
  for (auto [goodsKey, count] : entry.shopSaveData) count = 0;
  entry.lastTime = UnixNow();
  Save();
}

int64_t DuiHuanSystem::GetLastTime(DuiHuanType type) { return Entry(type, UnixNow()).lastTime; }

// Gives the start of the next period after the day of the last refresh, or nothing for goods that
// are not renewed.
std::optional<Date> DuiHuanSystem::NextRefresh(时效 period, Date last) {
  const Date day = last.date();
  // clang-format off
  switch (period) {
    case 时效::立即: return Date{};
    case 时效::天: return day.plusDays(1);
    // (weekday + 6) % 7 counts the days since Monday. A Wednesday (3) gives 2 and so 5 days ahead,
    // a Sunday (0) gives 6 and so 1, and a Monday waits the full 7.
    case 时效::周: return day.plusDays(7 - (day.weekday() + 6) % 7);
    // Goes to the 1st before adding the month, so the 31st of January leads to the 1st of February
    // without passing a day that month lacks.
    case 时效::月: return Date::of(day.year(), day.month(), 1).plusMonths(1);
    case 时效::年: return Date::of(day.year() + 1, 1, 1);
    case 时效::永久: break;
  }
  // clang-format on
  return std::nullopt;
}

bool DuiHuanSystem::RefreshIfDue(const DuiHuanSOData& shop) {
  // Asked before the lines are checked, because GetLastTime dates a new shop's entry with the
  // present moment, while RefreshLineIfDue would make it with Entry's default.
  const auto due = NextRefresh(shop.刷新间隔, Happened(GetLastTime(shop.duiHuanType)));
  bool newCostumes = false;
  // |= evaluates its right side each time, so a line that was renewed does not keep the later ones
  // from their check.
  for (const 兑换行& line : shop.兑换行s) newCostumes |= line.isRandom && RefreshLineIfDue(shop.duiHuanType, line);
  // The shop's stock may rest while a line was renewed, and the caller must still hear of that.
  if (!due || *due > NetworkTime::GetDateTime()) return newCostumes;
  if (shop.刷新间隔 == 时效::立即) {  // always due: only a purchase is worth a write
    const auto counts = Entry(shop.duiHuanType).shopSaveData.Values();
    if (std::ranges::all_of(counts, [](int count) { return count == 0; })) return newCostumes;
  }
  RefreshStock(shop.duiHuanType);
  return true;
}

std::string DuiHuanSystem::SwitchRefreshTime(const DuiHuanSOData& shop) {
  if (nameOf(shop.刷新间隔).empty()) {
    logError("SwitchRefreshTime 错误：未处理的时效类型 - timeType {0}", shop.刷新间隔);
    return "错误: 未知时效类型";
  }
  const auto due = NextRefresh(shop.刷新间隔, Happened(GetLastTime(shop.duiHuanType)));
  if (!due) return "永久有效，无需刷新";
  return *due <= NetworkTime::GetDateTime() ? "已刷新" : TimeUntil(*due);
}

// ---- lines of random costumes ---------------------------------------------------------------------------------------

bool DuiHuanSystem::RefreshLineIfDue(DuiHuanType type, const 兑换行& line) {
  const std::string lineKey = line.GetSaveKey();
  const Date now = NetworkTime::GetDateTime();
  auto& times = Entry(type).lineSaveData;
  // A line met for the first time is dated now, so its first refresh is a whole interval away.
  if (!times.ContainsKey(lineKey)) {
    times.Add(lineKey, now.toUnix());
    Save();
  }
  const Date next = Happened(times[lineKey]).plusDays(line.刷新间隔时间);
  logDebug("当前时间:{0}，下次刷新时间{1}", now.text(), next.text());
  if (next > now) return false;
  // This also moves the line's time, so the next check counts from the new draw.
  RefreshSkinList(type, lineKey);
  return true;
}

Date DuiHuanSystem::GetLineLastTime(DuiHuanType type, const 兑换行& line) {
  // May move the time read below, so it has to come first.
  RefreshLineIfDue(type, line);
  return Happened(Entry(type).lineSaveData[line.GetSaveKey()]);
}

// Draws a list on first request. The reference leads into the saved record, where a later draw
// replaces the list.
const std::vector<std::string>& DuiHuanSystem::GetSkinList(DuiHuanType type, const std::string& lineKey) {
  auto& lists = Entry(type).skinListSaveData;
  if (!lists.ContainsKey(lineKey)) RefreshSkinList(type, lineKey);
  return lists[lineKey].skinList;
}

void DuiHuanSystem::RefreshSkinList(DuiHuanType type, const std::string& lineKey) {
  const std::vector<std::string> candidates = CostumesOnSale();
  SkinList drawn;
  // A pick does not leave the candidates, so a costume can come up twice. With no candidates the
  // list stays empty.
  for (int i = 0; i < costumesALine && !candidates.empty(); ++i)
    drawn.skinList.push_back(OtherTool::RandomPick(candidates));
  DuiHuanESData& entry = Entry(type);
  entry.skinListSaveData.Set(lineKey, std::move(drawn));
  // Dated from the day and not from the moment of the draw: with an interval of 3, a list drawn on
  // the evening of the 10th is due early on the 13th.
  entry.lineSaveData.Set(lineKey, NetworkTime::ToDay().plusSeconds(1).toUnix());
  Save();
  logDebug("{0};刷新皮肤列表", lineKey);
}

std::vector<服装> DuiHuanSystem::RandomCostumes(const DuiHuanSOData& shop, const 兑换行& line) {
  RefreshLineIfDue(shop.duiHuanType, line);
  std::vector<服装> offered;
  // Up to costumesALine names are saved, but the line offers just its first randomCount of them,
  // or fewer if the list is shorter.
  for (const auto& name :
       OtherTool::GetSafeRange(GetSkinList(shop.duiHuanType, line.GetSaveKey()), 0, line.randomCount)) {
    const SkinStruct skin = SkinStruct::Get(name);
    服装& costume = offered.emplace_back();
    costume.商品名 = skin.CNName();
    costume.skinName = name;
    costume.价格 = {shop.priceItem, SwitchQualityToPrice(skin)};
    costume.是否刷新 = true;
    // Together with 是否刷新 this makes GetItemStock answer unlimited before it looks for the costume
    // among the listed goods.
    costume.刷新时间真 = 时效::立即;
  }
  return offered;
}

// A face part costs 10 whatever its quality. Other parts take the price at their quality's index,
// so 3 costs 50, and a quality beyond the table costs 0.
int DuiHuanSystem::SwitchQualityToPrice(const SkinStruct& skin) {
  constexpr int prices[] = {0, 10, 20, 50, 100};
  const auto quality = static_cast<size_t>(skin.quality);
  if (IsFacePart(skin)) return 10;
  return quality < std::size(prices) ? prices[quality] : 0;
}
