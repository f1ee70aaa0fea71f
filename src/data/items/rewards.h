// Giving the player what he has earned. Marking it as claimed, granting and saving are one step, taken before any window
// loads; popups only show what he has already.
//
//   Rewards::Grant(level.awards);
//   Rewards::Grant(mail.items, [&] { mail.claimed = true; Save(); });
//   AwardItemsCanvas::Grant("邮件奖励", mail.items, [&] { ... });   // the same, and shows it (ui/kit)
#pragma once

#include "data/items/item_list.h"

class Rewards {
 public:
  // A full bag refuses nothing.
  static void Grant(const ItemList& items);

  // `mark` notes the claim and saves its record. It runs first, so whoever hears of the items finds them claimed.
  template <class Mark>
  static void Grant(ItemList items, Mark&& mark) {  // a copy: the mark may end the record that holds the list
    mark();
    Grant(items);
  }
};
