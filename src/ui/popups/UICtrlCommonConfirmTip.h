#pragma once
// A question with a yes and a no, or a message with one button.
//
//   auto& tip = UICtrlCommonConfirmTip::UIData;
//   tip.Reset();
//   tip.Title = 20657, tip.Content = 10083;
//   tip.YesAction = [] { ... };
//   UICtrlCommonConfirmTip::OpenUI();
#include <functional>
#include <string>

#include "ui/core/UICtrlBase.h"

namespace ui {

struct UICommonConfirmTipData {
  int Title = 0, Content = 0;     // texts
  std::string ContentStr;         // in place of Content, unless it is empty
  int YesStrId = 0, NoStrId = 0;  // what the buttons say; below 1 the usual words
  bool IsHideNoBtn = false;       // one button only
  bool IsShowLightBg = false;
  bool DisableBlackBackClose = false;  // a tap beside the card does nothing
  std::function<void()> YesAction, NoAction;
  std::function<void(std::string)> CloseActiion;  // with how it was closed: "closebutton" or "other"
  void Reset() { *this = {}; }
};

struct UIViewCommonConfirmTip : UIViewBase {
  Part<GUIButton> BlackBack_Btn{this, "BlackBack_Btn"}, Close_Btn{this, "Close_Btn"};
  Part<GUIButton> Yes_Btn{this, "Yes_Btn"}, No_Btn{this, "No_Btn"}, SingleYes_Btn{this, "SingleYes_Btn"};
  Part<engine::Node> DoubleBtnGroup_obj{this, "DoubleBtnGroup_obj"};
  Part<engine::Node> SingleBtnGroup_obj{this, "SingleBtnGroup_obj"};
  Part<SimpleTextMeshPro> Tip_Text{this, "Tip_Text_simple"}, Title_Text{this, "Title_Text_simple"};
  Part<SimpleTextMeshPro> Yes_Text{this, "Yes_Text_simple"}, No_Text{this, "No_Text_simple"};
  Part<SimpleTextMeshPro> Single_Yes_Text{this, "Single_Yes_Text_simple"};
  Part<engine::Node> LightBg{this, "LightBg"};
};

class UICtrlCommonConfirmTip : public UICtrlBase<UIViewCommonConfirmTip> {
 public:
  static inline UICommonConfirmTipData UIData;  // what the next one shows
  static UICtrlCommonConfirmTip* OpenUI();

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  bool AndroidBackPressed() override;

 private:
  UICommonConfirmTipData m_data;  // what this one shows, whatever is prepared for the next
  void UpdateTipContent();
  void OnClickYesButton();
  void OnClickNoButton();
  void OnClickCloseButton();
  void OnClickBlackBack();
};

}  // namespace ui
