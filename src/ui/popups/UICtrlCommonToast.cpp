#include "ui/popups/UICtrlCommonToast.h"

#include "config/tables/IconTable.h"
#include "core/utils/Objects.h"

namespace ui {

constexpr std::string_view kClipName = "commontoast";

UICtrlCommonToast* UICtrlCommonToast::OpenUI(std::string content, WayOpenToast way) {
  UIData = {way, std::move(content), 0};
  return GUIManager::Instance().OpenUI<UICtrlCommonToast>();
}

UICtrlCommonToast* UICtrlCommonToast::OpenUI(int spriteId, WayOpenToast way) {
  UIData = {way, {}, spriteId};
  return GUIManager::Instance().OpenUI<UICtrlCommonToast>();
}

void UICtrlCommonToast::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlCommonToast::Show() {
  UICtrlBase::Show();
  SetState();
  ShowUp();
}

void UICtrlCommonToast::SetState() {
  const bool isPicture = UIData.TextContent.empty();
  uiview->CommonImage_img.SetActive(isPicture);
  uiview->CommonText_txt.SetActive(!isPicture);
  if (isPicture) {
    core::Utils::SetSprite(uiview->CommonImage_img,
                           config::GameTable::IconTableAsset.GetIcon(UIData.SpriteId), true);
  } else {
    uiview->CommonText_txt->SetString(UIData.TextContent);
  }
}

void UICtrlCommonToast::ShowUp() {
  m_waitTime = uiview->MainAni->Play(kClipName);
  m_isCounting = true;
  m_mainTimer = 0;
}

void UICtrlCommonToast::Tick() {
  if (!m_isCounting) return;
  if (m_mainTimer >= m_waitTime) return Close();
  m_mainTimer += engine::Time::Delta();
}

void UICtrlCommonToast::Close() {
  m_isCounting = false;
  UIData.Reset();
  UICtrlBase::Close();
}

}  // namespace ui
