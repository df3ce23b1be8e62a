/*
 * Decides whether a player is treated like one who has paid, which films he may then see and how
 * many are left today. The arrival of the poster configuration brings the record of active days up
 * to date and refreshes the mode; a changed spend prediction refreshes the mode alone. The film
 * checks hand a place's opening day and daily number to one common check, which joins them with
 * the player's level, day and purchase. The lists of days are kept on the User as text, oldest
 * first.
 */
#include "adverts/PurchaseTestManager.h"

#include <algorithm>
#include <charconv>
#include <vector>

#include "adverts/AdPosters.h"
#include "adverts/ADProxy.h"
#include "analytics/Report.h"
#include "config/RemoteConfig.h"
#include "core/utils/Texts.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "records/RemoteConfig.pb.h"

namespace adverts {

using core::EventDispatcher;
using engine::On;
using player::User;

namespace {

constexpr size_t kDays = 7;  // over which the player's time is looked at

// The numbers of "10-20-30"; a damaged one is left out.
std::vector<int> ReadDays(const std::string& text) {
  std::vector<int> days;
  for (std::string_view each : core::Utils::Split(text, "-")) {
    int value = 0;
    const auto [end, error] = std::from_chars(each.data(), each.data() + each.size(), value);
    // The whole piece must be a number, so "12a" is left out and not read as 12.
    if (error == std::errc() && end == each.data() + each.size()) days.push_back(value);
  }
  return days;
}

std::string WriteDays(const std::vector<int>& days) {
  std::string text;
  for (int day : days) text += (text.empty() ? "" : "-") + std::to_string(day);
  return text;
}

// New days are added at the end, so the oldest go from the front.
void KeepLast(std::vector<int>& days) {
  if (days.size() > kDays) days.erase(days.begin(), days.end() - kDays);
}

// Closes the counted time: 930 seconds become 15 minutes at the end of the list, and the counter
// starts again from 0. The list can't be empty when it is divided by, as a value has just been
// added. The average is a whole number: 15 and 20 give 17.
void UpdateLastActiveTime() {
  User& user = User::Instance();
  std::vector<int> minutes = ReadDays(user.LastPlayerActiveAllTime);
  minutes.push_back(user.TodayPlayerActiveTime / 60);
  KeepLast(minutes);
  user.TodayPlayerActiveTime = 0;
  user.LastPlayerActiveAllTime = WriteDays(minutes);
  int sum = 0;
  for (int each : minutes) sum += each;
  user.AverageDayActiveTime = sum / int(minutes.size());
  analytics::ReportToTests("daily_active_time", user.AverageDayActiveTime);
}

// 1: the player was here on that day. Then come the days since.
void UpdateLastActiveDay(int daysSince) {
  // No new day has begun, so there is nothing to add.
  if (daysSince == 0) return;
  User& user = User::Instance();
  std::vector<int> days = ReadDays(user.LastPlayerActiveAllDay);
  days.push_back(1);
  // Three days since the last visit turn "1-1" into "1-1-1-0-0", a rate of 0.6. More than seven
  // zeros would be cut off again anyway, and the lower bound keeps a negative count from becoming
  // a huge size.
  days.insert(days.end(), size_t(std::clamp<int>(daysSince - 1, 0, kDays)), 0);
  KeepLast(days);
  user.LastPlayerActiveAllDay = WriteDays(days);
  user.IntervalActiveDaysRate = float(std::ranges::count(days, 1)) / float(days.size());
  analytics::ReportToTests("interval_active_days", user.IntervalActiveDaysRate);
}

}  // namespace

PurchaseTestManager::PurchaseTestManager() {
  EventDispatcher::AddListener(event::OnPosterIAPLoadFinish,
                               On<&PurchaseTestManager::RemoteConfigLoadSuccess>(this));
  EventDispatcher::AddListener(player::event::ChangeSpendPrediction,
                               On<&PurchaseTestManager::RefreshPurchaseMode>(this));
}

// ---------------------------------------------------------------- the mode

bool PurchaseTestManager::IsActuallyPurchase() { return User::Instance().IsPurchaseGood; }

// Who has reached no level with adverts can't be told from somebody who paid for having none.
bool PurchaseTestManager::IsPurchaseMode() {
  const Poster_AdsIAP& levels = Poster_AdsIAP::Instance();
  // The lowest of the three levels counts: with 20, 30 and 25, a player at 19 is still in the
  // mode, and at 20 only a purchase keeps him there.
  const int first =
      std::min({levels.GetBannerSwitchLevel(), levels.GetRewardSwitchLevel(), levels.GetInterSwitchLevel()});
  return IsActuallyPurchase() || User::Instance().MaxLevel < first;
}

// Keeps the result both here, for GetADTagSwitch, and on the User, which is written only when the
// value differs.
void PurchaseTestManager::RefreshPurchaseMode() {
  m_curPurchaseModeStatus = IsPurchaseMode();
  User& user = User::Instance();
  if (user.PurchaseMode != int(m_curPurchaseModeStatus)) user.PurchaseMode = m_curPurchaseModeStatus;
}

// Whatever fails on the way, those who wait hear that it is over.
void PurchaseTestManager::RemoteConfigLoadSuccess() {
  engine::Guarded("the player's active days", [this] { UpdatePlayerActiveInfo(); });
  RefreshPurchaseMode();
  EventDispatcher::Notify(event::OnPurchaseTestLoadFinish);
}

void PurchaseTestManager::OnLoginOnAnotherDay(int daysSinceLast) {
  // Must be set first, since the update reads it to fill in the days missed.
  m_durationDays = daysSinceLast;
  UpdatePlayerActiveInfo();
}

void PurchaseTestManager::UpdatePlayerActiveInfo() const {
  User& user = User::Instance();
  // Both the loaded configuration and a login on another day lead here. The flag, set before the
  // work, stops the second from counting the same day twice.
  if (user.TodayPlayerActiveTime == 0 || user.IsReportActiveData) return;
  user.IsReportActiveData = true;
  // The days come before the time, and both rely on the check above that some time was played.
  UpdateLastActiveDay(m_durationDays);
  UpdateLastActiveTime();
}

bool PurchaseTestManager::IsAdFullyRemovedForPurchaseUser() const {
  // An opening day of -2 turns this off. With 3, adverts count as fully removed from day 3 on,
  // while day 2 is the one on which CheckAdPurchaseOpenDay still allows films.
  const User& user = User::Instance();
  return user.IsPurchaseMode() && user.UserStrategyAdPurchaseOpenDay != -2 &&
         user.Day_n >= user.UserStrategyAdPurchaseOpenDay;
}

bool PurchaseTestManager::GetADTagSwitch() const {
  return config::RemoteConfig::Instance().OrNothing().removeadstagshow() && !m_curPurchaseModeStatus;
}

bool PurchaseTestManager::GetPurchaseModeBannerSwitch() {
  const User& user = User::Instance();
  return user.IsPurchaseMode() || user.MaxLevel < Poster_AdsIAP::Instance().GetBannerSwitchLevel();
}
// Also true for a player below the reward level who has paid nothing. CheckAdRealSwitch therefore
// asks for an actual purchase as well, so such a player gets no films.
bool PurchaseTestManager::GetPurchaseModeRewardSwitch() {
  const User& user = User::Instance();
  return user.IsPurchaseMode() || user.MaxLevel < Poster_AdsIAP::Instance().GetRewardSwitchLevel();
}
bool PurchaseTestManager::GetPurchaseModeInterSwitch() {
  const User& user = User::Instance();
  return user.IsPurchaseMode() || user.MaxLevel < Poster_AdsIAP::Instance().GetInterSwitchLevel();
}

// ---------------------------------------------------------------- films

bool PurchaseTestManager::CheckAddFiveAdRealSwitch() const {
  const Poster_AdsIAP& levels = Poster_AdsIAP::Instance();
  return CheckAdRealSwitch(levels.GetRewardSceneAddStepsOpenDay(), levels.GetRewardSceneAddStepsTimes(),
                           PurchaseRewardType::AddFive);
}
bool PurchaseTestManager::CheckExtraMoveAdRealSwitch() const {
  const Poster_AdsIAP& levels = Poster_AdsIAP::Instance();
  return CheckAdRealSwitch(levels.GetRewardSceneExtraMovesOpenDay(), levels.GetRewardSceneExtraMovesTimes(),
                           PurchaseRewardType::ExtraMove);
}
bool PurchaseTestManager::CheckOtherAdRealSwitch() const {
  // With an opening day of 0 these films can start on day 1.
  return CheckAdRealSwitch(0, Poster_AdsIAP::Instance().GetRewardSceneOtherAdTimes(),
                           PurchaseRewardType::Other);
}
bool PurchaseTestManager::CheckRequestAd() const {
  // One place that may show a film is reason enough to request one.
  return CheckExtraMoveAdRealSwitch() || CheckAddFiveAdRealSwitch() || CheckOtherAdRealSwitch();
}

// Whoever has paid still has films on the day of his purchase.
bool PurchaseTestManager::CheckAdRealSwitch(int openDay, int times, PurchaseRewardType type) {
  // The day must be later than the opening day: with 2, films start on day 3. This holds for those
  // who have paid, too.
  if (!ADProxy::Instance().GetRewardedSwitch() || User::Instance().Day_n <= openDay) return false;
  if (!GetPurchaseModeRewardSwitch()) return true;
  // The last is always true on that day.
  return IsActuallyPurchase() && CheckAdPurchaseOpenDay() && GetPurchaseAdRewardDailyTimes(times, type) != 0;
}

bool PurchaseTestManager::CheckAdPurchaseOpenDay() {
  const User& user = User::Instance();
  // The day before UserStrategyAdPurchaseOpenDay, so 3 means day 2. The lower bound keeps special
  // values such as -2 from matching a day.
  return user.UserStrategyAdPurchaseOpenDay >= 1 && user.Day_n == user.UserStrategyAdPurchaseOpenDay - 1;
}

// Films left today, where -1 means no limit. A configured number below 1 comes back unchanged, so
// 0 allows none. Otherwise those already seen are taken off: of 5 with 2 seen 3 are left, and with
// 6 seen the answer is 0, not -1, which would read as no limit.
int PurchaseTestManager::GetPurchaseAdRewardDailyTimes(int totalTimes, PurchaseRewardType type) {
  if (CheckAdPurchaseOpenDay()) return -1;
  if (totalTimes < 1) return totalTimes;
  return std::max(0, totalTimes - User::Instance().GetPurchaseAdRewardDailyTimes(int(type)));
}

// Gives the number left without asking whether the film is allowed at all; that is for
// CheckAddFiveAdRealSwitch to say.
int PurchaseTestManager::GetAddFiveDailyTimes() const {
  return GetPurchaseAdRewardDailyTimes(Poster_AdsIAP::Instance().GetRewardSceneAddStepsTimes(),
                                       PurchaseRewardType::AddFive);
}
int PurchaseTestManager::GetExtraMoveDailyTimes() const {
  return GetPurchaseAdRewardDailyTimes(Poster_AdsIAP::Instance().GetRewardSceneExtraMovesTimes(),
                                       PurchaseRewardType::ExtraMove);
}

}  // namespace adverts
