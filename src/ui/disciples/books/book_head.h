// The head of a book's page, as each window on one book has it (Base/部件/功法头).
#pragma once

#include "disciples/skill_data.h"
#include "ui/kit/disciple_views.h"

struct BookHead {
  Ref<Text> 功法名字, 功法等级, 功法冷却, 伤害类型, 功法描述;
  Ref<Image> 伤害类型边框, 灵根Image, icon, iconFrame;
  std::vector<const Picture*> 伤害类型边框图;
  std::vector<Color> 图标边框稀有度;
  std::vector<Ref<Image>> star;
  const Picture *starLight = nullptr, *starHide = nullptr;

  // Not in each of them
  Ref<Button> 灵根Btn;
  Ref<Object> 专属角色;
  Ref<Text> 专属角色名字;

  // `more`: the parts that the window has beside these. False for a book that the game does not have.
  bool ShowHead(const SkillData& book, BookView more = {}) const;
};
#define BOOK_HEAD_FIELDS                                                                                               \
  AUTHORED(功法名字, 功法等级, 功法冷却, 伤害类型, 功法描述, 伤害类型边框, 灵根Image, icon, iconFrame, 伤害类型边框图, \
           图标边框稀有度, star, starLight, starHide, 灵根Btn, 专属角色, 专属角色名字)
