// What analytics is told of a start.
#include "analytics/Report.h"
#include "app/states/LoginState.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "level/windows/ReportRows.h"
#include "player/User.h"

namespace app {

using level::ReportRows;
using player::User;

// How long the player was away, as it was before this start.
analytics::Parameters LoginState::GetHomePageFirstOpenEventParams() {
  const User& user = User::Instance();
  int sinceLastDays = 0, lastActiveDay = 0;
  if (!user.IsFirstLogin && user.DateOfExitTime.IsSet()) {
    const core::DateTime left = user.DateOfExitTime.Get().Date();
    sinceLastDays = int((core::DateTime::Now().Date() - left).TotalDays());
    lastActiveDay = core::TimeUtils::GetDiffTotalDays(left, user.RegisterTime.Get().Date()) + 1;
    if (lastActiveDay < 1) lastActiveDay = user.Day_n;
  }
  return {{"facebook_connect", ReportRows::All().ValueOr("facebook_connect", "False")},
          {"apple_connection", ReportRows::All().ValueOr("apple_connection", "False")},
          {"team_member_counts", ReportRows::All().ValueOr("team_member_counts", "0")},
          {"team_user_rank", ReportRows::All().ValueOr("team_user_rank", "0")},
          {"team_sum", "0"},
          {"att_status", std::to_string(user.ATTStatus)},
          {"notification_status", ReportRows::All().ValueOr("notification_status", "0")},
          {"since_last_days", std::to_string(sinceLastDays)},
          {"last_active_dayn", std::to_string(lastActiveDay)}};
}

void LoginState::BuryingPointMgrLoadingComplete(const char* result, int gameCurrentLevel) const {
  const User& user = User::Instance();
  if (user.IsPurchaseMode()) analytics::Report("homepage_firstopen_show", m_homePageFirstOpenEventParams);
  analytics::Parameters parameters = {{"result", result},
                                      {"game_current_level", std::to_string(gameCurrentLevel)},
                                      {"standing_time", engine::Format("{}", engine::Time::Real())},
                                      {"event_state", user.IsFirstLogin ? "first" : "other"}};
  parameters.insert(parameters.end(), m_homePageFirstOpenEventParams.begin(),
                    m_homePageFirstOpenEventParams.end());
  analytics::Report("loading_complete", parameters);
}

}  // namespace app
