#include "ui/popups/UICtrlWebShow.h"

#include "engine/window/Window.h"
#include "ui/core/UIServices.h"

namespace ui {

constexpr float kPageHeight = 1920;  // for which the title bar is drawn

UICtrlWebShow* UICtrlWebShow::OpenUI() { return GUIManager::Instance().OpenUI<UICtrlWebShow>(); }

void UICtrlWebShow::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlWebShow::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->BackBtn, On<&UICtrlWebShow::Destroy>(this));
}

void UICtrlWebShow::Show() {
  UICtrlBase::Show();
  uiview->TitleTxt->SetString(UIData.TitleStr);
  ShowWeb(UIData.Url);
}

void UICtrlWebShow::ShowWeb(const std::string& url) {
  const float bar = uiview->TitleGroupRect->Size().y;
  UIServices::Current().ShowWebPage(url, int(bar / kPageHeight * engine::Window::Size().y));
}

bool UICtrlWebShow::AndroidBackPressed() {
  Destroy();
  return true;
}

void UICtrlWebShow::DestroyImmediately() {
  UIServices::Current().HideWebPage();
  const auto closeAction = std::exchange(UIData, {}).CloseAction;
  UICtrlBase::DestroyImmediately();
  if (closeAction) engine::Guarded("close action", closeAction);
}

}  // namespace ui
