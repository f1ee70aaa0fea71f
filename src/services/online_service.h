// The online services as the game needs them: a token, leaderboards, an inbox, items, the server's time. Every call may fail with
// an exception, and answers in a later frame.
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "core/game.h"
#include "engine/base/date.h"
#include "engine/run/task.h"
#include "services/online_inventory.h"

using ScoreProperties = std::vector<std::pair<std::string, std::string>>;  // kept with an entry, come back with it

struct ScoreEntry {
  uint64_t rank = 0;
  double score = 0;
  std::string tierName;
  ScoreProperties properties;
};
// How a question about a season fails when the player was not in it: an answer, and no reason to ask again.
struct NoScoreEntry : std::runtime_error {
  NoScoreEntry() : std::runtime_error("没有参加该赛季") {}
};
struct ScoreList {
  uint32_t total = 0;
  std::vector<ScoreEntry> scores;
};
struct LeaderboardTier {
  std::string name;
  double from = 0, to = 0;  // 0: no end
};
struct Leaderboard {
  std::string slugName, versionId;
  std::vector<LeaderboardTier> tiers;  // the highest first
  Date lastReset;                      // universal
  std::string resetSchedule;           // "@every 720h"
};
struct InboxAttachment {
  std::string slug;
  int quantity = 0;
  RECORD(InboxAttachment, slug, quantity)
};
ENUM(InboxStatus, unread, read, consumed = 3)
struct InboxMessage {
  std::string id, title, subtitle, source;
  Date sendTime, expiryTime;
  InboxStatus status = InboxStatus::unread;
  std::vector<InboxAttachment> attachments;
  RECORD(InboxMessage, id, title, subtitle, source, sendTime, expiryTime, status, attachments)
};

class OnlineService {
 public:
  virtual ~OnlineService() = default;

  virtual Task<> Initialize() = 0;
  virtual Task<> ExternalLogin(std::string userId) = 0;
  virtual Task<std::string> AccessToken() = 0;  // empty when nobody is signed in; never goes into the log
  virtual void ClearToken() = 0;
  virtual Task<std::string> ServerDate() = 0;  // the text of an HTTP date header

  virtual Task<ScoreEntry> UpdateScore(std::string slug, double score, ScoreProperties properties) = 0;
  virtual Task<std::vector<ScoreEntry>> MemberScores(std::string slug, uint32_t range) = 0;  // and so many around
  virtual Task<ScoreList> ListScores(std::string slug, std::string tier, uint32_t start, uint32_t count) = 0;
  virtual Task<ScoreEntry> HistoryScore(std::string slug, std::string versionId) = 0;
  virtual Task<Leaderboard> GetLeaderboard(std::string slug) = 0;

  virtual Task<> ReceiveMessages() = 0;
  virtual Task<std::vector<InboxMessage>> ViewInbox(int start, int count) = 0;
  virtual Task<> ConsumeMessage(std::string id) = 0;  // fails for one that was consumed before
  virtual Task<> DeleteMessage(std::string id) = 0;
  virtual Task<> ReadMessage(std::string id) = 0;
  virtual Task<std::vector<InboxMessage>> ConsumeAll() = 0;
  virtual Task<int> DeleteAll() = 0;

  // Changes happen whole or not at all, and answer the changed items with their new quantities.
  virtual Task<OnlineItems> ListInventory() = 0;
  virtual Task<OnlineItems> DepositResources(std::vector<PendingDeposit> deposits) = 0;
  virtual Task<OnlineItems> ConsumeInventoryItems(Consumption consume) = 0;
};

// Plays all of it on this device, with some sixty rivals who get better from day to day.
std::unique_ptr<OnlineService> LocalOnlineService();
