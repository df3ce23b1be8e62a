/*
 * Lets a snow penguin leave through its column. DecrNeedTargetCount checks that it stands on an
 * exit, gathers the valid cells from its own row to the top and starts one timer for each, which
 * lays snow through SnowOn. FlyUp sends a copy of the figure up at the same pace, so that snow
 * appears as it passes. The other methods play its sounds and animations and report its stops.
 */
#include "board/blockers/single/PenguinSnowBlocker.h"

#include <algorithm>
#include <memory>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/single/SnowGroundBlocker.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundTakesOff = 20041, kSoundPenguinFlies = 20042, kVibrateFlies = 124;
constexpr float kTakesOff = 0.5f, kEachCell = 1.0f / 12;  // seconds
constexpr int kCellsAboveBoard = 6;

bool KeepsSnowOff(const Blocker* blocker) { return HasTrait(blocker->Id(), KindTrait::NoSnow); }

void LaySnow(Tiled& tiled) {
  // One blocker with the NoSnow trait, on whatever layer, keeps the whole cell bare.
  if (std::any_of(tiled.BlockerList.begin(), tiled.BlockerList.end(), KeepsSnowOff)) return;
  // This comes before the check for covers, so snow that lies there already deepens even under a
  // top blocker.
  if (auto* snow = dynamic_cast<SnowGroundBlocker*>(tiled.BottomBlocker())) {
    snow->UpgradeToTwoLayers();
    return;
  }
  if (tiled.BottomBlocker() || tiled.TopTopBlocker()) return;
  // New snow starts with the id that UpgradeToTwoLayers leads to, so a bare cell gets both layers
  // at once. The cast below relies on Build making a SnowGroundBlocker for this id.
  Blocker* laid = BlockerManager::Instance().Build(BlockerID::snow_ground_b_id, &tiled);
  tiled.AddBlocker(laid);
  auto& snow = static_cast<SnowGroundBlocker&>(*laid);
  snow.RefreshBg();
  snow.RefreshNearBg();
}

void SnowOn(Tiled& tiled) {
  const LevelPlayState state = Level().GameState();
  // This runs from a timer, and the level may have been left since it was started.
  if (state == LevelPlayState::enNone || state == LevelPlayState::enQuit) return;
  TiledMapMono* view = Level().Map().Mono();
  if (view) view->ShowEffect("PenguinSnow_Effect01", tiled.LocalPosition());
  LaySnow(tiled);
}

}  // namespace

void PenguinSnowBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  Mono()->PlayLoop("penguinsnow_idle");
}

// It is chosen to be moved.
void PenguinSnowBlocker::OnTouched() {
  if (!IsCanSwitch()) return;
  if (Mono()) {
    Mono()->Play("penguinsnow_hops");
    Mono()->GoOn();
  }
  Level().Stage().PlayLimitSound(kSoundTakesOff);
}

void PenguinSnowBlocker::StartFalling() {
  ObstacleBlocker::StartFalling();
  PlayCommonAnimation("fall_start");
}

// What flies at something on its cell may now choose anew: it will be gone soon.
void PenguinSnowBlocker::StopFalling(Direction toDir) {
  ObstacleBlocker::StopFalling(toDir);
  if (!SelfTiled) return;
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Pop);
  for (Blocker* blocker : SelfTiled->BlockerList)
    blocker->CheckBlockSquareStateChange(SquareBlockStateChangeType::Pop);
}

bool PenguinSnowBlocker::IsSpecialMatchTarget(int targetId) const {
  return targetId == BlockerID::snow_ground_a_id || ObstacleBlocker::IsSpecialMatchTarget(targetId);
}

bool PenguinSnowBlocker::DecrNeedTargetCount() {
  // False tells the caller that no flight began: the penguin has no cell, or its cell is no exit.
  if (!SelfTiled || !SelfTiled->CheckIsRecycleTiled()) return false;
  std::vector<Tiled*> column;
  // Rows count downwards, so going up means lower numbers. The list begins with the lowest valid
  // cell.
  for (int row = SelfTiled->Row(); row >= Level().Map().BoardTopRow(); --row) {
    Tiled* tiled = Level().Map().GetTiled(row, SelfTiled->Col());
    if (tiled->IsValidTiled()) column.push_back(tiled);
  }
  // All the snow timers share one hold, which lasts until the last of their callbacks is gone.
  auto hold = std::make_shared<FallingHold>(FallingHold::Take());
  for (Tiled* tiled : column) {
    // Counted in rows and not in list places, so a gap in the column still takes its time. From
    // row 7, the cell in row 4 is 3 above and gets snow after 0.5 + 3/12 = 0.75 s.
    const int above = column.front()->Row() - tiled->Row();
    After(kTakesOff + kEachCell * float(above), [tiled, hold] { SnowOn(*tiled); });
  }
  Level().Stage().PlayLimitSound(kSoundTakesOff);
  After(kTakesOff, [] {
    Level().Stage().PlayLimitSound(kSoundPenguinFlies);
    Level().Stage().Vibrate(kVibrateFlies);
  });
  FlyUp(column);
  return true;
}

void PenguinSnowBlocker::FlyUp(const std::vector<Tiled*>& column) const {
  TiledMapMono* view = Level().Map().Mono();
  // Without a view there is no flight to see, but the timers lay the snow all the same.
  if (!view || !Mono() || column.empty()) return;
  // From row 7 up to row 0 that makes 7 + 6 = 13 cells, which take 13/12, about 1.08 s.
  const int cells = column.front()->Row() - column.back()->Row() + kCellsAboveBoard;
  engine::Node* figure = Mono()->Copy();
  auto* looks = figure->Get<BlockerMono>();
  looks->ChangeSortLayer("UI");
  looks->Play("penguinsnow_flies");
  CollectData flight{.StartPos = Position(), .CurveType = CollectCurveType::enPenguinSnowCollect};
  flight.EndPos = flight.RiseEndPos = Position() + engine::Vec3(0, float(cells) * Tiled::HEIGHT);
  flight.WaitFly = kTakesOff;
  flight.RiseDuration = kEachCell * float(cells);
  flight.CBTime = flight.WaitFly + flight.RiseDuration + 0.1f;
  flight.MaxScale = 1;
  flight.CollectObj = figure;
  view->Fly(nullptr, std::move(flight));
}

}  // namespace board
