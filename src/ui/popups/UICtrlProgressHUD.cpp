#include "ui/popups/UICtrlProgressHUD.h"

#include "ui/core/UIServices.h"

namespace ui {

constexpr int kWaitStrId = 20238;
constexpr float kDegreesEachStep = -5;  // clockwise

UICtrlProgressHUD* UICtrlProgressHUD::OpenUI() {
  auto* hud = GUIManager::Instance().OpenUI<UICtrlProgressHUD>();
  if (!hud) return nullptr;
  hud->SetIdentityID(UIIdentityEnum::PROGRESS_HUD);
  IsOpenProgressHUD = true;
  UIServices::Current().TryCloseGuideAndGroupNext();
  return hud;
}

void UICtrlProgressHUD::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlProgressHUD::Show() {
  UICtrlBase::Show();
  uiview->Restart_Txt->SetString(kWaitStrId);
}

void UICtrlProgressHUD::SetLoadingTarget(engine::Ref<engine::Node> target) {
  m_LoadingTarget = target;
  if (!m_LoadingOriginalTarget) m_LoadingOriginalTarget = uiview->Circle_Obj->Parent();
  if (!target) return;
  uiview->Circle_Obj->SetParent(target.Get());
  uiview->Circle_Obj->SetLocalPosition({});
}

void UICtrlProgressHUD::ResetLoadingTarget() {
  if (m_LoadingTarget && m_LoadingOriginalTarget && uiview->Circle_Obj) {
    uiview->Circle_Obj->SetParent(m_LoadingOriginalTarget.Get());
    uiview->Circle_Obj->SetLocalPosition({});
  }
  m_LoadingTarget = m_LoadingOriginalTarget = nullptr;
}

void UICtrlProgressHUD::Tick() {
  if (!uiview->Circle_Obj) return;
  uiview->Circle_Obj->SetLocalRotation(uiview->Circle_Obj->LocalRotation() *
                                       engine::Quat::Turn(kDegreesEachStep));
}

void UICtrlProgressHUD::Close() {
  OnClose(true);
  Destroy();
}

void UICtrlProgressHUD::DestroyImmediately() {
  if (uiview) ResetLoadingTarget();
  IsOpenProgressHUD = false;
  UICtrlBase::DestroyImmediately();
}

}  // namespace ui
