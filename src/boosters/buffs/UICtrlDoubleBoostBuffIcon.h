#pragma once
// How many double boosts the player has, beside a level's card. A tap explains them, or leads to more of them
// when none is left.
#include "ui/core/UICtrlBase.h"

namespace boosters {

struct UIViewDoubleBoostBuffIcon : ui::UIViewBase {
  BUTTONS(SelfBtn);
  TEXTS(CountTxt);
  NODES(AddMark, ActivatedEff_obj);  // with none, and with some
  NODES(FlyEndEff_obj);              // some have arrived
};

class UICtrlDoubleBoostBuffIcon
    : public ui::UICtrlBase<UICtrlDoubleBoostBuffIcon, UIViewDoubleBoostBuffIcon> {
 public:
  static bool IsDue();
  static bool IsGuiding();
  void OnWindowOpened();  // of the card

  // While bought ones fly here it shows as many as before.
  void OnCountFlyStart() { m_countFlyPending = true; }
  void OnCountFlyEnd();
  void OnCountFlyCancelled() { m_countFlyPending = false; }

  void RegisterEvent() override;
  void OnShow() override { Refresh(); }

 private:
  void Refresh();
  void PointOut();
  void OnClick();
  bool Offer(const char* pageFrom);
  bool m_countFlyPending = false;
};

}  // namespace boosters
