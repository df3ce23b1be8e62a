#include "ui/popups/UICtrlCommonQuit.h"

#include "core/utils/Objects.h"
#include "ui/core/UIServices.h"

namespace ui {

constexpr int kPopUpsAudio = 9;

UICtrlCommonQuit* UICtrlCommonQuit::OpenUI() { return GUIManager::Instance().OpenUI<UICtrlCommonQuit>(); }

void UICtrlCommonQuit::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlCommonQuit::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->BlackBack_Btn, On<&UICtrlCommonQuit::OnClickCloseButton>(this));
  AddUIClickEvent(uiview->Close_Btn, On<&UICtrlCommonQuit::OnClickCloseButton>(this));
  AddUIClickEvent(uiview->No_Btn, On<&UICtrlCommonQuit::OnClickQuitButton>(this));
  AddUIClickEvent(uiview->Yes_Btn, On<&UICtrlCommonQuit::OnClickStayButton>(this));
}

void UICtrlCommonQuit::Show() {
  UICtrlBase::Show();
  m_data = UIData;
  PlayOpenAnim();
  ShowTitleAndDesc();
  UIServices::Current().PlaySound(kPopUpsAudio);
  if (m_data.ShowAction) m_data.ShowAction();
}

void UICtrlCommonQuit::ShowTitleAndDesc() {
  core::Utils::SetString(uiview->DescTxt, uiview->DescComTxt, m_data.DescStrId);
  core::Utils::SetSprite(uiview->LeftItemNumImage, m_data.CostImgStr, true);
  uiview->LeftItemNumImage->GetNode().SetLocalScale(m_data.CostImgScale);
  uiview->TicketRemain_Text->SetString(m_data.RemainNum);
}

void UICtrlCommonQuit::End(const std::function<void()>& action) {
  if (IsOpening()) return;
  if (action) action();
  Destroy();
}

bool UICtrlCommonQuit::AndroidBackPressed() {
  OnClickCloseButton();
  return true;
}

}  // namespace ui
