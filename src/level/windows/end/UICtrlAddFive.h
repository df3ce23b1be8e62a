#pragma once
// The moves have run out: more of them for coins or an advert, or the level is lost. What is taken is
// announced by event::OnGettedAddFiveRevard, giving up by event::OnAddFiveCallback.
//
//   UICtrlAddFive::OpenUI();
#include "level/windows/BtnGroup.h"
#include "level/windows/end/AddFiveRewards.h"
#include "level/windows/EventPanels.h"
#include "level/windows/LevelKind.h"
#include "level/windows/screen/UICtrlTarget.h"
#include "shop/Shop.h"
#include "shop/wares/StoreWaresInfo.h"
#include "ui/widgets/SafeAreaAdapters.h"

namespace level {

// A way to pay, or two; in reports "coins", "ads" and "multi".
struct AddFiveBtnGroup : BtnGroup {
  TEXTS(Price_txt_simple, FilmSays);
  // On the buttons' corners: how many moves each of them gives.
  NODES(CoinBadgeGroup, AdBadgeGroup);
  TEXTS(CoinBadgeCount_simple, AdBadgeCount_simple);
  void ShowBadges(int coinSteps, int adSteps) const;  // 0: none
};

// A card for coins and one for an advert, side by side, each with what it gives.
struct AddFiveDoubleCardView : AddFiveBtnGroup {
  static constexpr int DESC_STR_ID = 24496;
  TEXTS(CoinDesc_txt, AdDesc_txt);
  NODES(CoinRewardRoot, AdRewardRoot);
  void Refresh(int coinPrice, int coinSteps, int adSteps) const;
};

struct UIViewAddFive : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, LeaveBtn);  // the second one once the player knows what leaving costs
  TEXTS(Title, LossText);             // the latter tells the life
  NODES(CoinPanel);                   // how much the player has; leads to the shop
  TEXTS(CoinText);
  PARTS(ui::UICenterHelper, CenterHelper);
  PARTS(engine::RectTransform, BoardAdapterRect);  // the card
  NODES(Missing, TargetFather_rect);               // what is still missing

  // The offer as one board, as two cards, or what giving up would cost in its place.
  NODES(OfferRoot);
  TEXTS(AddFiveDescriptText_obj);
  PARTS(engine::RectTransform, RewardRoot_rect);  // what is given; when there is more, below what is missing
  NODES(RewardPlace);                             // of a single reward
  LIST_OF(AddFiveBtnGroup, Btns);                 // coins; coins and an advert; an advert
  NODES(BtnsRoot);
  PARTS(AddFiveDoubleCardView, DoubleCardView);
  NODES(SaveDialogTargetBoard, SaveDialog_rect, LostLife);

  NODES(AdTipsGroup);  // adverts that are left today
  TEXTS(AdTipsCount);
  PARTS(engine::RectTransform, AddFiveGoods_rect);  // gift bags
  PARTS(AddFiveRewardItem, AddStepNum);             // more moves, on their way to the others
};

class UICtrlAddFive : public ui::UICtrlBase<UICtrlAddFive, UIViewAddFive, UICtrlOfLevel> {
 public:
  enum class AddFiveType { Coins = 0, Ads = 1, Multi = 2 };
  enum class CloseType {
    Outside = 0,
    AdFailed = 1,
    AdShown = 2,
    Close = 3,
    PayBtn = 4,
    DontHasReward = 5,
    GotoShop = 6,
    BuyGiftBagSuccess = 7,
    CoinGotoShop = 8,
  };

  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;

 private:
  // --- the offer ---
  void CountShown();
  void Init();
  AddFiveType ChooseOffer() const;
  bool HasTwoDeals() const;  // coins and an advert give different things, each with its own number of moves
  int MovesFor(AddFiveType way) const;
  void OpenGiftBags();
  void LayOut();
  void OnNewScreen() override;
  void PutLeaveWherePlayOnWas();
  // --- what it shows: UICtrlAddFive_Display.cpp ---
  void ShowOffer();
  void ShowButtons(bool isShown);
  void ShowTargets();
  void PlaceRewards(bool isSingle);
  void ShowRewards();
  std::vector<AddFiveRewardData> ShownRewards() const;
  void ShowCards();
  void CloseRewards();
  AddFiveRewardItem* PrepareMoreMoves();
  void FlyMoreMoves();
  // --- answered ---
  void OnClickCoins();
  void OnClickAdvert();
  void OnAdvertAnswer(bool rewarded);
  void OnClickCoinPanel();
  bool OpenShop(shop::PurchaseFrom from);  // false: there is none
  void OnBackFromShop(const std::string& giftBag);
  void OnGiftBagBought(const std::string& goods);
  void OnLatePurchase(shop::Ware ware, int gemsBefore);
  bool TakePaidMoves(const std::string& goods);
  void PlayCloseAni(CloseType style);
  void TakeMoves(CloseType style);
  void SendBoost(CloseType style);
  // --- reports: UICtrlAddFive_Reports.cpp ---
  void ReportShow() const;
  void ReportSuccess(const char* way, const std::string& goods = {}) const;
  void ReportAfterFailedAdvert(const char* event) const;
  void ReportRetained(const char* event) const;

  AddMovesOffer m_curAddMovesData;
  AddFiveType m_addFiveShowType = AddFiveType::Coins, m_addFiveClickType = AddFiveType::Coins;
  bool m_isRewardFailed = false;         // an advert came to nothing: coins are all that is left
  bool m_isSaveDialogShowing = false;    // what giving up would cost
  std::optional<float> m_playOnHeight;   // on the page
  bool m_IsEsAdd5Show = false;           // and the player pays in view of it
  bool m_useNewDoubleCardStyle = false;  // two cards
  bool m_IsPlayedAddStep = false;        // the additional moves have flown
  UICtrlTarget::List m_targets;
  EventPanelPtr m_giftBags;
  engine::Ref<UICtrlAddFiveRewardsGroup> m_rewards;
  engine::Ref<UICtrlAddFiveRewardsVerticalGroup> m_coinCard, m_adCard;
};

}  // namespace level
