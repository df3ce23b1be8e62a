/*
 * Shows the text, or the icon of SpriteId when the text is empty, and starts the animation. What
 * Play returns is the delay after which the toast closes itself.
 */
#include "ui/popups/UICtrlCommonToast.h"

#include "config/tables/IconTable.h"
#include "core/utils/Objects.h"

namespace ui {

void UICtrlCommonToast::OnShow() {
  const bool isPicture = m_data.TextContent.empty();
  View()->GetNode().SetLocalPosition({});  // who opened the last one may have moved it
  uiview->CommonImage_img.SetActive(isPicture);
  uiview->CommonText_txt_simple.SetActive(!isPicture);
  if (isPicture) {
    core::Utils::SetSprite(uiview->CommonImage_img,
                           config::GameTable::IconTableAsset.GetIcon(m_data.SpriteId), true);
  } else {
    uiview->CommonText_txt_simple->SetString(m_data.TextContent);
  }
  RegisterTimer(uiview->MainAni->Play("commontoast"), [this] { Close(); });
}

}  // namespace ui
