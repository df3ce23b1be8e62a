#include "ui/popups/UICtrlWebShow.h"

#include "engine/window/Window.h"
#include "ui/core/UIServices.h"

namespace ui {

constexpr float kPageHeight = 1920;  // for which the title bar is drawn

void UICtrlWebShow::OnShow() {
  uiview->TitleTxt->SetString(m_data.TitleStr);
  const float bar = uiview->TitleGroupRect->Size().y;
  UIServices::Current().ShowWebPage(m_data.Url, int(bar / kPageHeight * engine::Window::Size().y));
}

void UICtrlWebShow::OnEnd() { UIServices::Current().HideWebPage(); }

}  // namespace ui
