#pragma once
// The moves have run out: more of them for coins or an advert, or the level is lost. What is taken is
// announced by event::OnGettedAddFiveRevard, giving up by event::OnAddFiveCallback.
//
//   UICtrlAddFive::OpenUI();
#include "level/windows/AddMovesManager.h"
#include "level/windows/BtnGroup.h"
#include "level/windows/UICtrlTarget.h"
#include "ui/core/UIItemBase.h"

namespace level {

// One thing that the offer gives.
class AddFiveRewardItem : public ui::UIItemBase {
 public:
  ui::Part<engine::Image> Reward_img{this, "Reward_img"};
  ui::Part<ui::SimpleTextMeshPro> Count_txt_simple{this, "Count_txt_simple"};
  void Init(const AddFiveRewardData& reward);
};

struct UIViewAddFive : ui::UIViewBase {
  ui::Part<ui::GUIButton> CloseBtn{this, "CloseBtn"};
  ui::Part<ui::SimpleTextMeshPro> CoinText{this, "CoinText"};  // how much the player has
  ui::Part<ui::SimpleTextMeshPro> AddFiveDescriptText_obj{this, "AddFiveDescriptText_obj"};
  ui::Part<engine::Node> TargetFather_rect{this, "TargetFather_rect"};  // what is still missing
  ui::Part<engine::Node> OfferRoot{this, "OfferRoot"};                  // all that the offer shows
  ui::Part<engine::Node> RewardRoot_rect{this, "RewardRoot_rect"};
  ui::Part<engine::Node> SaveDialogTargetBoard{this, "SaveDialogTargetBoard"};
  ui::Part<engine::Node> SaveDialog_rect{this, "SaveDialog_rect"};  // what running events would lose
  BtnGroups Btns{this, "Btns", 3};                                  // coins; coins and an advert; an advert
  ui::Part<ui::SimpleTextMeshPro> SingleBtnPrice_txt_simple{this, "SingleBtnPrice_txt_simple"};
  ui::Part<ui::SimpleTextMeshPro> DoubleBtnPrice_txt_simple{this, "DoubleBtnPrice_txt_simple"};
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
  void DestroyImmediately() override;
  bool AndroidBackPressed() override;

 private:
  void Init();
  void ShowOffer(AddFiveType type);
  void ShowTargets();
  bool HasTwoDeals() const;
  std::vector<AddFiveRewardData> ShownRewards() const;
  void ShowRewards();
  void ShowGiveUp(bool isGivingUp);
  void OnClickCoins();
  void OnClickAdvert();
  void OnAdvertAnswer(bool rewarded);
  void OnClickClose();
  void PlayCloseAni(CloseType style);
  void TakeMoves(int count, int deal);

  AddMovesOffer m_curAddMovesData;
  AddFiveType m_addFiveShowType = AddFiveType::Coins;
  bool m_ifPayClick = false;  // any payment acts once
  UICtrlTarget::List m_targets;
  std::vector<engine::Ref<AddFiveRewardItem>> m_rewards;
};

class UICtrlAddFiveNormal : public UICtrlAddFive {};
class UICtrlAddFiveHardLevel : public UICtrlAddFive {};
class UICtrlAddFiveSuperHardLevel : public UICtrlAddFive {};
class UICtrlAddFiveOneHitWinLevel : public UICtrlAddFive {};

}  // namespace level
