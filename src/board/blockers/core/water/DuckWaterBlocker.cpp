/*
 * Slides newly spread water in from its source cell, and finds the water that lies on a cell.
 */
#include "board/blockers/core/water/DuckWaterBlocker.h"

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "engine/motion/Tween.h"

namespace board {

void DuckWaterBlocker::PlaySpreadMove(const Tiled& source) {
  RefreshBg();
  RefreshNearBg();
  // The backgrounds are refreshed even without a view; only the movement and the effect need one.
  if (!Mono()) return;
  engine::Node& node = Mono()->GetNode();
  node.SetLocalPosition(source.LocalPosition());
  engine::TweenMove(&node, LocalPosition(), SpreadMoveDurationSeconds);
  Level().Map().Mono()->ShowEffect(EffectPath(), LocalPosition());
}

DuckWaterBlocker* GetWater(const Tiled& tiled) {
  // Water that is already being destroyed counts as dry.
  for (Blocker* blocker : tiled.BlockerList) {
    if (IsDuckWater(blocker->Id()) && !blocker->IsDestroy()) return static_cast<DuckWaterBlocker*>(blocker);
  }
  return nullptr;
}

}  // namespace board
