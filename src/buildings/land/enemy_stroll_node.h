// An intruder prowls about where he is; a boss roams the dangerous land.
#pragma once

#include "world/work/stroll_nodes.h"

class EnemyStrollAINode : public StrollAINode {
 public:
  using StrollAINode::StrollAINode;
  OverlayTilePtr GetNextMovePos() override;
};
