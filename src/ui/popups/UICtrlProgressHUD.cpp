/*
 * Shows a turning circle with a waiting text, and can lend the circle to another node.
 * IsOpenProgressHUD is true from OnShow to OnEnd, and SetLoadingTarget and ResetLoadingTarget
 * share the circle's first parent, so that it finds its way back.
 */
#include "ui/popups/UICtrlProgressHUD.h"

#include "ui/guides/CommonGuideHelper.h"

namespace ui {

constexpr int kWaitStrId = 20238;
constexpr float kDegreesEachStep = -5;  // clockwise

void UICtrlProgressHUD::OnShow() {
  SetIdentityID(UIIdentityEnum::PROGRESS_HUD);
  IsOpenProgressHUD = true;
  uiview->Restart_Txt->SetString(kWaitStrId);
  CommonGuideHelper::TryCloseGuideAndGroupNext();
}

void UICtrlProgressHUD::SetLoadingTarget(engine::Ref<engine::Node> target) {
  m_LoadingTarget = target;
  // Kept from the first call only: with a second target the circle's parent is already the first
  // target, not its own place.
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
  // A full turn takes 72 ticks.
  uiview->Circle_Obj->SetLocalRotation(uiview->Circle_Obj->LocalRotation() *
                                       engine::Quat::Turn(kDegreesEachStep));
}

void UICtrlProgressHUD::Close() {
  OnClose(true);
  Destroy();
}

void UICtrlProgressHUD::OnEnd() {
  if (uiview) ResetLoadingTarget();
  IsOpenProgressHUD = false;
}

}  // namespace ui
