/*
 * Stores the player's events and uploads them in batches. Log lets Construct build an event and
 * Tell store it through Insert. While the user counts as new, events land in newUserEvents; later
 * MoveNewUserEvents passes them through Insert again, into the table that uploads read. Upload
 * checks its conditions, TakeBatches groups what isn't on the way yet, and Send posts one batch
 * after the other. A number stays in m_onTheWay from TakeBatches until Send is done with its
 * batch, so that no event is in two running uploads.
 */
#include "experiments/EventLog.h"

#include <algorithm>

#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "config/GlobalConfig.h"
#include "core/utils/UniqueId.h"
#include "engine/base/Guard.h"
#include "engine/loop/Time.h"

namespace experiments {

using app::SdkManager;
using core::DateTime;

namespace {

constexpr size_t kBatch = 20;
constexpr int kDaysUnasked = 7;

// A true value turns the whole log off: Log then empties both tables and Upload sends nothing.
bool IsActive(const Settings& shared) { return !shared[keys::IsUpgradeFromAppVersionWithoutVx].AsBool(); }

// Some phones never reach the server: they keep the last ones only.
template <class Events>
void KeepNewest(Events& events) {
  // The cut waits for 100 events too many, so that not each new event costs a removal: 3099 stay
  // as they are, at 3100 the first 100 go. This counts on All() giving the oldest first.
  constexpr size_t kMost = 3000, kSpare = 100;  // so many more, and they are cut
  if (events.All().size() < kMost + kSpare) return;
  std::vector<int> oldest;
  for (const auto& [number, event] : events.All()) {
    if (events.All().size() - oldest.size() > kMost) oldest.push_back(number);
  }
  events.Remove(oldest);
}

}  // namespace

bool EventLog::MaySend() {
  return SdkManager::HasConsent() && app::Platform::Instance().NetworkState() &&
         !config::GlobalConfig::Instance().VX_RemoteConfigUrl.Get().empty();
}

// Only a stored false ends this state; a value that was never set counts as new too.
bool EventLog::IsNewUser() const { return m_memory.account[keys::IsNewInitialUser] != Json(false); }

void EventLog::Start() {
  if (!SdkManager::HasConsent() || config::GlobalConfig::Instance().VX_RemoteConfigUrl.Get().empty()) {
    const DateTime oldest = DateTime::UtcNow().AddDays(-kDaysUnasked);  // nobody may ever ask for them
    const auto clean = [&](auto& table) {
      std::vector<int> old;
      for (const auto& [number, event] : table.All()) {
        if (event.Timestamp < oldest) old.push_back(number);
      }
      table.Remove(old);
    };
    clean(m_memory.events), clean(m_memory.newUserEvents);
  }
  // The game went away and never came back: now it is known how long it was there.
  if (const std::string lost = m_memory.account.Text(keys::FakeMainAppCloseCache); !lost.empty()) {
    engine::Guarded("the end of the last session", [&] {
      if (std::optional<EventData> event = FromText<EventData>(lost)) Insert(std::move(*event));
    });
    // Cleared whether or not the text gave an event, so that the next start doesn't insert the
    // same end again.
    m_memory.account.Set(keys::FakeMainAppCloseCache, Json());
    m_memory.account.Save();
  }
  // Moved before the upload, so that these events can go out with it.
  MoveNewUserEvents();
  Upload(Reason::SDK_INIT);
}

// ---------------------------------------------------------------- logging

std::optional<EventData> EventLog::Construct(std::string_view name, std::optional<double> value,
                                             std::string_view testTopic) {
  EventData event{.NeedToFix = IsNewUser(),
                  .EventName = std::string(name),
                  .Timestamp = DateTime::UtcNow(),
                  .AccountId = m_memory.accountId,
                  .EventId = core::NewUniqueId(),
                  .EventValue = value,
                  .SessionUuid = m_session.uuid,
                  .TeamId = m_memory.account.Text(keys::TeamId)};
  if (const auto ahead = IntOf(m_memory.shared[keys::ServerTimeMillisOffset]))
    event.Timestamp = event.Timestamp + core::TimeSpan{*ahead};
  const CustomUserProperties custom = m_properties.Custom();
  for (const auto& [property, each] : custom.Properties) {
    // Of the player's own properties only levels travel with an event, and only those that have a
    // value.
    if (each.Type == CustomUserProperties::ContentType::LEVEL && !each.Value.IsNull())
      event.KeyToParamMap[property] = int(each.Value.AsInt());
  }
  // The test event needs no declaration and takes its case from the topic it is about. Any other
  // name has to be among the declared events, or nothing is built.
  if (name == wire::EventTestSent) {
    if (const CurrentCase* current = m_memory.currentCases.Find(testTopic)) event.CaseId = current->CaseId;
  } else if (!m_memory.appEventMetas.Find(name)) {
    return {};
  }
  return event;
}

void EventLog::Log(std::string_view name, std::optional<double> value, std::string_view testTopic) {
  if (!IsActive(m_memory.shared) || SdkManager::HasRefused()) {
    // Emptied, not just skipped: a refusal also takes the events that were logged before it.
    m_memory.events.Clear(), m_memory.newUserEvents.Clear();
    return;
  }
  if (name == wire::EventActive) return LogActive();
  // Both of these events show that the player is there, so the daily event is tried in front of
  // them.
  if (m_session.IsStarted() && (name == wire::EventMainAppOpen || name == wire::EventGetRemoteConfig))
    LogActive();
  if (std::optional<EventData> event = Construct(name, value, testTopic)) Tell(std::move(*event));
}

// Once a day.
void EventLog::LogActive() {
  const DateTime today = DateTime::Now().Date();
  const std::optional<DateTime> last = m_memory.account.Time(keys::LogActiveTime);
  // If the clock was set back, today lies before the last day, and no second event comes of that
  // either.
  if (last && today <= last->Date()) return;
  if (std::optional<EventData> event = Construct(wire::EventActive, {}, {})) Tell(std::move(*event));
  m_memory.account.Set(keys::LogActiveTime, today);
  m_memory.account.Save();
}

void EventLog::Tell(EventData event) {
  // Looked up first, because the next line moves the event away.
  const bool isFrequent = std::ranges::find(m_frequentEvents, event.EventName) != m_frequentEvents.end();
  Insert(std::move(event));
  if (IsNewUser()) return;
  // Events on the way are still in the table, so only the others count: with 25 on the way it
  // takes 45 stored ones.
  if (m_memory.events.All().size() >= m_onTheWay.size() + kBatch) Upload(Reason::STORAGE_20);
  if (isFrequent) Upload(Reason::FREQUENT_EVENTS);
}

void EventLog::Insert(EventData event) {
  // No triggers are looked for yet; that happens when MoveNewUserEvents brings the event here
  // again.
  if (IsNewUser()) {
    m_memory.newUserEvents.Put(std::move(event));
    return KeepNewest(m_memory.newUserEvents);
  }
  const CpmAssociation association = CpmAssociationFormat(m_memory.shared.Text(keys::CpmAssociation));
  if (const auto triggers = association.find(event.EventName); triggers != association.end()) {
    const EventData* latest = nullptr;
    for (const std::string& name : triggers->second) {
      const auto last = m_last.find(name);
      if (last != m_last.end() && (!latest || latest->Timestamp < last->second.Timestamp))
        latest = &last->second;
    }
    if (latest) {
      // The chain grows by one link each time: if A leads to B and B to C, then B gets the
      // triggers A, and C gets A, B.
      event.Triggers = latest->Triggers;
      event.Triggers.push_back(latest->EventName);
    }
  }
  // Noted only after the search, so an event that is its own trigger finds the one before it.
  m_last.insert_or_assign(event.EventName, event);
  m_memory.events.Put(std::move(event));
  KeepNewest(m_memory.events);
}

void EventLog::OnSessionBackground(double seconds) {
  if (SdkManager::HasRefused()) return;
  const auto length = seconds > 0 ? std::optional(seconds) : std::nullopt;
  if (const std::optional<EventData> event = Construct(wire::EventMainAppClose, length, {})) {
    // Kept apart from the tables, as the session may go on. The next trip to the background
    // replaces it, OnSessionEnd drops it once the real end is logged, and Start inserts what is
    // still there.
    m_memory.account.Set(keys::FakeMainAppCloseCache, StringFormat(*event));
    m_memory.account.Save();
  }
  const std::optional<DateTime> first = m_memory.shared.Time(keys::FirstLaunchTime);
  // Only on the day of the first launch does going to the background upload as well.
  if (first && first->ToLocalTime().IsSameDay(DateTime::Now())) Upload(Reason::SESSION_BACKGROUND);
}

void EventLog::OnSessionEnd(double seconds) {
  Log(wire::EventMainAppClose, seconds > 0 ? std::optional(seconds) : std::nullopt);
  m_memory.account.Set(keys::FakeMainAppCloseCache, Json());
  m_memory.account.Save();
  Upload(Reason::SESSION_END);
}

// ---------------------------------------------------------------- the player's groups

void EventLog::OnGroupsKnown() {
  MoveNewUserEvents();
  Upload(Reason::INITIAL_COMPLETED);
}

void EventLog::OnOtherCase() {
  // Puts the last day far back, so that LogActive lets another event through on the same day.
  m_memory.account.Set(keys::LogActiveTime, DateTime::MinValue());
  if (m_session.IsStarted()) Log(wire::EventActive);
}

void EventLog::MoveNewUserEvents() {
  if (IsNewUser() || m_memory.newUserEvents.All().empty()) return;
  const auto ahead = IntOf(m_memory.shared[keys::ServerTimeMillisOffset]);
  for (auto [number, event] : m_memory.newUserEvents.All()) {
    // The loop works on copies, so newUserEvents stays whole until all of them are inserted.
    event.CountId = 0;
    if (ahead) event.Timestamp = event.Timestamp + core::TimeSpan{*ahead};
    Insert(std::move(event));
  }
  m_memory.newUserEvents.Clear();  // last: one that is there twice has the same id
}

void EventLog::FixCases(const std::map<std::string, std::string>& fixedCases) {
  // Collected first and put back after the loop, so that the table doesn't change while it is gone
  // through.
  std::vector<EventData> fixed;
  for (const auto& [number, event] : m_memory.newUserEvents.All()) {
    const auto at = fixedCases.find(event.CaseId);
    if (at != fixedCases.end()) fixed.emplace_back(event).CaseId = at->second;
  }
  if (!fixed.empty()) m_memory.newUserEvents.Put(std::move(fixed));
}

void EventLog::SetFrequentEvents(std::vector<std::string> names) {
  if (!names.empty()) m_frequentEvents = std::move(names);
}

// ---------------------------------------------------------------- uploads

std::vector<EventLog::Batch> EventLog::TakeBatches() {
  std::vector<Batch> batches;
  for (const auto& [number, event] : m_memory.events.All()) {
    // A number that is already in the set belongs to an upload still running, and is passed over.
    if (!m_onTheWay.insert(number).second) continue;
    const auto fits = [&](const Batch& batch) {
      const EventData& first = batch.events.front();
      return batch.events.size() < kBatch && first.AccountId == event.AccountId &&
             first.TeamId == event.TeamId;
    };
    // Only the last batch is open: accounts A, A, B, A make three batches, and 45 events of one
    // account and team make 20, 20 and 5.
    if (batches.empty() || !fits(batches.back())) batches.emplace_back();
    batches.back().events.push_back(event);
    batches.back().numbers.push_back(number);
  }
  return batches;
}

void EventLog::Upload(Reason reason) {
  const Settings& shared = m_memory.shared;
  const bool isKnown = !shared[keys::DeviceId].IsNull() && !shared.Text(keys::AppKey).empty();
  // All of this is checked before TakeBatches marks events as on the way, since only Send takes
  // the marks off again.
  if (!MaySend() || !isKnown || !IsActive(shared) || engine::Time::Real() < m_restsUntil) return;
  Send(reason, TakeBatches(), m_run.Token()).Start();
}

// One failure may be chance. After more of them it is tried later and later.
void EventLog::RestAfter(bool isThere) {
  constexpr int kLongest = 300;  // seconds
  m_failures = isThere ? 0 : m_failures + 1;
  // One failure gives no rest, two give 4 seconds, three 8, eight 256, and from nine on it is 300
  // instead of 512. The limit of 16 keeps the shift within an int.
  const int rest = m_failures < 2 ? 0 : std::min(1 << std::min(m_failures, 16), kLongest);
  m_restsUntil = engine::Time::Real() + rest;
}

// One after the other: after a week offline there may be many. What fails goes with the next upload.
engine::Task<> EventLog::Send(Reason reason, std::vector<Batch> batches, engine::CancelToken) {
  const Settings& shared = m_memory.shared;
  bool isThere = true;
  for (const Batch& batch : batches) {
    Json sender = Json::Object();
    for (const std::string_view key : {keys::VxId, keys::SdkVersion, keys::DeviceId})
      sender.Set(key, shared[key]);
    sender.Set(keys::AccountId, batch.events.front().AccountId);
    sender.Set(keys::TeamId, batch.events.front().TeamId);
    const std::string appKey = shared.Text(keys::AppKey);
    // Once false it stays false: if the second of three batches fails, the third isn't sent, but
    // the loop still goes on to take its numbers off m_onTheWay.
    isThere = isThere && MaySend();
    if (isThere) {
      isThere = co_await VxServer::UploadEvents(reason, batch.events, sender, appKey);
      RestAfter(isThere);
    }
    for (const int number : batch.numbers) m_onTheWay.erase(number);
    // Only what the server has accepted leaves the table; the rest is there for a later
    // TakeBatches.
    if (isThere) m_memory.events.Remove(batch.numbers);
  }
}

}  // namespace experiments
