/*
 * Fills the window from its data and answers through Answer: the button runs onGo and then
 * onClose, closing runs onClose alone.
 */
#include "ui/popups/UICtrlEarnTips.h"

#include "core/utils/Objects.h"

namespace ui {

void UICtrlEarnTips::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn, [this] {
    Answer([this] {
      if (m_data.onGo) m_data.onGo();
      if (m_data.onClose) m_data.onClose();
    });
  });
}

void UICtrlEarnTips::OnShow() {
  uiview->Title_simple->SetString(m_data.title);
  uiview->Desc_simple->SetString(m_data.desc);
  uiview->BtnText_simple->SetString(m_data.btnText);
  core::Utils::SetSprite(uiview->Icon, m_data.iconPath, true);
  // A scale of zero or less counts as 1.
  uiview->Icon->GetNode().SetLocalScale(m_data.iconScale > 0 ? m_data.iconScale : 1);
}

}  // namespace ui
