/*
 * Takes two texts from a poster, one on offers that come back and one on offers that come once,
 * and turns them into the configs that the getters hand out. The texts are stored with the app
 * time at which they were taken, so a later start reads them back through EnsureDataLoaded and
 * asks the poster only when one is empty. Some level-ups, app time updates and a timer can lead to
 * RefreshSkuTimeIdCache, which takes the texts anew and then notifies the activities.
 */
#include "shop/strategy/SkuTimeIdCacheManager.h"

#include "activities/PosterEvents.h"
#include "player/User.h"

namespace shop {

using core::DateTime;
using core::EventDispatcher;
using player::User;

SkuTimeIdCacheManager::SkuTimeIdCacheManager() {
  using engine::On;
  EventDispatcher::AddListener(player::event::MaxLevelAddSuccess,
                               On<&SkuTimeIdCacheManager::OnMaxLevelAddSuccess>(this));
  EventDispatcher::AddListener(player::event::OnAppTimeUpdateSuccess,
                               On<&SkuTimeIdCacheManager::CheckAndRefreshCache>(this));
  CheckNowAndThen(m_life.Token()).Start();
}

// ---------------------------------------------------------------- what holds

// What a text leaves out is off; one that can't be read says nothing.
template <class Config>
static void Take(std::optional<Config>& config, const std::string& text) {
  // An empty text leaves the config alone: unset on the first load, which EnsureDataLoaded
  // notices, or as it was on a refresh.
  if (text.empty()) return;
  Config read;
  const bool isRead = engine::Guarded("the arrangement of offers", [&] {
    config::PosterBase::ReadText(text, "offers",
                                 [&](const engine::Json& json) { engine::FromJson(json, read); });
  });
  config = isRead ? read : Config::DefaultValue();
}

void SkuTimeIdCacheManager::EnsureDataLoaded() {
  if (std::exchange(m_HasLoadedFromStorage, true)) return;
  const SkuTimeIdCacheData& data = SkuTimeIdCacheData::Instance();
  Take(m_CachedCyclicalConfig, data.cyclical_sku_time_id);
  Take(m_CachedNoncyclicalConfig, data.noncyclical_sku_time_id);
  // One missing config is enough to take both texts from the poster, so the stored pair keeps a
  // single time.
  if (!m_CachedCyclicalConfig || !m_CachedNoncyclicalConfig) CatchPosterSkuArrangement();
}

void SkuTimeIdCacheManager::CatchPosterSkuArrangement() {
  const Poster_SkuArrangement& poster = Poster_SkuArrangement::Instance();
  SkuTimeIdCacheData& data = SkuTimeIdCacheData::Instance();
  data.cyclical_sku_time_id = poster.GetCyclicalSkuTimeIdString();
  data.noncyclical_sku_time_id = poster.GetNoncyclicalSkuTimeIdString();
  data.last_update_time = std::to_string(User::Instance().AppTime.Get().Ticks());
  Take(m_CachedCyclicalConfig, data.cyclical_sku_time_id);
  Take(m_CachedNoncyclicalConfig, data.noncyclical_sku_time_id);
  // Both are set from here on, so the getters can dereference them without asking.
  if (!m_CachedCyclicalConfig) m_CachedCyclicalConfig = CyclicalSkuTimeConfig::DefaultValue();
  if (!m_CachedNoncyclicalConfig) m_CachedNoncyclicalConfig = NoncyclicalSkuSwitchConfig::DefaultValue();
}

const CyclicalSkuTimeConfig& SkuTimeIdCacheManager::GetCyclicalSkuTimeConfig() {
  return EnsureDataLoaded(), *m_CachedCyclicalConfig;
}
const NoncyclicalSkuSwitchConfig& SkuTimeIdCacheManager::GetNoncyclicalSkuSwitchConfig() {
  return EnsureDataLoaded(), *m_CachedNoncyclicalConfig;
}

// ---------------------------------------------------------------- anew

void SkuTimeIdCacheManager::RefreshSkuTimeIdCache() {
  // Set first, so that no later getter loads the stored texts over what is taken here.
  m_HasLoadedFromStorage = true;
  CatchPosterSkuArrangement();
  for (int activity : {49, 34, 15, 46, 9, 25, 17, 22, 67, 62}) {
    EventDispatcher::Notify(activities::event::MistrelPoster_RemoteValueGetRefreshTimeId, activity);
  }
}

// The first offers open about here.
void SkuTimeIdCacheManager::OnMaxLevelAddSuccess() {
  const int level = User::Instance().MaxLevel;
  if (level >= 10 && level <= 12) RefreshSkuTimeIdCache();
}

DateTime SkuTimeIdCacheManager::GetNextResetTime(const DateTime& fromTime) {
  constexpr double kTimeOfDay = (7 * 60 + 59) * 60;  // on Monday
  // Wednesday, day 3, gives 5 days and Monday gives 0. On Monday at 07:00 the reset is at 07:59
  // that day; from 07:59 on it is a week later.
  const int days = (8 - fromTime.DayOfWeek()) % 7;
  const DateTime reset = fromTime.Date().AddDays(days).AddSeconds(kTimeOfDay);
  return reset > fromTime ? reset : reset.AddDays(7);
}

bool SkuTimeIdCacheManager::ShouldResetWeeklyCache() const {
  const std::string& last = SkuTimeIdCacheData::Instance().last_update_time;
  const DateTime taken = DateTime::FromTicks(std::atoll(last.c_str())), now = User::Instance().AppTime;
  // An empty time parses as 0 and counts as old, as does a time ahead of now, after the clock went
  // back.
  return taken.Ticks() <= 0 || taken > now || now >= GetNextResetTime(taken);
}

void SkuTimeIdCacheManager::CheckAndRefreshCache() {
  // Before the first load there is nothing to renew. Texts of an earlier week are loaded as they
  // are and replaced at a later check.
  if (m_HasLoadedFromStorage && User::Instance().AppTimeIsValid && ShouldResetWeeklyCache())
    RefreshSkuTimeIdCache();
}

engine::Task<> SkuTimeIdCacheManager::CheckNowAndThen(engine::CancelToken) {
  constexpr float kInterval = 30;  // seconds
  for (;;) {
    co_await engine::RealSeconds(kInterval);
    engine::Guarded("the arrangement of offers", [this] { CheckAndRefreshCache(); });
  }
}

}  // namespace shop
