#pragma once
// Asks whether to leave an event's page while the player still holds something that is worth something there.
//
//   UICtrlCommonQuit::OpenUI({.DescStrId = 21721, .CostImgStr = "ui_common_coin", .RemainNum = "25"});
#include <functional>
#include <string>

#include "ui/core/UICtrlBase.h"

namespace ui {

struct UICtrlCommonQuitData {
  int DescStrId = 0;
  std::string CostImgStr;  // sprite of what the player holds
  float CostImgScale = 1;
  std::string RemainNum;  // how much of it
  std::function<void()> ShowAction;
  std::function<void()> YesAction = {}, NoAction;  // leaves; stays
  std::function<void()> CloseAction;  // neither: the close button, a tap beside the card, the back key
};

struct UIViewCommonQuit : UIViewBase {
  CLOSE_BUTTONS(BlackBack_Btn, Close_Btn);
  BUTTONS(Yes_Btn);  // stays
  BUTTONS(No_Btn);   // leaves
  TEXTS(TitleTxt_simple, DescComTxt_simple, TicketRemain_Text_simple);
  IMAGES(LeftItemNumImage);
};

class UICtrlCommonQuit : public UICtrlBase<UICtrlCommonQuit, UIViewCommonQuit, Shows<UICtrlCommonQuitData>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnClickClose() override { Answer(m_data.CloseAction); }
};

}  // namespace ui
