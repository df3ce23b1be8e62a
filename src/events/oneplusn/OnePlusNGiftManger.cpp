/*
 * Offers a paid gift with up to three free ones after it, and sees it through. Falling gems,
 * enough wins in a day or a hundredth level lead to `Pop`, which picks a table row, notes it in
 * OnePlusNGiftData and opens a page. A purchase made there raises `RewardState` from 0 to 1, each
 * claim moves it on by one, and `Close` hands over what is left and clears the gift. `LastGiftId`
 * above 0 means that a gift is under way and keeps another from starting; with `PopGiftType` it
 * also leads back to the row.
 */
#include "events/oneplusn/OnePlusNGiftManger.h"

#include <algorithm>
#include <limits>

#include "analytics/Report.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Rewards.h"
#include "engine/base/Format.h"
#include "events/oneplusn/OnePlusNGiftWindows.h"
#include "level/windows/LevelKind.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ShowAtHome.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using config::GameTable::OnePlusNGiftTableAsset;
using core::DateTime;
using player::GainFrom;
using player::User;
using rewards::RewardManager;
using enum OnePlusNGiftManger::PopGiftType;
using enum ui::UIPopDefinitionEnum;
namespace alias = core::CommonSourceAlias;

namespace {

struct Poster_OnePlusNGift : config::PosterOf<Poster_OnePlusNGift> {
  Poster_OnePlusNGift() : PosterOf("poster-9oi1wit13") {}
  // RemoteTopics/offers.json: from level 60 on, below 500 coins.
  std::shared_ptr<OnePlusNVxConfigData> GetOnePlusNGift() const {
    return GetRecord<OnePlusNVxConfigData>("static_onetimeoffer",
                                           R"({"open_level": 100, "low_coin": 2000, "daily_level_count": 5,
      "close_interval": 1, "buy_interval": 3, "order_reduce_interval": 5, "free_user_offer_id": 3})");
  }
};

constexpr int kHundred = 100;  // levels
constexpr int kFreeWithPurchaseText = 960732;

OnePlusNGiftData& Data() { return OnePlusNGiftData::Instance(); }

void TryInitVxConfig() { Data().VxConfig = Poster_OnePlusNGift::Instance().GetOnePlusNGift(); }

OnePlusNVxConfigData& VxConfig() {
  // An ID below 1 is taken as a config not read yet, so the first use reads it.
  if (Data().VxConfig->free_user_offer_id < 1) TryInitVxConfig();
  return *Data().VxConfig;
}

std::string Now() { return User::Instance().AppTime.Get().ToString(); }

// By the calendar; as many as one likes since what never was.
int DaysSince(const std::string& text) {
  DateTime time;
  // Text that doesn't parse counts as the largest int, and so passes both `!= 0` and a minimum of
  // days.
  return DateTime::TryParse(text, time) ? core::TimeUtils::GetDiffTotalDays(User::Instance().AppTime, time)
                                        : std::numeric_limits<int>::max();
}

// Once a day, and not soon after it was closed or bought.
bool PrePopCheck() {
  // With a `buy_interval` of 3, a purchase on Monday lets a gift come again on Thursday. The gift
  // for a hundred levels doesn't ask here.
  return OnePlusNGiftManger::IsOpen() && DaysSince(Data().LastPopGiftTime) != 0 &&
         DaysSince(Data().LastBuyTime) >= VxConfig().buy_interval &&
         DaysSince(Data().LastCloseTime) >= VxConfig().close_interval;
}

void AddPass() {
  OnePlusNGiftData& data = Data();
  if (DaysSince(data.LastDailyTime) != 0) data.DailyPassCount = 0;
  ++data.DailyPassCount;
  data.LastDailyTime = Now();
  // Counts wins in a row: one in an ordinary level sets it to 0.
  data.InfiniteLevelPassCount = level::IsInfiniteLevel() ? data.InfiniteLevelPassCount + 1 : 0;
}

int GetTitleShowLevel() {
  return level::IsInfiniteLevel() ? Data().InfiniteLevelPassCount.Get() : User::Instance().MaxLevel.Get();
}

bool IsHundred() { return Data().PopGiftType == int(HundredLevel); }

OnePlusNGiftActivityType GetActivityType() {
  return IsHundred() ? OnePlusNGiftActivityType::Hundred : OnePlusNGiftActivityType::Normal;
}

const OnePlusNGiftTableData* LookupGift(int giftId, OnePlusNGiftActivityType type) {
  for (const OnePlusNGiftTableData& row : OnePlusNGiftTableAsset.Rows()) {
    if (row.giftId == giftId && row.giftType == int(type)) return &row;
  }
  return nullptr;
}

std::vector<OnePlusNGiftRewardStage> FreeStagesOf(const OnePlusNGiftTableData& row) {
  std::vector<OnePlusNGiftRewardStage> stages{
      {row.freeRewardId1, row.freeRewardOriginPrice1, alias::OnePlusNGiftFree1, "free1"},
      {row.freeRewardId2, row.freeRewardOriginPrice2, alias::OnePlusNGiftFree2, "free2"},
      {row.freeRewardId3, row.freeRewardOriginPrice3, alias::OnePlusNGiftFree3, "free3"}};
  // Later ones move up: IDs 7, 0 and 9 leave two stages, and the second is still reported as
  // "free3".
  std::erase_if(stages, [](const OnePlusNGiftRewardStage& stage) { return stage.RewardId < 1; });
  return stages;
}

std::string GetFeatureFrom() {
  const int why = Data().PopGiftType;
  return why == int(LowCoin) ? "low_coin" : why == int(DailyLevel) ? "daily_level" : "hundred_level";
}

void Report(const char* name, std::pair<std::string, std::string> more = {}) {
  analytics::Parameters parameters{{"goods_price", engine::Format("{0}", Data().OrderPrice.Get())}};
  if (more.first != "rewards_from")
    parameters.push_back({"personal_event_loop", std::to_string(Data().TotalPopCount)});
  parameters.push_back({"feature_from", GetFeatureFrom()});
  if (!more.first.empty()) parameters.push_back(std::move(more));
  analytics::Report(name, parameters);
}

}  // namespace

OnePlusNGiftManger::OnePlusNGiftManger() {
  core::EventDispatcher::AddListener(player::event::GemChange,
                                     engine::On<&OnePlusNGiftManger::OnGemChange>(this));
}

bool OnePlusNGiftManger::IsOpen() {
  constexpr int kLevelsAhead = 10;  // its content is fetched
  const int level = User::Instance().MaxLevel, openLevel = VxConfig().open_level;
  // The order counts: with `open_level` 100 the content is asked for from level 90, while the gift
  // opens at 100. With the second level check first, the content would be asked for only at 100.
  return level >= openLevel - kLevelsAhead && assets::AssetManager::IsGroupReady("oneplusngift", true) &&
         level >= openLevel &&
         shop::SkuTimeIdCacheManager::Instance().GetNoncyclicalSkuSwitchConfig().onetime_offer;
}

// ---------------------------------------------------------------- when it comes

void OnePlusNGiftManger::OnGemChange() {
  const int coins = User::Instance().Gems;
  // Noted with each change, even if nothing pops. With a limit of 2000, a fall from 2100 to 1900
  // qualifies, and a rise from 1500 to 1800 doesn't.
  const bool wereSpent = coins < std::exchange(m_coins, coins);
  if (wereSpent && coins < VxConfig().low_coin && PrePopCheck()) Pop(LowCoin);
}

void OnePlusNGiftManger::OnLevelEnds(LevelEnd end) {
  if (end != LevelEnd::Won || !IsOpen()) return;
  AddPass();
  // The count must be raised before this: in an infinite level a count of 0 would pass, as 0 % 100
  // is 0.
  if (GetTitleShowLevel() % kHundred == 0) return Pop(HundredLevel);
  // At least, not exactly: with a count of 5, if the checks refuse the fifth win, the sixth may
  // still bring it.
  if (Data().DailyPassCount >= VxConfig().daily_level_count && PrePopCheck()) Pop(DailyLevel);
}

shop::PriceSteps::Steps OnePlusNGiftManger::Steps(OnePlusNGiftActivityType type) {
  std::vector<OnePlusNGiftTableData> rows = OnePlusNGiftTableAsset.Rows();
  std::erase_if(rows, [type](const OnePlusNGiftTableData& row) { return row.giftType != int(type); });
  return shop::PriceSteps::Of(rows, &OnePlusNGiftTableData::giftId, &OnePlusNGiftTableData::ShopId);
}

// One that is on the screen, or waits for it, stays; but that for a hundred levels comes in place of one that waits.
void OnePlusNGiftManger::Pop(PopGiftType why) {
  OnePlusNGiftData& data = Data();
  auto& queue = ui::AutoPopUIManager::Instance();
  // Clearing `LastGiftId` lets the new gift through the check below. A gift already on the screen
  // keeps its ID, and the one for a hundred levels is dropped.
  if (why == HundredLevel && queue.HasPop(ONE_PLUSN_GIFT) && !UICtrlOnePlusNGift::UICtrl()) {
    queue.CancelUI(int(ONE_PLUSN_GIFT));
    data.LastGiftId = 0;
  }
  if (data.LastGiftId > 0) return;
  data.LastPopGiftTime = Now();
  // Written before the type is worked out, since `IsHundred` and `GetActivityType` read it from
  // here.
  data.PopGiftType = int(why);
  const auto type = IsHundred() ? shop::GiftType::OnePlusNHundred : shop::GiftType::OnePlusN;
  const int order =
      shop::GiftOrderChooseManger::Instance().GetGiftOrder(type, VxConfig().order_reduce_interval);
  // An order below 1 falls back to the config: with a `free_user_offer_id` of 3, gift 3 is taken.
  const auto* row = LookupGift(order < 1 ? VxConfig().free_user_offer_id.Get() : order, GetActivityType());
  if (!row) return;
  data.RewardState = 0;
  data.LastGiftId = row->giftId;
  data.OrderPrice = row->price;
  data.FreeRewardId1 = row->freeRewardId1;
  data.FreeRewardId2 = row->freeRewardId2;
  data.HasClickedPurchaseBtn = false;
  // Part of `Run`, so a purchase begun for an earlier gift no longer matches.
  ++data.TotalPopCount;
  OpenPage();
}

void OnePlusNGiftManger::OpenPage() {
  auto& queue = ui::AutoPopUIManager::Instance();
  if (IsHundred()) {
    queue.OpenUI<UICtrlOnePlusNHundredGift>(ONE_PLUSN_HUNDRED_GIFT);
  } else {
    queue.OpenUI<UICtrlOnePlusNGift>(ONE_PLUSN_GIFT);
  }
  Report(ReportNames().shown);
}

void OnePlusNGiftManger::CheckGetReward() {
  TryInitVxConfig();
  m_coins = User::Instance().Gems;
  // Unsold, still in the table and its price not tapped: it is shown again. Otherwise it is
  // closed, which also hands over the free gifts left from a sold one.
  if (Data().RewardState == 0 && Row() && !Data().HasClickedPurchaseBtn) return OpenPage();
  Close();
}

// ---------------------------------------------------------------- the gift on the screen

const OnePlusNGiftTableData* OnePlusNGiftManger::Row() const {
  return LookupGift(Data().LastGiftId, GetActivityType());
}

std::vector<OnePlusNGiftRewardStage> OnePlusNGiftManger::FreeStages() const {
  const auto* row = Row();
  return row ? FreeStagesOf(*row) : std::vector<OnePlusNGiftRewardStage>();
}

// 0 until it is bought, then the number of the free one that is next, counted from 1. With three
// of them it ends at 4, when all are taken.
int OnePlusNGiftManger::RewardState() const { return Data().RewardState; }

std::string OnePlusNGiftManger::Title() const {
  const auto* row = Row();
  if (!row) return {};
  if (IsHundred()) {  // it may have waited
    // Whole division: at level 203 the title still says 200.
    const int level = GetTitleShowLevel() / kHundred * kHundred;
    return engine::FormatText(config::GameTable::GetStr(row->name_hundred), level);
  }
  return std::string(
      config::GameTable::GetStr(Data().PopGiftType == int(LowCoin) ? row->name_low_coin : row->name_daily));
}

rewards::RewardList OnePlusNGiftManger::TryClaimReward(int index) {
  const auto stages = FreeStages();
  // Only the one that is next can be taken, so they go in order and a second tap gets nothing.
  if (index < 1 || index > int(stages.size()) || index != Data().RewardState) return {};
  const OnePlusNGiftRewardStage& stage = stages[index - 1];
  Data().RewardState = index + 1;
  EsOneTimeOffer_Click(stage.BiAction);
  Report("OneTimeOffer_Reward", {"rewards_from", stage.BiAction});
  return RewardManager::Instance().SendReward(stage.RewardId, stage.RewardSource,
                                              {.gainFrom = GainFrom::Purchase, .delay = true});
}

void OnePlusNGiftManger::Close() {
  rewards::RewardList left;
  const auto stages = FreeStages();
  // At state 2 of three, the second and third are collected; at 0, unsold, the loop doesn't run.
  for (int i = Data().RewardState; i > 0 && i <= int(stages.size()); ++i) {
    for (const rewards::RewardData& reward :
         RewardManager::Instance().GetRewardBundle(stages[i - 1].RewardId))
      left.push_back(reward);
  }
  left = core::Utils::MergeRewardData(left);
  if (!left.empty())
    left = RewardManager::Instance().SendReward(left, alias::OnePlusNGiftCompensation,
                                                {.gainFrom = GainFrom::Purchase, .delay = true});
  // `CheckGetReward` also comes here without a gift, and that must not start the `close_interval`.
  if (Data().LastGiftId > 0) Data().LastCloseTime = Now();
  Data().RewardState = 0;
  Data().LastGiftId = 0;
  if (!left.empty())
    rewards::ShowAtHome<rewards::UICtrlCommonRewardNew>(
        {.RewardDataList = std::move(left), .ContentStrId = kFreeWithPurchaseText});
}

void OnePlusNGiftManger::OnPriceTapped(const shop::StoreWaresInfo& /*ware*/, shop::PurchaseFrom) const {
  // `CheckGetReward` won't show this gift again from now on; `Pop` clears the flag for the next.
  Data().HasClickedPurchaseBtn = true;
  EsOneTimeOffer_Click("purchase");
}

void OnePlusNGiftManger::EsOneTimeOffer_Click(const std::string& button) {
  Report("OneTimeOffer_Click", {"button", button});
}

// ---------------------------------------------------------------- it is bought

std::vector<int> OnePlusNGiftManger::ShopIds() const {
  const auto* row = Row();
  return row ? std::vector{row->ShopId} : std::vector<int>();
}

std::string OnePlusNGiftManger::Run() const {
  const auto* row = Row();
  // For example "12:7": the twelfth gift, from row 7. `OnBought` compares it with the one under
  // way.
  return engine::Format("{0}:{1}", Data().TotalPopCount.Get(), row ? row->id : 0);
}

// The free ones are taken one by one while its page is there, and come with it when it has gone.
void OnePlusNGiftManger::OnBought(const shop::Purchase& purchase) {
  Data().LastBuyTime = Now();
  Report("OneTimeOffer_Reward", {"rewards_from", "purchase"});
  const bool isShown = UICtrlOnePlusNGift::UICtrl() || UICtrlOnePlusNHundredGift::UICtrl();
  // All three must hold: a page to claim on, the same gift, and not bought already. If one fails,
  // the free ones are given together below.
  if (isShown && purchase.offer == Run() && Data().RewardState == 0) {
    Data().RewardState = 1;
    return;
  }
  const auto& rows = OnePlusNGiftTableAsset.Rows();
  // Found by what was paid for, as the gift under way may by now be another or none.
  const auto row = std::ranges::find(rows, purchase.ware->ID, &OnePlusNGiftTableData::ShopId);
  if (row == rows.end()) return;
  rewards::RewardList given;
  for (const OnePlusNGiftRewardStage& stage : FreeStagesOf(*row)) {
    for (const rewards::RewardData& reward :
         RewardManager::Instance().SendReward(stage.RewardId, stage.RewardSource,
                                              {.gainFrom = GainFrom::Purchase, .delay = purchase.isParked}))
      given.push_back(reward);
  }
  rewards::ShowAfterThanks(std::move(given), kFreeWithPurchaseText);
}

}  // namespace events
