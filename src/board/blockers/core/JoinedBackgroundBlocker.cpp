/*
 * Draws one cell's share of a common sheet by asking for each direction whether the neighbour
 * joins. RefreshBg redraws the cell itself and RefreshNearBg those around it, so a change needs
 * both. SameOn is the common test of belonging together: by default the drawing puts it to
 * neighbours, and GroupByRings puts it to the whole map.
 */
#include "board/blockers/core/JoinedBackgroundBlocker.h"

#include <algorithm>
#include <cstdlib>

#include "board/blockers/core/MultiTiledComBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/JoinedBackgroundMono.h"

namespace board {

using D = Direction;

void JoinedBackgroundBlocker::OnShown() {
  const DrawnAt at = GetDrawnAt();
  Mono()->ChangeSortLayer(at.layer);
  Mono()->ChangeSortLayerOrder(at.order);
}

void JoinedBackgroundBlocker::RefreshBg() {
  // Without a picture or a cell, or once IsTabDestroy is set, nothing is drawn, so a neighbour may
  // ask for a redraw at such times too.
  auto* sheets =
      Mono() && SelfTiled && !IsTabDestroy ? Mono()->GetNode().Get<JoinedBackgroundMono>() : nullptr;
  if (!sheets) return;
  sheets->Begin(SheetSprite(), SheetCount());
  for (int sheet = 0; sheet < SheetCount(); ++sheet) {
    sheets->Draw(sheet, [&](D way) {
      const Tiled* neighbour = SelfTiled->Neighbor(way);
      return neighbour && neighbour->IsValidTiled() && IsJoined(*neighbour, sheet);
    });
  }
}

void JoinedBackgroundBlocker::RefreshNearBg() {
  if (!SelfTiled) return;
  // Diagonal cells are redrawn too, as the corners of their sheets can depend on this one.
  for (D way : {D::LeftUp, D::Up, D::RightUp, D::Left, D::Right, D::LeftDown, D::Down, D::RightDown}) {
    const Tiled* neighbour = SelfTiled->Neighbor(way);
    if (!neighbour) continue;
    for (Blocker* blocker : neighbour->BlockerList) {
      if (blocker->ClassType() != ClassType()) continue;
      if (auto* joined = dynamic_cast<JoinedBackgroundBlocker*>(blocker)) joined->RefreshBg();
    }
  }
}

bool JoinedBackgroundBlocker::IsJoined(const Tiled& neighbour, int /*sheet*/) const {
  return SameOn(neighbour);
}

bool JoinedBackgroundBlocker::IsFloorHidden(const Tiled& tiled) {
  const Blocker* tile = tiled.TopBlocker();
  if (tile && IsTile(tile->Id()) && !tile->IsDestroy()) return true;
  const Blocker* cover = tiled.TopTopBlocker();
  if (!cover) return false;
  if (IsSugarStick(cover->Id())) return cover->CurHP > 0;
  const auto* part = dynamic_cast<const MultiTiledComBlocker*>(cover);
  return part && !part->IsForbibCom;
}

const JoinedBackgroundBlocker* JoinedBackgroundBlocker::SameOn(const Tiled& neighbour) const {
  const Blocker* other = neighbour.At(Layer());
  if (!other || other->ClassType() != ClassType() || other->IsGone()) return nullptr;
  auto* joined = dynamic_cast<const JoinedBackgroundBlocker*>(other);
  // A group below 0 matches nothing, not even another -1, so GroupByRings then gives this obstacle
  // alone.
  return joined && GroupId() >= 0 && joined->GroupId() == GroupId() ? joined : nullptr;
}

std::vector<std::vector<JoinedBackgroundBlocker*>> JoinedBackgroundBlocker::GroupByRings() {
  std::vector<JoinedBackgroundBlocker*> left;
  for (const auto& tiled : Level().Map().TiledArray()) {
    auto* other = const_cast<JoinedBackgroundBlocker*>(SameOn(*tiled));
    if (other && other != this) left.push_back(other);
  }
  std::vector<std::vector<JoinedBackgroundBlocker*>> rings{{this}};
  while (!left.empty()) {
    auto touches = [&](const JoinedBackgroundBlocker* other) {
      return std::any_of(rings.back().begin(), rings.back().end(), [&](const JoinedBackgroundBlocker* inner) {
        const int rows = std::abs(inner->SelfTiled->Row() - other->SelfTiled->Row());
        // Only sides touch: a diagonal neighbour is 1 row and 1 column away, which makes 2.
        return rows + std::abs(inner->SelfTiled->Col() - other->SelfTiled->Col()) == 1;
      });
    };
    // In a row of four, starting from the second, the rings have 1, 2 and 1 members. Within a ring
    // the order of the map is kept.
    auto rest = std::stable_partition(left.begin(), left.end(), touches);
    // Nothing touches the last ring: all that is left becomes one final ring. This also ends the
    // loop, as each round has to take something out.
    if (rest == left.begin()) rest = left.end();
    rings.emplace_back(left.begin(), rest);
    left.erase(left.begin(), rest);
  }
  return rings;
}

}  // namespace board
