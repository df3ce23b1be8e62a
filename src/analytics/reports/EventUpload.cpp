/*
 * Turns waiting reports into an encrypted request and removes them once the server has answered
 * for them. SendSome reads a batch from the database, has Body join each report with the facts of
 * this moment, posts the result and deletes the batch. Database work and encryption run on the
 * SerialQueue, while the facts are gathered before that. Until an accepted answer the rows stay
 * where they are, so a failed batch is simply read again.
 */
#include "analytics/reports/EventUpload.h"

#include <charconv>
#include <cmath>

#include "analytics/reports/ESSQLiteDB.h"
#include "analytics/reports/EventFacts.h"
#include "config/GlobalConfig.h"
#include "core/Encoding.h"
#include "core/http/HttpClient.h"
#include "core/SerialQueue.h"
#include "core/time/DateTime.h"
#include "core/utils/Ciphers.h"
#include "engine/base/Format.h"

namespace analytics {

using config::GlobalConfig;
using core::DateTime;
using core::SerialQueue;
using engine::Json;

namespace {

constexpr std::string_view kDay = "yyyy-MM-dd";

// Accepted means that the batch is deleted. With 403 and 422 as failures, the same oldest rows
// would be read again each time and hold up those behind them.
bool IsAccepted(int status) {
  return status == 200 || status == 403 || status == 422;
}  // as the server means it

// "12" is a number in the report, and "0.5"; "hard" is a text.
Json ValueOf(const std::string& text) {
  // A number must fill the whole text: "12abc" stays a text. "3000000000" is too large for an int
  // and becomes a double. from_chars also reads "inf" and "nan", which JSON can't express, so
  // these stay texts.
  const char *begin = text.data(), *end = begin + text.size();
  int whole = 0;
  if (const auto [at, error] = std::from_chars(begin, end, whole); error == std::errc() && at == end)
    return whole;
  double number = 0;
  const auto [at, error] = std::from_chars(begin, end, number);
  if (error == std::errc() && at == end && std::isfinite(number)) return number;
  return text;
}

// An empty text gives one empty part, and "a," gives "a" and an empty one.
std::vector<std::string> Split(std::string_view text) {
  std::vector<std::string> parts;
  for (size_t begin = 0; begin <= text.size();) {
    const size_t end = std::min(text.find(',', begin), text.size());
    std::string& part = parts.emplace_back(text.substr(begin, end - begin));
    // Only after the cut, or a comma within a parameter would split it.
    std::replace(part.begin(), part.end(), EventUpload::Comma, ',');
    begin = end + 1;
  }
  return parts;
}

// Sunday 0 to Saturday 6, in UTC, of "2026-03-10T23:30:00.0000000-05:00".
int GetUtcWeekday(const std::string& timeStamp) {
  constexpr size_t kZone = 27;  // where it begins
  DateTime time;
  // A moment that is too short or can't be read counts as now.
  if (timeStamp.size() < kZone || !DateTime::TryParse(timeStamp.substr(0, kZone), time))
    return DateTime::UtcNow().DayOfWeek();
  int hours = 0, minutes = 0;
  // "-05:00" gives -5 and 0, so the example above becomes 04:30 on 11 March, a Wednesday: 3. The
  // minutes are read without a sign and take it from the text, as "-00:30" has hours of 0.
  std::sscanf(timeStamp.c_str() + kZone, "%3d:%2d", &hours, &minutes);
  if (timeStamp.substr(kZone).starts_with('-')) minutes = -minutes;
  return time.AddSeconds(-60.0 * (60 * hours + minutes)).DayOfWeek();
}

// An error of another version of the game, or of more than three months ago.
bool IsSkipAppException(const ESTableData& report, const Json& facts) {
  if (report.EventName != "app_exception") return false;
  const std::string version =
      engine::Format("version:{} versionCode:{}", facts["app_info_version_name"].AsString(),
                     facts["app_info_version_code"].AsString());
  // The version is the one running now. A report without parameters is judged by its day alone.
  if (!report.ParamData.empty() && report.ParamData.find(version) == std::string::npos) return true;
  // Compared as texts, which for yyyy-MM-dd is the order of the calendar.
  return report.LogTime < DateTime::Now().AddDays(-91).ToString(kDay);
}

// Starts from the facts of now and puts the report's values over them. Columns that the report's
// version didn't have yet hold only defaults, so there the current fact stays.
Json EventOf(const ESTableData& report, const Json& facts) {
  Json event = facts;
  event.Set("event_id", report.EventId);
  event.Set("action", report.EventName);
  event.Set("event_date", report.LogTime);
  event.Set("app_event_timestamp", report.TimeStamp);
  event.Set("app_event_previous_timestamp", report.TimeStamp);
  event.Set("weekday", GetUtcWeekday(report.TimeStamp));
  event.Set("separate_level", report.SeparateLevel);
  event.Set("app_time", report.version > 2 ? report.AppTime : "1970-01-01T00:00:00.0000000");
  if (report.MaxLevel != 0) event.Set("achieve_level", report.MaxLevel);
  if (report.version > 0) event.Set("day_n", report.Day_N);
  if (report.version > 1) {
    event.Set("hold_coins", report.HoldCoins);
    event.Set("current_currency", report.CurrentCurrency);
    event.Set("ltv", report.Ltv);
    if (facts["life_left"].AsInt() != EventFacts::UnlimitedLives) event.Set("life_left", report.LifeLeft);
  }
  // What is true of all reports stays, whatever this one calls its parameters.
  const std::vector<std::string> parts = Split(report.ParamData);
  // "game_current_level,12,mode,hard" sets the number 12 and the text "hard". A last name without
  // a value is dropped, and of two equal names the first counts.
  for (size_t i = 0; i + 1 < parts.size(); i += 2) {
    if (!event.Find(parts[i])) event.Set(parts[i], ValueOf(parts[i + 1]));
  }
  return event;
}

// The same text with every letter beyond ASCII as \u00e9, or as two of these.
std::string WithEscapes(std::string_view json) {
  std::string text;
  text.reserve(json.size());
  for (size_t at = 0; at < json.size();) {
    const auto lead = static_cast<unsigned char>(json[at]);
    const int more = lead < 0x80 ? 0 : lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
    // Keeps the payload bits of the first byte: for é, 0xC3 gives 3, and 0xA9 adds 0x29, together
    // 0xE9. A text that breaks off within a letter makes at() throw.
    uint32_t letter = more == 0 ? lead : lead & (0x3F >> more);
    for (int i = 1; i <= more; ++i) letter = letter << 6 | (json.at(at + size_t(i)) & 0x3F);
    at += size_t(more) + 1;
    if (more == 0) {
      text += char(letter);
    } else if (letter < 0x10000) {
      text += engine::Format("\\u{:04x}", letter);
    } else {
      letter -= 0x10000;
      text += engine::Format("\\u{:04x}\\u{:04x}", 0xD800 + (letter >> 10), 0xDC00 + (letter & 0x3FF));
    }
  }
  return text;
}

}  // namespace

bool EventUpload::IsForbidReport(std::string_view eventName) {
  for (const char* name :
       {"Gameserver_Disconnect", "Ad_Request_Fail", "Ad_Request_Success", "RewardAd_Request",
        "InterstitialAd_Request", "BannerAD_Request", "BannerAD_Show", "BannerAD_Failed"}) {
    if (eventName == name) return true;
  }
  return false;
}

std::string EventUpload::Body(const std::vector<ESTableData>& reports, const Json& facts) {
  Json::Array events;
  for (const ESTableData& report : reports) {
    if (!IsForbidReport(report.EventName) && !IsSkipAppException(report, facts))
      events.push_back(EventOf(report, facts));
  }
  // SendSome then skips the request but still deletes the batch, so reports that are left out
  // don't wait forever.
  if (events.empty()) return {};
  return WithEscapes(Json(Json::Object{{"country", facts["geo_country"]},
                                       {"user_segment", facts["user_id_segment_id"]},
                                       {"events", Json(std::move(events))}})
                         .Dump());
}

// Without a key nobody could read them.
std::string EventUpload::Address() const {
  const GlobalConfig& config = GlobalConfig::Instance();
  // KeepSending sends nothing while this is empty.
  return config.WZ_AES_KEY.Get().empty() ? "" : config.WZ_DOMAIN.Get() + config.WZ_DATALOG.Get();
}

engine::Task<Outbox::Sent> EventUpload::SendSome(engine::CancelToken) {
  constexpr size_t kBatch = 20;
  ESSQLiteDB& waiting = m_waiting;
  const auto read = [&waiting] { return waiting.Read(kBatch); };
  const std::vector<ESTableData> reports = co_await SerialQueue::Run(read);
  // Also empty when the read failed; the rows stay marked as waiting and are tried after the usual
  // pause.
  if (reports.empty()) co_return Sent::All;
  // Key and facts are taken here, before the switch to the queue, because EventFacts::Now belongs
  // to the main thread.
  const auto write = [reports, key = GlobalConfig::Instance().WZ_AES_KEY.Get(), facts = EventFacts::Now()] {
    const std::string body = Body(reports, facts);
    return body.empty() ? body : core::Base64Encode(core::Utility::Encrypt128(body, key));
  };
  core::HttpRequest request{.url = Address(),
                            .method = "POST",
                            .headers = {{"Content-Type", "application/json;charset=utf-8"}},
                            .timeout = 15,
                            .followsRedirections = false};
  request.body = co_await SerialQueue::Run(write);
  // Consent or connection may have gone while the queue was at work.
  if (!MaySend()) co_return Sent::Nothing;
  if (!request.body.empty()) {
    const core::HttpResponse answer = co_await core::HttpClient::Send(std::move(request));
    if (!IsAccepted(answer.status)) co_return Sent::Nothing;
  }
  // If the game ends before this is done, the batch is sent again with the same ids.
  const auto forget = [&waiting, reports] { waiting.Delete(reports); };
  co_await SerialQueue::Run(forget);
  // A full batch suggests that more wait, and KeepSending then goes on without a pause.
  co_return reports.size() < kBatch ? Sent::All : Sent::Some;
}

}  // namespace analytics
