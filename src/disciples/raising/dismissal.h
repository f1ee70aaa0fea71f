// Sending a disciple home, and what the sect gets back.
#pragma once

#include <memory>

#include "data/items/item_list.h"

class CharacterData;
struct SkillData;

struct DismissalRefund {
  ItemList items;  // one item may stand in several lines
  std::vector<std::shared_ptr<SkillData>> books;

  void Add(const DismissalRefund& more);
};

DismissalRefund 计算弟子遣返的返还材料(const CharacterData& disciple);

// False, and nothing is paid, when he has left already or may not go.
bool Dismiss(const std::shared_ptr<CharacterData>& disciple, const DismissalRefund& refund);
