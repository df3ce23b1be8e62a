#include "board/blockers/single/ColorBoxBlocker.h"

#include "board/blockers/core/ColorName.h"
#include "board/cells/Tiled.h"

namespace board {

// Every layer has hit points of its own, so one move can take several.
Blocker* ColorBoxBlocker::DestroyStage(Tiled* tiled) {
  Blocker* left = ObstacleBlocker::DestroyStage(tiled);
  if (left) {
    CurHP = TableData().data.HP;
    SetMarkMatch(false);
  } else if (SelfTiled) {
    SelfTiled->RemoveBlocker(this, false);
  }
  return left;
}

std::string ColorBoxBlocker::EffectPath() const {
  return ObstacleBlocker::EffectPath() + ColorName(TableData().data.Color);
}

}  // namespace board
