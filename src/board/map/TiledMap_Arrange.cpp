// A move made by construction: a few pieces change places so that one swap completes a match and none stands
// ready. For boards that chance gives no move.
//
// Positions are indices in the list of cells whose pieces may be moved.
#include <algorithm>
#include <map>

#include "board/cells/Contains.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

using D = Direction;

constexpr int kMostRepairs = 11;

// One way along the board: a search for columns serves for rows when it is turned.
struct Frame {
  D up, down, side, otherSide;
};
constexpr Frame kColumn{D::Up, D::Down, D::Left, D::Right};
constexpr Frame kRow{D::Left, D::Right, D::Up, D::Down};
constexpr Frame kRowFromBelow{D::Left, D::Right, D::Down, D::Up};

const Tiled* Next(const Tiled* tiled, D way) { return tiled ? tiled->Neighbor(way) : nullptr; }
bool IsSwitchable(const Tiled* tiled) {
  return tiled && tiled->CanMoveBlocker && tiled->CanMoveBlocker->IsCanSwitch();
}

}  // namespace

// The pieces at `sources` go to the cells at `targets`, one by one: all but the last of one colour, the last
// of another. Swapping the first target with the last completes the match.
struct TiledMap::Plan {
  std::vector<int> targets, sources;
  int color = 0;  // that is needed; 0: any with enough pieces
  int count = 3;  // pieces of it
};

int TiledMap::PositionOf(const Tiled* tiled) const {
  auto at = std::find(m_canSwitchTiledList.begin(), m_canSwitchTiledList.end(), tiled);
  return at == m_canSwitchTiledList.end() ? -1 : int(at - m_canSwitchTiledList.begin());
}

// Three cells in a line and a fourth from which one of them can be filled.
bool TiledMap::FindLinePlan(bool column, Plan& plan) const {
  const Frame& f = column ? kColumn : kRow;
  for (auto at = m_canSwitchTiledList.rbegin(); at != m_canSwitchTiledList.rend(); ++at) {
    const Tiled* x = *at;
    const Tiled* y = Next(x, f.up);
    const Tiled* z = Next(y, f.up);
    if (PositionOf(y) < 0 || PositionOf(z) < 0) continue;
    const struct {
      const Tiled* gap;
      D way;
      const Tiled *first, *second;
    } tries[] = {{z, f.up, y, x},        {z, f.side, y, x}, {z, f.otherSide, y, x}, {y, f.side, z, x},
                 {y, f.otherSide, z, x}, {x, f.side, z, y}, {x, f.otherSide, z, y}};
    for (const auto& t : tries) {
      const int from = PositionOf(Next(t.gap, t.way));
      if (from < 1 || !t.gap->CanSwitchInDirection(t.way)) continue;
      plan.targets = {from, PositionOf(t.first), PositionOf(t.second), PositionOf(t.gap)};
      return true;
    }
  }
  return false;
}

// A move around a piece that matches but can't be moved, under a lock for instance: it only needs one or two
// more of its colour beside it.
struct TiledMap::PlanSearch {
  TiledMap& map;
  Plan& plan;
  int color = 0;
  int available = 0;       // pieces of that colour that may be moved
  Tiled* other = nullptr;  // a piece of another colour

  bool IsFixed(const Tiled* tiled) const {
    return tiled && tiled->GetIsMatchAround(color) && !tiled->CanSwitch();
  }
  int MatchesAt(const Tiled& tiled) const { return map.GetMatchNumAround(tiled.Row(), tiled.Col(), color); }

  // `gap` gets another colour and `beside` this one, as does a neighbour of the gap in one of these ways.
  bool Pair(const Tiled* gap, const Tiled* beside, std::initializer_list<D> ways) {
    if (!IsSwitchable(gap) || !IsSwitchable(beside) || available < 2 || !other) return false;
    Tiled& cell = *map.GetTiledByGUID(gap->Guid());
    if (&cell != other) cell.SwitchCanMoveBlocker(*other, false);
    const bool isReady = MatchesAt(*beside) >= 2;
    if (&cell != other) cell.SwitchCanMoveBlocker(*other, false);
    if (isReady) return false;
    for (D way : ways) {
      const Tiled* first = Next(gap, way);
      if (!IsSwitchable(first) || MatchesAt(*first) > 1) continue;
      plan.targets = {map.PositionOf(first), map.PositionOf(beside), map.PositionOf(gap)};
      if (std::any_of(plan.targets.begin(), plan.targets.end(), [](int at) { return at < 1; })) continue;
      plan.color = color;
      plan.count = 2;
      return true;
    }
    return false;
  }

  // `gap` gets another colour, and one of its neighbours this one.
  bool Single(const Tiled* gap, std::initializer_list<D> ways) {
    if (!IsSwitchable(gap) || available < 1) return false;
    for (D way : ways) {
      const Tiled* first = Next(gap, way);
      if (!first || MatchesAt(*first) > 1 || map.PositionOf(first) < 0 || map.PositionOf(gap) < 0) continue;
      plan.targets = {map.PositionOf(first), map.PositionOf(gap)};
      plan.color = color;
      plan.count = 1;
      return true;
    }
    return false;
  }

  bool AroundOne(const Tiled* fixed, const Frame& f) {
    const Tiled* up = Next(fixed, f.up);
    const Tiled* down = Next(fixed, f.down);
    const Tiled* top = Next(up, f.up);
    const Tiled* bottom = Next(down, f.down);
    return Pair(up, down, {f.side, f.otherSide, f.up}) || Pair(down, up, {f.side, f.otherSide, f.down}) ||
           Pair(top, up, {f.side, f.otherSide, f.up}) || Pair(up, top, {f.side, f.otherSide}) ||
           Pair(bottom, down, {f.side, f.otherSide, f.down}) || Pair(down, bottom, {f.side, f.otherSide});
  }

  bool AroundTwo(const Tiled* fixed, const Frame& f) {
    const Tiled* second = Next(fixed, f.down);
    if (!IsFixed(second)) return false;
    if (Single(Next(fixed, f.up), {f.up, f.side, f.otherSide})) return true;
    if (Single(Next(second, f.down), {f.down, f.side, f.otherSide})) return true;
    for (D side : {f.side, f.otherSide}) {
      const Tiled* a = Next(fixed, side);
      const Tiled* b = Next(second, side);
      if (Pair(b, a, {side, f.down}) || Pair(a, b, {side, f.up})) return true;
    }
    return false;
  }

  bool BetweenTwo(const Tiled* fixed, D way, const Frame& f) {
    const Tiled* gap = Next(fixed, way);
    return IsFixed(Next(gap, way)) && Single(gap, {f.side, f.otherSide});
  }

  bool Find() {
    for (const auto& tiled : map.m_tiledArray) {
      const Blocker* piece = tiled->CanMoveBlocker;
      color = piece ? piece->Color() : 0;
      if (color < 1 || !IsFixed(tiled.get())) continue;
      available = 0;
      other = nullptr;
      for (Tiled* cell : map.m_canSwitchTiledList) {
        if (cell->CanMoveBlocker->Color() == color) {
          ++available;
        } else if (!other) {
          other = cell;
        }
      }
      const Tiled* fixed = tiled.get();
      if (AroundOne(fixed, kColumn) || AroundOne(fixed, kRowFromBelow) || AroundTwo(fixed, kColumn) ||
          AroundTwo(fixed, kRowFromBelow) || BetweenTwo(fixed, D::Up, kColumn) ||
          BetweenTwo(fixed, D::Left, kRowFromBelow) || BetweenTwo(fixed, D::Down, kColumn) ||
          BetweenTwo(fixed, D::Right, kRowFromBelow)) {
        return true;
      }
    }
    return false;
  }
};

bool TiledMap::SelectPossibleColorTiled(Plan& plan) const {
  std::vector<std::pair<int, std::vector<int>>> byColor;  // in the order in which they appear
  for (size_t i = 0; i < m_canSwitchTiledList.size(); ++i) {
    const int color = m_canSwitchTiledList[i]->CanMoveBlocker->Color();
    if (color < 1) continue;
    auto at =
        std::find_if(byColor.begin(), byColor.end(), [&](const auto& entry) { return entry.first == color; });
    if (at == byColor.end()) at = byColor.insert(at, {color, {}});
    at->second.push_back(int(i));
  }
  auto chosen = std::find_if(byColor.begin(), byColor.end(), [&](const auto& entry) {
    return (plan.color < 1 || entry.first == plan.color) && entry.second.size() >= size_t(plan.count);
  });
  if (chosen == byColor.end()) return false;
  plan.sources.assign(chosen->second.begin(), chosen->second.begin() + plan.count);
  for (const auto& [color, positions] : byColor) {
    if (color == chosen->first) continue;
    for (int position : positions) {
      if (Contains(plan.targets, position)) continue;
      plan.sources.push_back(position);
      return true;
    }
  }
  return false;
}

bool TiledMap::ArrangeShuffleTileds(bool isFromCreate) {
  Plan plan;
  const bool isFound = (isFromCreate && PlanSearch{*this, plan}.Find()) || FindLinePlan(false, plan) ||
                       FindLinePlan(true, plan);
  if (!isFound || !SelectPossibleColorTiled(plan)) return false;

  // Pieces that stand on a target already stay.
  std::vector<int> targets = plan.targets, sources = plan.sources;
  for (size_t i = 0; i + 1 < targets.size();) {
    auto same = std::find(sources.begin(), sources.end() - 1, targets[i]);
    if (same == sources.end() - 1) {
      ++i;
    } else {
      sources.erase(same);
      targets.erase(targets.begin() + std::ptrdiff_t(i));
    }
  }
  for (size_t i = 0; i < targets.size(); ++i) {
    m_canSwitchTiledList[size_t(sources[i])]->SwitchCanMoveBlocker(*m_canSwitchTiledList[size_t(targets[i])],
                                                                   true);
  }
  return CheckAndResetDefaultMatchTiled(plan.targets, isFromCreate);
}

void TiledMap::TryAddToDefaultMatchList(std::initializer_list<const Tiled*> run) {
  m_defaultMatchTiledIndexList.clear();
  for (const Tiled* tiled : run) {
    if (int position = PositionOf(tiled); position >= 0) m_defaultMatchTiledIndexList.push_back(position);
  }
}

// Takes matches apart that the changes have made by accident. What is left after so many rounds plays as a
// cascade.
bool TiledMap::CheckAndResetDefaultMatchTiled(const std::vector<int>& arranged, bool isFromCreate) {
  for (int round = 1; IfHasThreeMatches(true); ++round) {
    if (round >= kMostRepairs) {
      m_isDefaultMatch = true;
      return true;
    }
    const std::vector<int> run = m_defaultMatchTiledIndexList;
    if (run.empty()) return true;
    bool isBroken = false;
    for (int position : run) {
      if (Contains(arranged, position) || m_canSwitchTiledList[size_t(position)]->CanMoveBlocker->Color() < 1)
        continue;
      isBroken = SwapOutOfRun(position, arranged, isFromCreate);
      if (isBroken) break;
      if (position == run.back()) return false;
    }
  }
  return true;
}

bool TiledMap::SwapOutOfRun(int position, const std::vector<int>& arranged, bool isFromCreate) {
  const std::vector<int> run = m_defaultMatchTiledIndexList;
  Tiled& cell = *m_canSwitchTiledList[size_t(position)];
  const int color = cell.CanMoveBlocker->Color();
  for (size_t i = 0; i < m_canSwitchTiledList.size(); ++i) {
    Tiled& other = *m_canSwitchTiledList[i];
    const int otherColor = other.CanMoveBlocker->Color();
    if (Contains(run, int(i)) || Contains(arranged, int(i)) || otherColor < 1 || otherColor == color)
      continue;
    other.SwitchCanMoveBlocker(cell, true);
    if (GetMatchNumAround(other.Row(), other.Col(), color, isFromCreate) <= 1 &&
        GetMatchNumAround(cell.Row(), cell.Col(), otherColor, isFromCreate) < 2) {
      return true;
    }
    other.SwitchCanMoveBlocker(cell, true);
  }
  return false;
}

}  // namespace board
