#include "board/blockers/single/ColorBoxBlocker.h"

#include "board/Tiled.h"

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
  constexpr const char* kColors[] = {"Red", "Green", "Blue", "Yellow", "Purple"};
  const int color = TableData().data.Color;
  return ObstacleBlocker::EffectPath() + (IsBaseBlock(color) ? kColors[color - BlockerID::baseredid] : "");
}

}  // namespace board
