/*
 * Lives through 400 days of one sect and has the registered gifts compare, at each visit, what is
 * paid with what is due. The gifts begin on the eve and outlive the restarts, while the game
 * beneath them is killed and started again. Absences, kills and clock changes fall on fixed days
 * or come from a seeded generator, so a failure can be repeated.
 */
#include "core/time/network_time.h"
#include "devtools/testing/shortcuts.h"
#include "engine/base/random.h"
#include "gift.h"
#include "services/service_settings.h"

TEST(Calendar, EveryGiftComesAsOftenAsItShouldIn400Days) {
  GrownSect game;
  const Date eve = Date::of(Date::now().year() + 1, 12, 10, 9);  // two New Years lie ahead
  SetClock(eve);
  game.run(3, 0.2);
  std::vector<std::unique_ptr<Gift>> gifts;
  for (const auto make : Gift::Kinds()) gifts.emplace_back(make())->Begin(game);
  ASSERT_FALSE(gifts.empty());

  const auto play = [&](const Visit& visit) {
    ServiceSettings::Get().online = visit.online ? ServiceMood::works : ServiceMood::unreachable;
    game.run(4, 0.2);
    for (const auto& gift : gifts) gift->Collect(game, visit);
    game.run(1.8, 0.3);  // many queued saves hold their batch back for a full second
  };
  const auto kill = [&](Date now) {
    game.crashAndRestart();
    SetClock(now);
    game.EnterMain();
  };

  Random random(400);
  for (int day = 1; day <= 400 && !HasFailure(); ++day) {
    // Days 73 to 82 of each 83 are spent away. Otherwise the first 25 days of each hundred are
    // never skipped, which gives unbroken runs of visits.
    const bool holiday = day % 83 > 72;
    if (holiday || (day % 100 > 25 && random.next(5) == 0)) continue;
    const Date now = eve.plusDays(day);
    SCOPED_TRACE(now.text());
    const bool online = random.next(6) != 0;
    SetClock(now.plusSeconds(-3600));
    game.away(3600);
    if (day % 45 == 0) {  // in the middle of the morning's deliveries
      ServiceSettings::Get().online = online ? ServiceMood::works : ServiceMood::unreachable;
      // The moment of the kill moves from 0.2 seconds at day 45 to 1.6 at day 360, to interrupt
      // the deliveries at different points.
      game.run(0.2 * (day / 45), 0.1);
      kill(now);
    }
    play({now, true, online});
    if (day % 29 == 0) {  // the clock is set back, and forward again
      SetClock(now.plusDays(-1 - day % 9));
      game.away(1);
      game.run(2, 0.2);
      SetClock(now);
      game.away(1);
      play({now, false, online});
    }
    if (day % 37 != 0) continue;
    kill(now.plusSeconds(3600));
    play({now.plusSeconds(3600), false, online});
  }
}
