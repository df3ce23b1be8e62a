/*
 * Draws one outline round a set of cells by putting a pooled node on each of them. Show takes back
 * the former nodes, then lets each cell's JoinedBackgroundMono ask which neighbours belong to the
 * set, so borders appear where the set ends. m_cells holds the nodes until Hide pushes them back.
 */
#include "board/view/HintLineEffectDrawer.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/JoinedBackgroundMono.h"
#include "board/view/TiledMapMono.h"
#include "engine/draw/SortingGroup.h"

namespace board {
namespace {

constexpr const char* kCell = "HintLineEffect";

// Under the pieces, but over what holds one: a chain is as wide as its cell.
int OrderOn(const Tiled& tiled) {
  constexpr int kUnderPieces = 1;
  const Blocker* cover = tiled.TopBlocker();
  const BlockerMono* view = cover ? cover->Mono() : nullptr;
  if (!view) return kUnderPieces;
  const auto* group = view->GetNode().Get<engine::SortingGroup>();
  // One above whatever covers the cell: a cover sorted at 5 puts the line at 6. The icon's own
  // order counts only when there is no group.
  return (group ? group->sortingOrder : view->Icon->sortingOrder) + 1;
}

}  // namespace

// Each cell draws its share of the line, round where that turns.
void HintLineEffectDrawer::Show(const std::vector<Tiled*>& tileds) {
  Hide();
  TiledMapMono* view = Level().Map().Mono();
  if (!view || !assets::AssetManager::IsValidAsset(kCell)) return;
  for (const Tiled* tiled : tileds) {
    engine::Node* cell = assets::ResourcePool::Instance().Pop(kCell, &view->GetNode());
    auto* line = cell ? cell->Get<JoinedBackgroundMono>() : nullptr;
    if (!line) return;
    m_cells.emplace_back(cell);
    cell->SetLocalPosition(tiled->LocalPosition());
    if (auto* group = cell->Get<engine::SortingGroup>()) group->sortingOrder = OrderOn(*tiled);
    cell->SetActive(true);
    line->Begin("hint_line", 1);
    line->Draw(0, [&](Direction way) {
      const Tiled* neighbor = tiled->Neighbor(way);
      // In a row of three, the middle cell finds left and right but nothing above or below, so its
      // four quarters are level borders.
      return neighbor && std::find(tileds.begin(), tileds.end(), neighbor) != tileds.end();
    });
  }
}

void HintLineEffectDrawer::Hide() {
  for (auto& cell : m_cells) {
    if (cell) assets::ResourcePool::Instance().Push(kCell, cell.Get());
  }
  m_cells.clear();
}

}  // namespace board
