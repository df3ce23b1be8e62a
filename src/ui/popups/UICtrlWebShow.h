#pragma once
// A page of the web below a title bar with a way back. The page itself is shown by the phone (UIServices).
//
//   UICtrlWebShow::UIData = {.Url = address, .TitleStr = "News"};
//   UICtrlWebShow::OpenUI();
#include <functional>
#include <string>

#include "ui/core/UICtrlBase.h"

namespace ui {

struct UIWebShowData {
  std::string Url, TitleStr;
  std::function<void()> CloseAction;
  void Reset() { *this = {}; }
};

struct UIViewWebShow : UIViewBase {
  Part<engine::RectTransform> TitleGroupRect{this, "TitleGroupRect"};
  Part<GUIButton> BackBtn{this, "BackBtn"};
  Part<SimpleTextMeshPro> TitleTxt{this, "TitleTxt"};
};

class UICtrlWebShow : public UICtrlBase<UIViewWebShow> {
 public:
  static inline UIWebShowData UIData;
  static UICtrlWebShow* OpenUI();
  void ShowWeb(const std::string& url);

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  void Close() override { Destroy(); }
  void DestroyImmediately() override;
  bool AndroidBackPressed() override;
};

}  // namespace ui
