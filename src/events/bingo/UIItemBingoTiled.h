#pragma once
// A window of the house: dark, lit, or shining in a whole line.
#include "engine/motion/Animation.h"
#include "events/bingo/BingoActivityManager.h"
#include "ui/core/UIItemBase.h"

namespace events {

class UIItemBingoTiled : public ui::UIItemBase {
 public:
  void Init(BingoMapState state);
  void ShowSelectEffect();     // the light runs through it
  void FlipToFront();          // it is lit from now on
  void ShowBingoLineEffect();  // with the others of its line
  bool IsDark() const { return m_state == BingoMapState::None; }

  PARTS(engine::Animation, RootAnimation, Select_Effect);
  NODES(Back_img, Front_img, Line_img);

 private:
  void ShowState(BingoMapState state);
  BingoMapState m_state{};
};

}  // namespace events
