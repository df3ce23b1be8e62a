/*
 * Sets off special pieces cell by cell in Guid order, with a gap between them. Start fires what is
 * due; a timer then pays down m_wait each step and fires on until the list is used up and no
 * effect is running.
 */
#include "board/effects/specials/IntervalExecEffect.h"

#include <algorithm>

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/moves/FSStates.h"
#include "engine/loop/Time.h"

namespace board {

void IntervalExecEffect::Start(std::vector<Tiled*> tileds, float interval, std::function<void()> done) {
  m_tileds = std::move(tileds);
  std::sort(m_tileds.begin(), m_tileds.end(),
            [](const Tiled* a, const Tiled* b) { return a->Guid() < b->Guid(); });
  m_next = 0;
  m_running = 0;
  m_interval = interval;
  m_wait = 0;
  FireDue();
  m_timer.StartWhen(
      [this] {
        m_wait -= engine::Time::StepLength();
        FireDue();
        return m_next == m_tileds.size() && m_running == 0;
      },
      std::move(done));
}

// With an interval of 0.25 and steps of 0.1, m_wait goes 0.15, 0.05, -0.05 and the next piece
// fires; the overshoot shortens the following wait. An interval of 0 fires the whole list in one
// call.
void IntervalExecEffect::FireDue() {
  while (m_next < m_tileds.size() && m_wait <= 1e-6f) Fire(*m_tileds[m_next++]);
}

// Cells without a piece that can go off cost no time.
void IntervalExecEffect::Fire(Tiled& tiled) {
  tiled.SetMarked(false);
  tiled.CheckTriggerFall(true);
  Level().DeselectTiled(tiled);
  Blocker* piece = tiled.CanMoveBlocker;
  if (!piece) return;
  piece->Marked = false;
  if (!piece->IsEffectOfTrigger() || piece->Falling || !piece->IsNotTriggerMatched()) return;
  ++m_running;
  m_wait += m_interval;
  StartTriggerEffect(tiled, [this] { --m_running; });
}

}  // namespace board
