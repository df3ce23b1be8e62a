#pragma once
// What the player sees of the milestone track. Its figures are those of the piñata.
#include "activities/milestone/MilestoneManager.h"
#include "activities/track/TrackPage.h"
#include "activities/track/TrackReward.h"
#include "home/icons/UICtrlIconBase.h"

namespace activities {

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

}  // namespace activities
