// The game's one client of the online services: start, sign-in, server time, leaderboards, inbox.
//
//   UOSGameSDKManager::Instance().UpdateScoreResponse("BattleRank", score, Succeeded, Failed, team);
//
// Callbacks may be none. What fails is logged and told to the error callback; nothing is shown to the player here.
#pragma once


#include "services/online_service.h"

// The player's standing, told to whoever listens after each GetScore.
struct UpdateScoreData {
  std::string slugName;
  int rank = -1;  // -1: no entry
  int score = 0;
  std::string Tier = "无";
  std::string versionId = "-1";
};

class UOSGameSDKManager : public Tracked {
 public:

  static UOSGameSDKManager& Instance();

  bool isInit = false;
  std::string userId;  // of the last sign-in

  Task<> InitOnce();            // without a limit; fails when the start fails
  Task<> Init(int count = 3);   // so many attempts of a second each; never fails, isInit tells
  Task<> ExternalLogin(std::string userId, Callback<void(const std::string&)> callback = nullptr);  // "0": signed in
  Task<> CheckExternalLogin();  // before every online call
  Task<std::string> GetNetworkTime();  // the Date header of the server
  void Logout();

  // Leaderboards
  static Event<void(const UpdateScoreData&)> OnUpdateScoreCallback;
  static std::string GetSlugNameVersion(const std::string& slugName);  // "-1" until GetLeaderboard has answered
  static void SetSlugNameVersion(const std::string& slugName, const std::string& versionId);

  Task<> UpdateScoreResponse(std::string slugName, int score, Callback<void(const ScoreEntry&)> successCallback,
                             Callback<void()> errorCallback, ScoreProperties properties);
  Task<> GetScore(std::string slugName, Callback<void(int rank, int score, const std::string& tier)> successCallback,
                  Callback<void()> errorCallback = nullptr);
  Task<> GetScores(std::string slugName, Callback<void(const ScoreEntry&)> successCallback, Callback<void()> errorCallback,
                   uint32_t range);
  Task<> ListLeaderboardScores(std::string slugName, uint32_t start, Callback<void(const ScoreList&)> successCallback,
                               Callback<void()> errorCallback, uint32_t count = 50, std::string tierName = "");
  Task<> GetMemberHistoryScore(std::string slugName, std::string versionId,
                               Callback<void(const ScoreEntry&)> successCallback, Callback<void()> errorCallback);
  Task<> GetLeaderboard(std::string slugName, Callback<void(const Leaderboard&)> successCallback,
                        Callback<void()> errorCallback = nullptr);

  // Inbox
  Task<> ViewBox(Callback<void(const InboxMessage&)> successCallback, Callback<void()> errorCallback = nullptr);
  Task<> InboxConsume(std::string id, Callback<void()> success);
  Task<> InboxConsumeAll(Callback<void(const std::vector<InboxMessage>&)> success);
  Task<> InboxDeleteAll(Callback<void(int)> success);
  Task<> InboxDelete(std::string id, Callback<void()> success);
  Task<> InboxRead(std::string id);

  // Items, for the inventory's mirror. A failure reaches whoever awaits them.
  Task<OnlineItems> ListInventory();
  Task<OnlineItems> DepositResources(std::vector<PendingDeposit> deposits);
  Task<OnlineItems> ConsumeInventoryItems(Consumption consume);

 private:
  Task<> Guarded(const char* what, Task<> work, Callback<void()> errorCallback);

  std::unique_ptr<OnlineService> service_ = LocalOnlineService();
  bool inboxReceiveMessage_ = false;
};
