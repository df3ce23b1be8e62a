// What on a cell counts for a target of the level, and the square pieces that fly here for it.
#include <algorithm>
#include <tuple>

#include "board/blockers/core/KindTraits.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {

// Gives the id of the thing that counts, not the target's, or -1 if nothing does. The piece is
// asked before the blockers, and it also counts by colour, since targetId may be a colour.
int Tiled::TryGetTargetID(int targetId) const {
  // The floor comes out of some obstacles that stand on it.
  const Blocker* first = MatchBlocker();
  if (IsGrass(targetId) && first && !IsGrass(first->Id()) && HoldsTarget(first->Id(), targetId))
    return first->Id();
  if (const Blocker* piece = CanMoveBlocker) {
    if (HoldsTarget(piece->Id(), targetId) || piece->IsSpecialMatchTarget(targetId) ||
        piece->Color() == targetId) {
      return piece->Id();
    }
  }
  for (const Blocker* blocker : BlockerList) {
    // A closed blocker doesn't count itself but doesn't end the search either.
    if (HasTrait(blocker->Id(), KindTrait::Closed)) continue;
    if (HoldsTarget(blocker->Id(), targetId) || blocker->IsSpecialMatchTarget(targetId)) return blocker->Id();
  }
  return -1;
}

bool Tiled::IsSquareTarget() const {
  const Blocker* first = MatchBlocker();
  return GetIsSquareTarget() || (first && first->GetTiledSquareTargetSame());
}

// Selections are counted, so two squares may aim at one cell: after two selections and one release
// the count is 1. A release without a selection does nothing.
void Tiled::SetSquareTarget(bool target) {
  if (target) {
    ++m_addSelectTiledCount;
    Level().SelectTiled(*this);
  } else if (m_addSelectTiledCount > 0) {
    --m_addSelectTiledCount;
    Level().DeselectTiled(*this);
  }
}

// From above: whatever can't be chosen and doesn't break shields all that lies under it.
Blocker* Tiled::SquareMatchBlocker() const {
  // A piece that spans several cells is treated as absent: it is neither chosen nor a shield for
  // what lies under it.
  Blocker* piece = CanMoveBlocker && !CanMoveBlocker->IsMovableMultiTiledBlk() ? CanMoveBlocker : nullptr;
  Blocker* bottom = BottomBlocker();
  for (Blocker* blocker : {TopTopBlocker(), TopBlocker(), piece, MiddleBlocker(), bottom}) {
    if (!blocker) continue;
    const Blocker::Selectable selectable = blocker->IsCanSelectTiled();
    // A bottom blocker on its last hit point, in a cell already targeted, isn't offered to a
    // second square. With CurHP 2 it still is.
    const bool isTaken = blocker == bottom && blocker->CurHP == 1 && IsSquareTarget() &&
                         !HasTrait(blocker->Id(), KindTrait::FilledByJuice);
    if (selectable.canSelect && !isTaken) return blocker;
    if (!selectable.canSelect && !selectable.isDestroyable) return nullptr;
  }
  return nullptr;
}

bool Tiled::CheckCanUseBoost() const {
  if (!m_valid) return false;
  const Blocker* first = MatchBlocker();
  if (!first || !first->CanReceiveGameplayDamage()) return false;
  const Blocker* cover = TopTopBlocker();
  if (cover && !HasTrait(cover->Id(), KindTrait::LetsEffectsThrough)) return false;
  return !IsSpent(first->Id()) && first->TakesBoosters();
}

// An empty cell passes. Otherwise the uppermost match blocker decides: it mustn't lie in a
// covering layer, coins of the sacred stone excepted, nor be indestructible.
bool Tiled::IsValidToPopBottomBlocker() const {
  if (!m_valid) return false;
  if (IsCanSwitchNoMatchBlocker()) return true;
  const Blocker* first = MatchBlocker();
  if (!first) return true;
  const bool isCovered = first->Layer() == BlockLayer::TopTop ||
                         (first->Layer() == BlockLayer::Top && !IsSacredStoneCoin(first->Id()));
  return !isCovered && !HasTrait(first->Id(), KindTrait::NeverDestroyed);
}

int Tiled::CountConnectivity() const {
  using D = Direction;
  auto connects = [](const Tiled* tiled) {
    const Blocker* piece =
        tiled && !tiled->TopBlocker() && !tiled->TopTopBlocker() ? tiled->CanMoveBlocker : nullptr;
    return piece && (piece->GetBlockType() == BlockType::BaseBlock ||
                     piece->GetBlockType() == BlockType::SpecialBlock);
  };
  // Keeps -1 for an invalid cell apart from 0 for one without a usable piece or without fitting
  // neighbours.
  if (!m_valid) return -1;
  if (!connects(this)) return 0;
  auto has = [&](D way) { return connects(Neighbor(way)); };
  // Adds up lines with this cell in the middle (up to 2), lines of two onwards from it (4) and
  // squares of four (4), so 10 at most. If only Up, Left and LeftUp connect, the result is 1.
  int count = (has(D::Up) && has(D::Down)) + (has(D::Left) && has(D::Right));
  for (D way : {D::Up, D::Down, D::Left, D::Right})
    count += has(way) && connects(Neighbor(way)->Neighbor(way));
  for (auto [row, col, corner] : {std::tuple{D::Up, D::Left, D::LeftUp},
                                  {D::Up, D::Right, D::RightUp},
                                  {D::Down, D::Left, D::LeftDown},
                                  {D::Down, D::Right, D::RightDown}}) {
    count += has(row) && has(col) && has(corner);
  }
  return count;
}

}  // namespace board
