/*
 * Counts a hit at once but shows it in its turn: DestroyCom lowers the count and queues a step,
 * BeginStep frees the cell at the far end, and EndStep rests or finishes. With no step waiting,
 * one more cell is covered than there are hits left.
 */
#include "board/blockers/core/ShrinkingBlocker.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {

void ShrinkingBlocker::OnCreated(const config::LevelBlockData* saved) {
  MultiTiledBlocker::OnCreated(saved);
  const int others = int(Cells().size()) - 1;
  // Four cells allow 3 hits. A saved 5 is cut to 3, and with a saved 1 LayOver covers only 2
  // cells.
  CurHP = m_totalUsefulCompTime = std::max(saved ? std::min(saved->CurHp, others) : others, 0);
}

void ShrinkingBlocker::LayOver(Tiled& /*anchor*/) {
  std::vector<Tiled*> cells = Cells();
  cells.resize(std::min(cells.size(), size_t(m_totalUsefulCompTime + 1)));
  for (Tiled* tiled : cells) AddCom<DynamicRemoveComBlocker>(*tiled);
}

Blocker* ShrinkingBlocker::DestroyCom(MultiTiledComBlocker& part) {
  if (part.IsForbibCom) return &part;
  if (m_totalUsefulCompTime < 1) {
    // Steps still queued will end it themselves in EndStep.
    if (m_hits.Left() == 0) End();
    return &part;
  }
  SetHP(--m_totalUsefulCompTime);
  if (m_totalUsefulCompTime == 0) {
    // No hit is left to take, so parts still waiting for their step must refuse more.
    for (MultiTiledComBlocker* left : SelfComList()) left->IsForbibCom = true;
  }
  SetMarkMatch(false);  // the same move may hit it again
  m_hits.Add([this] { return BeginStep(); }, [this] { EndStep(); });
  return &part;
}

float ShrinkingBlocker::BeginStep() {
  MultiTiledComBlocker& last = *SelfComList().back();
  last.IsForbibCom = true;
  last.CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect(StepEffect(), last.SelfTiled->LocalPosition());
  ShowStep();
  OnStep(m_hits.Left());
  // Hits may be used up while several steps wait; only the final one of them is the last.
  const bool isLast = m_totalUsefulCompTime < 1 && m_hits.Left() == 1;
  if (!isLast || LastHitFreesCell())
    m_freeTimer.Start(GetPace().isFree, [this] { FreeCells({SelfComList().back()}); });
  return GetPace().step;
}

void ShrinkingBlocker::EndStep() {
  OnStepped();
  if (m_hits.Left() > 0) return;
  if (m_totalUsefulCompTime > 0) return OnRest();
  OnFinished();
  Leave();
}

}  // namespace board
