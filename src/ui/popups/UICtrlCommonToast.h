#pragma once
// A short message over everything, which goes by itself. One that is asked for while another stands there is
// dropped.
//
//   UICtrlCommonToast::OpenUI("The board is full");
#include <string>

#include "ui/core/UICtrlBase.h"

namespace ui {

enum class WayOpenToast { Common = 0 };

struct UICommonToastData {
  WayOpenToast Ways = WayOpenToast::Common;
  std::string TextContent;
  int SpriteId = 0;  // of IconTable, shown when there is no text
  void Reset() { *this = {}; }
};

struct UIViewCommonToast : UIViewBase {
  Part<engine::Animation> MainAni{this, "MainAni"};
  Part<SimpleTextMeshPro> CommonText_txt{this, "CommonText_txt_simple"};
  Part<engine::Image> CommonImage_img{this, "CommonImage_img"};
};

class UICtrlCommonToast : public UICtrlBase<UIViewCommonToast> {
 public:
  static inline UICommonToastData UIData;
  static UICtrlCommonToast* OpenUI(std::string content, WayOpenToast way = WayOpenToast::Common);
  static UICtrlCommonToast* OpenUI(int spriteId, WayOpenToast way = WayOpenToast::Common);

  void InitCtrl() override;
  void Show() override;
  void ShowUp();  // from the start again
  void Close() override;
  bool AndroidBackPressed() override { return true; }  // nothing below is closed by mistake
  void Tick() override;

 private:
  void SetState();
  bool m_isCounting = false;
  float m_mainTimer = 0, m_waitTime = 0;  // seconds
};

}  // namespace ui
