#include "ui/popups/UICtrlCommonConfirmTip.h"

#include "ui/core/UIServices.h"

namespace ui {
namespace {

constexpr int kPopUpsAudio = 9;
constexpr int kYesStrId = 10108, kNoStrId = 10109;

}  // namespace

UICtrlCommonConfirmTip* UICtrlCommonConfirmTip::OpenUI() {
  return GUIManager::Instance().OpenUI<UICtrlCommonConfirmTip>();
}

void UICtrlCommonConfirmTip::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlCommonConfirmTip::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->BlackBack_Btn, On<&UICtrlCommonConfirmTip::OnClickBlackBack>(this));
  AddUIClickEvent(uiview->Close_Btn, On<&UICtrlCommonConfirmTip::OnClickCloseButton>(this));
  AddUIClickEvent(uiview->No_Btn, On<&UICtrlCommonConfirmTip::OnClickNoButton>(this));
  AddUIClickEvent(uiview->Yes_Btn, On<&UICtrlCommonConfirmTip::OnClickYesButton>(this));
  AddUIClickEvent(uiview->SingleYes_Btn, On<&UICtrlCommonConfirmTip::OnClickYesButton>(this));
}

void UICtrlCommonConfirmTip::Show() {
  UICtrlBase::Show();
  m_data = UIData;
  UpdateTipContent();
  PlayOpenAnim();
  UIServices::Current().PlaySound(kPopUpsAudio);
}

void UICtrlCommonConfirmTip::UpdateTipContent() {
  uiview->SingleBtnGroup_obj.SetActive(m_data.IsHideNoBtn);
  uiview->DoubleBtnGroup_obj.SetActive(!m_data.IsHideNoBtn);
  uiview->LightBg.SetActive(m_data.IsShowLightBg);
  uiview->Title_Text->SetString(m_data.Title);
  if (m_data.ContentStr.empty()) {
    uiview->Tip_Text->SetString(m_data.Content);
  } else {
    uiview->Tip_Text->SetString(m_data.ContentStr);
  }
  const int yes = m_data.YesStrId < 1 ? kYesStrId : m_data.YesStrId;
  uiview->Yes_Text->SetString(yes);
  uiview->Single_Yes_Text->SetString(yes);
  uiview->No_Text->SetString(m_data.NoStrId < 1 ? kNoStrId : m_data.NoStrId);
}

// A tap that hits a window while it still pops in was meant for what lay there before.
void UICtrlCommonConfirmTip::OnClickYesButton() {
  if (IsOpening()) return;
  if (m_data.YesAction) m_data.YesAction();
  Destroy();
}

void UICtrlCommonConfirmTip::OnClickNoButton() {
  if (IsOpening()) return;
  if (m_data.NoAction) m_data.NoAction();
  Destroy();
}

void UICtrlCommonConfirmTip::OnClickCloseButton() {
  if (IsOpening()) return;
  if (m_data.CloseActiion) m_data.CloseActiion("closebutton");
  Destroy();
}

void UICtrlCommonConfirmTip::OnClickBlackBack() {
  if (IsOpening() || m_data.DisableBlackBackClose) return;
  if (m_data.CloseActiion) m_data.CloseActiion("other");
  Destroy();
}

bool UICtrlCommonConfirmTip::AndroidBackPressed() {
  OnClickNoButton();
  return true;
}

}  // namespace ui
