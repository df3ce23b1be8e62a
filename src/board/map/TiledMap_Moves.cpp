// Is there a move left, and does a match stand ready?
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/MatchTipsManager.h"

namespace board {

using D = Direction;

// Returns 0 for no match, 2 for a run of three and 4 for a square: the neighbours in the first
// shape found, not in all of them. Five in a row therefore still gives 2.
int TiledMap::GetMatchNumAround(int row, int col, int color, bool isLevelFirstGenerate,
                                bool isNeedRecordResult) {
  const Tiled* tiled = GetTiled(row, col);
  if (!tiled || color == 0) return 0;
  // During the first generation the cell's own piece isn't looked at, so a colour can be tried
  // before a piece is there.
  if (!isLevelFirstGenerate) {
    const Blocker* piece = tiled->CanMoveBlocker;
    if (!piece || piece->IsMovableMultiTiledBlk() || !piece->ActiveMatch()) return 0;
  }
  // Accepts null and passes it on, so a probe two cells away needs no check of the first step.
  auto next = [&](const Tiled* from, D way) -> const Tiled* {
    const Tiled* near = from ? from->Neighbor(way) : nullptr;
    return near && near->GetIsMatchAround(color) ? near : nullptr;
  };
  const Tiled* down = next(tiled, D::Down);
  const Tiled* up = next(tiled, D::Up);
  const Tiled* left = next(tiled, D::Left);
  const Tiled* right = next(tiled, D::Right);
  auto found = [&](const Tiled* a, const Tiled* b, const Tiled* corner) {
    // A run is recorded as three cells and a null, a square as four cells with this one last.
    if (isNeedRecordResult)
      TryAddToDefaultMatchList({a, b, corner ? corner : tiled, corner ? tiled : nullptr});
    return corner ? 4 : 2;
  };

  // Runs are tried before squares, so a cell that belongs to both reports 2.
  if (down && up) return found(down, up, nullptr);
  if (const Tiled* far = next(down, D::Down)) return found(down, far, nullptr);
  if (const Tiled* far = next(up, D::Up)) return found(up, far, nullptr);
  if (left && right) return found(left, right, nullptr);
  if (const Tiled* far = next(left, D::Left)) return found(left, far, nullptr);
  if (const Tiled* far = next(right, D::Right)) return found(right, far, nullptr);

  // A square needs two side neighbours and the diagonal cell between them: down, left and LeftDown
  // together give 4.
  const struct {
    const Tiled *a, *b;
    D corner;
  } squares[] = {
      {down, left, D::LeftDown}, {up, left, D::LeftUp}, {up, right, D::RightUp}, {down, right, D::RightDown}};
  for (const auto& square : squares) {
    if (!square.a || !square.b) continue;
    if (const Tiled* corner = next(tiled, square.corner)) return found(square.a, square.b, corner);
  }
  return 0;
}

// Tries the swap and takes it back.
bool TiledMap::HasMoveAfterSwap(Tiled& tiled, D way) {
  Tiled* other = tiled.Neighbor(way);
  if (!other || !other->CanSwitch() || !tiled.CanSwitchInDirection(way)) return false;
  auto matches = [&](const Tiled& cell) {
    return GetMatchNumAround(cell.Row(), cell.Col(), cell.CanMoveBlocker->Color()) >= 2;
  };
  // The pieces really change cells, since GetMatchNumAround reads them from the board. Both cells
  // are tested because either piece may complete a match, and the second swap must run before
  // returning.
  tiled.SwitchCanMoveBlocker(*other, false);
  const bool hasMove = matches(tiled) || matches(*other);
  tiled.SwitchCanMoveBlocker(*other, false);
  return hasMove;
}

// A special piece is always a move.
bool TiledMap::IfHasPossibleSwitches() {
  for (auto& tiled : m_tiledArray) {
    if (!tiled->CanSwitch()) continue;
    if (tiled->CanMoveBlocker->GetBlockType() == BlockType::SpecialBlock) return true;
    // Left and up are enough: a pair of neighbours is reached from its right or lower cell.
    if (HasMoveAfterSwap(*tiled, D::Left) || HasMoveAfterSwap(*tiled, D::Up)) return true;
  }
  return false;
}

// Stops at the first match, so at most one is recorded even when several stand ready.
bool TiledMap::IfHasThreeMatches(bool isNeedRecordMatchResult) {
  for (auto& tiled : m_tiledArray) {
    const Blocker* piece = tiled->CanMoveBlocker;
    if (!tiled->IsValidTiled() || !piece || piece->Color() < 1 || !tiled->GetIsMatchAround(piece->Color()))
      continue;
    if (GetMatchNumAround(tiled->Row(), tiled->Col(), piece->Color(), false, isNeedRecordMatchResult) > 1)
      return true;
  }
  return false;
}

// True means that a reshuffle was started. False covers both a board with a move and one that is
// already destroyed, and tips start in the former case alone.
bool TiledMap::FindPossibleSwitchesOtherwiseRegen(bool startsTips) {
  if (m_isDestroyed) return false;
  if (!IfHasPossibleSwitches()) {
    OnStartRegen();
    return true;
  }
  if (startsTips) m_tips->Start();
  return false;
}

}  // namespace board
