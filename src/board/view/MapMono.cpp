/*
 * Puts a treasure map together from sprites under one root node and animates its uncovering. Begin
 * lays the paper, then a node per cell, row by row, with up to three pieces of picture and a board
 * on top. m_cells and m_boards share that index, which Uncover and ShowEdge take as item, so Begin
 * has to run before them. RollUp squeezes the root, and everything under it follows.
 */
#include "board/view/MapMono.h"

#include "assets/AssetManager.h"
#include "board/cells/Tiled.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

using engine::Node;
using engine::SpriteRenderer;

// Sorting orders from bottom to top, so a board covers what is drawn in its cell.
enum Order { Paper, Island, Path, Decoration, Edge, Board };

}  // namespace

SpriteRenderer* MapMono::Add(Node& parent, const std::string& sprite, int order) {
  auto* picture = Node::Create(sprite, &parent)->Add<SpriteRenderer>();
  picture->sprite = assets::AssetManager::LoadSprite(sprite);
  picture->sortingOrder = order;
  return picture;
}

void MapMono::AddPiece(Node& cell, const MapPicture::Piece& piece, const std::string& sprites, int order) {
  // A negative kind means that the cell has no such piece.
  if (piece.kind < 0) return;
  SpriteRenderer* picture = Add(cell, sprites + std::to_string(piece.kind), order);
  picture->flipX = piece.flipX;
  picture->flipY = piece.flipY;
  picture->GetNode().SetLocalPosition({piece.x, piece.y});
  picture->GetNode().SetLocalAngle(float(piece.angle));
}

void MapMono::Begin(const MapPicture& picture, int rows, int cols) {
  Clear();
  m_root = Node::Create("Map", &GetNode());
  SpriteRenderer* paper = Add(*m_root, "map_paper", Paper);
  paper->drawMode = engine::SpriteDrawMode::Sliced;
  paper->size = {float(cols) * Tiled::WIDTH, float(rows) * Tiled::HEIGHT};
  for (int i = 0; i < rows * cols; ++i) {
    Node* cell = Node::Create("Cell", m_root.Get());
    // Centred on the map's node, with the first row on top: of three columns the first lies at -1
    // width, of two rows the first at +0.5 height.
    cell->SetLocalPosition({(float(i % cols) - float(cols - 1) / 2) * Tiled::WIDTH,
                            (float(rows - 1) / 2 - float(i / cols)) * Tiled::HEIGHT});
    const MapPicture::Item& item = picture.items[size_t(i)];
    AddPiece(*cell, item.island, "map_island_", Island);
    AddPiece(*cell, item.path, "map_path_", Path);
    AddPiece(*cell, item.decoration, "map_decoration_", Decoration);
    m_cells.emplace_back(cell);
    m_boards.emplace_back(&Add(*cell, "map_board", Board)->GetNode());
  }
  // Taking the first and last cell needs at least one, so neither rows nor cols may be 0.
  Add(*m_cells.front(), "map_decoration_0", Decoration);
  Add(*m_cells.back(), "map_decoration_1", Decoration);
}

void MapMono::Clear() {
  if (m_root) m_root->Destroy();
  m_cells.clear();
  m_boards.clear();
}

void MapMono::Uncover(int item, float seconds) {
  Node* board = m_boards[size_t(item)].Get();
  if (seconds <= 0) return board->SetActive(false);
  // Raised over the other boards, as it moves off its own cell while it turns and fades.
  board->Get<SpriteRenderer>()->sortingOrder = Board + 1;
  engine::TweenMove(board, {0.2f, 0.9f}, seconds);
  engine::TweenTurn(board, -38, seconds);
  engine::TweenFade(board, 0, seconds).SetEase(engine::Ease::InQuad);
}

void MapMono::ShowEdge(int item, Direction way, int edge) {
  constexpr float kAngles[] = {0, 180, 0, 90, -90};  // drawn at the upper edge
  Node& cell = *m_cells[size_t(item)];
  const std::string name = "Edge" + std::to_string(int(way));
  // The name carries the direction, so a new edge replaces the old one on that side, and -1 only
  // removes it.
  if (Node* old = cell.Find(name)) old->Destroy();
  if (edge < 0) return;
  Node& torn = Add(cell, "map_edge_" + std::to_string(edge), Edge)->GetNode();
  torn.SetName(name);
  torn.SetLocalAngle(kAngles[size_t(way)]);
}

void MapMono::RollUp(float seconds) {
  engine::TweenScale(m_root.Get(), {0.06f, 1, 1}, seconds).SetEase(engine::Ease::InQuad);
}

}  // namespace board
