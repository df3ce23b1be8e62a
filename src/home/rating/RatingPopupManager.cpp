/*
 * Decides whether a rating question is due and puts it. GetRatingPopupType weighs the outcome of
 * the last level, what the player has reached and the remote switches; Open then acts on the kind
 * of prompt it is handed. Both rest on two caches, which RefreshConfigCache fills when remote
 * values come or when a check finds one empty. FiveStartShowTime in User is shared with the star
 * window and the cloud record: from 1 on, nothing is due any more.
 */
#include "home/rating/RatingPopupManager.h"

#include <strings.h>

#include "activities/achievements/AchievementManager.h"
#include "analytics/play/UserTimeManager.h"
#include "app/device/Phone.h"
#include "areas/MiniBuildManager.h"
#include "engine/base/Guard.h"
#include "home/GameEntryManager.h"
#include "home/HomePages.h"
#include "home/rating/UICtrlPraise.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "ui/popups/AutoPopUIManager.h"

namespace home {

using engine::Json;
using player::User;
using ui::AutoPopUIManager;
using ui::UIPopDefinitionEnum;

void Poster_RatingPopupStrategy::RemoteValueGet() { RatingPopupManager::Instance().RefreshConfigCache(); }

RatingPopupManager::RatingPopupManager() {
  core::EventDispatcher::AddListener(event::TabPageToHomeShow,
                                     engine::On<&RatingPopupManager::CheckTriggerOnHomepageShow>(this));
}

void RatingPopupManager::CheckTriggerOnHomepageShow() { User::Instance().CheckPopPraiseWindow(); }

// ---------------------------------------------------------------- whether, and how

// Nobody is asked for stars on the way home from a loss.
static bool HasLostLevel() {
  const EnLastGameState last = GameEntryManager::Instance().LastGameState;
  return last == EnLastGameState::Failed || last == EnLastGameState::Quit;
}

// The queue is asked first, so that a praise window already there isn't doubled. With both
// switches on the stars win, as they lead on to the store's sheet themselves.
RatingPrompt RatingPopupManager::GetRatingPopupType() {
  if (AutoPopUIManager::Instance().HasPop(UIPopDefinitionEnum::MAIN_PRAISE)) return RatingPrompt::None;
  if (HasLostLevel() || CheckTriggerEventConditions().empty()) return RatingPrompt::None;
  if (GetNeedShowInAppRating()) return RatingPrompt::Popup;
  return GetNeedShowStoreRating() ? RatingPrompt::StorePage : RatingPrompt::None;
}

std::string RatingPopupManager::CheckTriggerEventConditions() {
  const User& user = User::Instance();
  // An empty name means nothing is due, so this one line silences both kinds of prompt after the
  // first showing.
  if (user.FiveStartShowTime >= 1) return {};
  if (!m_cachedConfig) RefreshConfigCache();
  if (!m_cachedConfig) return {};
  const RatingPopupConfig& config = *m_cachedConfig;
  const std::vector<int>& streak = config.streak_number;
  // The streak needs both entries, and a second below 0 turns it off: {5, 0} asks for 5 wins,
  // while {5} and {5, -1} put -1 in the table below.
  const bool countsWins = streak.size() > 1 && streak[1] >= 0;
  constexpr float kShare = 0.7f;  // of a price, which is left after the store's

  const struct {
    const char* name;
    float reached;
    int needed;
  } conditions[] = {
      {"day_game_time", float(analytics::UserTimeManager::Instance().MinutesToday()), config.day_game_time},
      {"continuous_login_day", float(user.UserSeriesLoginCount), config.continuous_login_day},
      {"streak_number", float(user.StreakNumAfterSpecifiedLevel), countsWins ? streak[0] : -1},
      {"guild_help_number", float(user.GuildHelpTimes), config.guild_help_number},
      {"achieve_achievement_number",
       float(activities::AchievementManager::Instance().GetAchievementCountByLevel(2)),
       config.achieve_achievement_number},
      {"build_complete_number", float(areas::MiniBuildManager::Instance().GetBuildCompleteCount()),
       config.build_complete_number},
      {"IAP_sum", user.IAPRevenue / kShare, config.IAP_sum},
  };
  for (const auto& [name, reached, needed] : conditions) {
    // Without the lower bound, a needed value of -1 would count as reached by a player with 0. The
    // first match in table order gives the name, which is also reported as the show timing.
    if (needed >= 1 && reached >= float(needed)) return name;
  }
  return {};
}

// Looks for a boolean in the group named exactly like the media source, then in "campaign" or
// "default". The case of letters is ignored just for telling paid from unpaid: "Organic" is
// unpaid, but its own group must be spelled the same way.
bool RatingPopupManager::IsRatingEnabledForCurrentUser(std::string_view ratingType) {
  if (!m_cachedFilterUsers) RefreshConfigCache();
  if (!m_cachedFilterUsers) return false;
  const std::string source = player::UserPrefs::GetString("user_property_af_media_source");
  const bool isPaid = !source.empty() && ::strcasecmp(source.c_str(), "organic") != 0 &&
                      ::strcasecmp(source.c_str(), "unknown") != 0;
  for (const std::string& group : {source, std::string(isPaid ? "campaign" : "default")}) {
    if (const Json& says = (*m_cachedFilterUsers)[group][ratingType]; says.IsBool()) return says.AsBool();
  }
  // Reached when neither group has a boolean for this switch; a paid player then falls back on
  // "default", and on false if that is silent too.
  return (*m_cachedFilterUsers)["default"][ratingType].AsBool(false);
}

// ---------------------------------------------------------------- the question

void RatingPopupManager::Open(RatingPrompt prompt) {
  User& user = User::Instance();
  if (prompt == RatingPrompt::Popup) {
    ui::AutoPopConfig stars = AutoPopUIManager::CreateConfig<UICtrlPraise>(
        UIPopDefinitionEnum::MAIN_PRAISE, {.ShowTiming = CheckTriggerEventConditions()});
    // It may have waited: for another visit, or while another phone was played.
    stars.Condition = [] { return User::Instance().FiveStartShowTime < 1 && !HasLostLevel(); };
    // Runs on opening, not on queueing, so a window dropped by its condition leaves no date
    // behind.
    stars.OpenCallback = [] { User::Instance().SetPraiseUIDate(); };
    AutoPopUIManager::Instance().OpenUI(std::move(stars));
  } else if (prompt == RatingPrompt::StorePage && GetNeedShowStoreRating() && user.FiveStartShowTime < 1) {
    // The star window raises this count when it shows; the sheet has no such window, so it is
    // raised here, before the sheet is asked for.
    ++user.FiveStartShowTime;
    app::Phone::Current().ShowReviewSheet();
  }
}

// Leaves FiveStartShowTime out of it: the star window has already raised it when it calls this,
// and the test made in Open would turn away everyone who gave five stars.
void RatingPopupManager::OpenStoreRating() {
  if (GetNeedShowStoreRating()) app::Phone::Current().ShowReviewSheet();
}

// ---------------------------------------------------------------- what the remote settings say

void RatingPopupManager::RefreshConfigCache() {
  const auto& poster = Poster_RatingPopupStrategy::Instance();
  // Emptied before reading, so that old settings don't stay in force when the new ones can't be
  // read. An empty cache also makes the next check read again.
  m_cachedConfig.reset();
  m_cachedFilterUsers.reset();
  engine::Guarded("reading when to ask for a rating", [&] {
    // Starts from the defaults, of which just the streak can come due: 5 wins, counted from level
    // 0.
    RatingPopupConfig config;
    config::PosterBase::ReadText(poster.GetFilterEvents(), "filter_event",
                                 [&](const Json& events) { engine::FromJson(events, config); });
    // Comes before the config is cached, so no condition compares the new threshold with wins
    // counted from an earlier level.
    SetStreakNumOnConfigFetched(config);
    m_cachedConfig = std::move(config);
  });
  engine::Guarded("reading whom to ask for a rating", [&] {
    config::PosterBase::ReadText(poster.GetFilterUsers(), "filter_user",
                                 [this](const Json& users) { m_cachedFilterUsers = users; });
  });
}

// Wins are counted anew when they count from a later level on.
void RatingPopupManager::SetStreakNumOnConfigFetched(const RatingPopupConfig& config) {
  if (config.streak_number.size() < 2) return;
  User& user = User::Instance();
  const int begin = std::max(config.streak_number[1], 0);
  // Moving the start from level 20 to 30 clears the count; moving it back to 20, or reading 30
  // again, keeps it. A negative start is stored as 0.
  if (user.StreakNumBeginLevel < begin) user.StreakNumAfterSpecifiedLevel = 0;
  user.StreakNumBeginLevel = begin;
}

}  // namespace home
