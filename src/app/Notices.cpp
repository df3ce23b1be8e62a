#include "app/Notices.h"

#include <optional>
#include <string_view>

#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "engine/loop/Task.h"
#include "engine/loop/Time.h"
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
// As long as there is no room each attempt to save fails. He knows it then.
void ShowLowMemory() {
  constexpr double kSavedAgain = 300;  // seconds without a failure
  static std::optional<double> last;
  const double now = engine::Time::Scaled(), before = last.value_or(now - 2 * kSavedAgain);
  last = now;
  if (now - before > kSavedAgain) TellAtHome(23661, 23662, "Memory_Popup_Show").Start();
}

}  // namespace app
