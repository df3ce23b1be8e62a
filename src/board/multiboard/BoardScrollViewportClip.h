#pragma once
// Shows a board through a window in the world: what lies beyond its upper or lower edge fades away there.
//
//   BoardScrollViewportClip clip(boardNode, {-4, -3, 8, 9});
//   clip.SetEdges(0.5f);                  // 0: cut off sharply; 1: soft
// Ends with the object. Without a camera everything is seen as always.
#include <memory>

#include "engine/draw/Camera.h"
#include "engine/draw/Mesh.h"
#include "engine/scene/Node.h"

namespace board {

class BoardScrollViewportClip {
 public:
  BoardScrollViewportClip(engine::Node& board, const engine::Rect& window);
  ~BoardScrollViewportClip();
  BoardScrollViewportClip(const BoardScrollViewportClip&) = delete;
  BoardScrollViewportClip& operator=(const BoardScrollViewportClip&) = delete;
  void SetEdges(float softness);

 private:
  engine::Ref<engine::Node> m_board, m_lens;
  engine::Ref<engine::Camera> m_camera;
  std::shared_ptr<engine::Mesh> m_mesh;
  const engine::Rect m_window;
};

}  // namespace board
