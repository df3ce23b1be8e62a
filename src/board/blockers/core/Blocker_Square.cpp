// Which blockers a square piece may fly at, unless their own class says otherwise.
#include "board/blockers/core/Blocker.h"
#include "board/blockers/core/KindTraits.h"
#include "board/cells/Tiled.h"

namespace board {
Blocker::Selectable Blocker::IsCanSelectTiled() const {
  if (!CanReceiveGameplayDamage() || HasTrait(m_id, KindTrait::NeverSelected)) return {};
  return {!IsGone() && !CrushState, !HasTrait(m_id, KindTrait::BlocksWays)};
}

bool Blocker::CheckMulSelectWithSquare() const {
  if (!SelfTiled || !IsHasAttribute(BlockerAttribute::canMulSelectWithSquare) || CurHP < 1) return false;
  const bool isHitBySquare = MarkMatch() && (MatchEffectType() == EffectType::SquareCrush ||
                                             MatchEffectType() == EffectType::SquareAndSquare);
  return SquareTargetStatus() < CurHP + (isHitBySquare ? 1 : 0);
}

}  // namespace board
