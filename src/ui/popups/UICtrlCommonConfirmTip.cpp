/*
 * Fills the card from m_data and turns each button, or the back key, into one answer.
 */
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace ui {

void UICtrlCommonConfirmTip::RegisterEvent() {
  // Both yes buttons are wired alike, since OnShow decides which group of buttons is seen.
  for (GUIButton* yes : {uiview->Yes_Btn.Get(), uiview->SingleYes_Btn.Get()}) {
    AddUIClickEvent(yes, [this] { Answer(m_data.YesAction); });
  }
  AddUIClickEvent(uiview->No_Btn, [this] { Answer(m_data.NoAction); });
  AddUIClickEvent(uiview->Close_Btn, [this] { OnClickClose("closebutton"); });
  AddUIClickEvent(uiview->BlackBack_Btn, [this] {
    // Looked up at the tap, not at registration, so it follows the data of the card that is shown.
    if (!m_data.DisableBlackBackClose) OnClickClose("other");
  });
}

void UICtrlCommonConfirmTip::OnShow() {
  uiview->SingleBtnGroup_obj.SetActive(m_data.IsHideNoBtn);
  uiview->DoubleBtnGroup_obj.SetActive(!m_data.IsHideNoBtn);
  uiview->LightBg.SetActive(m_data.IsShowLightBg);
  uiview->Title_Text_simple->SetString(m_data.Title);
  if (m_data.ContentStr.empty()) {
    uiview->Tip_Text_simple->SetString(m_data.Content);
  } else {
    uiview->Tip_Text_simple->SetString(m_data.ContentStr);
  }
  uiview->Yes_Text_simple->SetString(m_data.YesStrId);
  uiview->Single_Yes_Text_simple->SetString(m_data.YesStrId);
  uiview->No_Text_simple->SetString(m_data.NoStrId);
}

void UICtrlCommonConfirmTip::OnClickClose(std::string how) {
  Answer([this, how = std::move(how)] {
    if (m_data.CloseActiion) m_data.CloseActiion(how);
  });
}

bool UICtrlCommonConfirmTip::AndroidBackPressed() {
  // Back counts as a no, even on a card with one button, and doesn't reach CloseActiion. The key
  // is used up even while no taps are taken.
  if (TakesTaps()) Answer(m_data.NoAction);
  return true;
}

}  // namespace ui
