#pragma once
// A page of the web below a title bar with a way back. The page itself is shown by the phone.
//
//   UICtrlWebShow::OpenUI({.Url = address, .TitleStr = "News"});
#include <string>

#include "ui/core/UICtrlBase.h"

namespace ui {

struct UIWebShowData {
  std::string Url, TitleStr;
};

struct UIViewWebShow : UIViewBase {
  PARTS(engine::RectTransform, TitleGroupRect);
  CLOSE_BUTTONS(BackBtn);
  TEXTS(TitleTxt);
};

class UICtrlWebShow : public UICtrlBase<UICtrlWebShow, UIViewWebShow, Shows<UIWebShowData>> {
 public:
  void OnShow() override;
  void Close() override { Destroy(); }
  void OnEnd() override;
};

}  // namespace ui
