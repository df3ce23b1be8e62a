/*
 * Borrows blocker views from the board's view and keeps them in the order they were added, so that
 * they can be given back from either end.
 */
#include "board/view/ExtraViews.h"

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {

BlockerMono* ExtraViews::Add(engine::Vec3 at, int order, std::string_view prefabName) {
  TiledMapMono* board = Level().Map().Mono();
  if (!board) return nullptr;
  BlockerMono* view = board->TakeBlocker(prefabName);
  view->GetNode().SetLocalPosition(at);
  view->ChangeSortLayer("Block");
  view->ChangeSortLayerOrder(order);
  m_views.emplace_back(view);
  return view;
}

void ExtraViews::Remove(size_t index) {
  // RemoveLast on an empty list computes 0 - 1, which wraps to the largest size_t and is stopped
  // here.
  if (index >= m_views.size()) return;
  TiledMapMono* board = Level().Map().Mono();
  if (board && m_views[index]) board->GiveBack(*m_views[index]);
  m_views.erase(m_views.begin() + std::ptrdiff_t(index));
}

void ExtraViews::Clear() {
  while (!m_views.empty()) RemoveLast();
}

}  // namespace board
