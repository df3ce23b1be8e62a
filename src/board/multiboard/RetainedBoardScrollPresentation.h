#pragma once
// The view moves on over a long board: the upper rows of the old part leave at its upper edge, the rows that
// both share move up, and new ones come into sight below them.
#include <memory>

#include "board/multiboard/BoardChange.h"
#include "board/multiboard/BoardScrollViewportClip.h"

namespace config {
struct LevelScriptableData;
}

namespace board {

class TiledMap;

class RetainedBoardScrollPresentation final : public BoardChange {
 public:
  RetainedBoardScrollPresentation(TiledMap& map, const config::LevelScriptableData& next);
  ~RetainedBoardScrollPresentation() override;
  void Begin(const MovableCarryPlan& pieces) override;
  bool Step(float seconds) override;

 private:
  TiledMap& m_map;
  engine::Vec3 m_oldPosition, m_shift;  // of the new board, as the old one ends
  const int m_firstRetainedRow;
  engine::Rect m_oldArea;
  engine::Ref<engine::Node> m_oldBoard;
  std::unique_ptr<BoardScrollViewportClip> m_clip;
  float m_time = 0;
};

}  // namespace board
