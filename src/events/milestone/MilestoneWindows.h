#pragma once
// What the player sees of the milestone track. Its figures are those of the piñata.
#include "activities/track/TrackPage.h"
#include "activities/track/TrackReward.h"
#include "events/milestone/MilestoneManager.h"
#include "home/icons/UICtrlIconBase.h"

namespace events {

class UICtrlMilestoneMain : public ui::UICtrlBase<UICtrlMilestoneMain, UIViewTrackPage, TrackPage> {
  TrackState Track() const override { return MilestoneManager::Instance().Track(); }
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
