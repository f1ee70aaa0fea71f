/*
 * Fills the parts of a window that show a disciple or a book, skipping single parts that the
 * window left unset. DiscipleView::Show and BookView::Show read the record and hand each piece to
 * small writers, which set a text or a picture and hide an image that has none. Portraits share
 * one path that dresses the figure and then picks the animation; beasts first get the figure data
 * of their kind. Nothing is kept between calls, so a window calls again when the record changes.
 */
#include "ui/kit/disciple_views.h"

#include "battle/skill.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "disciples/looks/skin_data_ex.h"
#include "engine/assets/resources.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "ui/kit/disciple_texts.h"
#include "ui/kit/icons.h"
#include "world/units/body_animator.h"
#include "world/units/body_kinds.h"

namespace {

const Picture* Shared(const std::string& name) { return PrefabManager::spriteDict().values[name]; }

void Write(const Ref<Text>& text, std::string words) {
  if (text) text->text = std::move(words);
}

void ShowOrHide(const Ref<Image>& image, const Picture* picture) {
  if (!image) return;
  image->picture = picture;
  SetShown(image, picture != nullptr);
}

void ShowSkill(const BookView& view, const Skill& skill, int level) {
  Write(view.cooldown, format("{0:F1}s", skill.atkInterval));
  Write(view.damageType, toText(skill.damageType));
  Write(view.description, skill.Description(level));
  ShowOrHide(view.icon, skill.icon);
  ShowOrHide(view.element, skill.灵根Type == 灵根Type::无 ? nullptr : Shared(toText(skill.灵根Type)));
  ShowOrHide(view.weapon, skill.skillType == SkillType::无类别功法 ? nullptr : skill.typeSprite);
  // Quality counts from 1 here, so quality 1 takes colour 0. at() throws if the window gave too
  // few colours.
  if (view.iconFrame) view.iconFrame->colour = view.iconFrameColours.at(static_cast<size_t>(skill.quality - 1));
  if (view.damageFrame) view.damageFrame->picture = view.damageFrames.at(skill.damageType == DamageType::物理 ? 0 : 1);
}

}  // namespace

void ShowStars(const std::vector<Ref<Image>>& stars, int lit, const Picture* on, const Picture* off) {
  if (!on) on = Resources::load<Picture>("icons/star_on");
  if (!off) off = Resources::load<Picture>("icons/star_off");
  // Counts down as it walks: with lit = 2 and five stars the tests see 2, 1, 0, -1, -2, so two
  // shine. A count larger than the row lights all of it.
  for (const Ref<Image>& star : stars) star->picture = lit-- > 0 ? on : off;
}

void ShowStars(Widget row, int lit, const Picture* on, const Picture* off) {
  std::vector<Ref<Image>> stars;
  for (Object* star : row->children()) stars.push_back(star->get<Image>());
  ShowStars(stars, lit, on, off);
}

void ShowPortrait(Figure& figure, const SkinData& skin, std::string_view animation) {
  SetShown(figure, true);
  SkinDataEx::ChangeClothesUI(skin, figure);
  const FigureEntry* now = figure.current();  // shown anew, he does not start over
  if (now && now->name() == animation) return;
  // A figure without this animation keeps whatever it was playing.
  if (figure.data() && figure.data()->animation(animation)) figure.play(animation, true);
}

void ShowPortrait(Figure& figure, const CharacterData* disciple) {
  if (!disciple) return SetShown(figure, false);
  if (!disciple->IsAnimal()) return ShowPortrait(figure, disciple->skinData);
  // The skin of a beast does not say of what kind it is.
  const Animal* kind = PrefabManager::enemies[disciple->BodyName];
  if (!kind) return SetShown(figure, false);
  // Must come before the call below, which looks up the animation in the figure's data.
  figure.setData(kind->getBelow<Figure>()->data());
  ShowPortrait(figure, disciple->skinData, AnimalAnimator::HumanAnimStr_Idle);
}

void ShowPainting(Image& painting, Figure& figure, const CharacterData* disciple) {
  painting.picture = disciple && disciple->IsSpecialHuman() ? Shared(disciple->BodyName + "_立绘") : nullptr;
  SetShown(painting, painting.picture != nullptr);
  const bool wide = disciple && disciple->IsAnimal();
  // Set on each call, so a figure that was shrunk for a painting or a beast returns to full size
  // for the next disciple.
  const float size = painting.picture ? 0.42f : wide ? 0.75f : 1;
  figure.object().setLocalScale({size, size, 1});
}

void DiscipleView::Show(const CharacterData& disciple) const {
  if (portrait) ShowPortrait(*portrait, &disciple);
  Write(name, escapeText(disciple.BodyName));
  Write(stage, StageText(disciple.stage));
  ShowOrHide(root, disciple.灵根 == 灵根Type::无 ? nullptr : RootIcon(disciple));
  if (mood) mood->picture = MoodFace(disciple, moods);
  // Qualities past the end share the last frame: with 4 frames, quality 5 takes frames[3].
  if (frame) frame->picture = frames[std::min(static_cast<size_t>(disciple.角色的品质), frames.size() - 1)];
}

bool BookView::Show(const SkillData& book) const {
  Write(name, book.skillName);
  Write(level, format(levelPattern, book.upgrade));
  if (frame) frame->picture = Shared(format("功法框_{0}", book.GetQuality()));
  if (nameFrame) nameFrame->picture = Shared(format("功法名字框_{0}", book.GetQuality()));
  const std::vector<EnchantEffect>& enchanted = book.enchantEffectList;
  ShowStars(stars, static_cast<int>(enchanted.size()), starLight, starHide);
  for (size_t i = 0; i < effects.size(); ++i)
    Write(effects[i], i < enchanted.size() ? enchanted[i].Effect() : "未解锁");

  // Without a template the function ends in false, and cooldown, description, icon and the other
  // skill parts keep what they showed before.
  const Skill* skill = book.Template();
  if (skill) ShowSkill(*this, *skill, book.upgrade);
  return skill != nullptr;
}
