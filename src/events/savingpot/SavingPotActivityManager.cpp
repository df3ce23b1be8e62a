/*
 * Runs a bank whose rank picks a table row with its limits, multiplier and shop item. A won level
 * passes through CollectedInLevel, which limits the gain to the room left, and OnCollected, which
 * adds it. Buy starts a purchase once the minimum is reached, and OnBought notes the rank and,
 * within the same run, begins the next bank through BeginAnew. The bank's values are kept in User,
 * so Row() and the state are worked out afresh at each call. The text "rank:run" ties a purchase
 * to the bank it was made for.
 */
#include "events/savingpot/SavingPotActivityManager.h"

#include <algorithm>
#include <cstdio>

#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/savingpot/SavingPotWindows.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "shop/purchase/IAPManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"
#include "shop/wares/ShopManager.h"

namespace events {

using config::GameTable::SavingPotRankTableAsset;
using player::User;
using enum SavingPotGatherCoinType;

constexpr int kExplainedBit = 3;  // of PeriodicActivityPopSwitch

std::string SavingPotActivityManager::GetEventTimeIds() const {
  return shop::SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig().piggy_bank;
}

SavingPotActivityManager::SavingPotActivityManager()
    : CollectingEvent({.ActivityID = 9,
                       .ActivityName = "savingpot",
                       .IconType = home::enIconType::enSavingPot,
                       .HotfixGroups = {"savingpotactivity"},
                       .Page = PageOf<UICtrlSavingPot>(ui::UIPopDefinitionEnum::MAIN_AND_LOGIN_SAVINGPOT)}) {}

// ---------------------------------------------------------------- the bank

SavingPotRankData SavingPotActivityManager::Row() const {
  // A rank below 1 counts as 1. A rank that the table lacks gives an empty row with shop item 0.
  const auto* row = SavingPotRankTableAsset.Lookup(std::max(1, User::Instance().SavingPotRank.Get()));
  return row ? *row : SavingPotRankData();
}

std::string SavingPotActivityManager::GetThemeIconString() const {
  return engine::Format("ui_savingpotnew_pig_{}", Row().ThemeId);
}

shop::Ware SavingPotActivityManager::SavingPotGiftBagInfo() const {
  return shop::ShopManager::Instance().LookUpById(Row().ShopId);
}

SavingPotGatherCoinType SavingPotActivityManager::GatherCoinType() const {
  const int coins = User::Instance().SavingPotCoinCount;
  const SavingPotRankData row = Row();
  // Both limits belong to the higher state: with 1000 and 5000, 999 coins are Min, 1000 are Mid
  // and 5000 are Max.
  return coins < row.MinCoinCount ? Min : coins < row.MaxCoinCount ? Mid : Max;
}

void SavingPotActivityManager::OnOpen() {
  // Counted up for each run, so that OnBought can tell a purchase from an earlier run by its
  // number.
  ++User::Instance().SavingPotOpenTimes;
  BeginAnew(0);
}

int SavingPotActivityManager::SelectRank() const {
  const User& user = User::Instance();
  const int order = shop::GiftOrderChooseManger::Instance().GetGiftOrder(shop::GiftType::SavingPot);
  if (order > 0) return order;
  const int last = int(SavingPotRankTableAsset.Rows().size());
  // With a highest bought rank of 2 the next bank is 3 if the last one was bought, otherwise 2
  // again. The number of rows is the upper limit, which takes ranks to be numbered from 1 without
  // gaps. A positive gift order goes ahead of all this.
  return std::min(user.SavingPotPurchaseMaxRank + (user.SavingPotLastIsBuy ? 1 : 0), last);
}

void SavingPotActivityManager::BeginAnew(int coins) {
  User& user = User::Instance();
  // The order matters: SelectRank still needs SavingPotLastIsBuy, which is cleared below, and the
  // cap on the coins needs the Row() of the new rank.
  user.SavingPotRank = SelectRank();
  user.SavingPotCoinCount = std::min(coins, Row().MaxCoinCount);
  user.SavingPotLastIsBuy = false;
  user.SavingPot_PassLevel = 0;
  user.SavingPotForcePop.Reset();
  SetExplained(false);
}

// ---------------------------------------------------------------- levels fill it

int SavingPotActivityManager::CollectedInLevel() {
  if (!IsUnderWay()) return 0;
  const SavingPotRankData row = Row();
  const int gain = level::LevelManager::Instance().CoinsOfWinNow() * row.Multiple;
  // It is the room left that is clamped, which gives the smaller of room and gain. With 4800 of
  // 5000 in the bank, a win of 30 coins times 10 would bring 300, but 200 are collected. A full
  // bank gives 0.
  return std::clamp(row.MaxCoinCount - User::Instance().SavingPotCoinCount, 0, gain);
}

void SavingPotActivityManager::OnCollected(int coins) {
  if (!IsUnderWay()) return;
  User& user = User::Instance();
  // A level counts even when it brought no coins; CheckPopSavingPotWindow waits for four of them.
  // The coins are added without a cap here, as CollectedInLevel has already applied it.
  ++user.SavingPot_PassLevel;
  user.SavingPotCoinCount += coins;
}

// ---------------------------------------------------------------- it is bought

void SavingPotActivityManager::Buy(shop::PurchaseFrom from, int standingSeconds) {
  shop::IAPManager& store = shop::IAPManager::Instance();
  const shop::Ware ware = SavingPotGiftBagInfo();
  if (GatherCoinType() == Min || !ware || !store.IsInitalizedAndDoSomething(true)) return;
  shop::ShopManager::Instance().OnAddShopClickGoodsEvent(*ware, from, standingSeconds);
  store.BuyIAPItem(ware, from);
  Report("PiggyBank_PurchaseClick");
}

std::string SavingPotActivityManager::Run() const {
  return engine::Format("{0}:{1}", Row().Rank, User::Instance().SavingPotOpenTimes.Get());
}

static const SavingPotRankData& RowOf(const shop::StoreWaresInfo& ware) {
  // Static, because a reference to it is returned when no row sells this item.
  static const SavingPotRankData none;
  const auto& rows = SavingPotRankTableAsset.Rows();
  const auto row = std::ranges::find(rows, ware.ID, &SavingPotRankData::ShopId);
  return row == rows.end() ? none : *row;
}

std::string SavingPotActivityManager::RunOf(const shop::StoreWaresInfo& ware) const {
  // Run 0 matches no begun run, since OnOpen counts up before it begins a bank. OnBought then
  // notes the rank but leaves the present bank alone.
  return Row().ShopId == ware.ID ? Run() : engine::Format("{0}:0", RowOf(ware).Rank);
}

// What is in it now: later wins go into the next one. It could be bought, so that much there is at least.
rewards::RewardList SavingPotActivityManager::ContentsOf(const shop::StoreWaresInfo& ware) const {
  const int coins = Row().ShopId == ware.ID ? User::Instance().SavingPotCoinCount.Get() : 0;
  return {{rewards::BoostProductId::Coin, std::max(coins, RowOf(ware).MinCoinCount)}};
}

// In a later run the bank there keeps what is in it; between two, the next one begins it a step up.
void SavingPotActivityManager::OnBought(const shop::Purchase& purchase) {
  User& user = User::Instance();
  // Reported before anything changes, so the values sent are still those from before the next bank
  // begins.
  Report("PiggyBank_PurchaseSuccess");
  // If the text cannot be read both stay 0: the highest rank is not lowered, and no begun run
  // matches.
  int rank = 0, run = 0;
  std::sscanf(purchase.offer.c_str(), "%d:%d", &rank, &run);
  user.SavingPotPurchaseMaxRank = std::max(user.SavingPotPurchaseMaxRank.Get(), rank);
  user.SavingPotLastIsBuy = true;
  if (run != user.SavingPotOpenTimes || !Record().IsRunning()) return;
  int left = user.SavingPotCoinCount;
  for (const rewards::RewardData& reward : purchase.contents) left -= reward.rewardNum;
  // Coins won after the purchase was made move on: 3500 in the bank less 3200 bought leaves 300
  // for the next. The contents can exceed the count, as ContentsOf raises them to the minimum,
  // hence the floor of 0.
  BeginAnew(std::max(0, left));
}

// ---------------------------------------------------------------- it comes by itself

bool SavingPotActivityManager::IsExplained() {
  return User::Instance().PeriodicActivityPopSwitch.get(kExplainedBit);
}
void SavingPotActivityManager::SetExplained(bool isExplained) {
  User::Instance().PeriodicActivityPopSwitch.Set(isExplained, kExplainedBit);
}

static bool IsShortOfCoins() {
  constexpr int FirstPopCoinNum = 2500;
  const User& user = User::Instance();
  // Holds once per bank, because BeginAnew resets the marks in SavingPotForcePop.
  return user.Gems < FirstPopCoinNum && !user.SavingPotForcePop.get(player::NotEnoughCoin);
}

bool SavingPotActivityManager::CheckPopSavingPotWindow() const {
  constexpr int SavingPotPopMinPassLevel = 4;
  const User& user = User::Instance();
  if (!IsActivityOpenByTime() || user.SavingPot_PassLevel < SavingPotPopMinPassLevel) return false;
  if (!IsExplained()) return true;
  return IsSavingPotFull() && (!user.SavingPotForcePop.get(player::GatherMax) || IsShortOfCoins());
}

void SavingPotActivityManager::OpenSavingPotUI() {
  // Both are taken when the page is queued and copied into the callback, since showing the page
  // marks the bank as explained.
  const bool isExplained = IsExplained(), isNews = !User::Instance().SavingPotForcePop.get(player::GatherMax);
  m_whyItCame = !isExplained ? "guide" : isNews ? "full" : "nomoney";
  ui::AutoPopConfig page = Def.Page.Create(Def.Page.PopId);
  page.Condition = [this] { return IsOpen(); };
  page.OpenCallback = [=, this] {
    const int reason = isNews ? player::GatherMax : player::NotEnoughCoin;
    // An explanation for a bank that is not full marks nothing, so the news that it is full can
    // still come. If it is already full, the one page serves for both.
    if (isExplained || IsSavingPotFull()) User::Instance().SavingPotForcePop.Set(true, reason);
    OnPageShown();
  };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

void SavingPotActivityManager::ReportShown(const std::string& from) const {
  Report(ReportNames().shown, {ReportNames().from, from});
}

void SavingPotActivityManager::OnNotBought(const shop::StoreWaresInfo&, shop::PurchaseFrom,
                                           shop::PurchaseFailureReason reason) const {
  Report("PiggyBank_PurchaseFail", {"error_code", core::NameOf(reason)});
}

void SavingPotActivityManager::Report(const char* name, std::pair<std::string, std::string> first) const {
  const User& user = User::Instance();
  analytics::Parameters values{{"bank_num", std::to_string(user.SavingPotOpenTimes)},
                               {"bank_coins", std::to_string(user.SavingPotCoinCount)},
                               {"bank_level", std::to_string(Row().Rank)},
                               {"bank_theme", std::to_string(Row().ThemeId)}};
  // The default pair has an empty name and adds nothing.
  if (!first.first.empty()) values.insert(values.begin(), std::move(first));
  analytics::Report(name, values);
}

}  // namespace events
