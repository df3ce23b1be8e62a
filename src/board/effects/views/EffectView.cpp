/*
 * Holds one pooled node at a time, together with the name it has to go back under.
 */
#include "board/effects/views/EffectView.h"

#include "assets/ResourcePool.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {

engine::Node* EffectView::Show(std::string_view name, engine::Vec3 at) {
  // Comes before m_name changes, since the old node is pushed under its old name.
  Recycle();
  TiledMapMono* board = Level().Map().Mono();
  m_node = board ? board->TakeEffect(name, at) : nullptr;
  m_name = name;
  return m_node.Get();
}

engine::Node* EffectView::Get() const { return m_node.Get(); }

void EffectView::Recycle(float delay) {
  if (m_node) assets::ResourcePool::Instance().Push(m_name, m_node.Get(), delay);
  m_node = nullptr;
}

}  // namespace board
