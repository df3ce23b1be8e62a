#pragma once
// What the player sees of a season: its page with all levels, the golden ticket, and its beginning and end.
#include "activities/UICtrlActivityIcon.h"
#include "events/season/SeasonActivityManager.h"
#include "rewards/ui/PrizeBox.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/banners/OfferBanner.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

// ---------------------------------------------------------------- the page

// It goes from what the player saw last to what is so now, level by level.
struct UIViewTabSeasonReward : UIViewEventWindow {
  BUTTONS(OpenGoldenTicket_btn, Des_btn);
  TEXTS(Title_txt_simple, GoldenActive_txt_simple, Percent_simple, Level_simple);
  IMAGES(ContentBgImg, IntegralPropImg);
  IMAGES(Ticket);                 // still to be had
  NODES(GrandPrizeCoinRoot_obj);  // the bank is filled now, in place of a level
  NODES(FlyCoin);                 // into the bank
  PARTS(ui::ProgressBar, Progress);
  PARTS(ui::GUIInfiniteScrollView, slider);
};
class UICtrlTabSeasonReward
    : public EventWindowOf<UICtrlTabSeasonReward, SeasonActivityManager, UIViewTabSeasonReward> {
 public:
  // The ticket is there; a royal one lifts the player, too.
  void OpenLocks() { OpenLocksInView(Alive()).Start(); }

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnEnd() override;
  engine::Task<> Climb(engine::CancelToken shown);
  engine::Task<> FillBank(engine::CancelToken shown);
  engine::Task<> OpenLocksInView(engine::CancelToken shown);
  engine::Task<> OpenPrize(int level, rewards::PrizeBox& box, rewards::RewardList prize,
                           engine::CancelToken shown);
  void ShowLevel(int points);
  void ShowButton();  // sells the ticket, and with it collects all
  void RefreshRows();
  void ExplainOnce();  // the first prize, and the ticket
  void OnTicketBought(bool hasTicket);
  void OnCount(float value);
  void OnClickOpenGoldenTicket();
  int m_opening = 0;            // boxes
  bool m_isIntroduced = false;  // the list shows itself from its end to its start, once a season
};

struct UISeasonPrize : ui::PartGroup {
  PARTS(rewards::PrizeBox, Prize);
  BUTTONS(ClaimBtn);
  NODES(Lock);
};
struct UIViewSeasonRewardGroup : ui::UIViewBase {
  NODES(Level, Bank);  // one of them
  TEXTS(Level_txt);
  BUTTONS(Ticket);  // where the golden prizes begin
  IMAGES(TicketImg);
  NODES(HasTicket);                      // its tick
  IMAGES(Pearl);                         // lit once it is reached
  LIST_OF(engine::Image, Beads);         // on the string: two from the level before, two to the next
  LIST_OF(UISeasonPrize, RewardsUnits);  // by SeasonTrack
  TEXTS(BonusBankProgressBar_txt_simple, BankSays);
  PARTS(ui::ProgressBar, BonusBankProgressBar);
  NODES(BoxLock_obj);
};
struct SeasonRow {
  std::function<void(int level, rewards::PrizeBox& box, rewards::RewardList prize)> onClaimed;
};
class UICtrlSeasonRewardGroup
    : public ui::UICtrlBase<UICtrlSeasonRewardGroup, UIViewSeasonRewardGroup,
                            ui::Shows<SeasonRow, ui::GUIInfiniteScrollViewItemBase<>>> {
 public:
  engine::Node& ClaimPlace(SeasonTrack track) const;
  engine::Node& BankPlace() const { return uiview->BonusBankProgressBar->GetNode(); }
  bool HasLock() const;
  void OpenLock();
  void ShowWay();  // how far the string is lit

 private:
  void RegisterEvent() override;
  void OnRefresh() override;
  void ShowBank();
  void Claim(SeasonTrack track);
};

// ---------------------------------------------------------------- the golden ticket

struct UIViewSeasonGoldenTicket : shop::UIViewOfferPage {
  PARTS(engine::RectTransform, Card);
  TEXTS(Title_txt, AllSteps);
  LIST_OF(rewards::GUIRewardsDisplay, RewardItemPosList);  // a row each
};
class UICtrlSeasonGoldenTicket
    : public shop::OfferPageOf<UICtrlSeasonGoldenTicket, SeasonActivityManager, UIViewSeasonGoldenTicket> {
  void OnShow() override;
  void OnClickClose() override;
  double m_until = 0;  // Time::Real
};

struct UIViewWaresSeasonTicket : shop::UIViewWares {
  NODES(Ticket, SvipTicket);  // one of them
  TEXTS(Says);
};
class UICtrlWaresSeasonTicket
    : public ui::UICtrlBase<UICtrlWaresSeasonTicket, UIViewWaresSeasonTicket, shop::UICtrlWaresBase> {
  void OnShow() override;
};
class UICtrlAddFiveSeasonTicket : public shop::OfferBannerOf<UICtrlAddFiveSeasonTicket> {};
class UICtrlAddLifeSeasonTicket : public shop::OfferBannerOf<UICtrlAddLifeSeasonTicket> {
  void OnShow() override;
};

// The ticket was bought: more lives, all golden prizes, and a gift for the team.
struct UIViewSeasonReward : ui::UIViewBase {
  BUTTONS(Claim_btn);
  NODES(GiftRoot_tra, Ticket, SvipTicket);
  TEXTS(Title, Says);
};
class UICtrlSeasonReward : public ui::UICtrlBase<UICtrlSeasonReward, UIViewSeasonReward> {
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override { return true; }
};

struct UIViewSeasonTeamGiftFly : ui::UIViewBase {
  NODES(Gift_obj);
};
class UICtrlSeasonTeamGiftFly : public ui::UICtrlBase<UICtrlSeasonTeamGiftFly, UIViewSeasonTeamGiftFly> {
  void OnShow() override;
  engine::Task<> Fly(engine::CancelToken shown);
};

// ---------------------------------------------------------------- its beginning and end

struct UIViewSeasonBegin : UIViewEventWindow {
  CLOSE_BUTTONS(ContinueBtn, BlackBackBtn);
  TEXTS(Title_txt_simple, Des_txt);
  IMAGES(BgImage);
};
class UICtrlSeasonBegin : public EventWindowOf<UICtrlSeasonBegin, SeasonActivityManager, UIViewSeasonBegin> {
  void OnShow() override;
};

struct UIViewSeasonEndPop : ui::UIViewBase {
  CLOSE_BUTTONS(bgBtn, closeBtn, okBtn);
};
class UICtrlSeasonEndPop : public ui::UICtrlBase<UICtrlSeasonEndPop, UIViewSeasonEndPop> {};

class UICtrlSeasonFinalReward : public rewards::RewardWindowOf<UICtrlSeasonFinalReward> {};

class UICtrlSeasonInstruction : public EventRulesOf<UICtrlSeasonInstruction> {
  void OnShow() override;
};

// ---------------------------------------------------------------- at home

// Its bar fills as the key lands, level by level.
class UICtrlIconSeason : public UICtrlCollectingIcon<UICtrlIconSeason, SeasonActivityManager> {
  void OnInit() override;
  void Refresh() override;
  void OnClickBtn() override;
  void ShowBar();
  engine::Task<> Fill(engine::CancelToken shown);
  static inline float s_bars = -1;  // that the player has seen; below 0: none yet
  bool m_isFilling = false;
};

}  // namespace events
