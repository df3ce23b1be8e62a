#pragma once
// Before the first move, where an experiment says so: more moves, for coins. They are put aside, seen beside
// the counter, and come in once the others have run out.
//
//   if (!UICtrlExtraMove::Offer(begin)) begin();
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewExtraMove : ui::UIViewBase {
  CLOSE_BUTTONS(SkipBtn);
  BUTTONS(CoinBtn);
  TEXTS(CostTxt, CoinStepMarkerCount_simple);
};

class UICtrlExtraMove : public ui::UICtrlBase<UICtrlExtraMove, UIViewExtraMove> {
 public:
  static bool Offer(std::function<void()> then);  // false: not in this level, and nothing is called
  static void ShowReserve();                      // what is put aside, or that it is gone

  void RegisterEvent() override;
  void OnShow() override;
  void Close() override { Destroy(); }

 private:
  static bool IsDue();
  void Buy();
};

}  // namespace level
