// The mailbox on this device: it notes what became of each letter, has the due ones made, and lights the badge.
// Online letters are the server's, and only the window asks for them.
//
//   for (const MailData& letter : MailSystem::singleton()->List()) ...
//   AwardUnits granted = MailSystem::singleton()->Claim(letter);
#pragma once

#include "economy/mail/mail_data.h"
#include "engine/run/task.h"

struct SeasonBoard;
struct UpdateScoreData;

// By the master's card, as DayStamp writes it; empty before there is a master.
std::string FirstDayOfTheSect();

class MailSystem : public Component {
  CLASS(MailSystem, Component)
  SINGLETON(MailSystem)
 public:
  const MailSO* mailSo = nullptr;
  int 检查时间间隔 = 1;            // seconds
  std::vector<MailESData> esData;  // oldest first; none is ever removed
  Event<void()> letterCame;        // one that the game has made

  MailESData& GetMailLog(const std::string& mailId);  // made when the letter comes; good until the next one is
  void UpdateMailLog(const std::string& mailId, bool isLook, bool isReceive, bool isDelete);
  std::vector<MailESData> GetFeatureMail() const;
  void Save();

  std::vector<MailData> List();  // written letters, then made ones; the expired are removed
  bool IsClaimed(const MailData& letter);
  void MarkRead(const MailData& letter);
  // Both answer what came.
  std::optional<AwardUnits> Claim(const MailData& letter);  // none: claimed before, or the player was told why not
  AwardUnits ClaimAll();
  void DeleteClaimed();

  // `callBack` sees the letter before it is stored.
  void CreateFeatureMailESData(const FeatureMailData& featureMailData,
                               Callback<void(FeatureMailESData&)> callBack = {});
  void CheckAddFeatureMail();
  void OnUpdateScore(const UpdateScoreData&);

  void onWake() override;
  void onFrame() override;

 private:
  // A question to the online services. Without an answer it is asked again after a minute.
  struct Question {
    Date askedAt;
    bool Ask();  // false while the last one is open
    void Answered() { askedAt = {}; }
  };
  struct Periodic : Question {
    Date restsOn;  // a day that needs no further look
  };
  // The letters for one leaderboard's seasons.
  struct Seasonal {
    const FeatureMailData* pattern;
    const SeasonBoard* board;
    Question runningSeason, reward;
    Date boardSeenOn;  // each day anew: a season may end while the application sleeps
    bool waits = false;
  };

  std::vector<MailData> Letters();  // all that are not removed
  bool LetterWaits();
  void Store(const std::shared_ptr<FeatureMailESData>& letter);
  void AskKind(const FeatureMailData& pattern, Question& question);
  Task<> AskForBoard(Seasonal* letters);
  void CheckSeasons(Seasonal& letters);

  float refreshTime = 0;
  std::vector<Periodic> periodic_;  // one for each template
  std::vector<Seasonal> seasonal_;
};
