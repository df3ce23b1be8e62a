#include "level/MachinePlayer.h"

#include "board/TiledMap.h"
#include "level/LevelManager.h"

namespace level {
namespace {

using namespace board;

// What a move is worth besides the pieces that it takes.
int ValueOf(ComposeMode mode) {
  switch (mode) {
    case ComposeMode::SameColorAndSameColor:
      return 90;
    case ComposeMode::SameColorAndOther:
      return 80;
    case ComposeMode::LineAndArea:
      return 60;
    case ComposeMode::DoubleLineOrArea:
      return 50;
    case ComposeMode::SquareAndOther:
      return 45;
    case ComposeMode::DoubleSquare:
      return 40;
    case ComposeMode::Comp_SameColor:
      return 35;
    case ComposeMode::SingleSpecial:
    case ComposeMode::SpecialAndNormal:
      return 14;
    case ComposeMode::Comp_Area:
      return 12;
    case ComposeMode::Comp_Line:
      return 10;
    case ComposeMode::Comp_Square:
      return 8;
    case ComposeMode::NormalThreeMatchTarget:
      return 6;
    default:
      return 0;
  }
}

// Whether something that is still to be collected lies under a piece or beside it.
int TargetsReached(const TiledMap& map, const Blocker& piece) {
  int reached = 0;
  if (!piece.SelfTiled) return 0;
  for (Direction way : {Direction::Up, Direction::Down, Direction::Left, Direction::Right}) {
    const Tiled* beside = piece.SelfTiled->Neighbor(way);
    reached += beside && beside->Occupy() && !map.GetAllContainTarget(*beside).empty();
  }
  const Blocker* floor = piece.SelfTiled->BottomBlocker();
  return reached + (floor && !map.GetAllContainTarget(*piece.SelfTiled).empty() ? 1 : 0);
}

}  // namespace

MatchTipsData MachinePlayer::Choose(LevelManager& level) {
  TiledMap& map = level.Map();
  MatchTipsData best;
  int most = -1;
  for (MatchTipsData& move : FindPossibleMoves(map)) {
    int value = ValueOf(move.Mode);
    for (const Blocker* piece : move.TipsBlockers) {
      value += (map.IsCollectTarget(piece->Id()) ? 5 : 1) + 4 * TargetsReached(map, *piece);
    }
    if (value <= most) continue;
    most = value;
    best = std::move(move);
  }
  return best;
}

void MachinePlayer::Play(LevelManager& level, const MatchTipsData& move) {
  if (move.TargetDirection == Direction::None) {
    level.OnDoubleClick(move.Orign->Row(), move.Orign->Col());
  } else {
    level.OnBeginDrag(move.Orign->Row(), move.Orign->Col(), move.TargetDirection);
  }
}

}  // namespace level
