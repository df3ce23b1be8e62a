#pragma once
// What the player sees of the race voyage.
#include "activities/race/RaceBoats.h"
#include "events/racevoyage/RaceVoyageManager.h"

namespace events {

class UICtrlRaceVoyageOpen : public RaceStartOf<UICtrlRaceVoyageOpen, RaceVoyageManager> {};

class UICtrlRaceVoyageInstruction : public RaceRulesOf<UICtrlRaceVoyageInstruction, RaceVoyageManager> {};

class UICtrlRaceVoyageStage
    : public RaceBoatsOf<UICtrlRaceVoyageStage, RaceVoyageManager, UICtrlRaceVoyageInstruction> {};

class UICtrlBuffBannerRaceVoyage : public RaceBannerOf<UICtrlBuffBannerRaceVoyage, RaceVoyageManager> {};

class UICtrlIconRaceVoyage : public RaceIconOf<UICtrlIconRaceVoyage, RaceVoyageManager> {};

}  // namespace events
