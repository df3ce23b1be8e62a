#pragma once
// A tag on the cards of hard levels: what a win of this one pays.
#include "level/windows/LevelEvents.h"
#include "ui/core/UICtrlBase.h"

namespace level {

bool HasLevelRepay();  // more than any level does

struct UIViewLevelRepay : ui::UIViewBase {
  TEXTS(CoinTxt_simple);
  NODES(CoinIcon, CoinBuffRoot);  // the latter while a buff raises coins
};

class UICtrlLevelRepayBase : public ui::UICtrlBase<UICtrlLevelRepayBase, UIViewLevelRepay> {
 public:
  void OnShow() override;
  void OnEnd() override { m_coinBuff.reset(); }

 private:
  EventPanelPtr m_coinBuff;
};

}  // namespace level
