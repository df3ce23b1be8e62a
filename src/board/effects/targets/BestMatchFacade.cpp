/*
 * Requests are answered by filters built for the one call, so nothing is remembered here between
 * calls; what lasts is the reservation on a cell. Line and area pieces go to the filter of their
 * kind, and where that finds nothing the search for a single cell takes over. A result is either a
 * SquareTarget that is still reserved, or a bare cell whose reservation was given back before the
 * return; only GetBestToJack marks the bare cell that it returns.
 */
#include "board/effects/targets/BestMatchFacade.h"

#include <algorithm>

#include "board/blockers/core/BlockerKinds.h"
#include "board/effects/targets/PointBestMatchFilter.h"
#include "board/effects/targets/WithEffectBestMatchFilter.h"
#include "board/falling/JuiceFlow.h"

namespace board {
namespace {

using Area = AreaBestMatchFilter::AreaBestMatchCheckType;

SquareTarget GetBestPoint(bool carriesJuice = false) {
  const std::vector<SquareTarget> found = BestMatchFacade::GetBestTileds(1, carriesJuice);
  return found.empty() ? SquareTarget() : found.front();
}

Tiled* GetBestFreePoint() {
  SquareTarget target = GetBestPoint();
  Tiled* tiled = target.tiled;
  target.Release();
  return tiled;
}

// Empty for a piece that reaches nothing beyond its cell as well as for a search without result,
// so callers need only one fallback for both.
SquareTarget ByCompose(int composeBlk, bool isSimulated, bool carriesJuice = false) {
  switch (BestMatchFacade::TypeOf(composeBlk)) {
    case BestMatchType::WithLine:
      return LineBestMatchFilter(composeBlk, isSimulated, carriesJuice).GetBestTiledByCompose();
    case BestMatchType::WithArea:
      return AreaBestMatchFilter(Area::Normal, isSimulated, carriesJuice).GetBestTiledByCompose();
    default:
      return {};
  }
}

}  // namespace

BestMatchType BestMatchFacade::TypeOf(int composeBlk) {
  return IsLineBlocker(composeBlk)   ? BestMatchType::WithLine
         : IsAreaBlocker(composeBlk) ? BestMatchType::WithArea
                                     : BestMatchType::Point;
}

std::vector<SquareTarget> BestMatchFacade::GetBestTileds(int num, bool carriesJuice) {
  return PointBestMatchFilter(carriesJuice).GetBestTileds(num);
}

SquareTarget BestMatchFacade::GetBestTiledByCompose(int composeBlk, bool carriesJuice) {
  const SquareTarget target = ByCompose(composeBlk, false, carriesJuice);
  return target ? target : GetBestPoint(carriesJuice);
}

std::vector<Tiled*> BestMatchFacade::GetBestTiledsByComposeReadOnly(int composeBlk, int num) {
  std::vector<SquareTarget> targets;
  // The targets are held until the search is over. A simulated search draws nothing, so on an
  // unchanged board it would give the same cell every round.
  while (int(targets.size()) < num) {
    const SquareTarget target = ByCompose(composeBlk, true);
    if (!target) break;
    targets.push_back(target);
  }
  std::vector<Tiled*> tileds;
  for (SquareTarget& target : targets) {
    // Two targets may share a cell. The list names it once and may then be shorter than `num`, but
    // each target is released, the duplicates too.
    if (std::find(tileds.begin(), tileds.end(), target.tiled) == tileds.end()) tileds.push_back(target.tiled);
    target.Release();
  }
  return tileds;
}

Tiled* BestMatchFacade::GetBestLaunchPosForBoostInTargetTiled(int composeBlk,
                                                              const std::vector<Tiled*>& tileds) {
  Tiled* best = nullptr;
  // The choice changes nothing on the board, so it draws nothing from the level.
  if (IsLineBlocker(composeBlk))
    best = LineBestMatchFilter(composeBlk, true).GetBestLaunchPosForBoost(tileds);
  if (IsAreaBlocker(composeBlk))
    best = AreaBestMatchFilter(Area::Normal, true).GetBestLaunchPosForBoost(tileds);
  return best ? best : GetBestFreePoint();
}

std::vector<Tiled*> BestMatchFacade::GetBestTiledForJellyFish(int num, const std::vector<Tiled*>& popped,
                                                              bool carriesJuice) {
  return PointBestMatchFilter(carriesJuice).GetBestTiledForJellyFish(num, popped);
}

Tiled* BestMatchFacade::GetBestToJack(Tiled& origin, bool isMortar, int rows, int cols) {
  const Area type = isMortar ? Area::Mortar : Area::Jack;
  const bool isJuicy = JuiceFlow::IsOn(origin);
  // A jack that could wet floors would rather sting something.
  Tiled* best =
      isJuicy && !isMortar ? AreaBestMatchFilter(type).GetFilteredBestMatch(origin, rows, cols) : nullptr;
  // The first search for a mortar or a dry jack, the second for a juicy jack; only here does juice
  // count.
  if (!best) best = AreaBestMatchFilter(type, false, isJuicy).GetFilteredBestMatch(origin, rows, cols);
  if (!best) best = GetBestFreePoint();
  // The fallback has already released its cell, so the mark is set here, whichever search found
  // it.
  if (best) best->SetSquareTarget(true);
  return best;
}

}  // namespace board
