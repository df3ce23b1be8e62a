#include "activities/NoneLeft.h"

#include "config/GameTable.h"
#include "home/HomepageManager.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlEarnTips.h"

namespace activities {

using config::GameTable::GetStr;

void TellThatWasTheLast() {
  constexpr int kText = 914720;
  ui::UICtrlCommonToast::OpenUI(GetStr(kText));
}

void TellToUseTheRest() {
  constexpr int kText = 914722;
  ui::UICtrlCommonToast::OpenUI(GetStr(kText));
}

void TellNoneLeft(ui::IUICtrlBase& page, const ActivityManagerBase& event, WayToEarn way) {
  constexpr int kPlay = 21485;
  if (event.IsSettling()) return TellThatWasTheLast();
  ui::UICtrlEarnTips::OpenUI({.title = GetStr(way.title),
                              .desc = GetStr(way.text),
                              .btnText = GetStr(kPlay),
                              .iconPath = way.sprite.empty() ? event.TokensLeft().sprite : way.sprite,
                              .onGo = [page = engine::Ref(&page)] {
                                if (page) page->Destroy();
                                home::HomepageManager::Instance().ClickLevelBtn();
                              }});
}

}  // namespace activities
