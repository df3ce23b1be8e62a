/*
 * Bursts a tank on its last hit and plants grass in the cells beneath and around it. While a
 * parent id remains, DestroyCom leaves the hit to the base class. After that it hides the tank,
 * and GenerateGrass picks the cells once, fills those beneath, then those around, and ends the
 * blocker.
 */
#include "board/blockers/multi/PlantTankBlocker.h"

#include <algorithm>

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/single/GrowingGrass.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr float kTankBursts = 0.1f, kSpreads = 0.216666f, kIsOver = 0.75f;  // seconds
constexpr int kSoundTankCracks = 591, kSoundTankBursts = 592, kSoundGrows = 453;
constexpr int kMostCells = 16;

// Cells off the board, invalid cells, those with a top-top blocker and those whose middle blocker
// can never be destroyed are left out.
bool CanHoldGrass(const Tiled* tiled) {
  if (!tiled || !tiled->IsValidTiled() || tiled->TopTopBlocker()) return false;
  const Blocker* middle = tiled->MiddleBlocker();
  return !middle || !HasTrait(middle->Id(), KindTrait::NeverDestroyed);
}

}  // namespace

// The first of the three kinds has a thin plant.
int PlantTankBlockr::Layers() const { return Id() % 3 == BlockerID::plant_tank_a_1_id % 3 ? 1 : 2; }

Blocker* PlantTankBlockr::DestroyCom(MultiTiledComBlocker& part) {
  Level().Stage().PlayLimitSound(CurHP > 0 ? kSoundTankCracks : kSoundTankBursts);
  if (ParentId() > 0) return MultiTiledBlocker::DestroyCom(part);
  IsTabDestroy = true;
  // The hold is taken before the timer starts, as the grass is still to come when this call
  // returns.
  m_hold = FallingHold::Take();
  PlayCrushParticle(false);
  SetActive(false);
  Later(kTankBursts, [this] { GenerateGrass(); });
  return &part;
}

std::vector<PlantTankBlockr::UpdateTiledData> PlantTankBlockr::GetChooseTiled() const {
  std::vector<UpdateTiledData> chosen;
  for (int i = 0; i < kMostCells; ++i) {
    // The 16 steps walk a 4 x 4 window that starts one row and one column before the anchor, so a
    // 2 x 2 tank gets a ring one cell wide. Index 5 is row 0, col 0, beneath the tank; index 11 is
    // row 1, col 2, just past its last column, and becomes WayOf(0, 1).
    const int row = i / 4 - 1, col = i % 4 - 1;
    Tiled* tiled = Level().Map().GetTiled(SelfTiled->Row() + row, SelfTiled->Col() + col);
    const Direction way =
        WayOf(row < AreaRow() ? std::min(row, 0) : 1, col < AreaCol() ? std::min(col, 0) : 1);
    if (CanHoldGrass(tiled)) chosen.push_back({tiled, way});
  }
  return chosen;
}

// Under it first, then around it.
void PlantTankBlockr::GenerateGrass() {
  Level().Stage().PlayLimitSound(kSoundGrows);
  const std::vector<UpdateTiledData> chosen = GetChooseTiled();
  for (const UpdateTiledData& cell : chosen) {
    if (cell.way == Direction::None) GrowGrass(*cell.CurTiled, Layers());
  }
  // The list is copied into the timer, so the second wave uses the cells chosen before any grass
  // grew. The parts go only after that wave, and End follows at 0.75 s, counted from the same
  // start.
  Later(kSpreads, [this, chosen] {
    for (const UpdateTiledData& cell : chosen) {
      if (cell.way != Direction::None) GrowGrass(*cell.CurTiled, Layers(), cell.way);
    }
    RemoveAllCom(true);
  });
  Later(kIsOver, [this] { End(); });
}

}  // namespace board
