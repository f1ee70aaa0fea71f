/*
 * Shows both line-ups before a fight and the player's standing after it. Ahead of the fight, Show
 * keeps the team, the opponent and his place on the list, then deals from one pool of cards: the
 * player's first, the opponent's behind them. Refresh runs the same path with the team as it is
 * chosen by then, and StartBattle takes the token before it hands the three on. Afterwards the
 * victory and defeat windows word the score in their own way and leave tier, rank and progress bar
 * to ShowStanding.
 */
#include "modes/convention/windows/battle_canvases.h"

#include "core/text_utils.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data_order_by.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "modes/convention/windows/xian_men_canvas.h"
#include "modes/convention/xian_men_da_hui_manager.h"
#include "modes/convention/xian_men_tier.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_unit.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/item_views.h"

// ---- before ---------------------------------------------------------------------------------------------------------

namespace {

// Filled by position in both calls below. Four neighbouring fields are of the same type, so a
// changed order would still compile and could put the power where the score belongs.
struct SectView {
  Ref<Figure> master;
  Ref<Text> name, score, power, division;
  Ref<Image> icon;

  // `rank` stands where a tier has no division.
  void Show(const XianMenNetPlayerData& sect, const std::string& rank) const {
    ShowPortrait(*master, sect.宗门形象);
    // A name may hold markup, which the text would act on.
    name->text = escapeText(sect.玩家名字);
    score->text = sect.score;
    power->text = sect.战斗力;
    const XianMenTier tier(sect.tier);
    division->text = tier.divided ? tier.division : rank;
    // Without a division the icon is that of the best tier, whatever tier the sect carries.
    icon->picture = (tier.divided ? tier : XianMenTier(XianMenTier::best)).Icon();
  }
};

}  // namespace

REFLECT(XianMenStartBattleCanvas) {
  AUTHORED(unitPrefab, starImage, startBattleBtn, meFigure, meNameText, meScoreText, me段位icon, me段位小段Text,
           me战斗力, nextPlayerFigure, nextPlayerNameText, nextPlayerScoreText, nextPlayer段位icon,
           nextPlayer段位小段Text, next战斗力);
  METHODS(SelectTeam);
}

void XianMenStartBattleCanvas::Show(LineUp myTeam, XianMenNetPlayerData netPlayerData, int index) {
  _index = index;
  _myTeam = std::move(myTeam);
  _netPlayerData = std::move(netPlayerData);
  // Gathers the cards that already lie under the parent of unitPrefab, once; later calls reuse
  // them.
  if (!_units) _units = SelfGrowthPrefab(unitPrefab->object().parent()->allBelow<SimpleKroBehaviour>(true));
  // Lets the dealing start at the first card again. ShowMyTeam must then come before
  // ShowNextPlayerData, as both draw from the same pool.
  _units.DestroyAllGC();
  ShowMyTeam();
  ShowNextPlayerData();
  OnClick(startBattleBtn, {this, &Self::StartBattle});
}

void XianMenStartBattleCanvas::ShowMyTeam() {
  XianMenNetPlayerData own = XianMenDaHuiManager::GetNetPlayerData();
  // Counted from the line-up in hand, which is the one that will fight.
  own.战斗力 = toText(XianMenNetDataEx::CombatPower(_myTeam));
  SectView{meFigure, meNameText, meScoreText, me战斗力, me段位小段Text, me段位icon}.Show(
      own, toText(XianMenCanvas::singleton()->rank));
  CharacterRecords places = XianMenNetDataEx::Rebuild(_myTeam);
  // Pads with null up to the full team, so three disciples leave two empty places. Without it the
  // opponent's first disciple would land on the player's fourth card.
  places.resize(Team::maxMembers);
  for (const auto& record : places) SetCharacterData(_units.GetNext(true), record.get());
}

void XianMenStartBattleCanvas::ShowNextPlayerData() {
  SectView{nextPlayerFigure, nextPlayerNameText,     nextPlayerScoreText,
           next战斗力,       nextPlayer段位小段Text, nextPlayer段位icon}
      .Show(_netPlayerData, "");
  for (const auto& record : XianMenNetDataEx::Rebuild(_netPlayerData.characterNetDatas))
    SetCharacterData(_units.GetNext(true), record.get());
}

void XianMenStartBattleCanvas::SetCharacterData(Widget card, const CharacterData* record) {
  SetShown(card, "空位", !record);
  SetShown(card, "人物", record);
  SetShown(card, "弟子信息List", record);
  // An empty place ends here, since everything below reads the record.
  if (!record) return;
  DiscipleView{.portrait = &card.At<Figure>("人物/HumanSkeleton/skeleton"),
               .name = &card.At<Text>("弟子信息List/弟子名字"),
               .stage = &card.At<Text>("弟子信息List/等级"),
               .root = &card.At<Image>("人物/灵根")}
      .Show(*record);
  SetPicture(card, "人物", PrefabManager::spriteDict().values[toText(record->角色的品质)]);
  const SkillData* book = record->MainBook();
  SetPicture(card, "弟子信息List/弟子名字/功法类型", book ? book->GetMySkillTypeSprite() : nullptr);
  ShowStars(card.At("人物/星级"), record->AwakeningLevel, starImage.at(1), starImage.at(0));
  SetText(card, "弟子信息List/战斗力/数量Text", CharacterDataOrderBy::角色战斗力(*record));
}

void XianMenStartBattleCanvas::SelectTeam() { XianMenCanvas::singleton()->SelectTeam(); }

// However the team's page was left, its changes hold.
void XianMenStartBattleCanvas::Refresh() { Show(XianMenDaHuiManager::GetChooseTeam(), _netPlayerData, _index); }

// Setting up clears all windows, this one too.
void XianMenStartBattleCanvas::StartBattle() {
  // Tested before the payment, so that an empty team costs no token.
  if (_myTeam.empty()) return TellPlayer("当前队伍没有任何角色");
  if (PayOrTell({"比武令", 1})) XianMenDaHuiManager::singleton()->CreateBattle(_myTeam, _netPlayerData, _index);
}

// ---- after ----------------------------------------------------------------------------------------------------------

REFLECT(XianMenResultCanvas) {
  AUTHORED(lastTierImage, lastTierText, nextTierParent, nextTierImage, nextTierText, rankText, scoreText, amount);
  METHODS(YesOnClick);
}

// Tier and bar start from what held before the fight. The caller's score text gives way to a
// notice if the upload failed.
void XianMenResultCanvas::ShowStanding(const XianMenResult& result, const std::string& score) {
  const XianMenTier tier(result.lastTier, XianMenDaHuiManager::singleton()->tiers), next(tier.next);
  lastTierImage->picture = tier.Icon();
  lastTierText->text = tier.division;
  // Hidden for a tier without divisions and where no tier follows; the two lines after it then
  // fill what is not seen.
  SetShown(nextTierParent, tier.divided && !tier.next.empty());
  nextTierImage->picture = next.Icon();
  nextTierText->text = next.division;
  rankText->text = tier.divided ? "" : format("第{0}名", result.newRank);
  scoreText->text = result.uploaded ? score + tier.OutOf() : "<color=#CB4A33>成绩上传失败，回大会时再传</color>";

  // An earlier tween on the bar would go on pulling at it while the new one runs.
  killTweens(amount);
  amount->amount = tier.Fill(result.lastScore);
  // From 1200 with 30 won, the bar runs from Fill(1200) to Fill(1230) in one second, by the old
  // tier's measure even if 1230 belongs to the next. Unscaled, it does not depend on the speed of
  // the game's time.
  tween(amount).fillTo(tier.Fill(result.lastScore + result.addScore), 1).unscaled();
}

REFLECT(XianMenVictoryCanvas) { AUTHORED(unitPrefab, 胜, 利, useTime); }

void XianMenVictoryCanvas::Show(float useT, const XianMenResult& result, const ItemList& itemWithCounts,
                                ResultActions actions) {
  useTime->text = SkillTrainingVictoryCanvas::GetTimeStr(useT);
  const std::string change = TextUtils::ToStringFormat(static_cast<float>(result.addScore));
  // With 1200 before and 30 won, 1230 is shown and the change in green behind it.
  ShowStanding(result, format("{0}<color=green>({1})</color>", result.lastScore + result.addScore, change));
  Fill(_units, unitPrefab, itemWithCounts.Summed(), [](SimpleKroBehaviour& card, const ItemAmount& item) {
    ItemCell{.tap = ItemTap::Untouched}.Show(card, item.name, item.count);
    SetText(card, "信息框/msgText", item.name);
  });
  DealOut(*unitPrefab->object().parent(), 0.4f);
  Offer(std::move(actions), *胜, *利);
}

REFLECT(XianMenDefeatCanvas) { AUTHORED(胜, 利, subScoreText, 失败, 平局); }

// A draw takes the same path as a defeat and differs in the two pictures of the title.
void XianMenDefeatCanvas::Show(bool draw, const XianMenResult& result, ResultActions actions) {
  胜->picture = (draw ? 平局 : 失败).at(0);
  利->picture = (draw ? 平局 : 失败).at(1);
  // The old score stands here while the bar moves on to the new one; the change has a text of its
  // own.
  ShowStanding(result, toText(result.lastScore));
  // An earlier win that could not be sent then may outweigh it.
  const std::string_view change = result.addScore > 0 ? "+{0}" : "-{0}";
  // The sign comes from the pattern, hence the absolute value: a change of -12 reads "-12", one of
  // 12 reads "+12".
  subScoreText->text = result.uploaded ? format(change, std::abs(result.addScore)) : "不变";
  Offer(std::move(actions), 胜->object(), 利->object());
}
