#pragma once
// Before the first move the view travels over a long board, from its last part back to the first. The others are
// built for a picture only, from draws of their own, and leave no trace in the level. For a board that is seen.
#include <memory>
#include <vector>

#include "board/multiboard/BoardScrollViewportClip.h"

namespace board {

class LevelContext;

class IntroBoardPreviewPresentation {
 public:
  explicit IntroBoardPreviewPresentation(LevelContext& level);  // before the first board is built
  ~IntroBoardPreviewPresentation();
  void Begin();              // it stands
  bool Step(float seconds);  // in every fixed step; false: it has arrived

 private:
  void TakePicture(int board);

  LevelContext& m_level;
  std::vector<engine::Ref<engine::Node>> m_boards;
  int m_scrollRows = 0;
  std::unique_ptr<BoardScrollViewportClip> m_clip;
  float m_time = 0;
};

}  // namespace board
