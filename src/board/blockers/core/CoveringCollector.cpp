/*
 * Keeps the cover's number in step with the landings. Open shows the cells at once but frees them
 * only after the given seconds, right before the cover ends.
 */
#include "board/blockers/core/CoveringCollector.h"

#include "board/view/BlockerMono.h"

namespace board {

void CoveringCollector::Reborn(int id, int parent) {
  CollectorBlocker::Reborn(id, parent);
  m_area = {};
  m_isOpen = false;
}

void CoveringCollector::OnShown() {
  Mono()->ChangeSortLayerOrder(1200);
  ShowWants(NeedCollectCount());
}

void CoveringCollector::OnCollected(int missing) { ShowWants(missing); }

void CoveringCollector::Open(float seconds) {
  m_isOpen = true;
  ShowCells(SelfComList());
  Later(seconds, [this] {
    FreeCells(SelfComList());
    End();
  });
}

}  // namespace board
