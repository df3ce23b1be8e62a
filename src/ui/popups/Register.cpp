/*
 * Enters the windows, components and tables of the pop-ups in the program's lists. Each constant
 * hands its list type a function that adds the entries, so nothing here is called by name. Being
 * const at namespace scope, they are local to this file, and other files can use the same names.
 */
#include "core/Register.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"
#include "ui/guides/UICtrlCommonGuide.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/PopupStepAnim.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"
#include "ui/popups/UICtrlCommonDialog.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonSaveDialog.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlEarnTips.h"
#include "ui/popups/UICtrlLayerChanger.h"
#include "ui/popups/UICtrlProgressHUD.h"
#include "ui/popups/UICtrlWebShow.h"

namespace ui {

const core::Registration<WindowList> s_windows([](WindowList& windows) {
  windows.Add<UICtrlCommonConfirmTip>();
  windows.Add<UICtrlCommonDialog>();
  windows.Add<UICtrlCommonGuide>();
  windows.Add<UICtrlCommonQuit>();
  windows.Add<UICtrlCommonSaveDialog>();
  windows.Add<UICtrlCommonTips>();
  windows.Add<UICtrlCommonToast>();
  windows.Add<UICtrlEarnTips>();
  windows.Add<UICtrlLayerChanger>();
  windows.Add<UICtrlProgressHUD>();
  windows.Add<UICtrlWebShow>();
});

// Components are entered under a string that is written out apart from the class name: renaming
// the class doesn't change it.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<GuideBackdrop>("GuideBackdrop");
  components.Add<GuideHand>("GuideHand");
  components.Add<PopupStepAnim>("PopupStepAnim");
});

// The table's name goes together with the asset object that belongs to it.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("AutoPopTable", config::GameTable::AutoPopTableAsset);
});

}  // namespace ui
