#pragma once
// What the player sees of the piñata.
#include "activities/EventPage.h"
#include "activities/track/TrackReward.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/pinata/PinataManager.h"

namespace events {

class UICtrlPinataMain : public EventPageOf<UICtrlPinataMain, PinataManager, UIViewTrackPage> {};

class UICtrlPinataReward
    : public rewards::RewardWindowOf<UICtrlPinataReward, UIViewTrackReward, TrackReward> {};

class UICtrlIconPinata : public UICtrlActivityIcon<UICtrlIconPinata, PinataManager> {
  void OnInit() override;
  void Refresh() override;
};

}  // namespace events
