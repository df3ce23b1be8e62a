/*
 * Sets the title, has the page shown below the bar, and hides it when the window ends.
 */
#include "ui/popups/UICtrlWebShow.h"

#include "app/device/WebPage.h"
#include "engine/window/Window.h"
#include "ui/core/GUIManager.h"

namespace ui {

constexpr float kPageHeight = 1920;  // for which the title bar is drawn

void UICtrlWebShow::OnShow() {
  uiview->TitleTxt->SetString(m_data.TitleStr);
  const float bar = uiview->TitleGroupRect->Size().y + GUIManager::Instance().UITopSafeDistance();
  // A bar of 192 on a window 2400 pixels high becomes 240.
  app::WebPage::Current().Show(m_data.Url, int(bar / kPageHeight * engine::Window::Size().y));
}

void UICtrlWebShow::OnEnd() { app::WebPage::Current().Hide(); }

}  // namespace ui
