#include "ui/core/WindowList.h"
#include "ui/guides/UICtrlCommonGuide.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonSaveDialog.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlEarnTips.h"
#include "ui/popups/UICtrlLayerChanger.h"
#include "ui/popups/UICtrlProgressHUD.h"
#include "ui/popups/UICtrlWebShow.h"

namespace ui {

void RegisterPopups(WindowList& windows) {
  windows.Add<UICtrlCommonConfirmTip>();
  windows.Add<UICtrlCommonGuide>();
  windows.Add<UICtrlCommonQuit>();
  windows.Add<UICtrlCommonSaveDialog>();
  windows.Add<UICtrlCommonTips>();
  windows.Add<UICtrlCommonToast>();
  windows.Add<UICtrlEarnTips>();
  windows.Add<UICtrlLayerChanger>();
  windows.Add<UICtrlProgressHUD>();
  windows.Add<UICtrlWebShow>();

  engine::RegisterComponent<GuideBackdrop>("GuideBackdrop");
  engine::RegisterComponent<GuideHand>("GuideHand");
}

}  // namespace ui
