/*
 * Shows each cell's own picture on top of the joined sheet.
 */
#include "board/blockers/core/PicturedSheetBlocker.h"

#include "board/view/BlockerMono.h"

namespace board {

void PicturedSheetBlocker::OnShown() {
  JoinedBackgroundBlocker::OnShown();
  Mono()->ShowIcon(PictureIcon());
}

}  // namespace board
