/*
 * Adds to a two-cell spout the way it lies, and has it throw two breads. The direction travels as
 * the parent number: LayOnto passes it to Build, and Reborn turns it into m_isVertical, from which
 * the area and the icon follow.
 */
#include "board/blockers/multi/WrappedBreadBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/blockers/core/StageIcon.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kLyingLoaf = 30194, kUprightLoaf = 910435;

}  // namespace

const Spout::Style& WrappedBreadBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0.15f, .PopEnd_Time = 0.16f, .PopFail_Time = 0, .LandSound = 402};
  return style;
}

// What it is made with says how it lies.
void WrappedBreadBlocker::Reborn(int id, int parent) {
  MultiTiledSpoutBlocker::Reborn(id, parent);
  // Only Down means upright, so a pair of cells above each other has to be given to LayOnto from
  // the top one.
  m_isVertical = Direction(parent) == Direction::Down;
}

void WrappedBreadBlocker::Remember(BlockerMemory& memory) { memory("IsVertical", m_isVertical); }

int WrappedBreadBlocker::LoafIcon(bool isVertical) { return isVertical ? kUprightLoaf : kLyingLoaf; }

void WrappedBreadBlocker::ShowStage() {
  MultiTiledSpoutBlocker::ShowStage();
  if (!Mono()) return;
  // With 3 hit points in the table, CurHP 3 shows stage 0, and both 1 and 0 show stage 2.
  Mono()->ShowIcon(StageIcon(LoafIcon(m_isVertical), TableData().data.HP - std::max(CurHP, 1)));
}

void WrappedBreadBlocker::LayOnto(Tiled& first, Direction way) {
  // The second cell must exist, as it is used without a check.
  for (Tiled* tiled : {&first, first.Neighbor(way)}) {
    if (tiled->CanMoveBlocker) tiled->CanMoveBlocker->ImediateDestroyWithoutOther(true);
  }
  Blocker* loaf = BlockerManager::Instance().Build(BlockerID::wrapped_bread_id, &first, int(way));
  loaf->LayOver(first);
  loaf->PlayCommonAnimation("bread_lands");
}

std::vector<Tiled*> WrappedBreadBlocker::ChooseTargets() {
  constexpr int kBreads = 2;
  std::vector<int> none;
  return SpoutTargets(none, Level().CurrentLevelScriptableData->CantAsBreadTargetList).Choose(kBreads);
}

}  // namespace board
