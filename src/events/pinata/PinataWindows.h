#pragma once
// What the player sees of the piñata.
#include "activities/track/TrackPage.h"
#include "activities/track/TrackReward.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/pinata/PinataManager.h"

namespace events {

class UICtrlPinataMain : public ui::UICtrlBase<UICtrlPinataMain, UIViewTrackPage, TrackPage> {
  TrackState Track() const override { return PinataManager::Instance().Track(); }
};

class UICtrlPinataReward
    : public rewards::RewardWindowOf<UICtrlPinataReward, UIViewTrackReward, TrackReward> {};

class UICtrlIconPinata : public UICtrlActivityIcon<UICtrlIconPinata, PinataManager> {
  void OnInit() override;
  void Refresh() override;
  void OnClickBtn() override;
};

}  // namespace events
