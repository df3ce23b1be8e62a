#include "app/Notices.h"

#include <string_view>

#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "engine/loop/Task.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace app {
namespace {

// Once the player is at home, and not while an earlier one waits or is open.
engine::Task<> TellAtHome(int title, int content, std::string_view report) {
  static bool isWaiting = false;
  if (isWaiting || ui::GUIManager::Instance().GetUI<ui::UICtrlCommonConfirmTip>()) co_return;
  isWaiting = true;
  auto atHome = [] { return AppStateManager::Instance().IsMainState(); };
  co_await engine::Until(atHome);
  isWaiting = false;
  ui::UICtrlCommonConfirmTip::OpenUI(
      {.Title = title, .Content = content, .YesStrId = 10065, .IsHideNoBtn = true});
  if (!report.empty()) analytics::Report(report);
}

}  // namespace

void ShowProgressLost() { TellAtHome(910100, 910101, {}).Start(); }
void ShowLowMemory() { TellAtHome(23661, 23662, "Memory_Popup_Show").Start(); }

}  // namespace app
