#pragma once
// What the player sees of the milestone track: a road with gifts.
#include "activities/EventPage.h"
#include "activities/track/TrackReward.h"
#include "events/milestone/MilestoneManager.h"
#include "home/icons/UICtrlIconBase.h"

namespace events {

class UICtrlMilestoneMain : public EventPageOf<UICtrlMilestoneMain, MilestoneManager, UIViewTrackPage> {
  void InitCtrl() override;
};

class UICtrlMilestoneReward
    : public rewards::RewardWindowOf<UICtrlMilestoneReward, UIViewTrackReward, TrackReward> {};

class UICtrlIconMilestone : public home::UICtrlIconBase<UICtrlIconMilestone> {
  void OnInit() override;
  void SpanTick() override;
  void OnClickBtn() override;
};

}  // namespace events
