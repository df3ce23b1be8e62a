/*
 * Holds the throw styles of the source kinds and the two ways in which they stop giving. A chicken
 * changes its id between awake and asleep as moves are counted, and Gives reads that id. A
 * shutting source keeps a flag instead, which OnEnough sets, Remember saves and Reborn clears.
 */
#include "board/blockers/single/SourceBlockers.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundChickenWakes = 20036, kSoundShuts = 496;

}  // namespace

const SourceBlocker::Style& FurnaceBlocker::GetStyle() const {
  static constexpr Style style{"ele_anim_furnace_fire", 434, 0.428f, 0.5f, 1.4f};
  return style;
}
const SourceBlocker::Style& SugarBowlBlocker::GetStyle() const {
  static constexpr Style style{"ele_anim_sugarbowl_release", 181, 0.016f, 0.5f, 1.2f};
  return style;
}
const SourceBlocker::Style& ChickenBlocker::GetStyle() const {
  static constexpr Style style{"chicken_lays", 20040, 0.1f, 0, 1};
  return style;
}
const SourceBlocker::Style& SquirrelNestBlocker::GetStyle() const {
  static constexpr Style style{"squirrel_runs", 59, 0.016f, 0, 1};
  return style;
}
const SourceBlocker::Style& BirdHouseBlocker::GetStyle() const {
  static constexpr Style style{"bird_flies_out", 10008, 0.567f, 0, 1.2f};
  return style;
}

void ChickenBlocker::OnMoveCounted(bool isLastMove) {
  // When the level has no such target, the chicken stays as it is.
  if (!Level().Map().CheekLevelHaveTarget(GetCollectTargetId())) return;
  // On the last move a chicken that is awake stays so, while a sleeping one still wakes.
  if (IsGone() || (SelfTiled && SelfTiled->TopTopBlocker()) || (isLastMove && Gives())) return;
  // Become changes the id, so Gives has the opposite answer from here on: an open chicken becomes
  // closed, and the next line plays chicken_sleeps.
  Become(Gives() ? BlockerID::chicken_close_id : BlockerID::chicken_open_id);
  PlayCommonAnimation(Gives() ? "chicken_wakes" : "chicken_sleeps");
  if (Gives()) return Level().Stage().PlayLimitSound(kSoundChickenWakes);
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
}

// Not in its sleep, and not while it lays.
void ChickenBlocker::OnTouched() {
  if (Gives() && !m_hold) PlayCommonAnimation("chicken_clucks");
}

void ShuttingSourceBlocker::Reborn(int id, int parent) {
  SourceBlocker::Reborn(id, parent);
  m_isClosed = false;
}

void ShuttingSourceBlocker::Remember(BlockerMemory& memory) { memory("IsClosed", m_isClosed); }

void ShuttingSourceBlocker::OnShown() {
  SourceBlocker::OnShown();
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, m_isClosed ? 1 : 0));
}

void ShuttingSourceBlocker::OnEnough() {
  // Set before it is shown again, as OnShown picks the icon by this flag: 1 for shut, 0 for open.
  m_isClosed = true;
  ShowAnew();
  PlayCommonAnimation("house_shuts");
  Level().Stage().PlayLimitSound(kSoundShuts);
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
}

}  // namespace board
