#pragma once
// The pieces of a cleared board fall through onto the next one, and the view goes down with them. The old
// board lies high above the new one and is left behind; each piece begins where it was, those of the middle
// columns first.
#include <memory>
#include <vector>

#include "board/blockers/core/BlockerRef.h"
#include "board/multiboard/BoardChange.h"
#include "board/multiboard/BoardScrollViewportClip.h"
#include "board/multiboard/MovableCarryPlan.h"
#include "engine/content/Content.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

namespace board {

class VisualFallSimulator final : public BoardChange {
 public:
  VisualFallSimulator(TiledMap& map, const config::LevelScriptableData& next);
  ~VisualFallSimulator() override;
  void Begin(const MovableCarryPlan& plan) override;
  bool Step(float seconds) override;

 private:
  struct Item {
    BlockerRef piece;  // empty: one that found no place, only a picture of it
    engine::Ref<engine::Node> picture;
    engine::Vec3 from, to;
    float delay;
    bool isNew = false;  // and unseen until it falls
    bool hasLanded = false;
  };
  void AddColumn(const MovableCarryPlan::Column& pieces, int col);
  void AddPicture(const MovableCarryPlan::Piece& piece, int col, float delay);
  void Move(Item& item);
  void MoveView();

  TiledMap& m_map;
  engine::Vec3 m_oldPosition;
  engine::Rect m_view;
  engine::Ref<engine::Node> m_oldFloor;
  std::vector<engine::Asset<engine::Sprite>> m_pictures;  // of the old pieces, by cell
  std::vector<Item> m_items;
  std::unique_ptr<BoardScrollViewportClip> m_clip;
  float m_time = 0;
  bool m_hasArrived = false;
};

}  // namespace board
