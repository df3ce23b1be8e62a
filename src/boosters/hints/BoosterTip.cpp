/*
 * Picks the booster and the cell that would finish all the targets at once. If a single hit is
 * missing, the hammer is tried first; otherwise, or when it finds no cell, the ways in kWays are
 * tried in turn, and FindCell looks for a cell from which each group gets the hits it needs. The
 * first success is the answer.
 */
#include "boosters/hints/BoosterTip.h"

#include "board/blockers/core/KindTraits.h"
#include "boosters/hints/SpecialRange.h"

namespace boosters {
namespace {

using board::Tiled;
using board::TiledMap;

bool CanHit(const Tiled& tiled) {
  return tiled.CheckCanUseBoost() && !tiled.TopTopBlocker() && !tiled.TopBlocker();
}

bool HasFreeSquare(const TiledMap& map) {
  const Cells specials = SpecialsOf(map);
  return std::any_of(specials.begin(), specials.end(), [](const Tiled* special) {
    return board::IsSquareBlocker(special->CanMoveBlocker->Id());
  });
}

// One hit brings one thing out of these, whichever of them is hit.
bool IsSource(int target) {
  return HasTrait(target, board::KindTrait::GivesOneEachHit) || board::IsIvy(target);
}

std::optional<BoosterTip> FindHammer(const BoostTipTargetGroup& group) {
  const bool isSingle = group.Units.size() == 1 && group.Units.front().size() == 1;
  for (const Cells& unit : group.Units) {
    // While several units remain, those of one cell are passed over unless the target is a source.
    // Units of two or more cells stay in the choice.
    if (!isSingle && unit.size() < 2 && !IsSource(group.TargetType)) continue;
    const bool isCover = isSingle && unit.front()->CheckCanUseBoost();  // what lies on top is what is wanted
    const auto cell =
        std::find_if(unit.begin(), unit.end(), [&](Tiled* at) { return isCover || CanHit(*at); });
    if (cell != unit.end()) return BoosterTip{ItemType::HammerMallet, *cell, unit};
  }
  return {};
}

using Reach = bool (*)(int rows, int cols);

// Of the cells from which it hits enough, the one nearest to the middle of them all.
Tiled* FindCell(const TiledMap& map, const BoostTipTargets& targets, Reach reaches) {
  // Every group from CollectTargets has at least one unit with a cell, so count is above 0 at the
  // division. The middle is cut to whole cells: rows 1 and 2 give 1.
  int row = 0, col = 0, count = 0;
  for (const BoostTipTargetGroup& group : targets) {
    for (const Cells& unit : group.Units) {
      for (const Tiled* tiled : unit) row += tiled->Row(), col += tiled->Col(), ++count;
    }
  }
  row /= count, col /= count;
  auto distance = [&](const Tiled& tiled) {
    return std::abs(tiled.Row() - row) + std::abs(tiled.Col() - col);
  };
  Tiled* best = nullptr;
  for (const auto& tiled : map.TiledArray()) {
    auto isHit = [&](const Tiled* cell) {
      return reaches(std::abs(cell->Row() - tiled->Row()), std::abs(cell->Col() - tiled->Col()));
    };
    // Distance first, so that the hits are counted only for cells that would be better. On a tie
    // the earlier cell stays.
    if (best && distance(*tiled) >= distance(*best)) continue;
    if (tiled->CheckCanUseBoost() && IsAllHit(targets, isHit)) best = tiled.get();
  }
  return best;
}

}  // namespace

std::optional<BoosterTip> FindBoosterFor(const TiledMap& map, const BoostTipTargets& targets) {
  if (targets.empty()) return {};
  const BoostTipTargetGroup& first = targets.front();
  if (targets.size() == 1 && first.Need == 1) {
    if (first.Units.size() == 1 && HasFreeSquare(map)) return {};  // its plane does it
    if (auto hammer = FindHammer(first)) return hammer;
  }
  // The order is the preference. The first way is the square of 5 by 5 without its corners, where
  // 2 + 2 is not below 4; the same booster with its corners comes last, after the cross.
  constexpr struct {
    ItemType type;
    Reach reaches;
  } kWays[] = {{ItemType::TNT, [](int rows, int cols) { return rows <= 2 && cols <= 2 && rows + cols < 4; }},
               {ItemType::CrossLine, [](int rows, int cols) { return rows == 0 || cols == 0; }},
               {ItemType::TNT, [](int rows, int cols) { return rows <= 2 && cols <= 2; }}};
  for (const auto& way : kWays) {
    if (Tiled* at = FindCell(map, targets, way.reaches)) return BoosterTip{way.type, at, {}};
  }
  return {};
}

}  // namespace boosters
