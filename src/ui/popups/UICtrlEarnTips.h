#pragma once
// Tells a player who has none of an event's items left how to earn them, and leads there.
//
//   UICtrlEarnTips::OpenUI({.title = title, .desc = text, .btnText = "Play", .iconPath = "ui_merge_energy",
//                           .onGo = [] { ... }});
#include "ui/core/UICtrlBase.h"

namespace ui {

struct EarnTipsData {
  std::string title, desc, btnText;
  std::string iconPath;  // a sprite
  float iconScale = 1;
  std::function<void()> onGo;
  std::function<void()> onClose;  // however it went, after onGo
};

struct UIViewEarnTips : UIViewBase {
  CLOSE_BUTTONS(BackBtn, CloseBtn);
  BUTTONS(PlayBtn);
  TEXTS(Title_simple, Desc_simple, BtnText_simple);
  IMAGES(Icon);
};

class UICtrlEarnTips : public UICtrlBase<UICtrlEarnTips, UIViewEarnTips, Shows<EarnTipsData>> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnClickClose() override { Answer(m_data.onClose); }
};

}  // namespace ui
