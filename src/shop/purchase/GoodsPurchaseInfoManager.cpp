/*
 * Records purchases in User and works out from them two groups for the player, a lasting one and
 * one for recent days, along with the highest prices paid. RecordGoodsPurchaseInfo adds a row and
 * then brings groups and prices up to date; Init does the same from the stored history. The
 * lasting group is set first, because the recent one is derived from it and from the level of the
 * first purchase. The history is walked from its end, so its rows have to stay in order of time,
 * oldest first.
 */
#include "shop/purchase/GoodsPurchaseInfoManager.h"

#include <algorithm>
#include <array>

#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/time/TimeUtils.h"
#include "experiments/VXEventMgr.h"
#include "level/difficulty/DifficultyPosters.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "shop/wares/ShopTable.h"

namespace shop {

using core::DateTime;
using db::SqlGoodsPurchaseInfo;
using db::UserPurchaseGroupTag;
using player::User;
using enum db::UserPurchaseGroupTag;
namespace TimeUtils = core::TimeUtils;

namespace {

// Indexed by the number behind UserPurchaseGroupTag, so the order here has to follow the enum's,
// and a value added there needs its name at the same place.
constexpr std::array kTagNames{"Unknown",         "Unpaid",          "Possible_High_Value", "Ungroup",
                               "High_Value",      "Medium_Price",    "Small_Price",         "Super_Value",
                               "Loss_High_Value", "Loss_Small_Value"};

const std::vector<SqlGoodsPurchaseInfo>& Purchases() { return User::Instance().Purchases(); }
DateTime TimeOf(const SqlGoodsPurchaseInfo& purchase) {
  return DateTime::FromTicks(purchase.GoodsPurchaseTime);
}

const ShopTableData* BoughtWare(const SqlGoodsPurchaseInfo& purchase) {
  return config::GameTable::ShopTableAsset.Lookup(purchase.GoodsId);
}

bool IsOfSeason(EnStoreWaresType type) {
  using enum EnStoreWaresType;
  return type == SeasonActivity || type == SavingPotGiftBag || type == SeasonActivitySvip;
}

int KinderLevels() {
  return int(
      level::Poster_WhenLvDifficulty::Instance().GetPurchaseUserProtect().Purchase_Step_Overwrite.size());
}

void SetParam(int id, auto& value, float unit = 1) {
  const auto* row = config::GameTable::GlobalConfigAsset.Lookup(id);
  if (row) value = std::remove_reference_t<decltype(value)>(float(row->Param) * unit);
}

}  // namespace

GoodsPurchaseInfoManager::GoodsPurchaseInfoManager() {
  using core::EventDispatcher, engine::On;
  EventDispatcher::AddListener(player::event::OnNewDay, On<&GoodsPurchaseInfoManager::OnNewDay>(this));
  EventDispatcher::AddListener(level::event::OnApplyDataEnd, On<&GoodsPurchaseInfoManager::Init>(this));
}

// The thresholds are read before anything is compared with them, and an outdated group is cleared
// before a new one is chosen. It may run again when other data has been applied, so each step has
// to bear repeating.
void GoodsPurchaseInfoManager::Init() {
  constexpr float kCent = 0.01f;
  SetParam(88, PassedDaysNum);
  SetParam(89, HighValueMinPrice);
  SetParam(90, SuperValueMinPrice);
  SetParam(91, HighValueHighestConsume, kCent);
  SetParam(92, IceGoodsID);
  SetParam(93, MaxIcePrice, kCent);
  SetParam(94, IceNextLevel);
  SetParam(95, SmallValueMaxPrice);
  AppUpgradeToGroupStrategyVersion();
  User& user = User::Instance();
  if (!Purchases().empty() && !user.IsPurchaseGood) {  // bought on another phone
    user.FirstShopPurchaseSuccess = 99;
    user.IsPurchaseGood = true;
  }
  TrySetPurchaseUserTag();
  UpdateDynamicGroupTag();
  UpdateHighestPrices();
}

// The groups were told apart by other rules before.
void GoodsPurchaseInfoManager::AppUpgradeToGroupStrategyVersion() {
  constexpr int kVersion = 4;
  User& user = User::Instance();
  if (user.AppUpgradeToGroupStrategyVersion >= kVersion) return;
  user.AppUpgradeToGroupStrategyVersion = kVersion;
  // Written directly, because SetUserPurchaseGroupTag never goes from Super_Value or High_Value to
  // a lower group. The saved version keeps this from happening at every start.
  user.UserPurchaseGroupTag = Unknown;
}

void GoodsPurchaseInfoManager::OnNewDay() {
  User& user = User::Instance();
  user.MaxLevelFailOneDayCount = 0;
  user.HitBottomAddStepsOneDayCount = 0;
  user.SpendGemOneDayCount = 0;
  user.AddFiveByGemOneDayCount = 0;
  user.AddFiveGiftBagIsBuy = false;
}

// ---------------------------------------------------------------- a purchase

int64_t GoodsPurchaseInfoManager::RecordGoodsPurchaseInfo(int goodsId, float goodsPrice,
                                                          const std::string& goodsPurchaseFrom) {
  User& user = User::Instance();
  int64_t now = DateTime::Now().Ticks();
  // Ware and time together identify a row, so a clash moves the time on by one tick: if 1000 is
  // taken for this ware, 1001 is stored and returned. Two different wares may share a time.
  const auto isTaken = [&](const Row& purchase) {
    return purchase.GoodsId == goodsId && purchase.GoodsPurchaseTime == now;
  };
  while (std::ranges::any_of(user.Purchases(), isTaken)) ++now;  // two in one moment are two
  user.AddGoodsPurchaseInfo({.GoodsId = goodsId,
                             .GoodsPrice = goodsPrice,
                             .GoodsPurchaseFrom = goodsPurchaseFrom,
                             .GoodsPurchaseTime = now,
                             .GoodPurchaseArchiveLevel = user.MaxLevel});
  m_isBoughtInLevel = app::AppStateManager::Instance().IsGamePlayState();
  if (m_isBoughtInLevel) core::EventDispatcher::Notify(level::event::OnSuccessInterrupt, "Shop");
  // Starts the kinder levels over in full, even if some were left from an earlier purchase.
  user.PurchaseUserStartLevel = KinderLevels();
  CheckAddStepsPurchaseCount(goodsPurchaseFrom);
  user.OnUpdateUserPurchaseType();
  UpdateUserGoodsPurchaseInfo();
  return now;
}

// The level in which it was made doesn't count.
void GoodsPurchaseInfoManager::OnGameFinish(bool isSuccess) {
  User& user = User::Instance();
  // The exchange stands first so that every finished level clears the flag, won or lost. Only a
  // win uses up a kinder level: with three of them the count goes 3, 2, 1, 0. A count above the
  // present table's size, left from a longer one, drops to 0 at once.
  if (std::exchange(m_isBoughtInLevel, false) || !isSuccess || user.PurchaseUserStartLevel < 1) return;
  user.PurchaseUserStartLevel =
      user.PurchaseUserStartLevel <= KinderLevels() ? user.PurchaseUserStartLevel - 1 : 0;
}

void GoodsPurchaseInfoManager::UpdateUserGoodsPurchaseInfo() {
  TrySetPurchaseUserTag();
  UpdateDynamicGroupTag();
  constexpr float kStep = 0.2f;  // dollars
  User& user = User::Instance();
  const float before = user.Purchase_Max_5_Price;
  UpdateHighestPrices();
  // A change in either direction counts. A player without purchases has -1 here, so a first
  // purchase at 4.99 moves it by 5.99 and sets the time; a second one at 4.99 doesn't.
  if (std::abs(user.Purchase_Max_5_Price - before) > kStep)  // which the weekly bags' price follows
    user.Purchase_DoubleGiftBags_LastUpgradeTime = TimeUtils::GetTotalSecondsFromAppTime();
}

void GoodsPurchaseInfoManager::CheckAddStepsPurchaseCount(const std::string& from) {
  // The flag alone isn't enough: what is bought from another place while it is set isn't counted.
  if (!IsHitBottomAddStepsPurchaseState || !from.starts_with("addsteps_")) return;
  ++User::Instance().HitBottomAddStepsPurchaseSuccessCount;
}

// ---------------------------------------------------------------- how long ago

int GoodsPurchaseInfoManager::GetLastPurchaseIntervalDays() const {
  return Purchases().empty() ? -1 : TimeUtils::GetDiffTotalDaysToNow(TimeOf(Purchases().back()));
}

int GoodsPurchaseInfoManager::GetLastPurchaseIntervalDaysInAppTime() const {
  return Purchases().empty() ? -1 : TimeUtils::GetDiffTotalDaysToAppTime(TimeOf(Purchases().back()));
}

int GoodsPurchaseInfoManager::GetLastDoubleGiftBagUpgradeIntervalDays() const {
  if (Purchases().empty()) return -1;
  const int seconds = User::Instance().Purchase_DoubleGiftBags_LastUpgradeTime;
  return TimeUtils::GetDiffTotalDaysToAppTime(DateTime::UnixEpoch().AddSeconds(seconds));
}

// ---------------------------------------------------------------- how much

void GoodsPurchaseInfoManager::ForLastTimes(int n, bool exceptSeason,
                                            const std::function<void(const Row&)>& each) const {
  const auto& purchases = Purchases();
  for (auto at = purchases.rbegin(); at != purchases.rend() && n > 0; ++at) {
    const ShopTableData* ware = BoughtWare(*at);
    // A season ware that is left out doesn't use up one of the n, but a ware missing from the
    // table does. With n = 2 and, newest first, a season ware, a missing one, 4.99 and 9.99, only
    // 4.99 is handed on.
    if (ware && exceptSeason && IsOfSeason(ware->Type)) continue;
    --n;
    if (ware) each(*at);
  }
}

void GoodsPurchaseInfoManager::ForLastDays(int n, bool exceptSeason,
                                           const std::function<void(const Row&)>& each) const {
  const DateTime bound = DateTime::Now().AddDays(-n);
  const auto& purchases = Purchases();
  for (auto at = purchases.rbegin(); at != purchases.rend(); ++at) {
    const ShopTableData* ware = BoughtWare(*at);
    if (!ware || (exceptSeason && IsOfSeason(ware->Type))) continue;
    // The bound is this very moment n days ago, not a midnight. The first counted row before it
    // ends the walk, since those that follow are older still.
    if (TimeOf(*at) < bound) return;
    each(*at);
  }
}

namespace {
// Holds a reference to the caller's local, which is enough because the walk is over before the
// caller returns.
auto SumInto(float& sum) {
  return [&sum](const SqlGoodsPurchaseInfo& purchase) { sum += purchase.GoodsPrice; };
}
auto HighestInto(float& highest) {
  return
      [&highest](const SqlGoodsPurchaseInfo& purchase) { highest = std::max(highest, purchase.GoodsPrice); };
}
}  // namespace

float GoodsPurchaseInfoManager::GetLastNTimesTotalConsumeMoney(int n, bool exceptSeason) const {
  float sum = 0;
  ForLastTimes(n, exceptSeason, SumInto(sum));
  return sum;
}
float GoodsPurchaseInfoManager::GetLastNTimesHighestConsumeMoney(int n, bool exceptSeason) const {
  float highest = 0;
  ForLastTimes(n, exceptSeason, HighestInto(highest));
  return highest;
}
float GoodsPurchaseInfoManager::GetTotalConsumeMoney() const {
  return GetLastNTimesTotalConsumeMoney(int(Purchases().size()), false);
}
float GoodsPurchaseInfoManager::GetHighestConsumeMoney() const {
  return GetLastNTimesHighestConsumeMoney(int(Purchases().size()), false);
}
float GoodsPurchaseInfoManager::GetLastNDaysTotalConsumeMoney(int n, bool exceptSeason) const {
  float sum = 0;
  ForLastDays(n, exceptSeason, SumInto(sum));
  return sum;
}
float GoodsPurchaseInfoManager::GetLastNDaysHighestConsumeMoney(int n, bool exceptSeason) const {
  float highest = 0;
  ForLastDays(n, exceptSeason, HighestInto(highest));
  return highest;
}
int GoodsPurchaseInfoManager::GetLastNDaysTotalPurchaseCount(int n) const {
  int count = 0;
  ForLastDays(n, false, [&](const Row&) { ++count; });
  return count;
}

// ---------------------------------------------------------------- what kind of buyer

bool GoodsPurchaseInfoManager::IsSuperOrHighValueUser() const {
  const UserPurchaseGroupTag tag = User::Instance().UserPurchaseGroupTag;
  return tag == Super_Value || tag == High_Value;
}

bool GoodsPurchaseInfoManager::IsMediumOrSmallValueUser() const {
  const UserPurchaseGroupTag tag = User::Instance().UserPurchaseGroupTag;
  return tag == Medium_Price || tag == Small_Price;
}

std::string GoodsPurchaseInfoManager::GetDynamicGroupTag() const {
  return kTagNames.at(size_t(User::Instance().UserDynamicPurchaseGroupTag.Get()));
}

// Up to any purchase but the first, within the days before it.
bool GoodsPurchaseInfoManager::HasSpentWithinDays(float threshold) const {
  const auto& purchases = Purchases();
  // A window ends at each purchase from the newest down to the second, and one window over the
  // threshold is enough, however long ago. Take 30 days, a threshold of 100, and purchases of 60
  // on day 1, 50 on day 20 and 10 on day 60: the window ending on day 60 holds 10, the one ending
  // on day 20 holds 110 and passes.
  for (size_t last = purchases.size(); last-- > 1;) {
    const DateTime bound = TimeOf(purchases[last]).AddDays(-PassedDaysNum);
    float sum = 0;
    for (size_t i = last + 1; i-- > 0 && TimeOf(purchases[i]) >= bound;) {
      if (BoughtWare(purchases[i])) sum += purchases[i].GoodsPrice;
    }
    if (sum > threshold) return true;
  }
  return false;
}

// Tries the groups from the highest down and stops at the first that fits. A single purchase has
// no window in HasSpentWithinDays, so it can bring High_Value only by its own price.
void GoodsPurchaseInfoManager::TrySetPurchaseUserTag() {
  User& user = User::Instance();
  const UserPurchaseGroupTag tag = user.UserPurchaseGroupTag;
  if (tag == Super_Value) return;
  if (Purchases().empty()) {
    if (tag != Unpaid) SetUserPurchaseGroupTag(Unpaid, "");
    return;
  }
  const Row& first = Purchases().front();
  user.FirstPurchaseArchiveLevel = first.GoodPurchaseArchiveLevel;
  if (HasSpentWithinDays(float(SuperValueMinPrice)))
    return SetUserPurchaseGroupTag(Super_Value, "Total_Paid_over300");
  if (HasSpentWithinDays(float(HighValueMinPrice)))
    return SetUserPurchaseGroupTag(High_Value, "Total_Paid_over100");
  const float highest = GetHighestConsumeMoney();
  if (highest >= HighValueHighestConsume) return SetUserPurchaseGroupTag(High_Value, "Max_Price_over40");
  // With the default of 200, a first purchase at level 50 leaves the group open up to level 250;
  // from 251 on the total decides. Two purchases of 9.99 make 19.98 and Small_Price, a third makes
  // 29.97 and Medium_Price.
  if (first.GoodPurchaseArchiveLevel + IceNextLevel < user.MaxLevel) {
    const bool isMedium = GetTotalConsumeMoney() >= float(SmallValueMaxPrice);
    return SetUserPurchaseGroupTag(isMedium ? Medium_Price : Small_Price,
                                   isMedium ? "Total_Paid_over20" : "Total_Paid_below20");
  }
  const bool isIceFirst = first.GoodsId == IceGoodsID, isPossible = isIceFirst || highest >= MaxIcePrice;
  // The comparison with the present tag, here and below, keeps an unchanged group from being
  // reported again.
  if (isPossible && tag != Possible_High_Value)
    SetUserPurchaseGroupTag(Possible_High_Value, isIceFirst ? "Icebreak_FirstGift" : "Max_Price_over10");
  if (!isPossible && tag != Ungroup) SetUserPurchaseGroupTag(Ungroup, "Icebreak_Other");
}

void GoodsPurchaseInfoManager::SetUserPurchaseGroupTag(UserPurchaseGroupTag tag, const std::string& reason) {
  User& user = User::Instance();
  const UserPurchaseGroupTag before = user.UserPurchaseGroupTag;
  // Super_Value stays for good and High_Value gives way to Super_Value alone. Setting High_Value a
  // second time ends here too, without a report.
  if (before == Super_Value || (before == High_Value && tag != Super_Value)) return;
  user.UserPurchaseGroupTag = tag;
  if (tag != Unpaid) analytics::Report("Purchase_Group", {{"reason_from", reason}});
}

// The first rule that fits wins, so their order is part of the result. A settled High_Value player
// who buys nothing within the days becomes Loss_High_Value; one purchase of 4.99 then makes him
// Small_Price, whatever his lasting group.
UserPurchaseGroupTag GoodsPurchaseInfoManager::DynamicGroupTag() const {
  constexpr int kIceGift = 27;
  const User& user = User::Instance();
  const UserPurchaseGroupTag tag = user.UserPurchaseGroupTag;
  const float lately = GetLastNDaysTotalConsumeMoney(PassedDaysNum, false),
              highest = GetHighestConsumeMoney();
  const bool isIceFirst = !Purchases().empty() && Purchases().front().GoodsId == kIceGift;
  const bool isSettled = user.MaxLevel >= user.FirstPurchaseArchiveLevel + IceNextLevel;
  const bool wasHigh = tag == Super_Value || tag == High_Value;
  if (lately >= float(SuperValueMinPrice)) return Super_Value;
  if (lately >= float(HighValueMinPrice) ||
      GetLastNDaysHighestConsumeMoney(PassedDaysNum, false) >= HighValueHighestConsume) {
    return High_Value;
  }
  if (isSettled && lately >= float(SmallValueMaxPrice)) return Medium_Price;
  if (isSettled && lately > 0) return Small_Price;
  // Stands before the test for nothing spent, so a player who isn't settled yet keeps this group
  // even when his last purchase is older than the window.
  if (!isSettled && !wasHigh && (highest >= MaxIcePrice || isIceFirst)) return Possible_High_Value;
  // The exact comparison holds because the sum starts at 0 and only prices are added to it. It is
  // also 0 when the wares bought lately are gone from the table.
  if (lately == 0) {
    return wasHigh ? Loss_High_Value : tag == Medium_Price || tag == Small_Price ? Loss_Small_Value : Unpaid;
  }
  // Reached only by a player who has spent lately but isn't settled, since a settled one has
  // already left with Small_Price or better.
  return wasHigh ? Unknown : Ungroup;
}

void GoodsPurchaseInfoManager::UpdateDynamicGroupTag() {
  User& user = User::Instance();
  const UserPurchaseGroupTag before = user.UserDynamicPurchaseGroupTag, now = DynamicGroupTag();
  // An unchanged group is neither reported nor passed on to VXEventMgr.
  if (before == now) return;
  analytics::Report("Purchase_Group_Changed",
                    {{"group_before", kTagNames[size_t(before)]}, {"group_after", kTagNames[size_t(now)]}});
  user.UserDynamicPurchaseGroupTag = now;
  experiments::VXEventMgr::Instance().Set("purchase_group_timed", kTagNames[size_t(now)]);
}

// ---------------------------------------------------------------- the highest prices

void GoodsPurchaseInfoManager::UpdateHighestPrices() {
  using enum EnStoreWaresType;
  using config::GlobalTableID;
  User& user = User::Instance();
  if (Purchases().empty()) {
    // -1 marks a player who has bought nothing; 0 can come from purchases of which none counts.
    user.Purchase_Max_5_Price = user.Purchase_Max_Price = -1.0f;
    user.Purchase_Max_Shop_Price = user.Purchase_Max_Weekend_Price = -1.0f;
    return;
  }
  int observed = 5;
  SetParam(int(GlobalTableID::Shop_Global_Recommend_ObservePurchaseTimes), observed);
  // This price can fall, while the next one can't: after 19.99 and then five purchases at 4.99 it
  // is 4.99, and Purchase_Max_Price stays at 19.99.
  user.Purchase_Max_5_Price = GetLastNTimesHighestConsumeMoney(observed, true);
  user.Purchase_Max_Price = std::max(user.Purchase_Max_Price.Get(), GetHighestConsumeMoney());
  for (const Row& purchase : Purchases()) {
    const ShopTableData* ware = BoughtWare(purchase);
    if (!ware) continue;
    if (ware->Type == DoubleGiftBags) user.Purchase_Max_Weekend_Price = purchase.GoodsPrice;
    const bool isOfShop =
        ware->Type == Normal || ware->Type == Coin || ware->Type == FantasticPack || ware->Type == SweetPack;
    if (isOfShop)
      user.Purchase_Max_Shop_Price = std::max(user.Purchase_Max_Shop_Price.Get(), purchase.GoodsPrice);
  }
}

}  // namespace shop
