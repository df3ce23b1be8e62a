#include "home/HomepageManager.h"

#include "app/LevelEntry.h"
#include "config/GameTable.h"
#include "home/UICtrlTab.h"
#include "level/windows/LevelPopups.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace home {

bool HomepageManager::UIPopSafeSymbol() const {
  const UICtrlTab* shell = UICtrlTab::UICtrl();
  return shell && shell->UIPopSafeSymbol() && IsHomePage();
}

bool HomepageManager::IsPassAllLevel() { return player::User::Instance().MaxLevel > app::LevelCount(); }

void HomepageManager::ClickLevelBtn() {
  constexpr int kMoreToComeText = 910802;
  if (IsPassAllLevel()) {
    ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kMoreToComeText));
  } else {
    level::OpenLevelStart(player::User::Instance().MaxLevel);
  }
}

}  // namespace home
