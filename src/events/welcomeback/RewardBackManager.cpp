/*
 * Gives a returning player a run of daily gifts and brings up the page for them. Two player events
 * lead to CheckPopWelcomeBack, which begins a run if the absence has earned a new one, then queues
 * the page unless it was already left today. The run lives in BackGiftData; which day it has
 * reached is not stored but worked out from the start time. Clear ends a run, and has to come
 * before the next one is written.
 */
#include "events/welcomeback/RewardBackManager.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "analytics/Report.h"
#include "core/time/TimeUtils.h"
#include "core/utils/GameState.h"
#include "events/welcomeback/UICtrlBackGift.h"
#include "player/User.h"
#include "player/Visit.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ShowAtHome.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using core::DateTime;
using player::User;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

BackGiftData& Data() { return BackGiftData::Instance(); }

// A clock set forward would bring gifts.
bool IsClockTrusted() {
  const User& user = User::Instance();
  // The difference counts in both directions, so a clock that is far behind fails as well.
  return core::Utils::IsNetworkState() && user.AppTimeIsValid &&
         std::abs((DateTime::UtcNow() - user.AppTime.Get()).TotalSeconds()) <= core::TimeUtils::Day2Second;
}

// The last row that fits is the best.
const RewardBackTableData* FindRow() {
  const User& user = User::Instance();
  const int away = player::Visit::Instance().DaysAway();
  const float paid = shop::GoodsPurchaseInfoManager::Instance().GetTotalConsumeMoney();
  // Relies on the table going from the smallest demands to the highest. If one row asks for 3 days
  // away and a later one for 7, a player who was away for 10 fits both and gets the later one.
  for (const RewardBackTableData& row :
       config::GameTable::RewardBackTableAsset.Rows() | std::views::reverse) {
    if (user.MaxLevel >= row.MaxLevel && away >= row.DaysOfLeftGame && paid >= row.TotalCharge) return &row;
  }
  return nullptr;
}

// However often the player comes home after it.
bool HasGiftForAbsenceSince(const DateTime& left) {
  DateTime begin;
  // A gift that began after the last visit ended belongs to this absence. A start time that can't
  // be parsed counts as no gift.
  return DateTime::TryParse(Data().ActiveTime.Get(), begin) && begin >= left;
}

}  // namespace

// The server may tell the time only once home is there.
RewardBackManager::RewardBackManager() {
  // Both events may come, in either order and more than once; the checks on ActiveTime and
  // LastPopTime keep a repeat from beginning or showing the same gift again.
  for (const core::Event<>& moment :
       {player::event::OnChannelUpdateData, player::event::OnAppTimeUpdateSuccess}) {
    core::EventDispatcher::AddListener(moment, engine::On<&RewardBackManager::CheckPopWelcomeBack>(this));
  }
}

void RewardBackManager::CheckPopWelcomeBack() {
  const UICtrlBackGift* page = UICtrlBackGift::UICtrl();
  if (page && page->IsActive()) return;  // the phone may have lain there since yesterday
  const auto left = player::Visit::Instance().EndOfLast();
  if (!left || !IsClockTrusted()) return;
  // Begin goes first, so that a new run shows its page at once. Without a new run, the one already
  // going on is still shown or ended.
  if (const RewardBackTableData* row = FindRow(); row && !HasGiftForAbsenceSince(*left)) Begin(*row);
  TryPopWelcomeBack();
}

// Another absence begins another gift.
void RewardBackManager::Begin(const RewardBackTableData& row) {
  constexpr int kKinds = 4;
  // Must come before the new values: it pays out from the old lists where that is due, and the
  // loop below would otherwise add to the old bundles.
  Clear();
  Data().LeaveDays = row.DaysOfLeftGame;
  // Brings the ID back to 1 to 4: 4 stays 4, 5 becomes 1 and 6 becomes 2.
  Data().PurchaseLv = (row.ID - 1) % kKinds + 1;
  for (const int id : row.RewardIDList) Data().RewardList.Add(id);
  Data().ActiveTime = DateTime::Now().ToString();
}

// Who was killed over its last page comes back to what he saw there.
void RewardBackManager::Clear() {
  constexpr int kWelcomeBackText = 914960;
  AutoPopUIManager::Instance().CancelUI(MAIN_WELCOMEBACK_GIFT);
  // ClaimAll reads the start time and both lists, so it has to run before they are emptied below.
  rewards::RewardList given = Data().IsLastDaySeen ? ClaimAll() : rewards::RewardList();
  if (!given.empty())
    rewards::ShowAtHome({.RewardDataList = std::move(given), .ContentStrId = kWelcomeBackText});
  Data().IsLastDaySeen = false;
  Data().ActiveTime = std::string();
  Data().LastPopTime = std::string();
  Data().RewardList.Clear();
  Data().ClaimRewardDayList.Clear();
}

// 0 on the day the run began, 1 on the next.
int RewardBackManager::DaysSinceBegin() {
  DateTime begin;
  return DateTime::TryParse(Data().ActiveTime.Get(), begin) ? core::TimeUtils::GetDiffTotalDaysToNow(begin)
                                                            : -1;
}
// With 7 bundles this holds from 6 days passed on. It also holds for an empty list, which is why
// OnPageLeft rules that out first.
bool RewardBackManager::IsLastDay() { return DaysSinceBegin() + 1 >= int(Data().RewardList.Count()); }

void RewardBackManager::TryPopWelcomeBack() {
  const int days = int(Data().RewardList.Count()), passed = DaysSinceBegin();
  if (days == 0 || passed < 0) return;
  // With 3 bundles the page can come at 0, 1 and 2 days passed; at 3 the run is over. It is over
  // sooner once each day is claimed.
  if (passed >= days || int(Data().ClaimRewardDayList.Count()) >= days) return Clear();
  if (core::TimeUtils::IsSameDayAboutNow(Data().LastPopTime.Get()) ||
      AutoPopUIManager::Instance().HasPop(MAIN_WELCOMEBACK_GIFT))
    return;
  ui::AutoPopConfig pop = AutoPopUIManager::CreateConfig<UICtrlBackGift>(MAIN_WELCOMEBACK_GIFT);
  pop.OpenCallback = [] {
    // Noted on opening, since OnPageLeft doesn't run if the game is ended over the page. Clear
    // looks at it later.
    if (IsLastDay()) Data().IsLastDaySeen = true;
    analytics::Report("back_package_show", {{"back_days", std::to_string(Data().LeaveDays)},
                                            {"package_level", std::to_string(Data().PurchaseLv)}});
  };
  pop.CompleteCallback = [this] { OnPageLeft(); };  // else it comes again today, as the game ended before
  AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

// No icon leads there, and after the last day all is cleared. So then he has what is there, whether he took it or not.
void RewardBackManager::OnPageLeft() {
  if (Data().RewardList.IsEmpty()) return;  // another phone has come to its end
  Data().LastPopTime = DateTime::Now().ToString();
  rewards::RewardList given = IsLastDay() ? ClaimAll() : rewards::RewardList();
  if (!given.empty()) rewards::UICtrlCommonHarvestNew::OpenUI({.RewardDataList = std::move(given)});
}

// Claim gives nothing for a day that is taken or locked, so this may be called at any time. On the
// last of 3 days with day 1 claimed, it gives days 2 and 3.
rewards::RewardList RewardBackManager::ClaimAll() {
  rewards::RewardList given;
  for (int day = 1; day <= int(Data().RewardList.Count()); ++day)
    std::ranges::copy(Claim(day), std::back_inserter(given));
  return given;
}

// ---------------------------------------------------------------- its days

RewardBackManager::DayState RewardBackManager::StateOf(int day) const {
  // Has to be asked first, as a claimed day would pass for Ready below.
  if (Data().ClaimRewardDayList.Contains(day)) return DayState::Claimed;
  // Days count from 1, the days passed from 0: with 2 passed, days 1 to 3 are ready and 4 is
  // locked. Before a run begins the left side is 0, so each day is locked.
  return DaysSinceBegin() + 1 < day ? DayState::Locked : DayState::Ready;
}

rewards::RewardList RewardBackManager::Claim(int day) {
  // The range check also guards the index day - 1 further down.
  if (day < 1 || day > int(Data().RewardList.Count()) || StateOf(day) != DayState::Ready) return {};
  // Marked before the reward is sent, so a second call for the same day finds it Claimed.
  Data().ClaimRewardDayList.Add(day);
  analytics::Report("back_package_claim", {{"back_days", std::to_string(Data().LeaveDays)},
                                           {"package_level", std::to_string(Data().PurchaseLv)},
                                           {"package_days", std::to_string(day)}});
  return rewards::RewardManager::Instance().SendReward(Data().RewardList[day - 1], "ComeBackReward",
                                                       {.delay = true});
}

}  // namespace events
