#include "board/blockers/core/JoinedBackgroundBlocker.h"

#include "board/Tiled.h"
#include "board/view/BlockerMono.h"
#include "board/view/JoinedBackgroundMono.h"

namespace board {

using D = Direction;

void JoinedBackgroundBlocker::OnShown() {
  Mono()->ChangeSortLayer("BlockBottom");
  Mono()->ChangeSortLayerOrder(int(Layer()) - 12);
}

void JoinedBackgroundBlocker::RefreshBg() {
  auto* sheets =
      Mono() && SelfTiled && !IsTabDestroy ? Mono()->GetNode().Get<JoinedBackgroundMono>() : nullptr;
  if (!sheets) return;
  sheets->Begin(SheetSprite(), SheetCount());
  for (int sheet = 0; sheet < SheetCount(); ++sheet) {
    auto joins = [&](D way) {
      const Tiled* neighbour = SelfTiled->Neighbor(way);
      return neighbour && neighbour->IsValidTiled() && IsJoined(*neighbour, sheet);
    };
    const bool up = joins(D::Up), down = joins(D::Down), left = joins(D::Left), right = joins(D::Right);
    using Quarter = JoinedBackgroundMono::Quarter;
    sheets->Draw(sheet, Quarter::LeftUp, up, left, joins(D::LeftUp));
    sheets->Draw(sheet, Quarter::RightUp, up, right, joins(D::RightUp));
    sheets->Draw(sheet, Quarter::LeftDown, down, left, joins(D::LeftDown));
    sheets->Draw(sheet, Quarter::RightDown, down, right, joins(D::RightDown));
  }
}

void JoinedBackgroundBlocker::RefreshNearBg() {
  if (!SelfTiled) return;
  for (D way : {D::LeftUp, D::Up, D::RightUp, D::Left, D::Right, D::LeftDown, D::Down, D::RightDown}) {
    const Tiled* neighbour = SelfTiled->Neighbor(way);
    if (!neighbour) continue;
    for (Blocker* blocker : neighbour->BlockerList) {
      if (blocker->ClassType() != ClassType()) continue;
      if (auto* joined = dynamic_cast<JoinedBackgroundBlocker*>(blocker)) joined->RefreshBg();
    }
  }
}

const Blocker* JoinedBackgroundBlocker::JoinableBottom(const Tiled& neighbour, BlockerClassType type) {
  const Blocker* bottom = neighbour.BottomBlocker();
  return bottom && bottom->ClassType() == type && !bottom->IsTabDestroy && !bottom->IsDestroy() ? bottom
                                                                                                : nullptr;
}

}  // namespace board
