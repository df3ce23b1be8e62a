#pragma once
// Turns while the game waits for a server or a download. Whoever opened it closes it.
#include "ui/core/UICtrlBase.h"

namespace ui {

struct UIViewProgressHUD : UIViewBase {
  Part<engine::Node> Circle_Obj{this, "Circle_Obj"};
  Part<engine::Node> Loading_Obj{this, "Loading_Obj"};
  Part<SimpleTextMeshPro> Restart_Txt{this, "Restart_Txt"};
};

class UICtrlProgressHUD : public UICtrlBase<UIViewProgressHUD> {
 public:
  static UICtrlProgressHUD* OpenUI();
  static inline bool IsOpenProgressHUD = false;

  // Turns on that node instead of in the middle, until it is reset or closed.
  void SetLoadingTarget(engine::Ref<engine::Node> target);
  void ResetLoadingTarget();
  void SetLoadingTextVisible(bool visible) { uiview->Loading_Obj.SetActive(visible); }

  void InitCtrl() override;
  void Show() override;
  void Close() override;
  void DestroyImmediately() override;
  void Tick() override;

 private:
  engine::Ref<engine::Node> m_LoadingTarget, m_LoadingOriginalTarget;
};

}  // namespace ui
