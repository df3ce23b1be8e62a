#include "board/blockers/core/BaseBlocker.h"

#include "board/cells/Tiled.h"
#include "board/view/BlockerMono.h"

namespace board {

// Under a cover it is only marked: the cover takes the hit.
void BaseBlocker::DecrHP() {
  Blocker* first = SelfTiled ? SelfTiled->MatchBlocker() : nullptr;
  if (first && first->Layer() == BlockLayer::Top) {
    SetMarkMatch(true);
  } else {
    Blocker::DecrHP();
  }
}

void BaseBlocker::OnShown() {
  Mono()->ShowIcon(TableData().data.IconId);
  Mono()->SetIconScale(IsBaseBlock(Id()) ? 1.02f : 1.0f);
}

}  // namespace board
