#pragma once
// Lamps on the board's frame, one for each cell at its edge. In the evening those at its outer corners are lit, and
// all of them for the last moves. At a win their light runs round, also by day.
//
//   Node::Create("Lamps", &floor)->Add<BoardLamps>()->Show(edges, isEvening);
#include <vector>

#include "board/outlines/BentRing.h"
#include "engine/scene/Component.h"

namespace board {

class BoardLamps final : public engine::Component {
 public:
  static constexpr float kAt = 0.15f;  // beyond the cells
  void Show(const std::vector<BoardEdge>& edges, bool isEvening);
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnMovesChanged();
  void OnWon();
  bool m_isEvening = false;
};

}  // namespace board
