#pragma once
// Turns while the game waits for a server or a download. Whoever opened it closes it.
#include "ui/core/UICtrlBase.h"

namespace ui {

struct UIViewProgressHUD : UIViewBase {
  NODES(Circle_Obj, Loading_Obj);
  TEXTS(Restart_Txt);
};

class UICtrlProgressHUD : public UICtrlBase<UICtrlProgressHUD, UIViewProgressHUD> {
 public:
  static inline bool IsOpenProgressHUD = false;

  // Turns on that node instead of in the middle, until it is reset or closed.
  void SetLoadingTarget(engine::Ref<engine::Node> target);
  void ResetLoadingTarget();
  void SetLoadingTextVisible(bool visible) { uiview->Loading_Obj.SetActive(visible); }

  void OnShow() override;
  std::string_view OpenClip() const override { return {}; }  // it stands there at once
  void Close() override;
  void OnEnd() override;
  void Tick() override;

 private:
  engine::Ref<engine::Node> m_LoadingTarget, m_LoadingOriginalTarget;
};

}  // namespace ui
