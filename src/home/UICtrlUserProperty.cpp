#include "home/UICtrlUserProperty.h"

#include "activities/achievements/UICtrlAchievementInfo.h"
#include "analytics/Report.h"
#include "app/device/VibrateManager.h"
#include "areas/UICtrlCurrencyTips.h"
#include "config/GameTable.h"
#include "engine/ui/Row.h"
#include "events/breakthrough/BreakThroughActivityBase.h"
#include "home/help/HelpDesk.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/settings/UICtrlTabSetting.h"
#include "player/UserAvatarData.h"
#include "player/UserEvents.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/ui/RewardTarget.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/Shop.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace home {
namespace {

using engine::On;
using rewards::ItemType;
using shop::Shop;

constexpr float kAfterLanding = 0.3f;  // seconds that a counter stays above
constexpr int kShopClosedText = 910801;
constexpr int kAboveWindows = 900;

void OpenCups() {
  analytics::Report("Profile_Picture_Click");
  activities::UICtrlAchievementInfo::OpenUI({.from = "avatar"});
}

}  // namespace

void UICtrlUserProperty::RegisterEvent() {
  AddUIClickEvent(uiview->ShopResponseAreaBtn, [this] { OnClickShop(); });
  AddUIClickEvent(uiview->BuildCoinBtn, [] { areas::UICtrlCurrencyTips::OpenUI(); });
  AddUIClickEvent(uiview->SettingBtn, [] { UICtrlTabSetting::OpenUI(); });
  for (const core::Event<>& newOne :
       {player::event::RefreshUnlockHeadNewFlag, player::event::RefreshUnlockBadgeNewFlag,
        player::event::RefreshUnlockNameStyleNewFlag, activities::event::RefreshAchievementWarning}) {
    AddEvent(newOne, On<&UICtrlUserProperty::ShowNews>(this));
  }
  AddEvent(event::OnRefreshNewMessageCount, On<&UICtrlUserProperty::ShowAnswers>(this));
  AddEvent(events::event::OnCheckBreakThroughBannerState, On<&UICtrlUserProperty::PlaceCoupon>(this));
  AddEvent(activities::event::AchievementCollectFlyFinished, On<&UICtrlUserProperty::OnCupArrives>(this));
  AddEvent(activities::event::OnAchievementOpenClose, On<&UICtrlUserProperty::ShowWhereCupsAre>(this));
  AddEvent(rewards::event::OnRewardItemStartMove, On<&UICtrlUserProperty::OnRewardItemStartMove>(this));
  AddEvent(rewards::event::OnOneRewardArriveHaveTrail, On<&UICtrlUserProperty::OnOneRewardArrive>(this));
  AddEvent(rewards::event::AllRewardArrive, On<&UICtrlUserProperty::OnAllRewardArrive>(this));
}

void UICtrlUserProperty::InitCtrl() {
  UIItemCommonHead* head = UIItemCommonHead::OpenUI(uiview->HeadRoot.Get());
  if (!head) return;
  head->SetIsSelf(true);
  head->SetClickInitData(true, &OpenCups);
}

void UICtrlUserProperty::ShowAnswers() {
  uiview->SettingRedPoint_obj.SetActive(HelpDesk::Instance().NewMessagesCount() > 0);
}

void UICtrlUserProperty::OnShow() {
  ShowAnswers();
  PutBack();
  ShowNews();
  PlaceCoupon();
  shop::ShopCouponManager::Instance().SetGemSlotPlace(
      {.anchor = uiview->ShopCouponAnchor, .redPoint = uiview->ShopCouponRedPoint_obj});
}

// Below the coins, and below the strip that lies there while something is collected at home, beside the task that hangs
// from it.
void UICtrlUserProperty::PlaceCoupon() {
  constexpr engine::Vec2 kBelowCoins{0, -34};
  const engine::Vec2 kBelowStrip{engine::Row::Onwards(-72), -136};
  const bool hasStrip = events::BreakThroughActivityManager::CurActivity();
  uiview->ShopCoupon->SetAnchoredPosition(hasStrip ? kBelowStrip : kBelowCoins);
}

// How many looks are new; "!" for cups that wait.
void UICtrlUserProperty::ShowNews() {
  const auto& looks = player::UserAvatarData::Instance();
  const int count = looks.newFrameList.Count() + looks.newBadgeList.Count() + looks.newNameStyleList.Count();
  uiview->HeadGreenPoint.SetActive(count > 0 || activities::AchievementManager::Instance().HaveWarning());
  if (auto* sign = uiview->HeadGreenPoint ? uiview->HeadGreenPoint->GetInChildren<ui::SimpleTextMeshPro>(true)
                                          : nullptr)
    sign->SetString(count > 0 ? std::to_string(count) : "!");
}

void UICtrlUserProperty::OnCupArrives() {
  constexpr float kHop = 0.2f, kSeconds = 0.4f;
  engine::TweenPunchScale(uiview->HeadRoot.Get(), {kHop, kHop, 0}, kSeconds, 3);
}

// Once, after he has heard of cups.
void UICtrlUserProperty::ShowWhereCupsAre() {
  constexpr int kHere = 23910;
  if (activities::AchievementDiffcultyData::Instance().IsOpenGuide) return;
  ui::CommonGuideHelper::StartGuide(
      {.Type = ui::EnGuideType::enAchievementIcon,
       .ResponseArea = engine::RectTransform::Of(*uiview->HeadRoot),
       .ContentTxt = config::GameTable::GetStr(kHere),
       .HasCorner = true,
       .UseGuideBtn = true,
       .AlternativeBtnClickAct = &OpenCups,
       .IsShowSkip = true,
       .FullScreenSkip = true,
       .IsDue = [] { return !activities::AchievementDiffcultyData::Instance().IsOpenGuide; },
       .StartAct = [] { activities::AchievementDiffcultyData::Instance().IsOpenGuide = true; }},
      ui::UIPopDefinitionEnum::GUIDE_ACHIEVEMENT_ICON);
}

void UICtrlUserProperty::OnClickShop() {
  const bool isOpen = Shop::Open(shop::PurchaseFrom::NormalWayToShop, {});
  if (!isOpen) ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kShopClosedText));
}

// ---------------------------------------------------------------- rewards that fly here

engine::Canvas* UICtrlUserProperty::GroupOf(ItemType type) const {
  switch (type) {
    case ItemType::Coin:
      return uiview->StoreGroup.Get();
    case ItemType::Diamond:
    case ItemType::Star:
      return uiview->MiniBuildGroup.Get();
    case ItemType::UnlimitedLives:
      return uiview->LifeGroup.Get();
    default:
      return nullptr;
  }
}

// A page that covers home has faded it.
void UICtrlUserProperty::RaiseHead(bool isAbove) {
  auto* canvas = uiview->HeadRoot->Get<engine::Canvas>();
  canvas->sortingLayer = "UITop";
  canvas->sortingOrder = kAboveWindows;
  canvas->overrideSorting = isAbove;
  uiview->HeadRoot->Get<engine::CanvasGroup>()->ignoreParentGroups = isAbove;
}

void UICtrlUserProperty::OnRewardItemStartMove(ItemType type) {
  engine::Canvas* group = GroupOf(type);
  // A page may have a counter of its own.
  const rewards::RewardTarget* target = rewards::RewardTarget::Find(type);
  if (!group || !target || !target->GetNode().IsChildOf(group->GetNode())) return;
  group->sortingLayer = "UITop";
  group->sortingOrder = kAboveWindows;
  group->overrideSorting = true;
}

// The counter jumps by itself: it is a RewardTarget.
void UICtrlUserProperty::OnOneRewardArrive(ItemType type) {
  using app::VibrateScene;
  if (!GroupOf(type)) return;
  app::VibrateManager::Instance().TriggerVibrate(type == ItemType::Coin ? VibrateScene::CoinGetDown
                                                 : type == ItemType::UnlimitedLives
                                                     ? VibrateScene::LifeGetDown
                                                     : VibrateScene::DiamondGetDown);
}

void UICtrlUserProperty::OnAllRewardArrive() {
  RegisterTimer(kAfterLanding, [this] {
    if (!rewards::RewardMoveManager::Instance().IsMoving()) PutBack();
  });
}

void UICtrlUserProperty::PutBack() {
  for (const auto* group : {&uiview->LifeGroup, &uiview->StoreGroup, &uiview->MiniBuildGroup}) {
    if (*group) (*group)->overrideSorting = false;
  }
}

}  // namespace home
