/*
 * Runs an event in which passed levels climb a ladder of rungs, and buying the ladder's ware makes
 * the coins of reached rungs claimable. OnOpen chooses the price level and resets the run,
 * OnCollected counts levels and may open the page, and OnBought either unlocks the claims or pays
 * a whole ladder. OnSettle and DuePrize see to what is left at the end. The state of the run lies
 * in User, with claims and shown pop-ups as bit masks; Row() finds the table row that belongs to
 * it, and Fill and Take carry it to and from a record.
 */
#include "events/coinbonanza/CoinBonanzaActivityManager.h"

#include <algorithm>

#include "activities/PrizeFrom.h"
#include "analytics/Report.h"
#include "config/Nearest.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/coinbonanza/CoinBonanzaWindows.h"
#include "player/User.h"
#include "records/CoinBonanza.pb.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "rewards/ui/ShowAtHome.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"

namespace events {

using config::GameTable::CoinBonanzaTableAsset;
using player::User;
namespace BoostProductId = rewards::BoostProductId;

constexpr int kLadderText = 914930;

// Keeps the order of the table. FindPriceLevel takes the last row for the highest and
// FirstPriceLevel walks upwards, so the rows of a group must stand by rising price level.
std::vector<CoinBonanzaTableData> Poster_CoinBonanza::Ladders() const {
  const auto& rows = CoinBonanzaTableAsset.Rows();
  const int group = config::Nearest(rows, &CoinBonanzaTableData::GroupID, GetGroupID());
  std::vector<CoinBonanzaTableData> ladders;
  std::ranges::copy_if(rows, std::back_inserter(ladders),
                       [=](const auto& row) { return row.GroupID == group; });
  return ladders;
}

CoinBonanzaActivityManager::CoinBonanzaActivityManager()
    : CollectingEvent({.ActivityID = 34,
                       .ActivityName = "coinbonanza",
                       .IconType = home::enIconType::enCoinBonanza,
                       .HotfixGroups = {"coinbonanza"},
                       .Page = PageOf<UICtrlCoinBonanza>(ui::UIPopDefinitionEnum::COINBONANZA),
                       .LastPagePop = ui::UIPopDefinitionEnum::COINBONANZA_SETTLE_MAIN}) {}

std::string CoinBonanzaActivityManager::GetEventTimeIds() const {
  return shop::SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig().coin_bonanza;
}

// ---------------------------------------------------------------- its rungs

std::string CoinBonanzaItemData::GetCoinName() const {
  // 2 gives ui_common_gold_rank_reward and 3 the silver one; 1 and any other id end up as copper.
  const char* metal = coinId == 2 ? "gold" : coinId == 3 ? "silver" : "copper";
  return std::string("ui_common_") + metal + "_rank_reward";
}

// Points into the table, so nothing is to be freed. Null also when the nearest group and the
// nearest price level, looked up separately, don't meet in one row; callers have to test for it.
const CoinBonanzaTableData* CoinBonanzaActivityManager::Row() const {
  const User& user = User::Instance();
  if (user.CoinBonanzaGroupID < 1) return nullptr;  // there was no run yet
  const auto& rows = CoinBonanzaTableAsset.Rows();
  const int group = config::Nearest(rows, &CoinBonanzaTableData::GroupID, user.CoinBonanzaGroupID);
  const int price = config::Nearest(rows, &CoinBonanzaTableData::PriceLevel, user.CoinBonanzaPriceLevel);
  const auto row = std::ranges::find_if(rows, [=](const CoinBonanzaTableData& each) {
    return each.GroupID == group && each.PriceLevel == price;
  });
  return row == rows.end() ? nullptr : &*row;
}

std::vector<CoinBonanzaItemData> CoinBonanzaActivityManager::GetItemListData() const {
  std::vector<CoinBonanzaItemData> items;
  const CoinBonanzaTableData* row = Row();
  // No row gives an empty list, and with it sums and counts of 0. LevelPassNums and CoinIds must
  // be at least as long as CoinNums, whose length sets the number of rungs.
  for (int i = 0; row && i < int(row->CoinNums.size()); ++i)
    items.push_back({i, row->LevelPassNums[i], row->CoinNums[i], row->CoinIds[i]});
  return items;
}

bool CoinBonanzaActivityManager::IsReached(const CoinBonanzaItemData& item) const {
  return User::Instance().CoinBonanzaPassedLevel >= item.needLevel;
}
bool CoinBonanzaActivityManager::IsAreadyGetReward(int index) const {
  // One bit for each rung, counted from 0: a record of 5, binary 101, says that rungs 0 and 2 are
  // taken and rung 1 is not.
  return User::Instance().CoinBonanzaRewardRecord >> index & 1;
}
bool CoinBonanzaActivityManager::IsCanSendReward(const CoinBonanzaItemData& item) const {
  return User::Instance().IsPurchaseCoinBonanza && IsReached(item) && !IsAreadyGetReward(item.index);
}

rewards::RewardList CoinBonanzaActivityManager::Claim(const CoinBonanzaItemData& item) {
  if (!IsCanSendReward(item)) return {};
  User& user = User::Instance();
  // The bit is set before the icon is told and the coins are sent, so a listener that asks again
  // finds the rung taken, and a repeated claim gets an empty list.
  user.CoinBonanzaRewardRecord = user.CoinBonanzaRewardRecord | 1 << item.index;
  Report("CoinBonanza_Click", item.index + 1);
  core::EventDispatcher::Notify(event::CoinBonanzaIconRefresh);
  return rewards::RewardManager::Instance().SendRewardByNum(
      BoostProductId::Coin, item.coinNum, core::CommonSourceAlias::CoinBonanza,
      {.gainFrom = player::GainFrom::Purchase, .delay = true});
}

int CoinBonanzaActivityManager::GetTotalCoinNum() const {
  int total = 0;
  // Counts the whole ladder, whether its rungs are reached, taken or neither.
  for (const CoinBonanzaItemData& item : GetItemListData()) total += item.coinNum;
  return total;
}
int CoinBonanzaActivityManager::GetDiscount() const { return Row() ? Row()->DiscountRate : 0; }

// What flies to the icon counts once it has landed.
int CoinBonanzaActivityManager::RedPointCount() {
  const User& user = User::Instance();
  // Before the purchase nothing can be claimed, so there is no number to show, just the mark for
  // something new.
  if (!user.IsPurchaseCoinBonanza) return user.IsCanShowRedPoint ? kOnlyNew : 0;
  // With 12 levels passed and 2 still flying, landed is 10: a rung that needs 11 can be claimed
  // already, but isn't counted here yet.
  const int landed = user.CoinBonanzaPassedLevel - CurrentCollectNum();
  return int(std::ranges::count_if(GetItemListData(), [&](const CoinBonanzaItemData& item) {
    return item.needLevel <= landed && IsCanSendReward(item);
  }));
}

void CoinBonanzaActivityManager::Report(const char* name, std::pair<std::string, std::string> first) const {
  // Where no rung is given, the number of rungs reached so far is reported.
  Report(name, Rungs(User::Instance().CoinBonanzaPassedLevel), std::move(first));
}
void CoinBonanzaActivityManager::Report(const char* name, int rung,
                                        std::pair<std::string, std::string> first) const {
  const User& user = User::Instance();
  analytics::Parameters values{{"event_level", std::to_string(user.CoinBonanzaPriceLevel)},
                               {"level_number", std::to_string(user.CoinBonanzaPassedLevel)},
                               {"rewards_level", std::to_string(rung)},
                               {"personal_event_loop", std::to_string(user.CoinBonanzaUserJoinTimes)},
                               {"event_loop", std::to_string(user.CoinBonanzaLoopNum)}};
  // An empty key means that there is no extra value; otherwise it goes in front of the common
  // ones.
  if (!first.first.empty()) values.insert(values.begin(), std::move(first));
  analytics::Report(name, values);
}

void CoinBonanzaActivityManager::OnNotBought(const shop::StoreWaresInfo&, shop::PurchaseFrom,
                                             shop::PurchaseFailureReason reason) const {
  Report("CoinBonanza_PurchaseFail", {"error_code", core::NameOf(reason)});
}

// ---------------------------------------------------------------- a run, and its price

void CoinBonanzaActivityManager::OnOpen() {
  User& user = User::Instance();
  // Has to come before the resets below: it reads the old price level and whether the last ladder
  // was bought. Afterwards a buyer would look like someone who hadn't bought, and be moved down
  // instead of up.
  const int level = FindPriceLevel();  // by what became of the last run
  user.CoinBonanzaGroupID = Poster_CoinBonanza::Instance().GetGroupID();
  user.CoinBonanzaPriceLevel = level;
  ++user.CoinBonanzaUserJoinTimes;
  user.CoinBonanzaLoopNum = Schedule().GetLoopNumByTime(user.AppTime);
  user.IsPurchaseCoinBonanza = false;
  user.CoinBonanzaPassedLevel = 0;
  user.CoinBonanzaRewardRecord = 0;
  user.CoinBonanzaPopRecord = 0;
}

int CoinBonanzaActivityManager::FindPriceLevel() const {
  const int order = shop::GiftOrderChooseManger::Instance().GetGiftOrder(shop::GiftType::CoinBonanzaGift);
  // A positive gift order overrides the player's own history.
  if (order > 0) return order;
  const User& user = User::Instance();
  const int before = user.CoinBonanzaPriceLevel;
  if (before == 0) return FirstPriceLevel();
  const auto ladders = Poster_CoinBonanza::Instance().Ladders();
  const int highest = ladders.empty() ? 1 : ladders.back().PriceLevel;
  // One step at a time: from level 3 a purchase leads to 4, or stays at 3 if that is the highest,
  // and no purchase leads to 2. Level 1 is the floor on the way down.
  return user.IsPurchaseCoinBonanza ? std::min(before + 1, highest) : std::max(before - 1, 1);
}

// The highest that isn't above what was paid lately.
int CoinBonanzaActivityManager::FirstPriceLevel() const {
  const auto rows = Poster_CoinBonanza::Instance().Ladders();
  if (rows.empty()) return 1;
  // The number of purchases to look back on is read from the first row and used for the whole
  // group.
  const float paid = shop::GoodsPurchaseInfoManager::Instance().GetLastNTimesHighestConsumeMoney(
      rows.front().RecentPurchaseTimes, true);
  int level = 1;
  for (const CoinBonanzaTableData& row : rows) {
    // Later rows overwrite earlier ones. With prices of 2, 5 and 10 and 6 as the highest paid, the
    // second row decides; if even the first costs more, the level stays 1.
    if (shop::PriceSteps::PriceOf(row.ShopID) <= paid) level = row.PriceLevel;
  }
  return level;
}

// ---------------------------------------------------------------- levels lead up

int CoinBonanzaActivityManager::Rungs(int passedLevels) const {
  const auto isReached = [=](const auto& item) { return passedLevels >= item.needLevel; };
  return int(std::ranges::count_if(GetItemListData(), isReached));
}

void CoinBonanzaActivityManager::OnCollected(int levels) {
  if (!IsUnderWay() || State() == ActivityState::SETTLE) return;  // its time may end in the level
  User& user = User::Instance();
  const int before = Rungs(user.CoinBonanzaPassedLevel);
  user.CoinBonanzaPassedLevel += levels;
  // Levels between two rungs are added without a sign. With rungs at 5 and 10, going from 6 to 8
  // leaves the count at 1, while going from 8 to 10 makes it 2 and tells the icon.
  if (Rungs(user.CoinBonanzaPassedLevel) == before) return;
  user.IsCanShowRedPoint = true;  // until the player has looked
  core::EventDispatcher::Notify(event::CoinBonanzaIconRefresh);
  if (IsPageDue()) OpenPage();
}

// The first time, and with some of the rungs, once each.
bool CoinBonanzaActivityManager::IsPageDue() { return !WhyItComes().empty(); }

// Gives the reason for which the page is due, or an empty string if it isn't. The guide goes
// before the rungs.
std::string CoinBonanzaActivityManager::WhyItComes() const {
  const User& user = User::Instance();
  const CoinBonanzaTableData* row = Row();
  if (!row || State() != ActivityState::ON) return "";
  if (!user.IsOpenedCoinBonanza) return "guide";
  const int reached = Rungs(user.CoinBonanzaPassedLevel);
  for (size_t i = 0; i < row->PopCheckList.size(); ++i) {
    const int rung = row->PopCheckList[i];
    // Bit i stands for the entry in PopCheckList, not for the rung's number. With entries 2 and 4,
    // four rungs reached and a record of 1, the first is skipped and the result is Pop_4.
    if (reached >= rung && !(user.CoinBonanzaPopRecord >> i & 1)) return engine::Format("Pop_{}", rung);
  }
  return "";
}

void CoinBonanzaActivityManager::OnPageShown() {
  User& user = User::Instance();
  user.IsOpenedCoinBonanza = true;
  user.IsCanShowRedPoint = false;
  const CoinBonanzaTableData* row = Row();
  const int reached = Rungs(user.CoinBonanzaPassedLevel);
  for (size_t i = 0; row && i < row->PopCheckList.size(); ++i) {
    // Marks every entry reached so far, not just the one that brought the page, so several passed
    // at once don't open it again one by one. With entries 2 and 4 and four rungs reached, an
    // empty record becomes 3.
    if (reached >= row->PopCheckList[i]) user.CoinBonanzaPopRecord = user.CoinBonanzaPopRecord | 1 << i;
  }
}

// ---------------------------------------------------------------- it is bought

std::vector<int> CoinBonanzaActivityManager::ShopIds() const {
  return Row() ? std::vector{Row()->ShopID} : std::vector<int>();
}

// OnBought compares this text with the offer in the purchase to tell whether it was made for the
// run now stored.
std::string CoinBonanzaActivityManager::Run() const {
  return std::to_string(User::Instance().CoinBonanzaLoopNum);
}

// Paid when its time was over, once more, or on another phone in nobody knows which run: then the whole ladder is due at
// once.
void CoinBonanzaActivityManager::OnBought(const shop::Purchase& purchase) {
  User& user = User::Instance();
  Report("CoinBonanza_PurchaseSuccess");
  // While the event settles, a purchase can still unlock the current ladder, provided it isn't
  // late.
  const bool isOffered = State() == ActivityState::ON || (IsSettling() && !purchase.isLate);
  const bool isOfThisRun = purchase.from != shop::PurchaseFrom::None && purchase.offer == Run();
  if (isOfThisRun && isOffered && !user.IsPurchaseCoinBonanza) {
    // No coins are sent on this path: Claim pays them rung by rung, and DuePrize what remains at
    // the end.
    user.IsPurchaseCoinBonanza = true;
    return;
  }
  const auto& rows = CoinBonanzaTableAsset.Rows();
  // Found by the ware and not through Row(), as the purchase may come from a run with another
  // price level. A ware without a ladder throws before anything is sent.
  const auto row = std::ranges::find(rows, purchase.ware->ID, &CoinBonanzaTableData::ShopID);
  if (row == rows.end()) throw std::runtime_error("there is no ladder for this ware");
  int coins = 0;
  for (const int each : row->CoinNums) coins += each;
  rewards::ShowAfterThanks(
      rewards::RewardManager::Instance().SendReward(
          rewards::RewardList{{BoostProductId::Coin, coins}}, core::CommonSourceAlias::CoinBonanza,
          {.gainFrom = player::GainFrom::Purchase, .delay = purchase.isParked}),
      kLadderText);
}

bool CoinBonanzaActivityManager::IsAllWon() const {
  // True for an empty list too, so also when there is no row.
  return std::ranges::all_of(GetItemListData(),
                             [&](const auto& item) { return IsAreadyGetReward(item.index); });
}

// Who came far, and hasn't bought, sees it once more before it goes.
bool CoinBonanzaActivityManager::OnSettle() {
  constexpr auto kPlace = ui::UIPopDefinitionEnum::COINBONANZA_SETTLE_MAIN;
  if (!CollectingEvent::OnSettle()) return false;
  const User& user = User::Instance();
  const CoinBonanzaTableData* row = Row();
  // With UnPurchasePopIndex at 3, a player on the second rung doesn't get the page, and one on the
  // third does.
  if (!row || user.IsPurchaseCoinBonanza || Rungs(user.CoinBonanzaPassedLevel) < row->UnPurchasePopIndex)
    return true;
  // A page already waiting isn't queued a second time; false is returned as after opening it.
  if (ui::AutoPopUIManager::Instance().HasPop(kPlace)) return false;
  ui::AutoPopConfig page = Def.Page.Create(kPlace);
  page.CompleteCallback = [this] {
    // The event goes on from here once the page is done: to the prize if one is due, otherwise
    // straight to its end.
    if (!OfferPrize()) End();
  };
  OpenAtEnd(std::move(page));
  return false;
}

// At the end, what a buyer hasn't taken.
std::optional<EventPrize> CoinBonanzaActivityManager::DuePrize() {
  if (State() == ActivityState::ON) return {};
  int coins = 0, marks = 0;
  for (const CoinBonanzaItemData& item : GetItemListData()) {
    if (!IsCanSendReward(item)) continue;
    coins += item.coinNum;
    // Collects the bits of the rungs paid together: rungs 0 and 2 give 1 + 4 = 5.
    marks |= 1 << item.index;
  }
  if (coins < 1) return {};
  return activities::PrizeFrom<rewards::UICtrlCommonReward, kLadderText>(
      {.popId = ui::UIPopDefinitionEnum::COINBONANZA_FINAL_REWARD,
       .rewards = {{BoostProductId::Coin, coins}},
       .fromWay = core::CommonSourceAlias::CoinBonanza,
       .onGiven = [marks] {
         // Marked as taken when the prize is given, not when it is put together, so until then the
         // rungs still count as due. The marks are captured by copy, since the local is gone by
         // then, and are added to the record without clearing earlier bits.
         User& user = User::Instance();
         user.CoinBonanzaRewardRecord = user.CoinBonanzaRewardRecord | marks;
       }});
}

// ---------------------------------------------------------------- on another phone

void CoinBonanzaActivityManager::Fill(Game::Proto::ConfCoinBonanzaActivityData& record) {
  const User& user = User::Instance();
  record.set_loopnumber(user.CoinBonanzaLoopNum);
  record.set_userjointimes(user.CoinBonanzaUserJoinTimes);
  record.set_groupid(user.CoinBonanzaGroupID);
  record.set_pricelevel(user.CoinBonanzaPriceLevel);
  record.set_passedlevel(user.CoinBonanzaPassedLevel);
  record.set_ispurchase(user.IsPurchaseCoinBonanza);
  record.set_rewardrecord(user.CoinBonanzaRewardRecord);
  record.set_poprecord(user.CoinBonanzaPopRecord);
  record.set_iscanshowredpoint(user.IsCanShowRedPoint);
}

// One of an earlier run than that which is open here says nothing of it. When its run has ended meanwhile, what a buyer
// hasn't taken is still to be paid.
void CoinBonanzaActivityManager::Take(const Game::Proto::ConfCoinBonanzaActivityData& record) {
  // With run 7 open here, a record of run 6 is dropped, while one of 7 or later replaces the local
  // values; nothing is merged.
  if (record.loopnumber() < Schedule().GetLoopNumByTime(Record().OpenTime())) return;
  User& user = User::Instance();
  user.CoinBonanzaLoopNum = record.loopnumber();
  user.CoinBonanzaUserJoinTimes = record.userjointimes();
  user.CoinBonanzaGroupID = record.groupid();
  user.CoinBonanzaPriceLevel = record.pricelevel();
  user.CoinBonanzaPassedLevel = record.passedlevel();
  user.IsPurchaseCoinBonanza = record.ispurchase();
  user.CoinBonanzaRewardRecord = record.rewardrecord();
  user.CoinBonanzaPopRecord = record.poprecord();
  user.IsCanShowRedPoint = record.iscanshowredpoint();
  // Told last, so that listeners read the values of the record and not a mixture.
  core::EventDispatcher::Notify(event::CoinBonanzaIconRefresh);
}

}  // namespace events
