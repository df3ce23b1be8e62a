/*
 * Asks the server about the player's experiments and passes the answer on. RefreshConfig checks
 * whether a reason may ask now, marks a question as pending and starts Fetch unless it is running;
 * Fetch calls FetchOnce until nothing is pending. FetchOnce sends what is due, and OnAnswer shares
 * the answer out to topics, properties and events. If topics are lacking, AskAgainToday comes back
 * through RefreshConfig for the rest of the first day.
 */
#include "experiments/ConfigFetch.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/loop/Time.h"

namespace experiments {

using core::DateTime;

void ConfigFetch::RefreshConfig(RequestReason reason) {
  if (m_memory.shared[keys::DeviceId].IsNull() || !IsMeetRequestCondition(reason)) return;
  if (reason == RequestReason::CUSTOM_AUDIENCE_CHANGE) {
    Settings& account = m_memory.account;
    // Saved before the question goes out. The version lets FetchOnce see whether the player
    // changed again while it waited.
    account.Set(keys::HasUserRefreshConfigRequest, true);
    account.Set(keys::HasUserRefreshConfigRequestVersion,
                account[keys::HasUserRefreshConfigRequestVersion].AsInt() + 1);
    account.Save();
  }
  // Set even while a question is on its way, so that however many calls come meanwhile, one more
  // round follows.
  m_isPending = true;
  if (!m_isFetching) Fetch(m_run.Token()).Start();
}

bool ConfigFetch::IsMeetRequestCondition(RequestReason reason) {
  if (!EventLog::MaySend()) return false;
  // The first start and the timer may ask without a started session; the other reasons may not.
  if (reason != RequestReason::FIRST_INIT && reason != RequestReason::TIMER && !m_session.IsStarted())
    return false;
  const bool isOfPlayer = reason == RequestReason::CUSTOM_AUDIENCE_CHANGE;
  if (!isOfPlayer && reason != RequestReason::CONNECTIVITY_STATUS_CHANGE) return true;
  const Json& pause = m_memory.shared[isOfPlayer ? keys::CustomAudienceChangedGetIntervalInSecs
                                                 : keys::ConnectivityChangedGetIntervalInSecs];
  const double now = engine::Time::Real();
  const auto last = m_lastTriggers.find(reason);
  if (last != m_lastTriggers.end() && now - last->second < double(pause.AsInt(isOfPlayer ? 1 : 300)))
    return false;
  // Only a trigger that passes is noted, so refused ones don't prolong the pause. With a pause of
  // 300 seconds and triggers at 0, 200 and 310, the first and the last pass.
  m_lastTriggers[reason] = now;
  return true;
}

engine::Task<> ConfigFetch::Fetch(engine::CancelToken run) {
  m_isFetching = true;
  while (std::exchange(m_isPending, false)) co_await FetchOnce(run);
  m_isFetching = false;
}

engine::Task<> ConfigFetch::FetchOnce(engine::CancelToken) {
  Settings& account = m_memory.account;
  // Both lists are taken before the wait, so OnAnswer settles just what was sent, not what came up
  // since.
  const std::vector<UserProperties::Due> told = m_properties.GetDue();
  const std::vector<VxServer::ToDownloadTopic> asked = m_topics.ToDownload();
  const std::string appKey = m_memory.shared.Text(keys::AppKey);
  if (appKey.empty() || (asked.empty() && !m_properties.IsNewToServer(told))) co_return;
  const int64_t version = account[keys::HasUserRefreshConfigRequestVersion].AsInt();
  std::optional<VxServer::RemoteConfig> answer = co_await VxServer::GetRemoteConfig(told, asked, appKey);
  // If the version was 7 on sending and is 8 now, the newer change has not been told yet and the
  // flag stays.
  if (version == account[keys::HasUserRefreshConfigRequestVersion].AsInt())
    account.Set(keys::HasUserRefreshConfigRequest, false);
  std::set<std::string, std::less<>> brought;
  if (answer) {
    engine::Guarded("an answer about experiments",
                    [&] { brought = OnAnswer(told, asked, std::move(*answer)); });
  }
  account.Save();
  const auto written = [] {};
  // An empty job that waits its turn: what was queued before it is done by the time the topics are
  // put to use.
  co_await core::SerialQueue::Run(written);
  m_topics.Use(brought);
}

std::set<std::string, std::less<>> ConfigFetch::OnAnswer(const std::vector<UserProperties::Due>& told,
                                                         const std::vector<VxServer::ToDownloadTopic>& asked,
                                                         VxServer::RemoteConfig answer) {
  Settings &shared = m_memory.shared, &account = m_memory.account;
  const TopicConfigs::News news = m_topics.Take(asked, answer.Topics);
  m_events.FixCases(news.fixedCases);
  if (news.isFirst) m_events.Log(wire::EventGetRemoteConfig, SecondsSinceLastUpgrade());
  if (news.isOther) m_events.OnOtherCase();

  if (answer.ServerTimestamp) {
    // Above zero when the server is ahead of this device: 12:00:10 there and 12:00:00 here gives
    // 10 seconds, kept in ticks.
    const core::TimeSpan ahead = *answer.ServerTimestamp - DateTime::UtcNow();
    shared.Set(keys::ServerTimeMillisOffset, std::to_string(ahead.ticks));
  }
  if (!answer.VxUid.empty()) shared.Set(keys::VxUid, answer.VxUid);
  if (!answer.DeviceId.empty()) shared.Set(keys::DeviceId, answer.DeviceId);
  shared.Save();
  // Marked as known only after an answer, so properties stay due when none comes.
  m_properties.ServerHas(told);
  if (account.Set(keys::IsNewInitialUser, false)) m_events.OnGroupsKnown();
  m_events.SetFrequentEvents(std::move(answer.FrequentEvents));

  const auto isMissing = [&](const VxServer::ToDownloadTopic& topic) {
    return std::ranges::none_of(answer.Topics,
                                [&](const Topic& each) { return each.Case.TopicId == topic.TopicId; });
  };
  m_isIncomplete = std::ranges::any_of(asked, isMissing);
  // m_hasTimer is not set back, so this object starts the loop at most once.
  if (m_isIncomplete && !std::exchange(m_hasTimer, true)) AskAgainToday(m_run.Token()).Start();
  return news.brought;
}

std::optional<double> ConfigFetch::SecondsSinceLastUpgrade() const {
  const std::optional<DateTime> granted = m_memory.shared.Time(keys::FirstGrantGdprDateTime);
  std::optional<DateTime> start =
      m_memory.account.Time(granted ? keys::LastUpgradeTime : keys::FirstLoginTime);
  if (!start) return {};
  // Once consent was granted, the later of grant and upgrade counts: an upgrade at 10:00 and a
  // grant at 10:05 give 60 seconds at 10:06.
  return (DateTime::UtcNow() - (granted ? std::max(*granted, *start) : *start)).TotalSeconds();
}

// ---------------------------------------------------------------- the first day

// After 30 seconds, 1, 2, 5, 17 and 77 minutes, and so on: in between lie 1, 1, 2, 6, 24 times 30 seconds.
double ConfigFetch::NextTriggerTime(double done) {
  if (done < 0) return 0;
  double next = 30, step = 30;
  // Finds the first time after done. For 70 it goes from 30 to 60 and then to 120, which it
  // returns; for exactly 60 it is 120 too.
  for (int i = 1; next <= done; ++i) next += step *= i;
  return next;
}

// A group that the server still works out is there a little later.
engine::Task<> ConfigFetch::AskAgainToday(engine::CancelToken) {
  const std::optional<DateTime> first = m_memory.shared.Time(keys::FirstLaunchTime);
  while (m_isIncomplete && first && first->ToLocalTime().IsSameDay(DateTime::Now())) {
    // Without a successful request yet, done falls far below 0, NextTriggerTime gives 0 and the
    // server is asked at once.
    const DateTime last = m_memory.account.Time(keys::LastRequestSucceedTime).value_or(DateTime::MinValue());
    const double done = (last - *first).TotalSeconds(), now = (DateTime::UtcNow() - *first).TotalSeconds();
    // After a success at 70 seconds, nothing happens at 100, but at 130 the mark of 120 is past.
    // As long as LastRequestSucceedTime doesn't move, each further turn asks again.
    if (NextTriggerTime(done) < now) RefreshConfig(RequestReason::TIMER);
    co_await engine::RealSeconds(30);
  }
}

}  // namespace experiments
