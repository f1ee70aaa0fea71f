// Disciples and their books in windows: portraits, rows of stars, the parts of a book's card.
#pragma once

#include <span>

#include "ui/kit/widget.h"

class CharacterData;
struct SkillData;
struct SkinData;

// The first `lit` ones shine. Without pictures: those of Base/控件/星级.
void ShowStars(const std::vector<Ref<Image>>& stars, int lit, const Picture* on = nullptr,
               const Picture* off = nullptr);
void ShowStars(Widget row, int lit, const Picture* on = nullptr, const Picture* off = nullptr);  // its children

// Dressed, and standing at ease.
void ShowPortrait(Figure& figure, const SkinData& skin, std::string_view animation = "daiji");
void ShowPortrait(Figure& figure, const CharacterData* disciple);  // hidden for nobody

// A special disciple has a painting, before which the figure steps back towards its pivot. Hidden for all others.
void ShowPainting(Image& painting, Figure& figure, const CharacterData* disciple);

// A window names the parts that it has:
//
//   DiscipleView{.portrait = skeletonUI, .name = 名字, .root = 灵根}.Show(*disciple);
struct DiscipleView {
  Ref<Figure> portrait{};
  Ref<Text> name{}, stage{};
  Ref<Image> root{};
  Ref<Image> mood{};
  std::span<const Picture* const> moods{};  // from low to high
  Ref<Image> frame{};
  std::span<const Picture* const> frames{};  // by quality

  void Show(const CharacterData& disciple) const;
};

// Likewise:
//
//   BookView{.name = 功法名字, .icon = icon, .frame = 功法品质框Image, .stars = star}.Show(*book);
struct BookView {
  Ref<Text> name{}, level{}, cooldown{}, damageType{}, description{};
  Ref<Image> icon{}, frame{}, nameFrame{};
  Ref<Image> element{}, weapon{};  // hidden for books without one
  Ref<Image> iconFrame{};
  std::vector<Color> iconFrameColours{};  // by quality
  Ref<Image> damageFrame{};
  std::vector<const Picture*> damageFrames{};  // 物理, 神识
  std::vector<Ref<Image>> stars{};             // one shines for each enchantment
  const Picture *starLight = nullptr, *starHide = nullptr;
  std::vector<Ref<Text>> effects{};
  std::string_view levelPattern = "等级:{0}";

  // False for a book that the game does not have: only name, level, frames, stars and effects are shown then.
  bool Show(const SkillData& book) const;
};
