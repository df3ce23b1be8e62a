// Which blockers a square piece may fly at, unless their own class says otherwise.
#include "board/blockers/core/Blocker.h"
#include "board/Tiled.h"

namespace board {
namespace {

bool IsNeverSelected(const Blocker& blocker) {
  const int id = blocker.Id();
  return IsMagicHat(id) || IsTntMonster(id) || IsMovableBatNest(id) || IsPenguin(id) || IsPicnicBasket(id) ||
         IsBoxingGlove(id) || id == BlockerID::map_id || IsClawMachineClose(id) || IsChickenClose(id) ||
         IsMammothClose(id) || IsFlamthrowerClose(id) || IsSacredStone(id) ||
         blocker.ClassType() == BlockerClassType::Vacuum || blocker.ClassType() == BlockerClassType::Suitcase;
}

}  // namespace

Blocker::Selectable Blocker::IsCanSelectTiled() const {
  if (!CanReceiveGameplayDamage() || IsNeverSelected(*this)) return {};
  return {!IsTabDestroy && !IsDestroy() && !CrushState, !IsJellyMonster(m_id)};
}

bool Blocker::CheckMulSelectWithSquare() const {
  if (!SelfTiled || !IsHasAttribute(BlockerAttribute::canMulSelectWithSquare) || CurHP < 1) return false;
  const bool isHitBySquare = MarkMatch() && (MatchEffectType() == EffectType::SquareCrush ||
                                             MatchEffectType() == EffectType::SquareAndSquare);
  return SquareTargetStatus() < CurHP + (isHitBySquare ? 1 : 0);
}

}  // namespace board
