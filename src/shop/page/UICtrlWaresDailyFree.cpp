/*
 * Gives a fixed number of coins for a tap, and once more for a watched advert, then counts down to
 * the next day. Both ways go through Grant, which sends the reward and reports it, and then
 * ShowGiven, which plays the move and calls OnRefresh. What the page shows is read from
 * ShopManager and from the counters on User, so no state of the day is kept here.
 */
#include "shop/page/UICtrlWaresDailyFree.h"

#include "adverts/Adverts.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/RewardManager.h"
#include "shop/wares/ShopManager.h"

namespace shop {

using adverts::Adverts;
using player::GainFrom;
using player::User;
using rewards::BoostProductId::Coin;

namespace {

constexpr int DEFAULT_REWARD_COIN_COUNT = 100;
constexpr int kNextGiftText = 914811;
constexpr int kClaimAudio = 17;
constexpr std::string_view kDailyFreeWay = "shop_dailyreward";  // for reports, and the advert's place

void ReportDailyFree(std::string_view event, std::string_view countName, int count) {
  const User& user = User::Instance();
  analytics::Report(event,
                    {{"cumulative_collectiondays", std::to_string(user.FreeGoodsCumulativeCollectionDays)},
                     {"continuous_collectiondays", std::to_string(user.FreeGoodsContinuousCollectionDays)},
                     {std::string(countName), std::to_string(count)},
                     {"cumulative_collection", std::to_string(user.FreeGoodsAccumulateClaimCount)},
                     {"continuous_collection", std::to_string(user.FreeGoodsSerialClaimCount)}});
}

void ReportClick() {
  // Both buttons share this counter, and it goes up before it is sent: a stored 4 is reported as
  // 5.
  ReportDailyFree("Shop_DailyFreeReward_Click", "click_number", ++User::Instance().FreeGoodsBtnClickTimes);
}

rewards::RewardList Grant(GainFrom gainFrom) {
  // It captures nothing, so it stays valid for the reward manager after Grant has returned.
  const auto mark = [] {
    ShopManager::OnFreeGoodsPurchase();
    ShopManager::OnFreeGoodsPurchaseEnd();
  };
  const rewards::RewardList given = rewards::RewardManager::Instance().SendRewardByNum(
      Coin, DEFAULT_REWARD_COIN_COUNT, std::string(kDailyFreeWay),
      {.gainFrom = gainFrom, .delay = true, .mark = mark});
  ReportDailyFree("Shop_DailyFreeReward_GetSuccess", "collection_number",
                  User::Instance().FreeGoodsDailyCollectionCount);
  return given;
}

}  // namespace

void UICtrlWaresDailyFree::RegisterEvent() {
  AddUIClickEvent(uiview->PurchaseBtn, [this] { OnClickClaim(); });
  AddUIClickEvent(uiview->PurchaseAdBtn, [this] { OnClickAdvert(); });
}

void UICtrlWaresDailyFree::OnShow() {
  if (uiview->FreeGoodsTopCount_simple) {
    uiview->FreeGoodsTopCount_simple->SetString(std::to_string(DEFAULT_REWARD_COIN_COUNT));
  }
  OnRefresh();
}

void UICtrlWaresDailyFree::OnRefresh() {
  const bool isClaimed = ShopManager::IsFreeGoodsClaimed();
  // While the gift is unclaimed, a count of 0 shows the plain button and a count of 1 the
  // advert's, provided an advert is offered. Once it is claimed both give way to ClaimedObj.
  uiview->PurchaseBtn.SetActive(!isClaimed && User::Instance().FreeGoodsDailyCollectionCount < 1);
  uiview->PurchaseAdBtn.SetActive(!isClaimed && User::Instance().FreeGoodsDailyCollectionCount >= 1 &&
                                  Adverts::IsOffered(kDailyFreeWay));
  uiview->ClaimedObj.SetActive(isClaimed);
  ShowTimeLeft();
}

void UICtrlWaresDailyFree::ShowTimeLeft() {
  const bool isClaimed = ShopManager::IsFreeGoodsClaimed();
  uiview->RemindUpdateTime.SetActive(isClaimed);
  if (!isClaimed || !uiview->RemindUpdateTime) return;
  const std::string left = core::TimeUtils::GetCountDownStrAs_HMS(core::TimeUtils::GetRemainTime2tomorrow());
  uiview->RemindUpdateTime->SetString(engine::FormatText(config::GameTable::GetStr(kNextGiftText), left));
  // Each run books the next, so the text keeps counting until a run finds the gift unclaimed and
  // returns before this line.
  RegisterTimer(1, [this] { ShowTimeLeft(); });
}

void UICtrlWaresDailyFree::OnClickClaim() {
  // A tap that comes when the gift is already claimed gives nothing, but is still reported.
  if (!ShopManager::IsFreeGoodsClaimed()) ShowGiven(Grant(GainFrom::Reward));
  ReportClick();
}

void UICtrlWaresDailyFree::OnClickAdvert() {
  ReportClick();
  if (!Adverts::Check()) return;
  Adverts::Show(kDailyFreeWay, [self = engine::Ref<UICtrlWaresDailyFree>(this)](bool isRewarded) {
    // Asked again here, because the gift may have been claimed while the advert ran.
    if (!isRewarded || ShopManager::IsFreeGoodsClaimed()) return;
    // Granted before the page is looked for: a player whose page is gone by the end of the advert
    // still gets the coins, and only the show is left out.
    const rewards::RewardList given = Grant(GainFrom::AD);
    if (self) self->ShowGiven(given);
  });
}

void UICtrlWaresDailyFree::ShowGiven(const rewards::RewardList& given) {
  rewards::RewardMoveManager::Instance().StartMove({.ItemId = Coin,
                                                    .ItemNum = DEFAULT_REWARD_COIN_COUNT,
                                                    .OriPos = uiview->FreeGoodsContent->GetNode().Position(),
                                                    .parked = given});
  app::AudiosManager::Instance().PlayOneShot(kClaimAudio);
  OnRefresh();
}

}  // namespace shop
