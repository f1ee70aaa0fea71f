// Plays the online services on this device: leaderboards with rivals, the inbox, the stock of items.
#include "data/items/player_item_data.h"
#include "engine/base/random.h"
#include "engine/files/saves.h"
#include "services/local_services_so.h"
#include "services/online_service.h"
#include "services/service_settings.h"

namespace {

constexpr const char* file = "LocalOnline";
constexpr const char* rivalKey = "rival";  // all that a rival has in the standings: his name

struct Property {
  std::string name, value;
  RECORD(Property, name, value)
};
// What the player reached on a leaderboard in one season.
struct OwnScore {
  std::string slug;
  // The number that Season gives: whole seasons of this board's length since tick zero.
  int64_t season = 0;
  double score = 0;
  std::vector<Property> properties;
  RECORD(OwnScore, slug, season, score, properties)
};

// All who took part in a season, the best first.
struct Ranking {
  std::vector<ScoreEntry> entries;
  std::optional<size_t> own;  // the player's place among them
};

// Apart from the token, nothing is held in memory: each call reads its list from the save, changes
// the copy and writes it back whole. An exception before the write therefore leaves the save as it
// was.
class Local : public OnlineService {
  using Board = LocalServicesSO::Board;

 public:
  Task<> Initialize() override {
    co_await Behave(Mood());
    CarryYearOver();
  }

  // The id is only checked for being empty. Each success draws a new token, which replaces the one
  // before.
  Task<> ExternalLogin(std::string userId) override {
    co_await Behave(Mood());
    if (userId.empty()) throw std::runtime_error("没有账号");
    token_ = randomId();
  }
  Task<std::string> AccessToken() override { co_return token_; }
  void ClearToken() override { token_.clear(); }

  Task<std::string> ServerDate() override {
    co_await Behave(Mood());
    // The device's own clock, written as a server would.
    constexpr const char *days[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"},
                         *months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                      "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    Date now = Date::universalNow();
    // Months count from 1 and the array from 0, hence the minus one. The result reads like "Tue,
    // 04 Mar 2025 09:05:00 GMT".
    co_return std::string(days[now.weekday()]) + now.text(", dd ") + months[now.month() - 1] +
        now.text(" yyyy HH:mm:ss") + " GMT";
  }

  Task<ScoreEntry> UpdateScore(std::string slug, double score, ScoreProperties properties) override {
    const Board& board = *co_await Enter(slug);
    auto all = Own();
    OwnScore& own = Mine(all, board);
    // With 100 on file and 30 coming in, sum gives 130 and best stays at 100. The properties are
    // replaced in both cases, even when the old best score stands.
    own.score = board.mode == ScoreMode::sum ? own.score + score : std::max(own.score, score);
    own.properties.clear();
    for (auto& [name, value] : properties) own.properties.push_back({name, value});
    // Must come before OwnEntry, which reads the scores from the save again and would miss this
    // one.
    Saves::write(file, "scores", all);
    co_return OwnEntry(board, own.season);
  }

  Task<std::vector<ScoreEntry>> MemberScores(std::string slug, uint32_t range) override {
    const Board& board = *co_await Enter(slug);
    const auto [entries, own] = Standings(board, Season(board));
    std::vector<ScoreEntry> found;
    if (!own) co_return found;
    // The min keeps the unsigned subtraction from wrapping near the top. With the player at index
    // 1 and a range of 2, it runs from 0 to 3 and gives four entries.
    for (size_t i = *own - std::min<size_t>(*own, range); i < entries.size() && i <= *own + range; ++i)
      found.push_back(Dressed(slug, entries[i]));
    co_return found;
  }

  Task<ScoreList> ListScores(std::string slug, std::string tier, uint32_t start, uint32_t count) override {
    const Board& board = *co_await Enter(slug);
    auto entries = Standings(board, Season(board)).entries;
    // Ranks were given before this filter, so an entry keeps its place in the whole leaderboard.
    // The total below counts the whole tier and not just the page asked for.
    std::erase_if(entries, [&](const ScoreEntry& entry) { return !tier.empty() && entry.tierName != tier; });
    ScoreList list{static_cast<uint32_t>(entries.size()), {}};
    for (size_t i = start; i < entries.size() && i < size_t{start} + count; ++i)
      list.scores.push_back(Dressed(slug, entries[i]));
    co_return list;
  }

  Task<ScoreEntry> HistoryScore(std::string slug, std::string versionId) override {
    const Board& board = *co_await Enter(slug);
    const auto season = parseInt(versionId);
    auto all = Own();
    // A version that is no number counts as a season without the player. The Find also guards
    // OwnEntry, which needs an entry of his to exist.
    if (!season || !Find(all, slug, *season)) throw NoScoreEntry();
    co_return OwnEntry(board, *season);
  }

  Task<Leaderboard> GetLeaderboard(std::string slug) override {
    const Board& board = *co_await Enter(slug);
    // The season's number serves as the version id, and HistoryScore parses it back from the text.
    Leaderboard result{board.slug, toText(Season(board)), {}, {}, format("@every {0}h", board.seasonHours)};
    for (const auto& tier : board.tiers) result.tiers.push_back({tier.name, tier.from, tier.to});
    // Season divides the ticks by the season's length and drops the rest; multiplying again gives
    // the moment the running season began.
    result.lastReset = Date{Season(board) * board.seasonHours * Date::hour, Date::Kind::Universal};
    co_return result;
  }

  Task<> ReceiveMessages() override {
    co_await Behave(Mood());
    // Having an inbox on file, even an empty one, means the first letters were handed out. They
    // come once and not again after being deleted.
    if (Saves::has(file, "inbox")) co_return;
    std::vector<InboxMessage> inbox;
    const Date now = Date::universalNow();
    for (const auto& letter : LocalServicesSO::Get().letters) {
      // No badge tells of these letters, so they wait as long as those of the game itself.
      InboxMessage message{randomId(), letter.title, letter.text, letter.sender, now, now.plusDays(36500), {}, {}};
      for (const auto& item : letter.items) message.attachments.push_back({item.name, item.count});
      inbox.push_back(std::move(message));
    }
    Saves::write(file, "inbox", inbox);
  }
  Task<std::vector<InboxMessage>> ViewInbox(int start, int count) override {
    co_await Behave(Mood());
    auto inbox = Inbox();
    std::vector<InboxMessage> page;
    // A start below zero shortens the page instead of moving it: start -2 and count 5 give the
    // messages 0 to 2. A start past the end gives an empty page.
    for (int i = std::max(0, start); i < std::ssize(inbox) && i < start + count; ++i)
      page.push_back(inbox[static_cast<size_t>(i)]);
    co_return page;
  }
  Task<> ConsumeMessage(std::string id) override { return Change(id, InboxStatus::consumed); }
  Task<> ReadMessage(std::string id) override { return Change(id, InboxStatus::read); }
  Task<> DeleteMessage(std::string id) override {
    co_await Behave(Mood());
    auto inbox = Inbox();
    // Takes unread and unconsumed messages too, and their attachments go with them.
    if (std::erase_if(inbox, [&](const InboxMessage& message) { return message.id == id; }) == 0) throw Missing();
    Saves::write(file, "inbox", inbox);
  }
  Task<std::vector<InboxMessage>> ConsumeAll() override {
    co_await Behave(Mood());
    auto inbox = Inbox();
    std::vector<InboxMessage> consumed;
    for (InboxMessage& message : inbox) {
      if (message.status == InboxStatus::consumed) continue;
      // Set before the copy is taken, so the messages in the answer already say consumed.
      message.status = InboxStatus::consumed;
      consumed.push_back(message);
    }
    if (!consumed.empty()) Saves::write(file, "inbox", inbox);  // an inbox that is there receives no first letters
    co_return consumed;
  }
  Task<int> DeleteAll() override {
    co_await Behave(Mood());
    const int count = static_cast<int>(Inbox().size());
    // Writes an empty list and keeps the key, because ReceiveMessages would fill a missing inbox
    // with the first letters again.
    if (count > 0) Saves::write(file, "inbox", std::vector<InboxMessage>());
    co_return count;
  }

  Task<OnlineItems> ListInventory() override {
    co_await Behave(Mood());
    co_return Stock();
  }
  Task<OnlineItems> DepositResources(std::vector<PendingDeposit> deposits) override {
    co_await Behave(Mood());
    OnlineItems stock = Stock(), changed;
    for (const auto& [slug, quantity] : deposits) {
      const ItemSO* item = PlayerItemData::GetItemSoFromResourceSlug(slug);
      // Thrown before anything is written, so the deposits earlier in the list are dropped with
      // this one.
      if (!item) throw std::runtime_error("没有这种资源：" + slug);
      auto held = std::ranges::find(stock, slug, &OnlineItem::resourceSlug);
      // Inserting may move the vector's storage, so the iterator has to be taken anew from insert.
      // The new entry starts with quantity 0 and is filled below.
      if (held == stock.end()) held = stock.insert(held, {randomId(), slug, item->Name});
      // Adds no more than there is room for: 4294967290 held and 10 deposited stop at 4294967295
      // instead of wrapping to a small number.
      held->quantity += std::min(quantity, UINT32_MAX - held->quantity);
      changed.push_back(*held);
    }
    Saves::write(file, "inventory", stock);
    co_return changed;
  }
  Task<OnlineItems> ConsumeInventoryItems(Consumption consume) override {
    co_await Behave(Mood());
    OnlineItems stock = Stock(), changed;
    for (const auto& [id, quantity] : consume) {
      const auto held = std::ranges::find(stock, id, &OnlineItem::inventoryItemId);
      // An unknown id and too small a stock fail alike, and nothing of the whole consumption is
      // saved.
      if (held == stock.end() || held->quantity < quantity) throw std::runtime_error("物品数量不足");
      // An entry that reaches 0 stays in the stock, so a later deposit finds it and keeps its
      // inventory id.
      held->quantity -= quantity;
      changed.push_back(*held);
    }
    Saves::write(file, "inventory", stock);
    co_return changed;
  }

 private:
  static OnlineItems Stock() { return Saves::read(file, "inventory", OnlineItems()); }
  static ServiceMood Mood() { return ServiceSettings::Get().online; }
  static std::runtime_error Missing() { return std::runtime_error("没有这封信"); }
  static std::vector<OwnScore> Own() { return Saves::read(file, "scores", std::vector<OwnScore>()); }
  static std::vector<InboxMessage> Inbox() { return Saves::read(file, "inbox", std::vector<InboxMessage>()); }
  // Whole seasons since tick zero. With 720 hours to a season, the hours 7200 to 7919 all give 10.
  // The max keeps a board without a length from dividing by zero.
  static int64_t Season(const Board& board) {
    return Date::universalNow().ticks / (std::max(1, board.seasonHours) * Date::hour);
  }

  // Every leaderboard call begins here, so the mood is played out before an unknown slug is
  // noticed. The pointer leads into the shared settings and is not the caller's to free.
  static Task<const Board*> Enter(std::string slug) {
    co_await Behave(Mood());
    for (const Board& board : LocalServicesSO::Get().boards)
      if (board.slug == slug) co_return &board;
    throw std::runtime_error("没有这个排行榜：" + slug);
  }

  Task<> Change(std::string id, InboxStatus status) {
    co_await Behave(Mood());
    auto inbox = Inbox();
    const auto found = std::ranges::find(inbox, id, &InboxMessage::id);
    // Consumed is final. A second consume fails, and so does a late read, which would otherwise
    // set the status back and let the attachments be taken twice.
    if (found == inbox.end() || found->status == InboxStatus::consumed) throw Missing();
    found->status = status;
    Saves::write(file, "inbox", inbox);
  }

  // The pointer leads into the caller's vector and goes stale as soon as that grows.
  static OwnScore* Find(std::vector<OwnScore>& all, const std::string& slug, int64_t season) {
    for (OwnScore& own : all)
      if (own.slug == slug && own.season == season) return &own;
    return nullptr;
  }
  static OwnScore& Mine(std::vector<OwnScore>& all, const Board& board) {
    if (OwnScore* own = Find(all, board.slug, Season(board))) return *own;
    // New seasons go to the end, which lets CarryYearOver find the latest by searching backwards.
    return all.emplace_back(OwnScore{board.slug, Season(board), 0, {}});
  }

  // In old files the year beast's seasons last a year, and have low numbers. What was reached in the last of them counts
  // in the month that runs.
  static void CarryYearOver() {
    auto all = Own();
    const auto last = std::ranges::find(all.rbegin(), all.rend(), "NianShou2025", &OwnScore::slug);
    // A number above 3000 is already counted in the new way, so running this at every start moves
    // a score only once.
    if (last == all.rend() || last->season > 3000) return;
    for (const Board& board : LocalServicesSO::Get().boards)
      if (board.slug == last->slug) last->season = Season(board);
    Saves::write(file, "scores", all);
  }

  // The rivals' scores follow from the season alone, and grow with its days.
  static std::vector<ScoreEntry> RivalsOf(const Board& board, int64_t season) {
    std::vector<ScoreEntry> all;
    const auto& names = LocalServicesSO::Get().rivals;
    const double hours = static_cast<double>(Date::universalNow().ticks / Date::hour - season * board.seasonHours);
    // A season that is over clamps to 1, so its scores no longer move when asked for later.
    const double done = std::clamp(hours / std::max(1, board.seasonHours), 0.0, 1.0);
    // The same seed gives the same skills at each call, so nothing about rivals needs saving. Each
    // name takes one draw in list order; a name put in the middle changes the skills of those
    // after it.
    Random random(static_cast<uint64_t>(season) * 1000 + board.slug.size());
    for (const std::string& name : names) {
      const double skill = random.nextDouble();
      // Between 0 and 1000 with steepness 2, a skill of 0.5 gives a full score of 250. Halfway
      // through the season the factor is 0.7, and 175 is shown.
      const double full = board.lowest + (board.highest - board.lowest) * std::pow(skill, board.steepness);
      all.push_back({0, std::floor(full * (0.4 + 0.6 * done)), "", {{rivalKey, name}}});
    }
    return all;
  }

  static Ranking Standings(const Board& board, int64_t season) {
    Ranking ranking{RivalsOf(board, season), std::nullopt};
    auto& all = ranking.entries;
    std::ranges::stable_sort(all, std::greater(), &ScoreEntry::score);
    auto scores = Own();
    if (const OwnScore* own = Find(scores, board.slug, season)) {
      // The list descends, so greater is needed here as in the sort. Among 900, 700, 700 and 500,
      // an own 700 goes to index 3 and gets rank 4.
      const auto behindEquals = std::ranges::upper_bound(all, own->score, std::greater(), &ScoreEntry::score);
      const auto me = all.insert(behindEquals, {0, own->score, "", {}});
      for (const Property& property : own->properties) me->properties.emplace_back(property.name, property.value);
      ranking.own = static_cast<size_t>(me - all.begin());
    }
    for (size_t i = 0; i < all.size(); ++i) {
      all[i].rank = i + 1;
      // Counts those ahead, not the place itself: of 60 entries the sixth has about 8.3 and the
      // seventh exactly 10, so a tier of 10 percent takes six.
      all[i].tierName = TierOf(board, all[i].score, static_cast<double>(i) * 100 / static_cast<double>(all.size()));
    }
    return ranking;
  }

  // Throws when the player has no score in that season. UpdateScore saves one first, and
  // HistoryScore checks for one.
  static ScoreEntry OwnEntry(const Board& board, int64_t season) {
    const Ranking ranking = Standings(board, season);
    return ranking.entries[ranking.own.value()];
  }

  // Only those who are asked for get their master and disciples.
  static ScoreEntry Dressed(const std::string& slug, ScoreEntry entry) {
    // The player's own entry passes unchanged with the properties he sent; a rival is known by the
    // marker that RivalsOf puts first.
    if (entry.properties.empty() || entry.properties[0].first != rivalKey) return entry;
    const auto& names = LocalServicesSO::Get().rivals;
    const auto name = std::ranges::find(names, entry.properties[0].second);
    // The place in the list is the seed, so a rival looks the same at every call while the order
    // stays. dressRival starts out null and must be set before this runs.
    const auto seed = static_cast<uint64_t>(name - names.begin());
    entry.properties = LocalServicesSO::dressRival(slug, *name, seed, toInt(entry.score));
    return entry;
  }
  // `ahead`: how many of a hundred are better. Whoever is the best is in the best tier, however few take part.
  static std::string TierOf(const Board& board, double score, double ahead) {
    // The first tier that fits wins, so the order of the list matters. A score equal to `to` is
    // already outside. No fitting tier gives an empty name.
    for (const auto& tier : board.tiers) {
      const bool high = score >= tier.from && (tier.to == 0 || score < tier.to);
      if (high && (tier.percent == 0 || ahead < tier.percent)) return tier.name;
    }
    return "";
  }

  // Empty while nobody is signed in. It is not saved, so each start needs a new ExternalLogin.
  std::string token_;
};

}  // namespace

std::unique_ptr<OnlineService> LocalOnlineService() { return std::make_unique<Local>(); }
