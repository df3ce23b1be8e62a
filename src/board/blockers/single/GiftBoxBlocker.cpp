#include "board/blockers/single/GiftBoxBlocker.h"

#include <algorithm>

#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

bool HasJam() {
  const auto& cells = Level().Map().TiledArray();
  return std::any_of(cells.begin(), cells.end(), [](const auto& tiled) {
    const Blocker* first = tiled->MatchBlocker();
    return first && IsJam(first->Id());
  });
}

}  // namespace

const Spout::Style& GiftBoxBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0.16f, .PopEnd_Time = 0.16f, .LandSound = 403};
  return style;
}

Blocker* GiftBoxBlocker::DestroyStage(Tiled* /*tiled*/) {
  PlayCrushParticle(true);
  if (CurHP > 0) {
    StepDown();
    SetMarkMatch(false);  // the same move may hit it again
  } else {
    IsTabDestroy = true;
    CheckPop();
  }
  return this;
}

Blocker* GiftBoxBlocker::DestroyAll(Tiled* tiled) {
  while (StepDown()) PlayCrushParticle(false);
  return SpoutBaseBlocker::DestroyAll(tiled);
}

// The last page is for all further boxes.
const config::GiftBoxData* GiftBoxBlocker::GetRandomData() {
  const std::vector<config::GiftBoxPageData>& pages = Level().CurrentLevelScriptableData->GiftBoxPageDataList;
  if (pages.empty()) return nullptr;
  const int index = std::min(Obstacles().CurrentGiftBoxIndex++, int(pages.size()) - 1);
  const std::vector<config::GiftBoxData>& page = pages[size_t(index)].GiftBoxDataList;
  return page.empty() ? nullptr : &page[size_t(Level().RandomRange(0, int(page.size())))];
}

void GiftBoxBlocker::CheckPop() {
  const config::GiftBoxData* gift = Level().IsTriggerImmediateEffect() ? GetRandomData() : nullptr;
  if (!gift) {  // the level is won, or nothing was ever in it
    End();
    return;
  }
  SpoutTargets targets(Obstacles().GiftBoxFirstTargetList,
                       Level().CurrentLevelScriptableData->CantAsGiftBoxTargetList);
  std::vector<Tiled*> chosen = targets.Choose(gift->Count);
  if (chosen.empty()) {
    --Obstacles().CurrentGiftBoxIndex;  // the same page for the next try
  } else if (IsJam(gift->BlockId) && !HasJam()) {
    FSM::Instance().IsJamForbidSplit = true;  // the first jam doesn't spread in the move that brought it
  }
  PopOnto(std::move(chosen), gift->BlockId);
}

void GiftBoxBlocker::OnPopSucCallBack(Tiled& tiled, int childId) {
  SpoutBaseBlocker::OnPopSucCallBack(tiled, childId);
  if (IsJam(childId)) FSM::Instance().IsJamForbidSplit = false;
}

// The next hit tries again.
void GiftBoxBlocker::OnPopFailEnd() {
  OnPopFailCallBack();
  CurHP = 1;
  SetMarkMatch(false);
}

}  // namespace board
