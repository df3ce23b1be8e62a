/*
 * Compares the player's level with fixed marks and with the last level there is, and reports when
 * one is reached. CurrentVersionMaxLevel holds the end that was last known: OnLogin sets it first,
 * OnNextLevelOpen checks whether the player has passed it, and OnLevelEntered moves it up when
 * levels were added.
 */
#include "level/statistics/WayMilestones.h"

#include <algorithm>

#include "analytics/FBController.h"
#include "analytics/Report.h"
#include "engine/base/Format.h"
#include "player/User.h"

namespace level {
namespace {

using player::User;

void TellCampaigns(const std::string& event) {
  analytics::ReportToAttribution(event);
  analytics::FBController::Instance().LogEvent(event);
}

void ReportEnd(std::string_view event) {
  analytics::Report(event, {{"achieve_time", std::to_string(User::Instance().AchieveMaxLevelCount)}});
}

// Raised before the report, so the number sent includes this end.
void CountEnd() {
  ++User::Instance().AchieveMaxLevelCount;
  ReportEnd("Game_Achieve");
}

}  // namespace

// Who had won all of them before this was counted.
void WayMilestones::OnLogin() {
  User& user = User::Instance();
  if (user.CurrentVersionMaxLevel > 0) return;
  user.CurrentVersionMaxLevel = user.OpenMaxLevel.Get();
  // MaxLevel is the level to win next: with 100 levels open, 101 means that all are won.
  if (user.OpenMaxLevel < user.MaxLevel) CountEnd();
}

// There are more of them now, and who was at the end goes on.
void WayMilestones::OnLevelEntered() {
  User& user = User::Instance();
  // Goes on only if levels were added since. With 100 known, 120 open and the player at 101, the
  // return is reported and 120 becomes the known end, so the next try stays silent.
  if (user.CurrentVersionMaxLevel < 1 || user.CurrentVersionMaxLevel >= user.OpenMaxLevel) return;
  if (user.CurrentVersionMaxLevel < user.MaxLevel) ReportEnd("Game_Achieve_Continue");
  user.CurrentVersionMaxLevel = user.OpenMaxLevel.Get();
}

void WayMilestones::OnNextLevelOpen() {
  User& user = User::Instance();
  const int won = user.MaxLevel - 1;
  if (won == 5) analytics::ReportToAttribution("Level_5_Complete");
  constexpr int kEarly[] = {10, 20, 30, 50};
  // Nothing is stored for these marks: they rest on the exact number of wins, so a second call at
  // the same level would tell them again.
  if (std::ranges::count(kEarly, won) > 0) TellCampaigns(engine::Format("Level_{}_Complete", won));
  for (const auto& [level, event] : {std::pair(100, User::level_100_complete),
                                     {150, User::level_150_complete},
                                     {200, User::level_200_complete}}) {
    if (user.MaxLevel != level || user.HighQualityUserEventSwitchs.get(event)) continue;
    // Set before telling, so that a further call at the same level skips this event.
    user.HighQualityUserEventSwitchs.Set(true, event);
    TellCampaigns(engine::Format("level_{}_complete", level));
  }
  if (user.CurrentVersionMaxLevel > 0 && user.CurrentVersionMaxLevel < user.MaxLevel) CountEnd();
}

}  // namespace level
