/*
 * Declares the piñata's page, reward window and icon; the bases are given the manager or the view
 * as template arguments, and the overrides add what is special to the piñata.
 */
#pragma once
// What the player sees of the piñata.
#include "activities/EventPage.h"
#include "activities/track/TrackReward.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/pinata/PinataManager.h"
#include "rewards/ui/PrizeBox.h"

namespace events {

struct UIViewPinataMain : UIViewTrackPage {
  PARTS(rewards::PrizeBox, Prizes);  // of the piñata that is next
};

class UICtrlPinataMain : public EventPageOf<UICtrlPinataMain, PinataManager, UIViewPinataMain> {
  void OnShow() override;
  std::string Text(const EventProgress& progress) const override;
};

// Adds nothing to its base; PinataManager::DuePrize names it as the window for the prize.
class UICtrlPinataReward
    : public rewards::RewardWindowOf<UICtrlPinataReward, UIViewTrackReward, TrackReward> {};

class UICtrlIconPinata : public UICtrlActivityIcon<UICtrlIconPinata, PinataManager> {
  void OnInit() override;
  void Refresh() override;
};

}  // namespace events
