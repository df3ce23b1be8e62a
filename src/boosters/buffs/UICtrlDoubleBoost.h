#pragma once
// What the player sees of double boosts: how many there are, beside a level's card, and where more are sold.
#include "ui/core/UICtrlBase.h"

namespace boosters {

struct UIViewDoubleBoostBuffIcon : ui::UIViewBase {
  BUTTONS(SelfBtn);
  TEXTS(CountTxt);
  NODES(AddMark, ActivatedEff_obj);  // with none, and with some
};

class UICtrlDoubleBoostBuffIcon
    : public ui::UICtrlBase<UICtrlDoubleBoostBuffIcon, UIViewDoubleBoostBuffIcon> {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 private:
  void Refresh();
  void OnCountChanged();
  void PointOut();
  static void OnClick();
};

struct UIViewDoubleBoost : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_Btn, CloseBtn);
  BUTTONS(BuyBtn, InfoBtn);
  TEXTS(CostTxt, TagCountTxt, Count_txt);  // the last: the player's coins
};

struct DoubleBoostFrom {
  std::string page = "icon";  // or "pop", when it came by itself
};

class UICtrlDoubleBoost
    : public ui::UICtrlBase<UICtrlDoubleBoost, UIViewDoubleBoost, ui::Shows<DoubleBoostFrom>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  static void Explain();

 private:
  void Buy();
  void ShowCoins();
};

}  // namespace boosters
