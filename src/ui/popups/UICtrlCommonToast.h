#pragma once
// A short message over everything, which goes by itself. One that is asked for while another stands there is
// dropped, unless the last word counts.
//
//   UICtrlCommonToast::OpenUI("The board is full");
//   UICtrlCommonToast::OpenInstead("Speed 3");
#include <string>

#include "ui/core/UICtrlBase.h"

namespace ui {

struct UICommonToastData {
  std::string TextContent;
  int SpriteId = 0;  // of IconTable, shown when there is no text
};

struct UIViewCommonToast : UIViewBase {
  PARTS(engine::Animation, MainAni);
  TEXTS(CommonText_txt_simple);
  IMAGES(CommonImage_img);
};

class UICtrlCommonToast : public UICtrlBase<UICtrlCommonToast, UIViewCommonToast, Shows<UICommonToastData>> {
 public:
  static UICtrlCommonToast* OpenUI(std::string content) { return UICtrlBase::OpenUI({std::move(content)}); }
  static UICtrlCommonToast* OpenUI(int spriteId) { return UICtrlBase::OpenUI({.SpriteId = spriteId}); }
  static UICtrlCommonToast* OpenInstead(std::string content) {
    CloseUI();
    return OpenUI(std::move(content));
  }

  void OnShow() override;
  bool AndroidBackPressed() override { return true; }  // nothing below is closed by mistake
};

}  // namespace ui
