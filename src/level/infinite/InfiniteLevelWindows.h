#pragma once
// What the player sees of the levels that follow the last one: the page with which a round begins, the contest with its
// cups, gifts and places, and how the round has ended.
#include "activities/EventWindow.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "rewards/ui/PrizeBox.h"
#include "social/PlayerRow.h"
#include "ui/widgets/lists/RankedList.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace level {

void ShowInfiniteLevelRewards(rewards::RewardList rewards);  // that were given, at home; nothing for none

// The gate to the round's map shuts before home. As a round begins, it waits for the player; for a finer cup it opens
// by itself, on another look.
enum class InfiniteLevelGate { Begin, Upgrade };
struct UIViewInfiniteLevelBegin : ui::UIViewBase {
  CLOSE_BUTTONS(ContinueBtn_btn);
  PARTS(engine::RectTransform, GateTrans);
  NODES(InfoRoot_obj);
};
class UICtrlInfiniteLevelBegin : public ui::UICtrlBase<UICtrlInfiniteLevelBegin, UIViewInfiniteLevelBegin,
                                                       ui::Shows<InfiniteLevelGate>> {
  void RegisterEvent() override;
  void OnShow() override;
  std::string_view OpenClip() const override { return "ui_anim_lnfiniteLevelStart_close"; }  // it shuts
  void OnOpenAnimationEnd() override;
  void OnEnd() override;
  void OnClickClose() override;
  void FitToScreen();
  void OpenGate();
  bool m_isGateOpening = false;
};

// All levels are won, and no round runs: how long it is to the next one.
struct UIViewInfiniteLevelSave : ui::UIViewBase {
  CLOSE_BUTTONS(BgClose_btn, CloseBtn_btn, ContinueBtn_btn);
  NODES(ClockRoot);
};
class UICtrlInfiniteLevelSave
    : public ui::UICtrlBase<UICtrlInfiniteLevelSave, UIViewInfiniteLevelSave, ui::UICtrlBaseClock> {
  void OnShow() override;
};

class UICtrlInfiniteLevelInstruction : public activities::EventRulesOf<UICtrlInfiniteLevelInstruction> {};

// Cups that a level has brought, on their way to the button of the contest.
struct InfiniteLevelAnimData {
  int cups = 0;
};
struct UIViewInfiniteLevelAnim : ui::UIViewBase {
  TEXTS(Count_txt);
  LIST_OF(engine::Node, Items);
};
class UICtrlInfiniteLevelAnim : public ui::UICtrlBase<UICtrlInfiniteLevelAnim, UIViewInfiniteLevelAnim,
                                                      ui::Shows<InfiniteLevelAnimData>> {
  void OnShow() override;
  engine::Task<> FlyCups(engine::CancelToken);
};

// A finer cup from now on.
struct UIViewInfiniteLevelUpgrade : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack);
  IMAGES(IconImage);
  TEXTS(Descriptiontext_1, Descriptiontext_2);
};
class UICtrlInfiniteLevelUpgrade
    : public ui::UICtrlBase<UICtrlInfiniteLevelUpgrade, UIViewInfiniteLevelUpgrade> {
  void OnShow() override;
  void OnClickClose() override;
};

// ---------------------------------------------------------------- places

struct InfiniteLevelPlaces {
  const InfiniteLevelsManager::Players* players = nullptr;  // the page has them
  bool isEnded = false;                                     // what places bring is no longer said
  ui::RankedList* list = nullptr;                           // that they are shown in
  const InfiniteLevelUserData* At(int index) const {
    return players && index >= 0 && index < int(players->size()) ? &(*players)[size_t(index)] : nullptr;
  }
  int OwnIndex() const;
  void ShowIn(ui::RankedList& where);
};
struct UIViewInfiniteLevelContestItem : ui::UIViewBase {
  PARTS(social::PlayerRow, Row);
  IMAGES(CupIcon);
  PARTS(rewards::PrizeBox, Prize);
  BUTTONS(SelfBtn_btn);
};
class UICtrlInfiniteLevelContestItem
    : public ui::UICtrlBase<UICtrlInfiniteLevelContestItem, UIViewInfiniteLevelContestItem,
                            ui::Shows<InfiniteLevelPlaces, ui::RankedRow>> {
 public:
  void RefreshWithOldIndex(int oldIndex) override { ShowPlace(oldIndex); }

 private:
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
  void ShowPlace(int index);
};

struct UIViewInfiniteLevelContest : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack, CloseBtn);
  BUTTONS(InfoBtn, GiftBtn, ProgressBtn);
  IMAGES(Cup, NextCup);
  TEXTS(Cups_txt, Progress_txt);
  NODES(ClockRoot, Alone, Gift);
  PARTS(ui::ProgressBar, Progress);
  PARTS(ui::RankedList, List);
};
class UICtrlInfiniteLevelContest
    : public ui::UICtrlBase<UICtrlInfiniteLevelContest, UIViewInfiniteLevelContest, ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnEnd() override;
  void OnInfo();
  void ShowGroup();
  engine::Task<> CountCups(int from, int to, engine::CancelToken);
  void ShowStep(int from, int to, bool isMoving);
  InfiniteLevelsManager::Players m_players;
  rewards::RewardList m_won;
  bool m_isUpgraded = false;
};

// ---------------------------------------------------------------- all gifts of a round

struct UIViewInfiniteLevelRewardItem : ui::UIViewBase {
  TEXTS(LevelTxt);
  NODES(EffectObj, TickObj, LockTrs);  // the next one; one that is won; one that lies beyond
  IMAGES(CupIconImage);
  PARTS(rewards::GUIRewardsDisplay, Gift);
  BUTTONS(RewardBtn);
};
class UICtrlInfiniteLevelRewardItem
    : public ui::UICtrlBase<UICtrlInfiniteLevelRewardItem, UIViewInfiniteLevelRewardItem,
                            ui::GUIInfiniteScrollViewItemBase<>> {
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
};
struct UIViewInfiniteLevelReward : ui::UIViewBase {
  CLOSE_BUTTONS(Bg_Button, CloseBtn);
  PARTS(ui::GUIInfiniteScrollView, MainSlider);
};
class UICtrlInfiniteLevelReward
    : public ui::UICtrlBase<UICtrlInfiniteLevelReward, UIViewInfiniteLevelReward> {
  void InitCtrl() override;
};

// ---------------------------------------------------------------- the end of a round

struct UIViewInfiniteLevelSettle : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack, ContinueBtn);
  BUTTONS(InfoBtn);
  TEXTS(RankNumber_txt, ContinueBtn_txt);
  NODES(Reward_obj, NoReward_obj);
  PARTS(rewards::GUIRewardsDisplay, Prize);
  PARTS(ui::RankedList, List);
};
class UICtrlInfiniteLevelSettle
    : public ui::UICtrlBase<UICtrlInfiniteLevelSettle, UIViewInfiniteLevelSettle> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  InfiniteLevelsManager::Players m_players;
};

}  // namespace level
