#pragma once
// The moves have run out: more of them for coins or an advert, or the level is lost. What is taken is
// announced by event::OnGettedAddFiveRevard, giving up by event::OnAddFiveCallback.
//
//   UICtrlAddFive::OpenUI();
#include "level/windows/AddFiveRewards.h"
#include "level/windows/BtnGroup.h"
#include "level/windows/LevelEvents.h"
#include "level/windows/LevelServices.h"
#include "level/windows/UICtrlTarget.h"
#include "ui/widgets/SafeAreaAdapters.h"

namespace level {

// A way to pay, or two; in reports "coins", "ads" and "multi".
struct AddFiveBtnGroup : BtnGroup {
  ui::Part<ui::SimpleTextMeshPro> Price_txt_simple{this, "Price_txt_simple"};
  // On the buttons' corners: how many moves each of them gives.
  ui::Part<engine::Node> CoinBadgeGroup{this, "CoinBadgeGroup"}, AdBadgeGroup{this, "AdBadgeGroup"};
  ui::Part<ui::SimpleTextMeshPro> CoinBadgeCount_simple{this, "CoinBadgeCount_simple"};
  ui::Part<ui::SimpleTextMeshPro> AdBadgeCount_simple{this, "AdBadgeCount_simple"};
  void ShowBadges(int coinSteps, int adSteps) const;  // 0: none
};

// A card for coins and one for an advert, side by side, each with what it gives.
struct AddFiveDoubleCardView : AddFiveBtnGroup {
  static constexpr int DESC_STR_ID = 24496;
  ui::Part<ui::SimpleTextMeshPro> CoinDesc_txt{this, "CoinDesc_txt"}, AdDesc_txt{this, "AdDesc_txt"};
  ui::Part<engine::Node> CoinRewardRoot{this, "CoinRewardRoot"}, AdRewardRoot{this, "AdRewardRoot"};
  void Refresh(int coinPrice, int coinSteps, int adSteps) const;
};

struct UIViewAddFive : ui::UIViewBase {
  ui::Part<ui::GUIButton> CloseBtn{this, "CloseBtn"};
  ui::Part<engine::Node> CoinPanel{this, "CoinPanel"};  // how much the player has; leads to the shop
  ui::Part<ui::SimpleTextMeshPro> CoinText{this, "CoinText"};
  ui::Part<ui::UICenterHelper> CenterHelper{this, "CenterHelper"};
  ui::Part<engine::RectTransform> BoardAdapterRect{this, "BoardAdapterRect"};  // the card
  ui::Part<engine::Node> TargetGroupRoot_obj{this, "TargetGroupRoot_obj"};     // what is still missing
  ui::Part<engine::Node> TargetFather_rect{this, "TargetFather_rect"};

  // The offer as one board, as two cards, or what giving up would cost in its place.
  ui::Part<engine::Node> OfferRoot{this, "OfferRoot"};
  ui::Part<ui::SimpleTextMeshPro> AddFiveDescriptText_obj{this, "AddFiveDescriptText_obj"};
  ui::Part<engine::Node> RewardRoot_rect{this, "RewardRoot_rect"};
  ui::Parts<AddFiveBtnGroup> Btns{this, "Btns", 3};  // coins; coins and an advert; an advert
  ui::Part<engine::Node> BtnsRoot{this, "BtnsRoot"};
  ui::Part<AddFiveDoubleCardView> DoubleCardView{this, "DoubleCardView"};
  ui::Part<engine::Node> SaveDialogTargetBoard{this, "SaveDialogTargetBoard"};
  ui::Part<engine::Node> SaveDialog_rect{this, "SaveDialog_rect"};

  ui::Part<engine::Node> AdTipsGroup{this, "AdTipsGroup"};  // adverts that are left today
  ui::Part<ui::SimpleTextMeshPro> AdTipsCount{this, "AdTipsCount"};
  ui::Part<engine::RectTransform> AddFiveGoods_rect{this, "AddFiveGoods_rect"};  // gift bags
  ui::Part<AddFiveRewardItem> AddStepNum{this, "AddStepNum"};  // more moves, on their way to the others
};

class UICtrlAddFive : public ui::UICtrlBase<UIViewAddFive> {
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

  static UICtrlAddFive* OpenUI();  // null when it can't be shown

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  void Close() override;
  void DestroyImmediately() override;
  bool AndroidBackPressed() override;
  void OnOpenAnimationEnd() override;

 private:
  // --- the offer ---
  void CountShown();
  void Init();
  AddFiveType ChooseOffer() const;
  bool HasTwoDeals() const;  // coins and an advert give different things, each with its own number of moves
  int MovesFor(AddFiveType way) const;
  void OpenGiftBags();
  void LayOut();
  // --- what it shows: UICtrlAddFive_Display.cpp ---
  void ShowOffer();
  void ShowButtons(bool isShown);
  void ShowTargets();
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
  void OnClickClose();
  void OnClickCoinPanel();
  bool OpenShop(PurchaseFrom from);  // false: there is none
  void OnBackFromShop(const std::string& giftBag);
  void OnGiftBagBought(const std::string& goods);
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
  bool m_ifPayClick = false;             // any payment acts once
  bool m_isRewardFailed = false;         // an advert came to nothing: coins are all that is left
  bool m_isSaveDialogShowing = false;    // what giving up would cost
  bool m_IsEsAdd5Show = false;           // and the player pays in view of it
  bool m_useNewDoubleCardStyle = false;  // two cards
  bool m_IsPlayedAddStep = false;        // the additional moves have flown
  UICtrlTarget::List m_targets;
  EventPanelPtr m_giftBags;
  engine::Ref<UICtrlAddFiveRewardsGroup> m_rewards;
  engine::Ref<UICtrlAddFiveRewardsVerticalGroup> m_coinCard, m_adCard;
};

class UICtrlAddFiveNormal : public UICtrlAddFive {};
class UICtrlAddFiveHardLevel : public UICtrlAddFive {};
class UICtrlAddFiveSuperHardLevel : public UICtrlAddFive {};
class UICtrlAddFiveOneHitWinLevel : public UICtrlAddFive {};

}  // namespace level
