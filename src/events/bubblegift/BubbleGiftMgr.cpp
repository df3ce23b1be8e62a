/*
 * Counts won levels until the bubble comes, runs its clock and gives the free bundle that goes
 * with the one bought in it. OnLevelEnds leads to Rise, which stores finishTime; from then on
 * IsShowIcon and GetIconRemainTime tell the icon what to show. OnBought or TimeOutClose ends the
 * run. A purchase only marks the free bundle as owed: Tick offers it, and isGetFreeReward is set
 * once it is given. Except for m_isFreeOffered this state is stored in BubbleGiftData, which
 * OnOpen resets after the old debt is paid.
 */
#include "events/bubblegift/BubbleGiftMgr.h"

#include <algorithm>

#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/PrizeFrom.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "events/bubblegift/BubbleGiftWindows.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "rewards/ui/ShowAtHome.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/wares/ShopManager.h"

namespace events {

using config::GameTable::BubbleGiftRewardTableAsset;

namespace {

constexpr int kBubbleText = 914950;

struct Poster_BubbleGift : config::PosterOf<Poster_BubbleGift, PosterBaseForTimeSyntaxActivity> {
  Poster_BubbleGift() : PosterOf(57, "poster-9xmnxxigz") {}
  std::string GetBubbleGiftEventTimeIds() const { return GetStringValue("bubble_pack_time_id", "57"); }
  int GetBubbleGiftDuration() const {
    constexpr int kMinutes = 30;
    const int minutes = GetIntValue("bubble_pack_duration", kMinutes);
    // A configured duration below 1 counts as unset: 0 gives 30 minutes, 45 stays 45.
    return minutes < 1 ? kMinutes : minutes;
  }
};

double Now() { return core::TimeUtils::GetTotalSecondsSince1970(player::User::Instance().AppTime); }

}  // namespace

BubbleGiftMgr::BubbleGiftMgr()
    : OfferOf({.ActivityID = 57,
               .ActivityName = "bubble_gift",
               .HotfixGroups = {"bubblegift"},
               .Page = PageOf<UICtrlBubbleGift>(ui::UIPopDefinitionEnum::BUBBLE_GIFT)}) {}

std::string BubbleGiftMgr::GetEventTimeIds() const {
  return Poster_BubbleGift::Instance().GetBubbleGiftEventTimeIds();
}

// What the run before still owes is given first, and not by its window.
void BubbleGiftMgr::OnOpen() {
  BubbleGiftData& data = Data();
  // This comes before the resets, as FreeBundle and GetRewardData still need the old isPurchase
  // and priceLevel. The window is cancelled so that it doesn't give the same bundle a second time.
  if (FreeBundle()) {
    ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::BUBBLE_GIFT_REWARD);
    rewards::RewardManager::Instance().SendReward(GetRewardData()->FreeReward,
                                                  core::CommonSourceAlias::BubbleGift);
  }
  data.loopNumber = Schedule().GetLoopNumByTime(player::User::Instance().AppTime);
  data.finishTime = -1;
  ++data.userJoinTimes;
  data.passedLevel = 0;
  data.isPurchase = data.isGetFreeReward = data.isShowedOpenAnim = data.isShowedCloseAnim = false;
  const int order = shop::GiftOrderChooseManger::Instance().GetGiftOrder(shop::GiftType::BubbleGift);
  data.priceLevel = std::max(1, order);
  // Kept for the whole run, so a duration changed in the poster meanwhile doesn't alter a bubble
  // yet to come.
  data.duration = Poster_BubbleGift::Instance().GetBubbleGiftDuration();
}

// ---------------------------------------------------------------- the bubble

void BubbleGiftMgr::OnLevelEnds(LevelEnd end) {
  if (end != LevelEnd::Won || !IsUnderWay() || Data().finishTime > 0) return;
  ++Data().passedLevel;
  Rise();
}

void BubbleGiftMgr::OnReady() {
  OfferOf::OnReady();
  // The wins may have been enough while the event wasn't open; this is another chance to start the
  // clock.
  Rise();
}

// Its time doesn't begin before it can be seen.
void BubbleGiftMgr::Rise() {
  constexpr int m_ActiveLevelNum = 5;  // wins
  if (Data().passedLevel < m_ActiveLevelNum || Data().finishTime > 0 || !IsOpen()) return;
  // With 30 minutes, 1000.7 becomes 1000 + 1800 = 2800. Being above 0, it also stops the counting
  // of wins and a second start.
  Data().finishTime = int64_t(Now()) + Data().duration * 60;
  core::EventDispatcher::Notify(event::OnCheckBubbleIconState);
}

// Also when its time is up, until it has burst before the player's eyes.
bool BubbleGiftMgr::IsShowIcon() {
  if (Data().isPurchase || Data().finishTime < 1) return false;
  return GetIconRemainTime() > 0 || IsOpen() || State() == ActivityState::WAIT_SETTLE;
}

double BubbleGiftMgr::GetIconRemainTime() const {
  return Data().finishTime < 1 ? 0 : std::max(0.0, double(Data().finishTime) - Now());
}

void BubbleGiftMgr::TimeOutClose() {
  // The remaining time is 0 before the bubble comes, too, so without the test of finishTime the
  // event could end before it had begun to float.
  if (Data().finishTime > 0 && GetIconRemainTime() <= 0) End();
}

// ---------------------------------------------------------------- its bundles

const BubbleGiftRewardTableData* BubbleGiftMgr::GetRewardData() const {
  // A level without a row falls back to row 1. Null is left only if that is missing as well, so
  // callers test for it.
  const auto* row = BubbleGiftRewardTableAsset.Lookup(Data().priceLevel);
  return row ? row : BubbleGiftRewardTableAsset.Lookup(1);
}

std::vector<int> BubbleGiftMgr::ShopIds() const {
  const auto* row = GetRewardData();
  return row ? std::vector{row->shopID} : std::vector<int>();
}

static void ReportPack(const char* event, analytics::Parameters parameters) {
  const std::vector<int> ids = BubbleGiftMgr::Instance().ShopIds();
  const shop::Ware ware = ids.empty() ? nullptr : shop::ShopManager::Instance().LookUpById(ids.front());
  if (ware) {
    parameters.emplace_back("Goods_Name", ware->Name);
    parameters.emplace_back("goods_price", engine::Format("{}", ware->DollarPrice));
  }
  analytics::Report(event, parameters);
}

void BubbleGiftMgr::ReportShown(const std::string& from) const {
  ReportPack(ReportNames().shown, {{"page_from", from}});
}
void BubbleGiftMgr::ReportClosed(const std::string& from, float seconds) const {
  ReportPack(ReportNames().closed,
             {{"page_from", from}, {"standing_time", engine::Format("{:.2f}", seconds)}});
}

// Its free bundle comes with it, also in a later run, or when it is paid twice.
void BubbleGiftMgr::OnBought(const shop::Purchase& purchase) {
  // Run() is the loop number: a payment begun in loop 4 no longer matches in loop 5, and leaves
  // the flags of the new run alone.
  if (purchase.offer != Run() || Data().isPurchase) {
    const auto& rows = BubbleGiftRewardTableAsset.Rows();
    // Sought by the ware that was paid for, not by priceLevel, which a later run may have changed.
    const auto row = std::ranges::find(rows, purchase.ware->ID, &BubbleGiftRewardTableData::shopID);
    if (row == rows.end()) return;
    rewards::RewardList free = rewards::RewardManager::Instance().SendReward(
        row->FreeReward, core::CommonSourceAlias::BubbleGift, {.delay = purchase.isParked});
    rewards::ShowAfterThanks(std::move(free), kBubbleText);
    return;
  }
  // Set before the event is sent, as the icon then asks IsShowIcon, which reads it.
  Data().isPurchase = true;
  // It may still be true from an earlier run in this session, and Tick would then not offer the
  // new bundle.
  m_isFreeOffered = false;
  core::EventDispatcher::Notify(event::OnCheckBubbleIconState);
  End();
}

std::optional<EventPrize> BubbleGiftMgr::FreeBundle() {
  const auto* row = GetRewardData();
  if (!Data().isPurchase || Data().isGetFreeReward || !row || row->FreeReward < 1) return {};
  return activities::PrizeFrom<rewards::UICtrlCommonReward, kBubbleText>(
      {.popId = ui::UIPopDefinitionEnum::BUBBLE_GIFT_REWARD,
       .rewardId = row->FreeReward,
       .fromWay = core::CommonSourceAlias::BubbleGift,
       .onGiven = [] { Data().isGetFreeReward = true; }});
}

void BubbleGiftMgr::Tick() {
  if (m_isFreeOffered) return;
  // It stays false if Offer returns false, so the next tick tries again. As it isn't stored, a
  // bundle not yet given is offered again after a restart.
  if (const auto prize = FreeBundle())
    m_isFreeOffered = activities::Offer(*prize, [this] { return FreeBundle(); });
}

}  // namespace events
