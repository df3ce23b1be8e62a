#pragma once
// A tag on the cards of a level whose win pays more than others do: its coins, and how much more events collect
// there. It has a look for each reason; while a buff is one, a clock tells how long it lasts.
//
//   if (UICtrlLevelRepayBase::IsDue()) WindowPanel<UICtrlLevelRepayBase>::Open(place);
#include "level/windows/EventPanels.h"
#include "ui/core/UICtrlBaseClock.h"

namespace level {

struct UIViewLevelRepay : ui::UIViewBase {
  BUTTONS(InfoBtn);  // the tag itself: lists the events that collect more
  TEXTS(CoinTxt_simple, MagnificationTxt_simple);
  NODES(CoinIcon, CoinBuffRoot);  // the second in place of the first while coins are worth more
  NODES(RepayDoubleBuffObj);      // collecting is doubled for some time
  NODES(MagnificationRoot, ClockRoot);
};

class UICtrlLevelRepayBase
    : public ui::UICtrlBase<UICtrlLevelRepayBase, UIViewLevelRepay, ui::UICtrlBaseClock> {
 public:
  static constexpr std::array<std::string_view, 5> Looks{"Buff", "BuffShort", "Hard", "SuperHard",
                                                         "OneHitWin"};
  static size_t Look();
  static bool IsDue();
  static int GetMagnification();  // of what events collect in the chosen level

  void RegisterEvent() override;
  void OnShow() override;
  void OnWindowOpened() { PlayRootAnimation("ui_anim_levelrepaytag"); }

 private:
  void OnClickInfoBtn();
  EventPanelPtr m_coinBuff;
};

}  // namespace level
