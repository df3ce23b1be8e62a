/*
 * Declares the chase's windows, from the start page to the icon, by tying the common race pages to
 * PropellerChaseMgr; they add no behaviour of their own.
 */
#pragma once
// What the player sees of the propeller chase.
#include "activities/race/RacePages.h"
#include "events/propellerchase/PropellerChaseMgr.h"

namespace events {

class UICtrlPropellerChaseStart : public RaceStartOf<UICtrlPropellerChaseStart, PropellerChaseMgr> {};

class UICtrlPropellerChaseInstruction
    : public RaceRulesOf<UICtrlPropellerChaseInstruction, PropellerChaseMgr> {};

class UICtrlPropellerChaseItem : public RaceRowOf<UICtrlPropellerChaseItem, PropellerChaseMgr> {};

// The row and the rules page are passed in as types, so both have to be declared above.
class UICtrlPropellerChaseMain
    : public RaceTableOf<UICtrlPropellerChaseMain, PropellerChaseMgr, UICtrlPropellerChaseItem,
                         UICtrlPropellerChaseInstruction> {};

class UICtrlBuffBannerPropellerChase
    : public RaceBannerOf<UICtrlBuffBannerPropellerChase, PropellerChaseMgr> {};

class UICtrlIconPropellerChase : public RaceIconOf<UICtrlIconPropellerChase, PropellerChaseMgr> {};

}  // namespace events
