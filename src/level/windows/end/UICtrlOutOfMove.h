#pragma once
// The banner that tells that the moves have run out, before more of them are offered.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewOutOfMove : ui::UIViewBase {
  NODES(startPos, ShowPos, EndPos);
  NODES(Normal, Hard);  // one for each kind of level
  NODES(SuperHard, OneHitWin);
};

class UICtrlOutOfMove : public ui::UICtrlBase<UICtrlOutOfMove, UIViewOutOfMove> {
  void OnShow() override;
  void Close() override { Destroy(); }
  const ui::Part<engine::Node>& BannerOfLevel() const;
};

}  // namespace level
