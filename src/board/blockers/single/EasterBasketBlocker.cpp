/*
 * Gives a spout the basket's timing and sounds and picks its cells by the EasterBasket rules, as
 * many as NormalPopCount asks for. Setting it off only starts a timer, and Throw follows when that
 * ends.
 */
#include "board/blockers/single/EasterBasketBlocker.h"

#include "board/blockers/core/SpoutTargets.h"

namespace board {
namespace {

constexpr float kBasketFills = 0.2f, kBasketThrows = 0.333333f;  // seconds

}  // namespace

const Spout::Style& EasterBasketBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = kBasketThrows,
                               .PopEnd_Time = kBasketThrows,
                               .PopFail_Time = kBasketThrows,
                               .PopY_Offset = 0.25f,
                               .Min_Fly_Time = 0.52f,
                               .Fly_TrailPath = "",
                               .ThrowSound = 495,
                               .LandSound = 402};
  return style;
}

void EasterBasketBlocker::SetOff() {
  // The 0.2 s let the basket fill before anything leaves it.
  m_delayPopTime.StartHolding(kBasketFills, [this] { Throw(); });
}

std::vector<Tiled*> EasterBasketBlocker::ChooseTargets() {
  return SpoutTargets(CantAsBlockerTargetType::EasterBasket).Choose(NormalPopCount());
}

}  // namespace board
