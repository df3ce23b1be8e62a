/*
 * Runs an offer that comes again and again, with one more parcel to buy each day and a grand prize
 * for buying all of them. The state of a run is kept in Data() and starts anew in OnOpen when the
 * loop number changes. Bought days are bits of a mask, which OnBought fills. The last one sets the
 * state of the grand prize, and Tick then offers it until it is given. TryShowPopup counts
 * launches and decides whether the page opens by itself.
 */
#include "events/fourdaygift/FourDayGiftManager.h"

#include <algorithm>
#include <bit>
#include <cstdio>

#include "activities/PrizeFrom.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/fourdaygift/FourDayGiftWindows.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "rewards/ui/ShowAtHome.h"
#include "shop/purchase/IAPManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"
#include "shop/wares/ShopManager.h"

namespace events {

using config::GameTable::FourDayGiftConfigTableAsset;
using rewards::RewardList;
using rewards::RewardManager;
namespace alias = core::CommonSourceAlias;

namespace {

constexpr double kDay = 86400;
constexpr int kParcelsText = 914983;

core::DateTime GetForcePopUtcDay() {
  constexpr int kUnlockDayBoundaryHourUtc = 8;
  // The day turns at 8 o'clock, not at midnight: 07:59 on the 5th still belongs to the 4th. Launch
  // counts, page dates and weekdays all follow this day.
  return player::User::Instance().AppTime.Get().AddSeconds(-kUnlockDayBoundaryHourUtc * 3600).Date();
}
std::string GetTodayDateString() { return GetForcePopUtcDay().ToString("yyyy-MM-dd"); }

// Days count from 1: day 1 is 1, day 3 is 4. A day of 0 must not come here.
constexpr int BitOf(int day) { return 1 << (day - 1); }

}  // namespace

FourDayGiftManager::FourDayGiftManager()
    : OfferOf({.ActivityID = 67,
               .ActivityName = "four_day_gift",
               .IconType = home::enIconType::enFourDayGift,
               .HotfixGroups = {"hotfix_fourdaygift", "oneplusngift"},
               .Page = PageOf<UICtrlFourDayGift>(ui::UIPopDefinitionEnum::MAIN_FOUR_DAY_GIFT)}) {}

std::string FourDayGiftManager::GetEventTimeIds() const {
  const std::string rows = shop::SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig().FourDayGift;
  return rows.empty() ? shop::CyclicalSkuTimeConfig::DefaultValue().FourDayGift : rows;
}

// What the run before still owes is given first, and not by its window.
void FourDayGiftManager::OnOpen() {
  FourDayGiftActivityData& data = Data();
  const int loop = Schedule().GetLoopNumByTime(player::User::Instance().AppTime);
  // In the same run nothing is reset, so its purchases outlast a restart.
  if (loop == data.loopNum) return;
  if (IsGrandPrizePending()) {
    // Both windows are taken back before the prize is sent, or one still waiting could give it a
    // second time.
    for (const auto pop : {ui::UIPopDefinitionEnum::MAIN_FOUR_DAY_GIFT_WILD_CARD_UNLOCK,
                           ui::UIPopDefinitionEnum::MAIN_FOUR_DAY_GIFT_GOLD_REWARD})
      ui::AutoPopUIManager::Instance().CancelUI(pop);
    RewardManager::Instance().SendReward(GRAND_PRIZE_REWARD_ID, alias::FourDayGift);
  }
  // Keeps a run that was begun but not completed, so that a parcel paid for later can still
  // complete it. Has to happen before loopNum and the mask are overwritten.
  if (DaysMask() && GetPurchasedProgress() < MaxDayCount) data.formerDays.Set(data.loopNum, DaysMask());
  data.loopNum = loop;
  data.eventTimeID = GetEventTimeIds();
  // Chosen once for each run, so that the parcels don't change in the middle of it.
  data.eventLevel =
      std::max(1, shop::GiftOrderChooseManger::Instance().GetGiftOrder(shop::GiftType::FourDayGift));
  data.purchasedCount = data.purchasedDaysMask = data.unlockPresentedDaysMask = 0;
  // mainPagePopped isn't reset here: the first showing counts once, not once for each run.
  data.lastPopLoopNum = data.dailyLaunchCount = 0;
  data.lastLaunchDate = data.lastPopDate = std::string();
  data.grandPrizeState = int(FourDayGiftGrandPrizeState::None);
  data.selectedCardId = 0;
}

// ---------------------------------------------------------------- its days

int FourDayGiftManager::GetUnlockableDay() const {
  // The first day opens at the start: 0 s gives 1, 90000 s gives 2. After the last day the number
  // stays there.
  return std::clamp(int(Schedule().GetPassedTimeInSeconds() / kDay) + 1, 1, MaxDayCount);
}

double FourDayGiftManager::GetUnlockCountdown(int day) const {
  // Day 3 opens after 172800 s, so with 100000 s passed 72800 remain. A day that is already open
  // gives 0.
  return std::max(0.0, (day - 1) * kDay - std::max(0.0, Schedule().GetPassedTimeInSeconds()));
}

// Earlier releases have counted the days, and not told them apart.
int FourDayGiftManager::DaysMask() const {
  const int mask = Data().purchasedDaysMask, count = std::min(Data().purchasedCount.Get(), MaxDayCount);
  // An empty mask with a count of 3 is read as days 1 to 3, binary 111. As soon as a mask is
  // there, the count no longer matters.
  return mask == 0 ? (1 << count) - 1 : mask;
}

bool FourDayGiftManager::IsDayPurchased(int day) const { return DaysMask() & BitOf(day); }
int FourDayGiftManager::GetPurchasedProgress() const { return std::popcount(unsigned(DaysMask())); }
bool FourDayGiftManager::CanPurchaseDay(int day) const {
  // A missed day can still be bought later in the run.
  return !IsDayPurchased(day) && day <= GetUnlockableDay();
}

int FourDayGiftManager::GetDefaultSelectDay() const {
  // The newest open day, if it isn't bought yet; else the first one missing. With three days open
  // and 2 and 3 bought that is 1. With 1 to 3 bought it is 4, though still locked, and with all
  // bought the last.
  if (const int last = GetUnlockableDay(); !IsDayPurchased(last)) return last;
  int day = 1;
  while (day < MaxDayCount && IsDayPurchased(day)) ++day;
  return day;
}

shop::Ware FourDayGiftManager::GetShopInfoForDay(int day) const {
  const auto* row = FourDayGiftConfigTableAsset.Lookup(std::max(1, Data().eventLevel.Get()));
  // Without a row for the level, or a parcel for the day, the ware is null. Callers have to expect
  // that.
  const bool isThere = row && day >= 1 && day <= int(row->ShopIds.size());
  return isThere ? shop::ShopManager::Instance().LookUpById(row->ShopIds[day - 1]) : nullptr;
}

RewardList FourDayGiftManager::GetSlotRewardsForDay(int day, int slot) const {
  const shop::Ware ware = GetShopInfoForDay(day);
  return ware ? RewardManager::Instance().GetRewardBundle(ware->ContentIndex, slot) : RewardList();
}

int FourDayGiftManager::GetBoxIconIdForSlot(int day, int slot) const {
  using Row = FourDayGiftConfigTableData;
  // Points to the column of each day, so that a day picks its list of icons by index. Its length
  // has to match MaxDayCount, which the check below relies on.
  constexpr std::vector<int> Row::*kBoxes[] = {&Row::Day1BoxIcons, &Row::Day2BoxIcons, &Row::Day3BoxIcons,
                                               &Row::Day4BoxIcons};
  const Row* row = FourDayGiftConfigTableAsset.Lookup(std::max(1, Data().eventLevel.Get()));
  if (!row || day < 1 || day > MaxDayCount || slot < 1) return 0;
  const std::vector<int>& boxes = row->*kBoxes[day - 1];
  return slot <= int(boxes.size()) ? boxes[slot - 1] : 0;
}

std::vector<int> FourDayGiftManager::TakeDaysToPresent() {
  std::vector<int> days;
  for (int day = 1; day <= GetUnlockableDay(); ++day) {
    if (Data().unlockPresentedDaysMask & BitOf(day)) continue;
    days.push_back(day);
    // Marked as soon as it is handed out, so each day is presented once in a run. Whoever comes
    // first on day 3 gets 1, 2 and 3, and the next day just 4.
    Data().unlockPresentedDaysMask = Data().unlockPresentedDaysMask | BitOf(day);
  }
  return days;
}

// ---------------------------------------------------------------- it is bought

// At whatever price step, a parcel is always for the same day.
std::string FourDayGiftManager::RunOf(const shop::StoreWaresInfo& ware) const {
  // Looks through the rows of all levels, since the level may have changed by the time the
  // purchase arrives. The second parcel in run 7 gives "7:2", which OnBought takes apart again; an
  // unknown ware gives an empty text.
  for (const auto& row : FourDayGiftConfigTableAsset.Rows()) {
    const auto day = std::ranges::find(row.ShopIds, ware.ID);
    if (day != row.ShopIds.end()) return engine::Format("{0}:{1}", Run(), day - row.ShopIds.begin() + 1);
  }
  return {};
}

RewardList FourDayGiftManager::ContentsOf(const shop::StoreWaresInfo& ware) const {
  RewardList all;
  for (int slot = 1; slot <= kSlots; ++slot)
    std::ranges::copy(RewardManager::Instance().GetRewardBundle(ware.ContentIndex, slot),
                      std::back_inserter(all));
  return all;
}

bool FourDayGiftManager::TryPurchase(int day, shop::PurchaseFrom from) {
  const shop::Ware ware = GetShopInfoForDay(day);
  shop::IAPManager& store = shop::IAPManager::Instance();
  // The store is asked last, so not for a day that is locked or already bought. True means that
  // buying has begun, not that it is paid.
  if (!ware || !CanPurchaseDay(day) || !store.IsInitalizedAndDoSomething(true)) return false;
  shop::ShopManager::Instance().OnAddShopClickGoodsEvent(*ware, from, 0);
  store.BuyIAPItem(ware, from);
  return true;
}

void FourDayGiftManager::OnBought(const shop::Purchase& purchase) {
  int loop = 0, day = 0;
  if (std::sscanf(purchase.offer.c_str(), "%d:%d", &loop, &day) != 2) return;
  // A purchase can arrive after its run is over. It must not mark a day of the current one.
  if (loop != Data().loopNum) return OnBoughtLate(loop, day, purchase.isParked);
  // Starts from DaysMask() and not from the stored mask, so that a run known just by its count
  // isn't lost: a count of 2 and day 3 make 011 into 111. The same day twice changes nothing.
  Data().purchasedDaysMask = DaysMask() | BitOf(day);
  Data().purchasedCount = GetPurchasedProgress();
  // Goes on just once, when the last missing day is bought and no prize has been set off yet.
  if (!IsAllWon() || Data().grandPrizeState != int(FourDayGiftGrandPrizeState::None)) return;
  Data().grandPrizeState = int(HasWildCardGrandPrize() ? FourDayGiftGrandPrizeState::PendingWildCardUnlockAnim
                                                       : FourDayGiftGrandPrizeState::PendingGoldUnlockAnim);
  End();
}

// The last that was missing brings the grand prize of its run.
void FourDayGiftManager::OnBoughtLate(int loop, int day, bool isParked) {
  // With days 1, 2 and 4 kept, buying day 3 makes 1011 into 1111, and the prize of that run is
  // sent. Until then the new mask is kept for the next late parcel.
  const int days = Data().formerDays.Get(loop) | BitOf(day);
  Data().formerDays.Set(loop, days);
  if (std::popcount(unsigned(days)) < MaxDayCount) return;
  Data().formerDays.Remove(loop);
  rewards::ShowAfterThanks(
      RewardManager::Instance().SendReward(GRAND_PRIZE_REWARD_ID, alias::FourDayGift, {.delay = isParked}),
      kParcelsText);
}

RewardList FourDayGiftManager::GetGrandPrizeRewards() {
  return RewardManager::Instance().GetRewardBundle(GRAND_PRIZE_REWARD_ID);
}
bool FourDayGiftManager::HasWildCardGrandPrize() {
  return std::ranges::any_of(GetGrandPrizeRewards(), [](const rewards::RewardData& reward) {
    return reward.GetItemType() == rewards::ItemType::WildCard;
  });
}

bool FourDayGiftManager::IsGrandPrizePending() const {
  // Holds from the last purchase until the prize is given, whichever window is to show it.
  return IsAllWon() && Data().grandPrizeState != int(FourDayGiftGrandPrizeState::Granted);
}

void FourDayGiftManager::Tick() {
  const bool isCard = Data().grandPrizeState == int(FourDayGiftGrandPrizeState::PendingWildCardUnlockAnim);
  const auto pop = isCard ? ui::UIPopDefinitionEnum::MAIN_FOUR_DAY_GIFT_WILD_CARD_UNLOCK
                          : ui::UIPopDefinitionEnum::MAIN_FOUR_DAY_GIFT_GOLD_REWARD;
  // Tick comes here again and again; a window that already waits isn't offered twice.
  if (!IsGrandPrizePending() || ui::AutoPopUIManager::Instance().HasPop(pop)) return;
  activities::Offer(activities::PrizeFrom<rewards::UICtrlCommonBoxReward, kParcelsText>(
      {.popId = pop, .rewardId = GRAND_PRIZE_REWARD_ID, .fromWay = alias::FourDayGift, .onGiven = [] {
         // Marked when the prize is given and not when the window is offered. If it never gets
         // that far, the prize stays pending and is offered again.
         Data().grandPrizeState = int(FourDayGiftGrandPrizeState::Granted);
       }}));
}

// ---------------------------------------------------------------- it comes by itself

void FourDayGiftManager::TryShowPopup() {
  if (!IsOpen()) return;
  // Compared before the date is overwritten in the next line. IsPageDue reads date and count, so
  // both are updated before it is asked.
  const bool isNewDay = Data().lastLaunchDate.Get() != GetTodayDateString();
  Data().lastLaunchDate = GetTodayDateString();
  Data().dailyLaunchCount = isNewDay ? 1 : Data().dailyLaunchCount + 1;
  if (IsPageDue()) OpenPage();
}

// The first time whatever day it is; then from Monday to Thursday, once a day.
bool FourDayGiftManager::IsPageDue() {
  constexpr int kMonday = 1, kThursday = 4;
  if (Data().mainPagePopped == 0) return true;
  const std::string today = GetTodayDateString();
  if (Data().lastPopDate.Get() == today || Data().lastLaunchDate.Get() != today) return false;
  const int day = GetForcePopUtcDay().DayOfWeek();
  // On Monday the page waits for the second launch of the day, from Tuesday to Thursday the first
  // is enough. From Friday to Sunday it doesn't come by itself.
  return day >= kMonday && day <= kThursday && Data().dailyLaunchCount > (day == kMonday ? 1 : 0);
}

void FourDayGiftManager::OnPageShown() {
  // The showing is noted here and not in TryShowPopup, so a page that was due but never appeared
  // is still due at the next launch.
  Data().mainPagePopped = 1;
  Data().lastPopLoopNum = Data().loopNum.Get();
  Data().lastPopDate = GetTodayDateString();
}

void FourDayGiftManager::ReportShown(const std::string& from) const {
  analytics::Report(ReportNames().shown, {{"page_from", from}, {"event_loop", Run()}});
}

}  // namespace events
