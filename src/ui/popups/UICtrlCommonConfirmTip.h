#pragma once
// A question with a yes and a no, or a message with one button.
//
//   UICtrlCommonConfirmTip::OpenUI({.Title = 20657, .Content = 10083, .YesAction = [] { ... }});
#include <functional>
#include <string>

#include "ui/core/UICtrlBase.h"

namespace ui {

struct UICommonConfirmTipData {
  int Title = 0, Content = 0;             // texts
  std::string ContentStr;                 // in place of Content, unless it is empty
  int YesStrId = 10108, NoStrId = 10109;  // what the buttons say
  bool IsHideNoBtn = false;               // one button only
  bool IsShowLightBg = false;
  bool DisableBlackBackClose = false;  // a tap beside the card does nothing
  std::function<void()> YesAction = {}, NoAction;
  std::function<void(std::string)> CloseActiion;  // with how it was closed: "closebutton" or "other"
};

struct UIViewCommonConfirmTip : UIViewBase {
  BUTTONS(BlackBack_Btn, Close_Btn, Yes_Btn, No_Btn, SingleYes_Btn);
  NODES(DoubleBtnGroup_obj, SingleBtnGroup_obj, LightBg);
  TEXTS(Tip_Text_simple, Title_Text_simple, Yes_Text_simple, No_Text_simple, Single_Yes_Text_simple);
};

class UICtrlCommonConfirmTip
    : public UICtrlBase<UICtrlCommonConfirmTip, UIViewCommonConfirmTip, Shows<UICommonConfirmTipData>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override;

 private:
  void OnClickClose(std::string how);
};

}  // namespace ui
