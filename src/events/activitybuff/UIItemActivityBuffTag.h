#pragma once
// A tag on a level's card while collecting is doubled: how many times as much events get, how long that lasts,
// and the coins of a hard level. A tap lists the events.
#include "ui/core/UIItemBase.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace events {

class UIItemActivityBuffTag : public ui::UIItemBase {
 public:
  BUTTONS(ClickBtn);
  TEXTS(MultiTxt, CoinTxt);
  NODES(HasCoinObj);
  PARTS(ui::CommonActivityClock, Clock);

  void OnCreated() override;
  void Show() override;
  static bool IsDue();

 private:
  int m_magnification = 1;
};

}  // namespace events
