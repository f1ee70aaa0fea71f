/*
 * Turns one conversation from the campaign's tables into a Script and plays it. EnterPlot puts the
 * first narration on a page ahead of everything, then sends each remaining row through Spoken,
 * which picks portrait and name by speaker. The static builders only fill a DialogData and show
 * nothing; Spoken uses some of them itself. onEnd is called both after a full run and when the
 * script gives up.
 */
#include "story/dialog/plot.h"

#include "engine/assets/resources.h"
#include "story/dialog/script.h"

namespace {

using Who = Plot::SpeakPeople;

DialogData Man(HumanSkinData parts, const Plot::DialogSoData& line) {
  return Speakers::Body(Speakers::Look(BodyType::Man, std::move(parts)), line.roleName, line.SpeakMsg, line.isLeft);
}

DialogData Spoken(const Plot::DialogSoData& line) {
  // The names are bound by position, so they must follow the member order of DialogSoData.
  const auto& [who, name, left, skeleton, icon, text] = line;
  switch (who) {
    case Who::玩家:
      return Speakers::Player(text, left);
    case Who::老鸽:
      return Speakers::Bird(text, left);
    case Who::敌人:
      return Plot::EnemyBody(skeleton, name, text, left);
    case Who::图片:
      return Plot::IconBody(icon, name, text, left);
    case Who::村长:
      // A row's own skeleton wins; the loaded one stands in only when the row has none.
      return Plot::CunZhang(skeleton ? skeleton : Resources::load<FigureData>("村长"), text, left);
    case Who::弟子甲:
      return Speakers::弟子甲(name, text, left);
    case Who::弟子乙:
      return Speakers::弟子乙(name, text, left);
    case Who::雷弟子甲:
      return Man({"meim/gg_1_1_meim_2", "toufa/gg_1_1_toufa_5", "yanj/gg_1_1_yanj_8", "yifu/gg_1_1_yifu_10"}, line);
    case Who::雷弟子乙:
      return Man({"meim/gg_1_1_meim_6", "toufa/gg_1_1_toufa_12", "yanj/gg_1_1_yanj_5", "yifu/gg_1_1_yifu_7"}, line);
    default:
      return Speakers::Body(std::nullopt, name, text, left);
  }
}

}  // namespace

void Plot::EnterPlot(Callback<void()> onEnd) const {
  Script s(onEnd.owner(), onEnd);  // the fight goes on even if the words fail
  // Found wherever it stands in the table: a narration in third place still comes first.
  const auto narration = std::ranges::find(plots, Who::旁白, &DialogSoData::SpeakPeople);
  if (narration != plots.end()) s.Card(narration->SpeakMsg);
  for (const DialogSoData& line : plots)
    if (line.SpeakPeople != Who::旁白) s.Say(Spoken(line));
  // guarded keeps a throwing onEnd from reaching Succeeds in script.cpp. Otherwise the script
  // would count as failed and call its give-up deed, which is the same onEnd, a second time.
  s.Play([onEnd] { guarded("Plot", onEnd); });
}

DialogData Plot::EnemyBody(FigureData* skeleton, std::string bodyName, std::string talkStr, bool headOnLeft) {
  DialogData line = Speakers::Body(std::nullopt, std::move(bodyName), std::move(talkStr), headOnLeft);
  line.animalSkeletonDataAsset = skeleton;
  // Set after Body, which puts -150 here.
  line.headOffsetY = -120;
  return line;
}

DialogData Plot::Enemy(std::string talkStr, bool headOnLeft, std::string enemyName, FigureData* skeleton) {
  return EnemyBody(skeleton, std::move(enemyName), std::move(talkStr), headOnLeft);
}

DialogData Plot::IconBody(const Picture* icon, std::string bodyName, std::string talkStr, bool headLeft) {
  return {.headOnLeft = headLeft, .icon = icon, .characterName = std::move(bodyName), .talkStr = std::move(talkStr)};
}

DialogData Plot::CharacterIcon(std::string talkStr, bool headOnLeft, std::string characterName, const Picture* icon) {
  return IconBody(icon, std::move(characterName), std::move(talkStr), headOnLeft);
}

DialogData Plot::CunZhangBody(FigureData* skeleton, const SkinData& look, std::string bodyName, std::string talkStr,
                              bool headOnLeft) {
  DialogData line = Speakers::Body(look, std::move(bodyName), std::move(talkStr), headOnLeft);
  line.animalSkeletonDataAsset = skeleton;
  return line;
}

DialogData Plot::CunZhang(FigureData* skeleton, std::string talkStr, bool headOnLeft) {
  const SkinData look = Speakers::Look(BodyType::Man, {"meim/mei_1", "toufa/touf_1", "yanj/huz_1", "yifu/yif_1"});
  return CunZhangBody(skeleton, look, "村长", std::move(talkStr), headOnLeft);
}
