#include "account/windows/AccountWindows.h"
#include "account/windows/PlayerQuestions.h"
#include "account/windows/UICtrlAccountDataLoading.h"
#include "core/Registration.h"
#include "ui/core/WindowList.h"

namespace account {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlSavePorgress>();
  windows.Add<UICtrlRestoreProgress>();
  windows.Add<UICtrlLoginGuide>();
  windows.Add<UICtrlLoginResult>();
  windows.Add<UICtrlFacebookReconnect>();
  windows.Add<UICtrlLogout>();
  windows.Add<UICtrlLogoutResult>();
  windows.Add<UICtrlDeleteAccount>();
  windows.Add<UICtrlSwitchAccount>();
  windows.Add<UICtrlLeaveAccount>();
  windows.Add<UICtrlCrossPlatformSelect>();
  windows.Add<UICtrlRestoreProgressConfirm>();
  windows.Add<UICtrlConfirmMigration>();
  windows.Add<UICtrlRestoreSecondConfirm>();
  windows.Add<UICtrlAccountDataLoading>();
});

}  // namespace account
