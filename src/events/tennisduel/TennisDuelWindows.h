#pragma once
// What the player sees of the tennis duel.
#include "activities/race/RacePages.h"
#include "events/tennisduel/TennisDuelManager.h"

namespace events {

class UICtrlTennisDuelStartWithRank : public RaceStartOf<UICtrlTennisDuelStartWithRank, TennisDuelManager> {};

class UICtrlTennisDuelInstructionWithRank
    : public RaceRulesOf<UICtrlTennisDuelInstructionWithRank, TennisDuelManager> {};

class UICtrlTennisDuelItem : public RaceRowOf<UICtrlTennisDuelItem, TennisDuelManager> {};

class UICtrlTennisDuelMain : public RaceTableOf<UICtrlTennisDuelMain, TennisDuelManager, UICtrlTennisDuelItem,
                                                UICtrlTennisDuelInstructionWithRank> {};

class UICtrlBuffBannerTennisDuel : public RaceBannerOf<UICtrlBuffBannerTennisDuel, TennisDuelManager> {};

class UICtrlIconTennisDuel : public RaceIconOf<UICtrlIconTennisDuel, TennisDuelManager> {};

}  // namespace events
