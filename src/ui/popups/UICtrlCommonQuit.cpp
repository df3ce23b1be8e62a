/*
 * Shows what the player still holds and passes on his choice to leave or stay.
 */
#include "ui/popups/UICtrlCommonQuit.h"

#include "core/utils/Objects.h"

namespace ui {

void UICtrlCommonQuit::RegisterEvent() {
  // The pairs are crossed on purpose: No_Btn leaves and so runs YesAction, while Yes_Btn stays and
  // runs NoAction.
  AddUIClickEvent(uiview->No_Btn, [this] { Answer(m_data.YesAction); });
  AddUIClickEvent(uiview->Yes_Btn, [this] { Answer(m_data.NoAction); });
}

void UICtrlCommonQuit::OnShow() {
  uiview->DescComTxt_simple->SetString(m_data.DescStrId);
  core::Utils::SetSprite(uiview->LeftItemNumImage, m_data.CostImgStr);
  uiview->LeftItemNumImage->GetNode().SetLocalScale(m_data.CostImgScale);
  uiview->TicketRemain_Text_simple->SetString(m_data.RemainNum);
  if (m_data.ShowAction) m_data.ShowAction();
}

}  // namespace ui
