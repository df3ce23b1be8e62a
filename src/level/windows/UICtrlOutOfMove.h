#pragma once
// The banner that tells that the moves have run out, before more of them are offered.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewOutOfMove : ui::UIViewBase {
  ui::Part<engine::Node> startPos{this, "startPos"}, ShowPos{this, "ShowPos"}, EndPos{this, "EndPos"};
  ui::Part<engine::Node> Normal{this, "Normal"}, Hard{this, "Hard"};  // one for each kind of level
  ui::Part<engine::Node> SuperHard{this, "SuperHard"}, OneHitWin{this, "OneHitWin"};
};

class UICtrlOutOfMove : public ui::UICtrlBase<UIViewOutOfMove> {
 public:
  static UICtrlOutOfMove* OpenUI();
  static UICtrlOutOfMove* UICtrl();  // null when it isn't there
  static void CloseUI();
  void InitCtrl() override;
  void Show() override;
  void Close() override { Destroy(); }

 private:
  const ui::Part<engine::Node>& BannerOfLevel() const;
};

}  // namespace level
