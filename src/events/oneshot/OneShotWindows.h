#pragma once
// What the player sees of the streak cup: a forge whose fire grows with each level won in a row.
#include "activities/EventWindow.h"
#include "activities/race/RacePages.h"
#include "events/oneshot/OneShotManager.h"
#include "rewards/ui/GUIRewardsDisplay.h"

namespace events {

// What the next won level pays, and how high the fire burns for it: "StreakFire" in templates.
struct FireStep : ui::PartGroup {
  NODES(Lit, Chosen);
  TEXTS(Factor);
};
struct UIItemStreakFire : ui::PartGroup {
  UIItemStreakFire() { MayLackParts(); }  // not each has a flame
  NODES(Flame, Smoke);
  LIST_OF(FireStep, Steps);
  void Show(int step) const;
  void Burn(int from, int to) const;  // it grows, or goes out
};

// ---------------------------------------------------------------- before the first level

struct UIViewOneShotOpen : UIViewRacePage {
  PARTS(UIItemStreakFire, Fire);
};
class UICtrlOneShotOpen
    : public RaceWindowOf<UICtrlOneShotOpen, OneShotManager, UIViewOneShotOpen, RacePage> {
  void Refresh(const RaceProgress& progress) override;
  void OnPlay() override;
};

// ---------------------------------------------------------------- who stands where

class UICtrlOneShotListCell : public RaceRowOf<UICtrlOneShotListCell, OneShotManager> {};

struct UIViewOneShotList : UIViewRaceTable {
  PARTS(UIItemStreakFire, Fire);
  PARTS(ui::ProgressBar, GiftBar);
  TEXTS(GiftText);
  BUTTONS(GiftBtn);
};
class UICtrlOneShotList
    : public RaceWindowOf<UICtrlOneShotList, OneShotManager, UIViewOneShotList, RaceTable> {
 public:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnPlay() override;
  void OnEnd() override { ShowGifts({}); }

 protected:
  ui::IInfiniteScrollViewItem* AddRow(engine::Node* root) const override {
    return UICtrlOneShotListCell::OpenChildUI(root);
  }
  void OpenRules() const override;

 private:
  void ShowGifts(std::function<void()> then);
  void ShowTrack(const OneShotTrack& track);
  engine::Task<> FillBar(OneShotTrack track, engine::CancelToken shown);
  rewards::RewardList m_gifts;  // that were reached since he has looked last
  OneShotTrack m_before;
};

struct UIViewOneShotInstruction : UIViewEventRules {
  TEXTS(Steps);  // up to which factor wins in a row pay
};
class UICtrlOneShotInstruction : public ui::UICtrlBase<UICtrlOneShotInstruction, UIViewOneShotInstruction> {
  void OnShow() override;
};

// ---------------------------------------------------------------- the gifts on the way

struct UIViewOneShotRewardItem : ui::UIViewBase {
  TEXTS(LevelTxt);
  NODES(Current, Got);
  PARTS(rewards::GUIRewardsDisplay, Rewards);
};
class UICtrlOneShotRewardItem : public ui::UICtrlBase<UICtrlOneShotRewardItem, UIViewOneShotRewardItem,
                                                      ui::GUIInfiniteScrollViewItemBase<>> {
  void OnRefresh() override;
};

struct UIViewOneShotReward : UIViewEventWindow {
  CLOSE_BUTTONS(BackBgBtn);
  PARTS(ui::GUIInfiniteScrollView, MainSlider);
};
class UICtrlOneShotReward : public EventWindowOf<UICtrlOneShotReward, OneShotManager, UIViewOneShotReward> {
  void OnShow() override;
};

// ---------------------------------------------------------------- below a level's card, and at home

struct UIViewBuffBannerOneShot : ui::UIViewBase {
  IMAGES(Board, Line);
  BUTTONS(BgBtn);
  NODES(ClockRoot);
  PARTS(UIItemStreakFire, Fire);
};
class UICtrlBuffBannerOneShot : public ui::UICtrlBase<UICtrlBuffBannerOneShot, UIViewBuffBannerOneShot,
                                                      home::UICtrlBuffBannerActivityBase> {
  void RegisterEvent() override;
  void OnShow() override;
};

class UICtrlIconOneShot : public RaceIconOf<UICtrlIconOneShot, OneShotManager> {
  void Refresh() override;
  int m_fire = -1;  // that it shows
};

}  // namespace events
