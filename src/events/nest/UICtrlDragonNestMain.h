#pragma once
// The island of the nest.
#include "activities/EventWindow.h"
#include "events/nest/DragonNestMgr.h"

namespace events {

struct UIViewDragonNestMain : UIViewEventWindow {};

class UICtrlDragonNestMain : public EventWindowOf<UICtrlDragonNestMain, DragonNestMgr, UIViewDragonNestMain> {
};

}  // namespace events
