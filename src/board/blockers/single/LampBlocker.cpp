/*
 * Keeps a lantern on the board after its last hit until its whole group is dark. DestroyStage sets
 * m_isOut when CurHP runs out, lowers the target count and calls CheckGroup, which ends the group
 * once none is lit. Remember saves the flag, so a dark lamp can be restored as such.
 */
#include "board/blockers/single/LampBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelTiledData.h"

namespace board {
namespace {

constexpr int kSoundRowGone = 275, kOutIcon = 31192;

}  // namespace

void LampBlocker::Reborn(int id, int parent) {
  PicturedSheetBlocker::Reborn(id, parent);
  m_isOut = false;
}

void LampBlocker::OnCreated(const config::LevelBlockData*) {
  if (m_isOut) CurHP = 0;
}

void LampBlocker::Remember(BlockerMemory& memory) { memory("IsOut", m_isOut); }

int LampBlocker::GroupId() const {
  return GroupIn(&config::LevelTiledData::lampPathData, &config::LevelLampPathData::groupId);
}

int LampBlocker::PictureIcon() const { return m_isOut ? kOutIcon : PicturedSheetBlocker::PictureIcon(); }

void LampBlocker::OnShown() {
  PicturedSheetBlocker::OnShown();
  Mono()->PlayLoop(m_isOut ? "" : "lamp_sways");
}

Blocker* LampBlocker::DestroyStage(Tiled*) {
  SetMarkMatch(false);
  // A lamp that is already out stops here, so later hits can't lower the target count twice.
  if (m_isOut || CurHP > 0) return this;
  // Set before ShowAnew() and CheckGroup(), as the icon and the test of the row both read it.
  m_isOut = true;
  PlayCrushParticle(true);
  ShowAnew();
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  DecrNeedTargetCount();
  CheckGroup();
  return this;
}

Blocker* LampBlocker::DestroyAll(Tiled* tiled) {
  CurHP = 0;
  return DestroyStage(tiled);
}

void LampBlocker::CheckGroup() {
  std::vector<LampBlocker*> row;
  // The row is gathered in full before any lamp ends, so the rings aren't walked while lamps are
  // leaving.
  for (const auto& ring : GroupByRings()) {
    for (JoinedBackgroundBlocker* lamp : ring) row.push_back(static_cast<LampBlocker*>(lamp));
  }
  for (const LampBlocker* lamp : row) {
    if (!lamp->m_isOut) return;
  }
  Level().Stage().PlayLimitSound(kSoundRowGone);
  for (LampBlocker* lamp : row) lamp->End();
}

}  // namespace board
