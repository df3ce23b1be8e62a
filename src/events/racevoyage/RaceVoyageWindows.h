#pragma once
// What the player sees of the race voyage.
#include "activities/race/BoatRacePage.h"
#include "events/racevoyage/RaceVoyageManager.h"

namespace events {

struct UIViewRaceVoyageOpen : UIViewRaceStart {
  LIST_OF(engine::Node, Rivals);  // at the pier, fewer in later stages
  IMAGES(Captain);                // the player, in his boat
  NODES(HeadRoot);                // of his head, which isn't seen itself
};
class UICtrlRaceVoyageOpen
    : public RaceWindowOf<UICtrlRaceVoyageOpen, RaceVoyageManager, UIViewRaceVoyageOpen, RaceStart> {
  void InitCtrl() override { activities::ShowSelfAsCaptain(*uiview->Captain, *uiview->HeadRoot); }
  void Refresh(const RaceProgress& progress) override {
    RaceStart::Refresh(progress);
    for (size_t i = 0; i < uiview->Rivals.size(); ++i)
      uiview->Rivals[i]->SetActive(int(i) < RaceVoyageManager::GetNeedRobotCount(progress.stage));
  }
};

class UICtrlRaceVoyageInstruction : public RaceRulesOf<UICtrlRaceVoyageInstruction, RaceVoyageManager> {};

class UICtrlRaceVoyageStage
    : public BoatRacePageOf<UICtrlRaceVoyageStage, RaceVoyageManager, UICtrlRaceVoyageInstruction> {};

class UICtrlBuffBannerRaceVoyage : public RaceBannerOf<UICtrlBuffBannerRaceVoyage, RaceVoyageManager> {};

class UICtrlIconRaceVoyage : public RaceIconOf<UICtrlIconRaceVoyage, RaceVoyageManager> {};

}  // namespace events
