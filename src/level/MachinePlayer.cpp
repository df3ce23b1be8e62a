#include "level/MachinePlayer.h"

#include "board/map/TiledMap.h"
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
  for (Direction way : kSides) {
    const Tiled* beside = piece.SelfTiled->Neighbor(way);
    reached += beside && beside->Occupy() && !map.GetAllContainTarget(*beside).empty();
  }
  const Blocker* floor = piece.SelfTiled->BottomBlocker();
  return reached + (floor && !map.GetAllContainTarget(*piece.SelfTiled).empty() ? 1 : 0);
}

// What is no target, but does something when it is hit: hives, hats, jellyfish, or a box that is in the way.
int HelpersReached(const TiledMap& map, const Blocker& piece) {
  int reached = 0;
  if (!piece.SelfTiled) return 0;
  for (Direction way : kSides) {
    const Tiled* beside = piece.SelfTiled->Neighbor(way);
    const Blocker* hit = beside && beside->Occupy() ? beside->MatchBlocker() : nullptr;
    reached += hit && hit->PassiveMatch() && map.GetAllContainTarget(*beside).empty();
  }
  return reached;
}

}  // namespace

bool MachinePlayer::Notices(const MatchTipsData& move) {
  if (m_skill == PlayerSkill::Skilled) return true;
  const bool isStriking = move.Mode != ComposeMode::NormalThreeMatch &&
                          move.Mode != ComposeMode::NormalThreeMatchTarget;  // special pieces catch the eye
  const int share = m_skill == PlayerSkill::Careless ? 20 : 45;
  return m_luck.Next(100) < share + (isStriking ? 25 : 0);
}

int MachinePlayer::ValueOf(const TiledMap& map, const MatchTipsData& move) {
  if (m_skill == PlayerSkill::Careless) return m_luck.Next(20) + level::ValueOf(move.Mode) / 4;
  int value = level::ValueOf(move.Mode);
  for (const Blocker* piece : StillThere(move.TipsBlockers)) {
    value += (map.IsCollectTarget(piece->Id()) ? 5 : 1) + 4 * TargetsReached(map, *piece);
    if (m_skill == PlayerSkill::Skilled) value += 3 * HelpersReached(map, *piece);
  }
  return value;
}

MatchTipsData MachinePlayer::Choose(LevelManager& level) {
  const TiledMap& map = level.Map();
  std::vector<MatchTipsData> moves = FindPossibleMoves(level.Map());
  MatchTipsData* best = nullptr;
  int most = -1;
  for (MatchTipsData& move : moves) {
    const int value = Notices(move) ? ValueOf(map, move) : -1;
    if (value > most) most = value, best = &move;
  }
  if (!best && !moves.empty()) best = &moves[size_t(m_luck.Next(int(moves.size())))];
  return best ? std::move(*best) : MatchTipsData();
}

void MachinePlayer::Play(LevelManager& level, const MatchTipsData& move) {
  if (move.TargetDirection == Direction::None) {
    level.OnDoubleClick(move.Orign->Row(), move.Orign->Col());
  } else {
    level.OnBeginDrag(move.Orign->Row(), move.Orign->Col(), move.TargetDirection);
  }
}

}  // namespace level
