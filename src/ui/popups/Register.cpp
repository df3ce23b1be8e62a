#include "ui/core/WindowList.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonSaveDialog.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlLayerChanger.h"
#include "ui/popups/UICtrlProgressHUD.h"
#include "ui/popups/UICtrlWebShow.h"

namespace ui {

void RegisterPopups(WindowList& windows) {
  windows.Add<UICtrlCommonConfirmTip>();
  windows.Add<UICtrlCommonQuit>();
  windows.Add<UICtrlCommonSaveDialog>();
  windows.Add<UICtrlCommonToast>();
  windows.Add<UICtrlLayerChanger>();
  windows.Add<UICtrlProgressHUD>();
  windows.Add<UICtrlWebShow>();
}

}  // namespace ui
