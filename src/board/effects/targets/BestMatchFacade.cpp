#include "board/effects/targets/BestMatchFacade.h"

#include <algorithm>

#include "board/blockers/core/BlockerKinds.h"
#include "board/effects/targets/PointBestMatchFilter.h"
#include "board/effects/targets/WithEffectBestMatchFilter.h"

namespace board {
namespace {

using Area = AreaBestMatchFilter::AreaBestMatchCheckType;

SquareTarget GetBestPoint() {
  const std::vector<SquareTarget> found = BestMatchFacade::GetBestTileds(1);
  return found.empty() ? SquareTarget() : found.front();
}

Tiled* GetBestFreePoint() {
  SquareTarget target = GetBestPoint();
  Tiled* tiled = target.tiled;
  target.Release();
  return tiled;
}

SquareTarget ByCompose(int composeBlk, bool isSimulated) {
  switch (BestMatchFacade::TypeOf(composeBlk)) {
    case BestMatchType::WithLine:
      return LineBestMatchFilter(composeBlk, isSimulated).GetBestTiledByCompose();
    case BestMatchType::WithArea:
      return AreaBestMatchFilter(Area::Normal, isSimulated).GetBestTiledByCompose();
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

std::vector<SquareTarget> BestMatchFacade::GetBestTileds(int num, bool removesFirst) {
  return PointBestMatchFilter().GetBestTileds(num, removesFirst);
}

SquareTarget BestMatchFacade::GetBestTiledByCompose(int composeBlk) {
  const SquareTarget target = ByCompose(composeBlk, false);
  return target ? target : GetBestPoint();
}

std::vector<Tiled*> BestMatchFacade::GetBestTiledsByComposeReadOnly(int composeBlk, int num) {
  std::vector<SquareTarget> targets;
  while (int(targets.size()) < num) {
    const SquareTarget target = ByCompose(composeBlk, true);
    if (!target) break;
    targets.push_back(target);
  }
  std::vector<Tiled*> tileds;
  for (SquareTarget& target : targets) {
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

std::vector<Tiled*> BestMatchFacade::GetBestTiledForJellyFish(int num, const std::vector<Tiled*>& popped) {
  return PointBestMatchFilter().GetBestTiledForJellyFish(num, popped);
}

Tiled* BestMatchFacade::GetBestToJack(Tiled& origin, bool isMortar, int rows, int cols) {
  Tiled* best =
      AreaBestMatchFilter(isMortar ? Area::Mortar : Area::Jack).GetFilteredBestMatch(origin, rows, cols);
  return best ? best : GetBestFreePoint();
}

}  // namespace board
