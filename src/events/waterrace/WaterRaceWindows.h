#pragma once
// What the player sees of the water race. Between two regattas that is the way through the bay: a buoy for each win,
// and an island with a box for each third one.
#include "activities/race/RaceBoats.h"
#include "events/waterrace/WaterRaceActivityManager.h"
#include "rewards/ui/PrizeBox.h"

namespace events {

class UICtrlWaterRaceProgress : public RaceBoatsOf<UICtrlWaterRaceProgress, WaterRaceActivityManager> {};

struct UIViewWaterRaceBoxReward : UIViewRacePage {
  LIST_OF(engine::Node, RewardPos);  // where his figure stands after so many wins
  LIST_OF(rewards::PrizeBox, RewardBoxList);
  NODES(PlayerRoot, PlayerHeadRoot);
  TEXTS(Description);
};

class UICtrlWaterRaceBoxReward
    : public ui::UICtrlBase<UICtrlWaterRaceBoxReward, UIViewWaterRaceBoxReward, RacePage> {
 public:
  void OnShow() override;
  void OnOpenAnimationEnd() override;

 private:
  RaceHost& Race() const override { return Manager(); }
  static WaterRaceActivityManager& Manager() { return WaterRaceActivityManager::Instance(); }
  void Refresh(const RaceProgress& progress) override;
  void ShowBoxes();
  engine::Vec3 PlaceAfter(int wins) const;
  engine::Task<> Jump(engine::CancelToken shown);
};

class UICtrlBuffBannerWaterRace : public RaceBannerOf<UICtrlBuffBannerWaterRace, WaterRaceActivityManager> {};

class UICtrlIconWaterRace : public RaceIconOf<UICtrlIconWaterRace, WaterRaceActivityManager> {};

}  // namespace events
