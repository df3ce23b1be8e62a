#pragma once
// What a lollipop announces while it works: each beam as it leaves, and the end of them all. The board's
// view draws them (views/LevelDisplayManager.h), and events of the game count them.
#include <string>

#include "core/EventDispatcher.h"

namespace board {

class Tiled;

struct SameColorLineDisplayInfo {
  Tiled* origionTiled = nullptr;
  Tiled* curTiled = nullptr;
  std::string effectName;  // of the beam's template
  int color = 0;           // a piece's id
};

namespace event {
inline constexpr core::Event<SameColorLineDisplayInfo> OnSameColorCreateLineEffect{
    "OnSameColorCreateLineEffect"};
inline constexpr core::Event<int> OnSameColorEffectFinish{"OnSameColorEffectFinish"};  // the lollipop's cell
}  // namespace event

}  // namespace board
