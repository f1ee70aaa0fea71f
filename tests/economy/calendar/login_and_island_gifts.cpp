#include "data/items/player_item_data.h"
#include "devtools/testing/shortcuts.h"
#include "economy/events/login_awards.h"
#include "economy/island/peng_lai_system.h"
#include "gift.h"

namespace {

// At each visit he taps every day of both boards, and the stage.
struct LoginGifts : Gift {
  int days = 1;  // the start that made the sect was one
  int newcomerDaysPaid = 0, stagesPaid = 0;

  void Collect(GrownSect&, const Visit& visit) override {
    const auto logins = LoginAwardSystem::singleton();
    days += visit.firstToday;

    std::vector<int> paid;
    for (int i = 0; i < 7; ++i) {
      const Date date = LoginAwardSystem::MondayOf(visit.now).plusDays(i);
      if (logins->CheckCanReceive(date)) logins->OnReceive(date), paid.push_back(i);
      if (logins->CheckCanReceive(i)) logins->OnReceive(i), ++newcomerDaysPaid;
    }
    EXPECT_EQ(paid, visit.firstToday ? std::vector{(visit.now.weekday() + 6) % 7} : std::vector<int>{});
    EXPECT_EQ(newcomerDaysPaid, std::min(days, 7));

    for (; logins->GetLeiJiCount() >= logins->CurrentStage()->累计天数; ++stagesPaid)
      logins->OnLeiJiReceive(logins->CurrentStage()->累计天数);
    EXPECT_EQ(stagesPaid, days / 7 * 3 + (days % 7 >= 3) + (days % 7 >= 5));
  }
};

// He loads the ship with 2000 on each day that he comes; however long he then stays away, that pays once.
struct Voyages : Gift {
  static void Load() {
    PlayerItemData::AddCount("九龙飞升丹", 5);
    PengLaiSystem::singleton()->UseItem("九龙飞升丹", 5, true);
  }

  void Begin(GrownSect& game) override {
    PengLaiSystem::singleton()->Active();
    game.run(2.5, 0.2);
    Load();
  }

  void Collect(GrownSect&, const Visit& visit) override {
    const auto island = PengLaiSystem::singleton();
    const int before = Held("仙缘");
    if (int price = 0; island->ChunkState(price) == PengLaiSystem::Returned) island->ShipBackAward(price);
    EXPECT_EQ(Held("仙缘") - before, visit.firstToday ? 2 : 0);
    if (visit.firstToday) Load();
  }
};

[[maybe_unused]] const bool entered[] = {Gift::Enter<LoginGifts>(), Gift::Enter<Voyages>()};

}  // namespace
