#pragma once
// The light in a piece of a move that is hinted at: it comes and goes for some seconds, no brighter than the
// piece's colour bears.
//
//   MatchTipLightBreath::Begin(view, MatchTipLightBreath::GetPeakByColor(color));
//   MatchTipLightBreath::End(view);                    // also when the piece goes
#include "board/view/BlockerMono.h"

namespace board {

class MatchTipLightBreath {
 public:
  static void Begin(const BlockerMono& view, float peak);
  static void End(const BlockerMono& view);
  static float GetPeakByColor(int colorIdx);  // 0: red
};

}  // namespace board
