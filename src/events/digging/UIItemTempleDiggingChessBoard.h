#pragma once
// The ground of a chamber as the player sees it: what covers its cells, and the stone animals below. Where a cell is
// gone, its neighbours show their edges.
#include <functional>

#include "engine/loop/Task.h"
#include "engine/ui/Image.h"
#include "events/digging/TempleDiggingActivityBoardData.h"
#include "ui/core/UIItemBase.h"

namespace events {

class UIItemTempleDiggingChessBoard;

// One cell: its face, and an edge or corner on each side where there is a hole.
class UIItemTempleDiggingTopLayer : public ui::UIItemBase {
 public:
  void Setup(int look, const TempleDiggingBoardBlockData& block);
  void SetHp(int hp);  // digs that it still takes
  bool IsHole() const { return m_hp < 1; }
  void ShowEdges(const UIItemTempleDiggingChessBoard& board);
  void PlayEffect(const char* name);
  int X() const { return m_x; }
  int Y() const { return m_y; }

  IMAGES(Face);
  NODES(Rock);                    // of one that takes more than one dig
  LIST_OF(engine::Image, Edges);  // below, above, left, right, and the corners above and below
  BUTTONS(DigBtn);

 private:
  int m_x = 0, m_y = 0, m_hp = 0;
};

class UIItemTempleDiggingTreasure : public ui::UIItemBase {
 public:
  void Setup(const TempleDiggingTreasureData& treasure, float cellSize);
  bool Is(const TreasureFlyData& found) const {
    return m_found.treasureConfigID == found.treasureConfigID && m_found.treasureX == found.treasureX &&
           m_found.treasureY == found.treasureY;
  }
  IMAGES(TreasureImg);

 private:
  TreasureFlyData m_found;
};

class UIItemTempleDiggingChessBoard : public ui::UIItemBase {
 public:
  void Build(int look);  // the board as it is kept
  void Clear();
  void Recycle(float delay = 0) override;
  engine::Task<> PlayDig(int x, int y, int hp, engine::CancelToken page);  // done when the cell shows it
  void BreakAll() const;  // the chamber is done: what is left falls in
  UIItemTempleDiggingTopLayer* GetBlockViewByPos(int x, int y) const;  // null outside the board
  bool IsHole(int x, int y) const;
  UIItemTempleDiggingTreasure* GetTreasure(const TreasureFlyData& found) const;  // null when it isn't there
  std::function<void(int x, int y)> OnTap;

  PARTS(engine::RectTransform, TreasureLayerRoot_rect, TopLayerRoot_rect);

 private:
  void RefreshNeighbourBlocks(int x, int y) const;
  std::vector<engine::Ref<UIItemTempleDiggingTopLayer>> m_blocks;  // row by row from the top
  std::vector<engine::Ref<UIItemTempleDiggingTreasure>> m_treasures;
  int m_size = 0;
};

// Each look has its sprites: "digging_2_face_a".
std::shared_ptr<const engine::Sprite> DiggingSprite(int look, std::string_view part);
// How a treasure lies, in degrees, and whether it looks the other way.
void TurnTreasure(engine::Node& picture, TempleDiggingTreasureDir direction);

}  // namespace events
