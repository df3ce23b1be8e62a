#pragma once
// What experiments know of each topic and of each event, and its text on the disk. A topic is a group of
// remote settings; each player is in one case of it, which gives them their values.
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/base/Json.h"

namespace experiments {

using engine::Json;

// Who chooses the case: the server, or the phone at its first start.
enum class TopicType { LIFE_TIME, LOCAL_LIFE_TIME };

struct TopicCase {
  std::string TopicId, CaseId;
  bool IsDefault = true;  // the one that came with the game
  std::string ConfigId, Hash;
  Json KeyToXMap = Json::Object();  // its values by their names: texts, doubles, switches
  const std::string& Key() const { return TopicId; }
  bool operator==(const TopicCase& other) const;  // by the best of hash, configuration and id that both have
};

struct TopicMeta {
  std::string TopicId;
  experiments::TopicType TopicType = TopicType::LIFE_TIME;
  std::string TopicName;
  std::vector<std::string> Tags;
  const std::string& Key() const { return TopicId; }
};

// How far the phone is up to date with a topic.
struct TopicUpdateInfo {
  std::string TopicId, CaseId;
  core::DateTime LastFetchSuccessTime;  // UTC; the earliest of all: never
  bool IsDefault = false;               // it has nothing but the default case
  std::string ConfigId;
  const std::string& Key() const { return TopicId; }
};

// The case that the player was put in.
struct CurrentCase {
  std::string TopicId;
  bool IsDefault = false;
  std::string CaseId;
  const std::string& Key() const { return TopicId; }
};

struct AppEventMeta {  // an event that may be logged
  std::string EventName;
  const std::string& Key() const { return EventName; }
};

struct EventData {
  int CountId = 0;         // its number on this phone; no part of the text
  bool NeedToFix = false;  // the player's group may not have been known yet
  std::string EventName;
  core::DateTime Timestamp;  // UTC, by the server's clock where that is known
  std::string AccountId, EventId, CaseId;
  std::optional<double> EventValue;
  std::string SessionUuid;
  std::map<std::string, int> KeyToParamMap;
  std::string TeamId;
  std::vector<std::string> Triggers;  // the events that led to this one
  int Key() const { return CountId; }
};

// What the game says of its player, for the server's choice of groups.
struct CustomUserProperties {
  enum class ContentType { STRING, NUMBER, BOOLEAN, LEVEL };
  struct CustomUserProperty {
    ContentType Type = ContentType::STRING;
    Json Value;
  };
  int Version = 0;  // grows with each change
  std::vector<std::pair<std::string, CustomUserProperty>> Properties;
  const CustomUserProperty* Find(std::string_view name) const;
};
// Which of them there are, and which values they may have; any when none is named.
struct CustomAudiencePropertyMeta {
  std::string Field;
  CustomUserProperties::ContentType Type = CustomUserProperties::ContentType::STRING;
  std::vector<std::string> SelectValues;
};

// Which events lead to one that earns money, by its name.
using CpmAssociation = std::map<std::string, std::vector<std::string>, std::less<>>;

// ---------------------------------------------------------------- texts

template <class Record>
std::string StringFormat(const Record& record);
// Nothing when the text lacks what the record needs. Throws JsonError when it is no JSON.
template <class Record>
std::optional<Record> FromText(std::string_view text);

std::string StringFormat(const CustomUserProperties& properties);
CustomUserProperties CustomUserPropertiesFormat(std::string_view text);
std::string StringFormat(const std::vector<CustomAudiencePropertyMeta>& metas);
std::vector<CustomAudiencePropertyMeta> CustomAudiencePropertyMetasFormat(std::string_view text);
std::string StringFormat(const CpmAssociation& association);
CpmAssociation CpmAssociationFormat(std::string_view text);

std::string StringFormat(const core::DateTime& time);  // "12/18/2026 09:52:18"
std::optional<core::DateTime> DateTimeFormat(const std::string& text);

// As numbers, switches and texts come: each may be written as a text.
std::string TextOf(const Json& value);  // empty for the null value
std::optional<int64_t> IntOf(const Json& value);
std::optional<double> DoubleOf(const Json& value);
std::optional<bool> BoolOf(const Json& value);

}  // namespace experiments
