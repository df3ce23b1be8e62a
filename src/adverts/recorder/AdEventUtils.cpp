/*
 * Gets records to the server, or keeps them in a database until they can go. UploadEvent tries
 * directly and falls back on SaveEventToDB; SendSome later works off what was kept. Both send
 * through Post, whose answer decides whether a record is finished. The code here opens, reads and
 * changes the rows on SerialQueue.
 */
#include "adverts/recorder/AdEventUtils.h"

#include <algorithm>

#include "adverts/recorder/DeviceUtils.h"
#include "app/device/SdkManager.h"
#include "config/GlobalConfig.h"
#include "core/http/HttpClient.h"
#include "core/SerialQueue.h"
#include "core/time/DateTime.h"

namespace adverts::recorder {

using core::SerialQueue;

namespace {

bool CheckGEventHasValidUserId(const GEvent& event) {
  return !event.customer_user_id().empty() || !event.gaid().empty() || !event.appsflyer_id().empty();
}

// Changes the event it is given: a second call, with true, replaces the mark of the first.
std::string Encode(GEvent& event, bool isDbData) {
  (*event.mutable_event_meta()->mutable_extra())["IsDbData"] = isDbData ? "true" : "false";
  return event.SerializeAsString();
}

}  // namespace

AdEventUtils::AdEventUtils() : Outbox(Cache()) {}

std::string AdEventUtils::Address() const {
  const std::string& server = config::GlobalConfig::Instance().ES_COLLECTOR_URL;
  return server.empty() ? "" : server + "/api/v1/g_event?gdpr=0";
}

analytics::WaitingRows<EventInfoData>& AdEventUtils::Cache() {
  static analytics::WaitingRows<EventInfoData> cache;
  return cache;
}

void AdEventUtils::Init() {
  // Posted before the sending starts, so that the file is in use when SendSome reads on the same
  // queue.
  SerialQueue::Post([path = engine::Files::PersistentFolder() + "/adeventinfos.db"] { Cache().Use(path); });
  m_run.Cancel();
  KeepSending(m_run.Token()).Start();
}

engine::Task<> AdEventUtils::UploadEvent(GEvent event) {
  if (!CheckGEventHasValidUserId(event)) {
    // HasPreparedFields gives up after ten seconds, so a missing id can't hold the record forever.
    // The ids are then filled in under the event's own time, not that of sending.
    const auto isReady = [] { return DeviceUtils::Instance().HasPreparedFields(); };
    co_await engine::Until(isReady);
    EventFactory::FillGEventCommonInfo(event, int64_t(event.event_time()));
    if (!CheckGEventHasValidUserId(event)) co_return;  // nobody could use it
  }
  const float waits[] = {0, 2};  // seconds
  for (const float wait : waits) {
    if (wait > 0) co_await engine::RealSeconds(wait);
    if (!MaySend()) break;
    if (co_await Post(Encode(event, false))) co_return;
  }
  SaveEventToDB(std::move(event));
}

void AdEventUtils::SaveEventToDB(GEvent event) {
  if (app::SdkManager::HasRefused() || Instance().Address().empty()) return;
  EventInfoData row{.EventDay = core::DateTime::Now().ToString("yyyy-MM-dd"),
                    .EventData = {Encode(event, true)}};
  SerialQueue::Post([row = std::move(row)] { Cache().Add({row}); });
}

// True when it is over: a record that the server will never take would only hold up those behind it.
engine::Task<bool> AdEventUtils::Post(std::string body) {
  // A 500 or a redirection isn't listed, so the record is kept for later; 422 ends it just as 200
  // does.
  constexpr int kOver[] = {200, 400, 403, 413, 422};
  if (Instance().Address().empty()) co_return false;
  core::HttpRequest request{
      .url = Instance().Address(),
      .method = "POST",
      .headers = {{"Content-Type", "application/json"}},  // which it isn't, but it is asked for
      .body = std::move(body),
      .timeout = 30,
      .followsRedirections = false};
  const core::HttpResponse answer = co_await core::HttpClient::Send(std::move(request));
  co_return std::ranges::count(kOver, answer.status) > 0;
}

engine::Task<analytics::Outbox::Sent> AdEventUtils::SendSome(engine::CancelToken) {
  constexpr size_t kBatch = 5;
  const auto read = [] { return Cache().Read(kBatch); };
  const std::vector<EventInfoData> rows = co_await SerialQueue::Run(read);
  for (const EventInfoData& row : rows) {
    // A row is deleted only once Post is done with it; a failure leaves it and those behind it for
    // another run.
    if (!MaySend() || !co_await Post(row.EventData.bytes)) co_return Sent::Nothing;
    const auto forget = [row] { Cache().Delete({row}); };
    co_await SerialQueue::Run(forget);
  }
  // Five rows may mean that more are waiting; three, or none, mean that the store is empty.
  co_return rows.size() < kBatch ? Sent::All : Sent::Some;
}

}  // namespace adverts::recorder
