#pragma once
// The smaller windows of the album. What they show as won the player has already.
#include "cards/ui/UICtrlCollectCardsCardItem.h"
#include "home/profile/LookReward.h"
#include "rewards/ui/GUIRewardsDisplay.h"
#include "rewards/ui/RewardWindow.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace home {
class UIItemCommonHead;
}

namespace cards {

// A round begins. Its free pack follows.
struct UIViewCollectCardsStart : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, OKBtn, BackBtn);
  TEXTS(TitleTxt, Desc_txt);
  PARTS(ui::CommonActivityClock, Clock);
};
class UICtrlCollectCardsStart : public ui::UICtrlBase<UICtrlCollectCardsStart, UIViewCollectCardsStart> {
 public:
  void OnShow() override;
};

// A book is full: its number is the look of the box.
struct UIViewCollectCardsBookComplete : rewards::UIViewReward {
  IMAGES(BookGround, BookImage);
  TEXTS(NameTxt);
};
class BookComplete : public rewards::RewardWindow {
 public:
  void OnShow() override;
};
class UICtrlCollectCardsBookComplete
    : public rewards::RewardWindowOf<UICtrlCollectCardsBookComplete, UIViewCollectCardsBookComplete,
                                     BookComplete> {};

// All of them are.
class GiftBoxReward : public rewards::RewardWindow {
 public:
  void OnShow() override;
  void OnEnd() override;

 private:
  int m_badge = 0;  // that it brings
};
class UICtrlCollectCardsGiftBoxReward
    : public rewards::RewardWindowOf<UICtrlCollectCardsGiftBoxReward, rewards::UIViewReward, GiftBoxReward> {
};
class UICtrlCollectCardsBadgeReward : public home::LookRewardOf<UICtrlCollectCardsBadgeReward> {};

// A card, large, and what can be done with it.
struct UIViewCollectCardsCardTips : ui::UIViewBase {
  CLOSE_BUTTONS(BackBtn);
  PARTS(UICtrlCollectCardsCardItem, Card);
  TEXTS(DescTxt, GrayTxt);
  BUTTONS(GiveBtn, AskBtn, GrayBtn);  // one of them: give a double, ask for a missing one, neither now
  PARTS(ui::CommonActivityClock, CountDownClock);
};
class UICtrlCollectCardsCardTips
    : public ui::UICtrlBase<UICtrlCollectCardsCardTips, UIViewCollectCardsCardTips, ui::Shows<int>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 private:
  void ShowBtns();
};

// A badge that the album gives: as the player would wear it, or to put it on and off.
struct BadgeShown {
  int badgeId = 0;
  bool isFromBackpack = false;
};
struct UIViewCollectCardsBadgePop : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBtn);
  IMAGES(BadgeIcon);
  TEXTS(BadgePopName, BadgeTips, GreenBtnText);
  BUTTONS(GreenBtn, GrayBtn);
  NODES(UnActivite, HeadRoot);  // the player's own head with it
};
class UICtrlCollectCardsBadgePop
    : public ui::UICtrlBase<UICtrlCollectCardsBadgePop, UIViewCollectCardsBadgePop, ui::Shows<BadgeShown>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 private:
  engine::Ref<home::UIItemCommonHead> m_head;
};

// The hour of bigger packs has begun.
struct UIViewXLCardPop : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBtn, PlayBtn);
  PARTS(ui::CommonActivityClock, Clock);
};
class UICtrlXLCardPop : public ui::UICtrlBase<UICtrlXLCardPop, UIViewXLCardPop> {
 public:
  void OnShow() override;
  void OnClickClose() override;
};

}  // namespace cards
