/*
 * Puts questions and events into the form the server expects and reads its answers.
 * GetRemoteConfig builds a question from the properties and topics, posts it by Send and turns the
 * answer into a RemoteConfig. UploadEvents packs events into one message, which goes encrypted to
 * the collector if one is configured, and otherwise by the same Send. GetBody signs what Send
 * posts. Nothing is kept between calls and nothing is tried twice: a failure comes back as an
 * empty result or false, and the caller decides what follows.
 */
#include "experiments/VxServer.h"

#include "app/device/PlatformPropertyManager.h"
#include "config/GlobalConfig.h"
#include "core/Encoding.h"
#include "core/http/HttpClient.h"
#include "core/utils/Ciphers.h"
#include "core/utils/Digests.h"
#include "core/utils/UniqueId.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"

namespace experiments::VxServer {

using config::GlobalConfig;
using core::DateTime;
using core::HttpClient;
using core::HttpRequest;
using core::HttpResponse;

namespace {

constexpr float kTimeout = 15;

// A tick is 100 ns, so 25,000,000 ticks give 2500 ms. Read goes the other way with the same
// factor.
int64_t Milliseconds(const DateTime& utc) { return (utc - DateTime::UnixEpoch()).ticks / 10'000; }

// Within texts these letters are written as \u0026 and so on; outside of them only a number's "e+9" has one.
std::string Plain(const std::string& json) {
  // The payload goes into a form body without percent-encoding, where a bare & or = would split
  // the fields and + or % would be decoded into something else. A JSON parser reads the escaped
  // letters as the same text.
  std::string plain;
  bool isText = false;
  for (size_t i = 0; i < json.size(); ++i) {
    const char c = json[i];
    if (c == '"') isText = !isText;
    // An escape is copied as a pair, so that the quote in \" doesn't seem to end the text. Reading
    // one further is in range because in valid JSON a backslash is never the last character.
    if (isText && c == '\\') {
      plain += c;
      plain += json[++i];
    } else if (isText && std::string_view("&=+%").find(c) != std::string_view::npos) {
      plain += engine::Format("\\u{:04x}", int(c));
    } else if (isText || c != '+') {
      // Outside of texts the plus is dropped: 1e+9 becomes 1e9, the same number.
      plain += c;
    }
  }
  return plain;
}

// What stands in "data" of the answer; nothing when it says that something is wrong.
engine::Task<std::optional<Json>> Send(std::string address, Json message, std::string appKey) {
  // The parameters are taken by value because the coroutine needs them after the caller's own
  // strings may be gone.
  HttpRequest request{.url = std::move(address),
                      .method = "POST",
                      .headers = {{"X-APP-KEY", std::move(appKey)},
                                  {"Content-Type", "application/x-www-form-urlencoded; charset=utf-8"}},
                      .body = GetBody(message),
                      .timeout = kTimeout,
                      .followsRedirections = false};
  const HttpResponse response = co_await HttpClient::Send(std::move(request));
  std::optional<Json> data;
  if (!response.IsOk()) co_return data;
  engine::Guarded("an answer about experiments", [&] {
    const Json answer = Json::Parse(response.body, "answer");
    // A good HTTP status isn't enough: the answer carries a code of its own, which must be 200,
    // and null data counts as no answer.
    if (IntOf(answer["meta"]["code"]) == 200 && !answer["data"].IsNull()) data = answer["data"];
  });
  co_return data;
}

// Adds it below "user/device", for example.
void AddAt(Json& groups, std::string_view place, std::string_view name, Json value) {
  const size_t slash = place.find('/');
  const std::string_view group = place.substr(0, slash);
  // Works on a copy of the group and puts it back at the end, so what earlier calls added stays.
  // Adding x at "user/device" and then y at "user" gives {"user":{"device":{"x":..},"y":..}}.
  Json inner = groups[group];
  if (slash == std::string_view::npos) {
    inner.Set(name, std::move(value));
  } else {
    AddAt(inner, place.substr(slash + 1), name, std::move(value));
  }
  groups.Set(group, std::move(inner));
}

Json Pair(const std::string& name, const Json& value) {
  return Json::Object{{std::string(wire::Name), name}, {std::string(wire::Value), value}};
}

// Two properties aren't sent as they are stored. The time zone is asked of the phone at this
// moment, with 0 if it has none to give, and the custom properties, kept as one text, are unpacked
// into name and value pairs. If no pair has a value the result stays null, and Question leaves it
// out.
Json AsSent(const keys::UserProperty& property, const Json& value) {
  if (property.key == keys::TimeZone)
    return app::PlatformPropertyManager::Instance().GetTimezone().value_or(0);
  if (property.key != keys::CustomUserProperties) return value;
  Json pairs;
  const CustomUserProperties all = CustomUserPropertiesFormat(value.AsString());
  for (const auto& [name, each] : all.Properties) {
    if (!each.Value.IsNull()) pairs.Append(Pair(name, each.Value));
  }
  return pairs;
}

Json Question(const std::vector<UserProperties::Due>& properties,
              const std::vector<ToDownloadTopic>& topics) {
  Json content = Json::Object();
  for (const auto& [property, value] : properties) {
    const Json sent = AsSent(*property, value);
    if (!property->place.empty() && !sent.IsNull()) AddAt(content, property->place, property->key, sent);
  }
  // These start as null and become lists or objects with the first entry, so null below means
  // there is nothing to add. A topic with a case but no config appears in ids and cases only.
  Json ids, cases, configs;
  for (const ToDownloadTopic& topic : topics) {
    ids.Append(topic.TopicId);
    if (!topic.CaseId.empty()) cases.Append(Pair(topic.TopicId, topic.CaseId));
    if (!topic.ConfigId.empty()) configs.Set(topic.TopicId, topic.ConfigId);
  }
  if (!ids.IsNull()) AddAt(content, "topics/wanted", wire::Ids, ids);
  if (!cases.IsNull()) AddAt(content, wire::Topics, wire::Cases, cases);
  if (!configs.IsNull()) AddAt(content, wire::Topics, wire::Configs, configs);
  return Json::Object{{std::string(wire::Content), content}};
}

RemoteConfig Read(const Json& data) {
  RemoteConfig config;
  const Json& record = data[wire::Info][wire::Record];
  config.VxUid = TextOf(record[wire::User][keys::VxUid]);
  config.DeviceId = TextOf(record[wire::User][keys::DeviceId]);
  // Without a positive time ServerTimestamp keeps its default, so a missing or zero one isn't
  // taken for 1970.
  if (const auto time = IntOf(record[wire::ServerTime]); time && *time > 0)
    config.ServerTimestamp = DateTime::UnixEpoch() + core::TimeSpan{*time * 10'000};
  for (const Json& each : data[wire::FrequentEvents].Items()) config.FrequentEvents.push_back(TextOf(each));
  const auto ignore = [](const std::string&) {};
  for (const Json& each : data[wire::Topics].Items()) {
    Json topic = each[wire::Info];
    if (!topic.IsObject()) continue;
    // Variations and tags lie beside the info in the answer, but ReadTopic takes a single object,
    // so they are moved into it first.
    topic.Set(wire::Variations, each[wire::Variations]);
    topic.Set(wire::Tags, each[wire::Tags]);
    // A topic that can't be read or has no id is passed over, and the others still count.
    if (std::optional<Topic> read = ReadTopic(topic, ignore); read && !read->Case.TopicId.empty()) {
      read->Case.IsDefault = false;
      config.Topics.push_back(std::move(*read));
    }
  }
  return config;
}

// ---------------------------------------------------------------- events

std::string_view WordOf(UploadReason reason) {
  static constexpr std::string_view kWords[] = {"storage",  "session_end",       "background",
                                                "sdk_init", "initial_completed", "frequent_events"};
  // The reason's number is the index, so the words must stand in the order of UploadReason, and a
  // new reason needs its word at the same place.
  return kWords[size_t(reason)];
}

// Without what is empty.
class Group {
 public:
  // Null and empty text are dropped, while 0 and false stay. A group to which nothing was added is
  // itself null and drops out of the outer one, so an inner group has to be filled before it is
  // added.
  Group& Add(std::string_view name, const Json& value) {
    if (!value.IsNull() && value != Json("")) m_json.Set(name, value);
    return *this;
  }
  Group& Add(std::string_view name, const Group& inner) { return Add(name, inner.m_json); }
  const Json& Get() const { return m_json; }

 private:
  Json m_json;
};

Json EventOf(const EventData& event) {
  Json levels, cases, triggers;
  for (const auto& [name, value] : event.KeyToParamMap) levels.Set(name, value);
  if (!event.CaseId.empty()) cases.Append(event.CaseId);
  for (const std::string& trigger : event.Triggers) triggers.Append(trigger);
  Group identity, time, detail, data, all;
  identity.Add(wire::EventId, event.EventId)
      .Add(wire::EventName, event.EventName)
      .Add(wire::Kind, wire::AppEvent);
  time.Add(wire::Moment, Milliseconds(event.Timestamp)).Add(wire::Session, event.SessionUuid);
  // An event without a value has no such field, whereas a value of 0 is sent. The mark for fixing
  // appears only when it is true.
  detail.Add(wire::Count, event.CountId)
      .Add(wire::NeedToFix, event.NeedToFix ? Json(true) : Json())
      .Add(wire::Value, event.EventValue ? Json(*event.EventValue) : Json())
      .Add(wire::Data, data.Add(wire::Cases, cases).Add(wire::Levels, levels));
  all.Add(wire::Identity, identity)
      .Add(wire::Time, time)
      .Add(wire::Detail, detail)
      .Add(wire::Triggers, triggers);
  return all.Get();
}

// To the collector that all our games share.
engine::Task<bool> SendToCollector(std::string address, Json message) {
  const std::string body = Json(Json::Array{std::move(message)}).Dump();
  HttpRequest request{
      .url = std::move(address),
      .method = "POST",
      .headers = {{"Content-Type", "application/json; charset=utf-8"}},
      .body = core::Base64Encode(core::Utility::Encrypt128(body, GlobalConfig::Instance().WZ_AES_KEY.Get())),
      .timeout = kTimeout,
      .followsRedirections = false};
  const HttpResponse response = co_await HttpClient::Send(std::move(request));
  constexpr int kRefusedForGood = 422;
  // A refusal with 422 counts as delivered, since sending the same events again would only be
  // refused again.
  co_return response.status == 200 || response.status == kRefusedForGood;
}

}  // namespace

std::string GetBody(const Json& message) {
  static constexpr std::string_view kDecoys[] = {"amber", "birch", "cedar", "dune",  "ember",
                                                 "fjord", "grove", "heath", "islet", "jade"};
  // The signature must cover exactly the characters that are sent, so the payload is made plain
  // before it is signed, and the same string goes into both places.
  const std::string payload = Plain(message.Dump()), id = core::NewUniqueId();
  // The first eight characters of the id are read as a hexadecimal number, and stoul throws if
  // they don't begin with one. For example, 0000001f is 31, and 31 % 10 picks "birch".
  const size_t decoy = std::stoul(id.substr(0, 8), nullptr, 16) % std::size(kDecoys);
  return engine::Format(
      "infos={{}}&dtime={}&uniqueid={}&{}={}&{}={}&{}={}&{}=7", Milliseconds(DateTime::UtcNow()), id,
      wire::Decoy, kDecoys[decoy], wire::Payload, payload, wire::Signature,
      core::Utility::SHA256(payload, GlobalConfig::Instance().VX_SIGN_KEY.Get()), wire::KeyVersion);
}

engine::Task<std::optional<RemoteConfig>> GetRemoteConfig(std::vector<UserProperties::Due> properties,
                                                          std::vector<ToDownloadTopic> topics,
                                                          std::string appKey) {
  const std::string& address = GlobalConfig::Instance().VX_RemoteConfigUrl;
  const Json question = Question(properties, topics);
  const std::optional<Json> data = co_await Send(address, question, appKey);
  std::optional<RemoteConfig> config;
  // Assigned only when Read has come to its end, so the caller gets a whole config or none, never
  // half of one.
  if (data) engine::Guarded("an answer about experiments", [&] { config = Read(*data); });
  co_return config;
}

engine::Task<bool> UploadEvents(UploadReason reason, std::vector<EventData> events, Json sender,
                                std::string appKey) {
  Json list;
  for (const EventData& event : events) list.Append(EventOf(event));
  Group basic, ids, user, request, message;
  // What the sender lacks is left out by Group, so its fields needn't be checked here.
  ids.Add(keys::VxId, sender[keys::VxId]).Add(keys::SdkVersion, sender[keys::SdkVersion]);
  for (const std::string_view key : {keys::DeviceId, keys::AccountId, keys::TeamId})
    user.Add(key, sender[key]);
  request.Add(wire::Reason, WordOf(reason)).Add(wire::Count, int64_t(events.size()));
  basic.Add(wire::Ids, ids).Add(wire::User, user).Add(wire::Request, request);
  message.Add(wire::Basic, basic).Add(wire::Events, list).Add(wire::Debug, true);
  const GlobalConfig& config = GlobalConfig::Instance();
  const std::string collector = config.WZ_KAFKA_MSGS, address = config.VX_UploadEventUrl;
  const Json text = message.Get();
  // The collector takes precedence and gets neither the app key nor the signed form. On the other
  // way, success means that the answer held data.
  if (!collector.empty()) {
    const std::string whole = config.WZ_DOMAIN.Get() + collector;
    co_return co_await SendToCollector(whole, text);
  }
  const std::optional<Json> data = co_await Send(address, text, appKey);
  co_return data.has_value();
}

}  // namespace experiments::VxServer
