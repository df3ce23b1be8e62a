#include "level/MachinePlayer.h"

#include <algorithm>
#include <functional>

#include "board/blockers/core/BlockerKinds.h"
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

// --- what somebody who plans sees besides ---

const Tiled& CellAimedAt(const MatchTipsData& move) {
  const bool isTapped = move.TargetDirection == Direction::None;
  return isTapped ? *move.Orign : *move.Orign->Neighbor(move.TargetDirection);
}

// Whether a cell is hit, so many rows and columns from where special pieces go off. Planes may go anywhere.
bool IsStruck(const MatchTipsData& move, const Tiled& cell, int rows, int cols) {
  const std::vector<Blocker*> pieces = StillThere(move.TipsBlockers);
  const int id = pieces.front()->Id(), other = pieces.back()->Id();
  const bool isInLine = (IsHLineBlocker(id) ? rows : cols) == 0;
  switch (move.Mode) {
    case ComposeMode::SameColorAndSameColor:
    case ComposeMode::SameColorAndOther:
      return true;
    case ComposeMode::LineAndArea:
      return rows < 2 || cols < 2;
    case ComposeMode::DoubleLineOrArea:
      return IsLineBlocker(id) ? rows == 0 || cols == 0 : rows + cols < 6;
    default:
      return IsSameColor(id)     ? cell.CanMoveBlocker && cell.CanMoveBlocker->Id() == other
             : IsLineBlocker(id) ? isInLine
                                 : rows + cols < (IsAreaBlocker(id) ? 4 : 2);
  }
}

// Cells with something that is still to be collected.
int TargetsHit(const TiledMap& map, const MatchTipsData& move) {
  const Tiled& middle = CellAimedAt(move);
  const auto isBeside = [](const Tiled& cell, const Tiled* matched) {
    return std::abs(cell.Row() - matched->Row()) + std::abs(cell.Col() - matched->Col()) == 1;
  };
  const auto isHit = [&](const Tiled& cell) {
    if (move.ShapeTileds.empty())
      return IsStruck(move, cell, std::abs(cell.Row() - middle.Row()), std::abs(cell.Col() - middle.Col()));
    return std::ranges::count(move.ShapeTileds, &cell) > 0 ||
           (cell.Occupy() &&
            std::ranges::any_of(move.ShapeTileds, std::bind_front(isBeside, std::cref(cell))));
  };
  return int(std::ranges::count_if(map.TiledArray(), [&](const auto& cell) {
    const Blocker* piece = cell->CanMoveBlocker;
    return cell->IsValidTiled() && isHit(*cell) &&
           ((piece && map.IsCollectTarget(piece->Id())) || !map.GetAllContainTarget(*cell).empty());
  }));
}

// A special piece, where it comes to lie.
struct Special {
  int id, row, col;
};

// What a match leaves in the cell aimed at; 0: nothing.
int MadeBy(ComposeMode mode) {
  return mode == ComposeMode::Comp_SameColor ? BlockerID::multicolor
         : mode == ComposeMode::Comp_Area    ? BlockerID::package
         : mode == ComposeMode::Comp_Line    ? BlockerID::horizontal
         : mode == ComposeMode::Comp_Square  ? BlockerID::squareid
                                             : 0;
}

// Once the match is gone and what lay above it has fallen.
std::vector<Special> SpecialsAfter(const TiledMap& map, const MatchTipsData& move) {
  std::vector<Special> specials;
  const auto add = [&](int id, const Tiled& cell) {
    const auto isBelow = [&](const Tiled* gone) {
      return gone->Col() == cell.Col() && gone->Row() > cell.Row();
    };
    specials.push_back({id, cell.Row() + int(std::ranges::count_if(move.ShapeTileds, isBelow)), cell.Col()});
  };
  const std::vector<Blocker*> used = StillThere(move.TipsBlockers);
  for (const auto& cell : map.TiledArray()) {
    const Blocker* piece = cell->CanMoveBlocker;
    if (piece && IsSpecialPiece(piece->Id()) && !std::ranges::count(used, piece) &&
        !std::ranges::count(move.ShapeTileds, cell.get()))
      add(piece->Id(), *cell);
  }
  if (const int made = MadeBy(move.Mode)) add(made, CellAimedAt(move));
  return specials;
}

// Two special pieces that lie near each other are kept, and brought together by what is matched below them: the nearer
// they are, the more it counts what they will do together.
int PromiseAfter(const TiledMap& map, const MatchTipsData& move, int movesLeft) {
  constexpr int kFarthest = 3;
  const std::vector<Special> specials = SpecialsAfter(map, move);
  int promise = 0;
  for (const Special& a : specials) {
    for (const Special& b : specials) {
      const int way = std::abs(a.row - b.row) + std::abs(a.col - b.col);
      if (way > 0 && way <= std::min(kFarthest, movesLeft))
        promise = std::max(promise, ValueOf(PairMode(a.id, b.id)) / (way + 1));
    }
  }
  return promise;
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
  if (m_skill == PlayerSkill::Skilled)
    value += 5 * TargetsHit(map, move) + PromiseAfter(map, move, m_movesLeft);
  for (const Blocker* piece : StillThere(move.TipsBlockers)) {
    value += m_skill == PlayerSkill::Skilled
                 ? 1 + 3 * HelpersReached(map, *piece)
                 : (map.IsCollectTarget(piece->Id()) ? 5 : 1) + 4 * TargetsReached(map, *piece);
  }
  return value;
}

MatchTipsData MachinePlayer::Choose(LevelManager& level) {
  m_movesLeft = level.CurrentLevelLimit() - 1;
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
