/*
 * Brings changed records up to the cloud. Tick calls Check every few seconds, where FindChanges
 * compares each record's content with what the cloud is known to hold and queues those that
 * differ, with a delay by priority. As soon as the first is due, all that wait are packed and sent
 * together. Pack saves the new version and marks a changed content as unknown before Send goes
 * out; Confirm fills the content in when the parcel has arrived, and otherwise the record is
 * queued again.
 */
#include "net/cloud/DbServerManager.h"

#include <algorithm>
#include <limits>
#include <thread>

#include "account/QNLoginManager.h"
#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/device/Platform.h"
#include "core/Encoding.h"
#include "core/utils/Random.h"
#include "core/utils/Screen.h"
#include "db/DBManager.h"
#include "engine/loop/Time.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/Delivery.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"
#include "storage/GoingAlong.h"
#include "storage/StorageManager.h"

namespace net {

using player::User;
using storage::CsDataPriority;
using storage::UserDataType;

namespace {

constexpr float kCheckInterval = 5, kLongestInterval = 300;  // seconds
// Sorts behind all real times and is never due, so such a record goes up only when something else
// sends the queue.
constexpr double kWithOthers = std::numeric_limits<double>::infinity();

QNRequestHelper& Server() { return QNRequestHelper::Instance(); }

// When many players come back from a maintenance at once.
bool IsPeak(const core::DateTime& now) {
  // From 07:59 to 08:20, both minutes included.
  return (now.Hour() == 7 && now.Minute() == 59) || (now.Hour() == 8 && now.Minute() <= 20);
}

}  // namespace

// The start of the game has just asked.
DbServerManager::DbServerManager() : m_nextQuestion(kLongestInterval), m_pause(kCheckInterval) {
  core::EventDispatcher::AddListener(app::event::OnApplicationFocus,
                                     engine::On<&DbServerManager::OnApplicationFocus>(this));
}

bool DbServerManager::IsCanUpdateServerData() const {
  return app::Platform::Instance().NetworkState() && account::QNLoginManager::IsLoggedInDb() &&
         QNDataSyncManager::Instance().IsInStep() && !User::Instance().IsClearingUserData &&
         // What can't be read here must not take the place of what the cloud still has.
         db::DBManager::Instance().IsOpen() && !storage::StorageManager::Instance().IsClosed();
}

bool DbServerManager::IsAtRest() const {
  // The queue is sorted by time, so when the first has no time of its own, none has.
  return m_sending == 0 && (m_queue.empty() || m_queue.front().uploadTime == kWithOthers);
}

void DbServerManager::OnAppQuit() {
  m_run.Cancel();
  m_queue.clear();
  m_sending = 0;
  m_pause = kCheckInterval;
  m_nextQuestion = m_clock + kLongestInterval;
}

// ---------------------------------------------------------------- what waits

float DbServerManager::Delay(CsDataPriority priority) const {
  const float place = float(priority) * 10;
  // Spreads a rush over 5 to 30 minutes. Otherwise a priority with the number 2 waits 20 to 30
  // seconds.
  if (m_isPeak && priority != CsDataPriority::First) return core::Utils::RandomRange(300.0f, 1800.0f);
  return core::Utils::RandomRange(place, place + 10);
}

void DbServerManager::UpdateData(const CsDataBase& record) {
  // A record that waits already keeps its time; one that changes all the time would otherwise be
  // put off again and again.
  if (std::ranges::count(m_queue, &record, &Waiting::record)) return;
  const core::Utils::KeepRandom keep;  // a game with a seed stays the same with a server
  const double time =
      storage::GoesAlong(record.Row) ? kWithOthers : m_clock + Delay(record.Row.UploadPriority);
  // Check and IsAtRest look at the front alone, so the queue has to stay sorted.
  m_queue.insert(std::ranges::upper_bound(m_queue, time, {}, &Waiting::uploadTime), {&record, time});
}

void DbServerManager::FindChanges() {
  if (!IsCanUpdateServerData()) return;
  for (const auto& record : CloudRecords::All().List()) {
    engine::Guarded("a record for the cloud", [&] {
      const CloudRecordState* state = CloudSyncData::Instance().Find(record->Row.DataType);
      // A record without a state isn't queued, as it was never seen here. A content of 0 always
      // differs, since ContentOf never gives 0.
      if (state && state->content != ContentOf(record->GetUploadData())) UpdateData(*record);
    });
  }
}

void DbServerManager::Tick() {
  const float seconds = core::Utils::GetFixedUnscaledDeltaTime();
  m_clock += seconds;
  // Without focus m_clock still runs, but the time since the last check stands still, because the
  // addition isn't reached.
  if (!m_isFocused || (m_sinceCheck += seconds) <= m_pause) return;
  m_sinceCheck = 0;
  Check();
  const core::DateTime now = User::Instance().AppTime;
  if (now.DayOfWeek() == 1 || now.DayOfWeek() == 5) m_isPeak = IsPeak(now);
}

// All that has changed goes up together, in one request. Half of it on another phone would be a gift, or a loss: coins,
// for example, without the mark that they were taken.
void DbServerManager::Check() {
  if (m_sending > 0) return;
  FindChanges();
  if (!m_queue.empty() && m_queue.front().uploadTime <= m_clock) return Upload(AllWaiting());
  if (IsAtRest() && m_clock >= m_nextQuestion) AskForNews();
}

// Nobody has played here. He may have on another phone: its game is here before he goes on with this.
void DbServerManager::AskForNews() {
  // Set before the test, so that a question that can't be asked now is put off too and not tried
  // at every check.
  m_nextQuestion = m_clock + kLongestInterval;
  if (IsCanUpdateServerData()) Send({}, m_run.Token()).Start();
}

void DbServerManager::OnApplicationFocus(bool isFocused) {
  m_isFocused = isFocused;
  if (!isFocused) UpdateAllDirtyData();
}

// No later run of this phone may come for long.
void DbServerManager::BringUpBeforeTheEnd() {
  constexpr double kLongestWait = 2;  // seconds
  UpdateAllDirtyData();
  const double end = engine::Time::Real() + kLongestWait;
  // This blocks the calling thread for 2 seconds at most. When nothing new had to go up, m_latest
  // is an earlier delivery, which is waited for just the same.
  while (m_latest && !m_latest->IsOver() && engine::Time::Real() < end) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

std::vector<const CsDataBase*> DbServerManager::AllWaiting() const {
  std::vector<const CsDataBase*> all;
  for (const Waiting& each : m_queue) all.push_back(each.record);
  return all;
}

void DbServerManager::UpdateAllDirtyData() {
  FindChanges();
  Upload(AllWaiting());
  m_sinceCheck = 0;
}

engine::Task<bool> DbServerManager::BringUpEverything() {
  constexpr float kLongestWait = 15;  // seconds
  const auto isFree = [this] { return m_sending == 0 && !QNDataSyncManager::Instance().IsPullingData(); };
  constexpr int kMostRounds = 10;  // more may have come meanwhile: a gift, or what was bought
  for (int round = 0; round < kMostRounds; ++round) {
    if (!isFree() && !co_await engine::Until(isFree, kLongestWait)) co_return false;
    if (!IsCanUpdateServerData()) co_return false;
    FindChanges();
    const std::vector<Parcel> parcels = Pack(AllWaiting());
    // With m_sending at 0, Pack skips nothing as being on its way, so no parcels means that it
    // found no change to send.
    if (parcels.empty()) co_return true;
    if (!co_await Send(parcels, m_run.Token())) co_return false;
  }
  co_return false;
}

void DbServerManager::UpdateAllDatas() {
  if (!IsCanUpdateServerData()) return;
  std::vector<const CsDataBase*> all;
  for (const auto& record : CloudRecords::All().List()) {
    // Makes the record look changed to Pack, whatever it holds.
    if (CloudRecordState* state = CloudSyncData::Instance().Find(record->Row.DataType)) state->content = 0;
    all.push_back(record.get());
  }
  Upload(all);
}

// ---------------------------------------------------------------- on the way

void DbServerManager::Upload(const std::vector<const CsDataBase*>& records) {
  if (!IsCanUpdateServerData()) return;
  if (std::vector<Parcel> parcels = Pack(records); !parcels.empty())
    Send(std::move(parcels), m_run.Token()).Start();
}

std::vector<DbServerManager::Parcel> DbServerManager::Pack(const std::vector<const CsDataBase*>& records) {
  std::vector<Parcel> parcels;
  const auto pack = [&](const CsDataBase* record, bool isAlsoUnchanged) {
    std::string bytes = record->GetUploadData();
    const int64_t content = ContentOf(bytes);
    CloudRecordState* state = CloudSyncData::Instance().Find(record->Row.DataType);
    if (!state) return;
    // While an upload runs, its changed records have the content 0 and look changed still; sent
    // tells that the very same data is on its way. When no upload runs, that data may go again.
    const bool isOnItsWay = m_sending > 0 && state->content == 0 && state->sent == content;
    if (!isAlsoUnchanged && (state->content == content || isOnItsWay)) return;
    if (state->content != content) state->content = 0;  // until the answer is there
    state->sent = content;
    // Each parcel gets a new number, even with the same data: if version 5 didn't arrive, the next
    // try is 6.
    ++state->version;
    CloudVersion{state->version, CloudVersion::ThisPhone(), state->otherPhone, state->otherVersion}.AddTo(
        bytes);
    parcels.push_back({record, state->version, content, core::Base64Encode(bytes)});
  };
  for (const CsDataBase* record : records) {
    std::erase_if(m_queue, [&](const Waiting& each) { return each.record == record; });
    engine::Guarded("a record for the cloud", [&] { pack(record, false); });
  }
  // Another phone asks for this one first, and sees by it that there is more.
  const CsDataBase* level = CloudRecords::All().Find(UserDataType::level_config);
  if (!parcels.empty() && !std::ranges::count(parcels, level, &Parcel::record)) pack(level, true);
  // Saved before sending: after a crash the phone might otherwise count from 4 while the cloud has
  // its version 5, and IsNews would take its own writing for news.
  if (!parcels.empty())
    storage::StorageManager::Instance().Commit();  // the cloud never knows more than the phone
  return parcels;
}

engine::Task<bool> DbServerManager::Send(std::vector<Parcel> parcels, engine::CancelToken run) {
  std::vector<Delivery::Text> texts;
  for (const Parcel& parcel : parcels) texts.push_back({parcel.record->Server_Key(), parcel.text});
  const auto delivery =
      std::make_shared<Delivery>(std::move(texts), KnownRecord::Of(UserDataType::level_config), m_knowsBulk);
  m_latest = delivery;
  const int sent = parcels.empty() ? 0 : 1;  // else it only asks
  // Counted before the wait, so that no Check starts a second upload meanwhile. A mere question
  // adds 0 and holds nothing back.
  m_sending += sent;
  const ServerAnswer answer = co_await Delivery::Run(delivery, run);
  m_sending -= sent;
  m_knowsBulk &= delivery->KnowsTogether();
  const bool hasArrived = delivery->HasArrived();
  // Failures double the time between checks, from 5 to 10, 20 and at most 300 seconds, and an
  // arrival brings it back to 5. Being behind changes nothing.
  if (!delivery->IsBehind()) m_pause = hasArrived ? kCheckInterval : std::min(m_pause * 2, kLongestInterval);
  for (const Parcel& parcel : parcels) {
    if (hasArrived) {
      Confirm(parcel);
    } else {
      UpdateData(*parcel.record);
      if (!delivery->IsBehind()) ReportFailure(parcel, answer);
    }
  }
  // Comes after the loop, so that the parcels are back in the queue before QNDataSyncManager is
  // told.
  if (delivery->IsBehind()) QNDataSyncManager::Instance().OnConnectivityChange(true);
  co_return hasArrived;
}

void DbServerManager::Confirm(const Parcel& parcel) {
  CloudRecordState* state = CloudSyncData::Instance().Find(parcel.record->Row.DataType);
  if (!state) return;
  // If the record was packed again meanwhile, say as 6 while this parcel is 5, its content stays
  // as it is until 6 is answered. That the cloud has 5 is noted all the same.
  if (state->version == parcel.version) state->content = parcel.content;
  state->seen = parcel.version, state->phone = CloudVersion::ThisPhone();
}

void DbServerManager::ReportFailure(const Parcel& parcel, const ServerAnswer& answer) {
  if (answer.Says("not logged in db")) return;
  const std::string& key = parcel.record->Server_Key();
  const std::string status = std::to_string(answer.httpCode);
  User& user = User::Instance();
  const std::string who = user.QNServer_UserID->empty() ? user.PseudoID() : user.QNServer_UserID.Get();
  // One report for each player, record and status, since every retry would otherwise send the same
  // again.
  if (!m_reported.insert(who + "\n" + key + "\n" + status).second) return;
  std::string text = answer.text;
  std::ranges::replace(text, ',', '_');
  analytics::Report("UpdateUserData_Failed",
                    {{"update_key", key}, {"update_result", text}, {"update_response", "c_" + status}});
}

// ---------------------------------------------------------------- all of it

engine::Task<ServerAnswer> DbServerManager::DeleteData(UserDataType type) {
  return Server().DoRequestDataToServer(RequestDbMethod::DeleteStorage, {}, core::NameOf(type));
}
engine::Task<ServerAnswer> DbServerManager::GetAllServerStorageData() {
  return Server().DoRequestDataToServer(RequestDbMethod::GetAllStorage);
}
engine::Task<ServerAnswer> DbServerManager::DeleteAllServerStorageData() {
  return Server().DoRequestDataToServer(RequestDbMethod::DeleteAllStorages);
}

namespace {
// These texts carry no version and nothing is noted as sent: unlike Pack, this only reads.
template <class Condition>
std::map<std::string, std::string> TextsOf(Condition isWanted) {
  std::map<std::string, std::string> texts;
  for (const auto& record : CloudRecords::All().List()) {
    if (isWanted(record->Row)) texts[record->Server_Key()] = core::Base64Encode(record->GetUploadData());
  }
  return texts;
}
}  // namespace

std::map<std::string, std::string> DbServerManager::GetFirstPrioritySerializedData() const {
  return TextsOf([](const auto& row) { return row.UploadPriority == CsDataPriority::First; });
}
std::map<std::string, std::string> DbServerManager::GetLevelEndSerializedData() const {
  return TextsOf([](const auto& row) {
    return row.DataType == UserDataType::level_config || row.DataType == UserDataType::user_goldcount ||
           row.DataType == UserDataType::backpack;
  });
}

}  // namespace net
