#pragma once
// What a tap on an event's page says to a player who has none of its tokens left: what each kind of level brings,
// with a button to the next one; or, once the time is over, goodbye.
//
//   if (Kept().pickaxeNum < 1) return TellNoneLeft(*this, Manager(), {.title = kMoreTitle, .text = kMoreText});
#include <string>

#include "activities/ActivityManagerBase.h"
#include "ui/core/IUICtrlBase.h"

namespace activities {

struct WayToEarn {
  int title = 0, text = 0;
  std::string sprite = {};  // of a token; else that of TokensLeft
};

void TellThatWasTheLast();
void TellToUseTheRest();  // the time is over, and some are left
void TellNoneLeft(ui::IUICtrlBase& page, const ActivityManagerBase& event, WayToEarn way);

}  // namespace activities
