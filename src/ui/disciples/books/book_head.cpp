/*
 * Hands the page's own widgets to a BookView, which draws the book; of what the caller put into
 * `more`, only the parts not assigned here survive.
 */
#include "ui/disciples/books/book_head.h"

#include "core/tell_player.h"
#include "disciples/raising/books.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"

bool BookHead::ShowHead(const SkillData& book, BookView more) const {
  more.name = 功法名字;
  more.level = 功法等级;
  more.cooldown = 功法冷却;
  more.damageType = 伤害类型;
  more.description = 功法描述;
  more.icon = icon;
  more.element = 灵根Image;
  more.iconFrame = iconFrame;
  more.iconFrameColours = 图标边框稀有度;
  more.damageFrame = 伤害类型边框;
  more.damageFrames = 伤害类型边框图;
  more.stars = star;
  more.starLight = starLight;
  more.starHide = starHide;

  if (灵根Btn) OnClick(灵根Btn, [] { TellPlayer("与角色灵根相同时，伤害提升20%"); });
  // A page with this badge must also have 专属角色名字. A book without an owner hides the badge.
  if (专属角色) {
    const std::string owner = Books::ExclusiveOwner(book);
    SetShown(专属角色, !owner.empty());
    专属角色名字->text = owner + "专属";
  }
  return more.Show(book);
}
