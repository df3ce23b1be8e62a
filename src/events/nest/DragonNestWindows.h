#pragma once
// What leads to the nest: its icon at home, and the page that tells of it.
#include "activities/EventWindow.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/nest/DragonNestMgr.h"

namespace events {

class UICtrlIconDragonNest : public UICtrlCollectingIcon<UICtrlIconDragonNest, DragonNestMgr> {};

struct UIViewDragonNestStart : UIViewEventWindow {
  BUTTONS(Info_Button, Start_Button);
};
class UICtrlDragonNestStart
    : public EventWindowOf<UICtrlDragonNestStart, DragonNestMgr, UIViewDragonNestStart> {};

}  // namespace events
