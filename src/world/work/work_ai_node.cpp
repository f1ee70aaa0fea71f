/*
 * Passes entering, starting and leaving on to the slot, if there is one, and supplies the pause
 * and the gain of mood that nodes share. StartWork has to come before Rest, because it sets back
 * the time that Rest counts.
 */
#include "world/work/work_ai_node.h"

#include "battle/character.h"
#include "data/tables/game_config.h"
#include "engine/base/random.h"
#include "world/map/map.h"
#include "world/units/body.h"
#include "world/units/move_agent.h"
#include "world/work/worker.h"

WorkAINode::WorkAINode(Worker* worker, int priority, Map* map) : self(worker), map(map), priority(priority) {}

void WorkAINode::EnterWork(WorkingSpace* workingSpace) {
  if (workingSpace) workingSpace->EnterWork(this);
  selfWorkingSpace = workingSpace;
}

void WorkAINode::StartWork(WorkingSpace* workingSpace) {
  if (workingSpace) workingSpace->StartWork(this);
  workingTime = 0;
}

void WorkAINode::ExitWork() {
  if (self && self->body && self->body->HasMoveAgent()) self->body->moveAgent()->StopMove();
  // By now the slot may belong to another node, and leaving must not throw that one out.
  if (selfWorkingSpace && selfWorkingSpace->workAINode == this) selfWorkingSpace->ExitWork();
}

void WorkAINode::RegainMood() const {
  self->body->character()->MoodUp(Time::delta() * GameConfig::gameConfigSo().角色散步时候恢复心情速度);
}

WorkState WorkAINode::Rest() {
  workingTime += Time::delta();
  workingTimeMax = static_cast<float>(randomInt(1, 4));
  if (workingTime > workingTimeMax) return WorkState::noWorkNode;
  WorkingStateMsg = "惬意中...";
  RegainMood();
  return WorkState::working;
}
