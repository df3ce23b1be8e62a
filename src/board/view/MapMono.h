#pragma once
// How a treasure map looks: paper with its picture, a board over each cell, torn edges beside the open ones.
#include <vector>

#include "board/blockers/multi/MapPicture.h"
#include "board/cells/Direction.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace board {

class MapMono final : public engine::Component {
 public:
  static constexpr int kEdges = 3;  // looks of a torn edge

  void Begin(const MapPicture& picture, int rows, int cols);
  void Clear();
  void Uncover(int item, float seconds);
  void ShowEdge(int item, Direction way, int edge);  // -1: none
  void RollUp(float seconds);

 private:
  engine::SpriteRenderer* Add(engine::Node& parent, const std::string& sprite, int order);
  void AddPiece(engine::Node& cell, const MapPicture::Piece& piece, const std::string& sprites, int order);

  engine::Ref<engine::Node> m_root;
  std::vector<engine::Ref<engine::Node>> m_cells, m_boards;
};

}  // namespace board
