#pragma once
// Asks whether to leave an event's page while the player still holds something that is worth something there.
//
//   auto& quit = UICtrlCommonQuit::UIData;
//   quit.Reset();
//   quit.DescStrId = 21721, quit.CostImgStr = "ui_common_coin", quit.RemainNum = "25";
//   UICtrlCommonQuit::OpenUI();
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
  std::function<void()> YesAction, NoAction;  // leaves; stays
  std::function<void()> CloseAction;  // neither: the close button, a tap beside the card, the back key
  void Reset() { *this = {}; }
};

struct UIViewCommonQuit : UIViewBase {
  Part<GUIButton> BlackBack_Btn{this, "BlackBack_Btn"}, Close_Btn{this, "Close_Btn"};
  Part<GUIButton> Yes_Btn{this, "Yes_Btn"};  // stays
  Part<GUIButton> No_Btn{this, "No_Btn"};    // leaves
  Part<SimpleTextMeshPro> TicketRemain_Text{this, "TicketRemain_Text_simple"};
  Part<engine::Image> LeftItemNumImage{this, "LeftItemNumImage"};
  Part<SimpleTextMeshPro> TitleTxt{this, "TitleTxt_simple"};
  Part<SimpleTextMeshPro> DescTxt{this, "DescTxt"}, DescComTxt{this, "DescComTxt_simple"};  // either will do
};

class UICtrlCommonQuit : public UICtrlBase<UIViewCommonQuit> {
 public:
  static inline UICtrlCommonQuitData UIData;  // what the next one shows
  static UICtrlCommonQuit* OpenUI();

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  bool AndroidBackPressed() override;

 private:
  UICtrlCommonQuitData m_data;  // what this one shows, whatever is prepared for the next
  void ShowTitleAndDesc();
  void OnClickQuitButton() { End(m_data.YesAction); }
  void OnClickStayButton() { End(m_data.NoAction); }
  void OnClickCloseButton() { End(m_data.CloseAction); }
  void End(const std::function<void()>& action);
};

}  // namespace ui
