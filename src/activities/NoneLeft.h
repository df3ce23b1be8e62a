#pragma once
// What a tap on an event's page says to a player who has none of its tokens left: how to get more, or, once the
// time is over, goodbye.
//
//   if (Kept().pickaxeNum < 1) return TellNoneLeft(Manager(), kNoPickaxeText);
#include "activities/ActivityManagerBase.h"
#include "config/GameTable.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace activities {

inline void TellNoneLeft(const ActivityManagerBase& event, int howToGetMore) {
  constexpr int kThatWasTheLast = 914720;
  ui::UICtrlCommonToast::OpenUI(
      config::GameTable::GetStr(event.IsSettling() ? kThatWasTheLast : howToGetMore));
}

}  // namespace activities
