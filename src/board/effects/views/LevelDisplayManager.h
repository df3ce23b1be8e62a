#pragma once
// Draws the lollipops' beams of light, for as long as each works. Made with the board's view.
#include <deque>
#include <map>

#include "board/effects/specials/SameColorEvents.h"
#include "board/effects/views/EffectView.h"
#include "core/SingletonBase.h"

namespace board {

class LevelDisplayManager : public core::SingletonBase<LevelDisplayManager> {
 private:
  friend class core::SingletonBase<LevelDisplayManager>;
  LevelDisplayManager();
  void OnSameColorCreateLineEffect(const SameColorLineDisplayInfo& info);
  void OnSameColorEffectFinish(int fromGuid);

  std::map<int, std::deque<EffectView>> m_sameColorLightEffectDict;  // by the lollipop's cell
};

}  // namespace board
