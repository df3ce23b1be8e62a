#pragma once
// What the player sees of the water race. Between two regattas that is the way through the bay: a buoy for each win,
// and an island with a box for each third one.
#include "activities/race/BoatRacePage.h"
#include "events/waterrace/WaterRaceActivityManager.h"
#include "rewards/ui/PrizeBox.h"

namespace events {

class UICtrlWaterRaceProgress : public BoatRacePageOf<UICtrlWaterRaceProgress, WaterRaceActivityManager> {};

struct UIViewWaterRaceBoxReward : UIViewRacePage {
  LIST_OF(engine::Node, RewardPos);  // where his boat lies after so many wins, and how large it is there
  LIST_OF(rewards::PrizeBox, RewardBoxList);
  NODES(PlayerRoot, PlayerHeadRoot);  // his boat; his head, which isn't seen itself
  IMAGES(Captain);
  PARTS(engine::Animation, Rig);
  TEXTS(Description);
};

class UICtrlWaterRaceBoxReward
    : public ui::UICtrlBase<UICtrlWaterRaceBoxReward, UIViewWaterRaceBoxReward, RacePage> {
 public:
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnNewScreen() override { LieAfter(m_winsShown); }

 private:
  RaceHost& Race() const override { return Manager(); }
  static WaterRaceActivityManager& Manager() { return WaterRaceActivityManager::Instance(); }
  void Refresh(const RaceProgress& progress) override;
  void ShowBoxes();
  const engine::Node* PlaceAfter(int wins) const;  // null: the template has none
  void LieAfter(int wins);
  engine::Task<> Jump(engine::CancelToken shown);
  int m_winsShown = 0;
};

class UICtrlBuffBannerWaterRace : public RaceBannerOf<UICtrlBuffBannerWaterRace, WaterRaceActivityManager> {};

class UICtrlIconWaterRace : public RaceIconOf<UICtrlIconWaterRace, WaterRaceActivityManager> {};

}  // namespace events
