#pragma once
// What a colour bomb announces while it works: each beam as it leaves, and the end of them all. The board's
// view draws them (views/LevelDisplayManager.h), and events of the game count them.
#include <string>

#include "app/EventDispatcher.h"

namespace board {

class Tiled;

struct SameColorLineDisplayInfo {
  Tiled* origionTiled = nullptr;
  Tiled* curTiled = nullptr;
  std::string effectName;  // of the beam's template
  int color = 0;           // a piece's id
};

namespace event {
inline constexpr app::Event<SameColorLineDisplayInfo> OnSameColorCreateLineEffect{
    "OnSameColorCreateLineEffect"};
inline constexpr app::Event<int> OnSameColorEffectFinish{"OnSameColorEffectFinish"};  // the bomb's cell
}  // namespace event

}  // namespace board
