/*
 * Counts time towards the next visitor and draws his quality once the time is up. Frames and
 * offline time both go through Pass; DrawHuman then turns the stored quality into a character and
 * resets the record for the next one. The level of the building picks both the waiting time and
 * the row of odds.
 */
#include "buildings/halls/ge_long.h"

#include "buildings/halls/task_bubble.h"
#include "core/other_tool.h"
#include "disciples/body_manager.h"
#include "notices/game_process.h"

REFLECT(GeLongEsData) { SAVED(timeRight, needTime, quality); }
REFLECT(GeLong) { AUTHORED(任务完成气泡icon, taskBubbleHeight); }

// One row for each level, one column for each quality; each row adds up to 1.
const std::array<std::vector<float>, 5> GeLong::弟子拜访品质概率表{{
    {0.7f, 0.27f, 0.02f, 0.009f, 0.001f},
    {0.6f, 0.35f, 0.03f, 0.015f, 0.005f},
    {0.55f, 0.38f, 0.045f, 0.02f, 0.005f},
    {0.5f, 0.4f, 0.06f, 0.03f, 0.01f},
    {0.4f, 0.4f, 0.15f, 0.035f, 0.015f},
}};

static size_t RowOf(int level) { return static_cast<size_t>(std::clamp(level, 1, 5) - 1); }

bool GeLong::Load(BuildingESSaveComponent& record) {
  if (!Keep(esData, record)) return false;
  if (esData->quality > std::ssize(弟子拜访品质概率表[0])) esData->quality = -1;
  // Written as a negation so that NaN, which fails every comparison, is replaced too.
  if (!(esData->timeRight >= 0)) esData->timeRight = 0;
  if (!(esData->needTime > 0)) esData->needTime = 等级对应的拜访时间[RowOf(level())];
  if (!IsReadyToRise()) esData->timeRight = esData->needTime;  // the tutorial waits for him, who may have come already
  return true;
}

bool GeLong::IsReadyToRise() const {
  return GameProcessData::IsProcessComplete(GameProcessFlag::教程等待玩家抽取鸽笼弟子);
}

// The visitor who waits there stays, if he is better than the first one of a new loft.
void GeLong::LoadUpgradeData(const std::string& levelUpData) {
  // Both get the same value, so a visitor is ready as soon as the upgrade is done.
  esData->timeRight = esData->needTime = 等级对应的拜访时间[RowOf(level())];
  const int64_t best = std::ssize(弟子拜访品质概率表[0]), waiting = parseInt(levelUpData).value_or(0);
  esData->quality = static_cast<int>(std::clamp<int64_t>(waiting, esData->quality, best));
}

// Near 86400 a float moves in steps of 1/128 s, too coarse for a single frame. What the rounding
// takes or adds is kept in timeCarry_ for the next call.
void GeLong::Pass(double seconds) {
  const double exact = esData->timeRight + timeCarry_ + seconds;
  esData->timeRight = static_cast<float>(exact);
  timeCarry_ = exact - esData->timeRight;
}

bool GeLong::ApplyOfflineEarnings(double offlineSeconds) {
  Pass(offlineSeconds);
  return true;
}

void GeLong::TestTimeJump(float seconds) {
  if (!developerBuild) return;
  Pass(seconds);
  Save();
}

void GeLong::onFrame() {
  LevelledBuilding::onFrame();
  if (!isLoadSaveComponentEnd()) return;
  Pass(Time::delta());
  if (isComplete()) DrawQuality();  // on the spot: a page may be counting down to it
  if (interval.IfCountdownOverThenFlush()) ShowBubble();
}

void GeLong::ShowBubble() { ShowTaskBubble(*this, isComplete(), 任务完成气泡icon, taskBubbleHeight); }

// Once for each visitor, so that a restart brings no better one.
void GeLong::DrawQuality() {
  if (esData->quality >= 1) return;
  // The drawn index counts from 0 and is stored plus 1, so 1 to 5 are real qualities and -1 stays
  // free for "not drawn".
  esData->quality = OtherTool::RandomSequence(弟子拜访品质概率表[RowOf(level())]) + 1;
  Save();
}

std::shared_ptr<CharacterData> GeLong::DrawBody() {
  DrawQuality();  // he may have come within this frame
  return RandomCharacter(static_cast<角色品质>(esData->quality - 1));
}

std::shared_ptr<CharacterData> GeLong::RandomCharacter(角色品质 quality) {
  Random random(sharedRandom().bits());
  return BodyManager::CreateOfQuality(random, quality, BodyManager::RandomScore(random, quality));
}

std::pair<std::shared_ptr<CharacterData>, Body*> GeLong::DrawHuman() {
  const auto disciple = DrawBody();
  esData->timeRight = 0;
  esData->quality = -1;
  esData->needTime = 等级对应的拜访时间[RowOf(level())];
  Save();
  Body* body = BodyManager::GetPlayerHumanBody(disciple, true);
  ShowBubble();
  return {disciple, body};
}
