/*
 * Turns the records of experiments into JSON text and back. For records whose members have fixed
 * names, Form lists the names once, and StringFormat and FromText both walk through that list, so
 * what is written and what is read can't drift apart. ToMember and FromMember convert each member
 * by its type, with the loose readers TextOf, DoubleOf, IntOf and BoolOf beneath them, which also
 * take numbers and flags kept as texts. Properties, audiences and associations have names that
 * come from data, so each has its own pair of functions.
 */
#include "experiments/Records.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

#include "core/utils/UniqueId.h"

namespace experiments {

using core::DateTime;
using ContentType = CustomUserProperties::ContentType;

// The first mark that both sides have decides: the hash, then the configuration, then the case.
// With the hashes "h1" and "" and the same ConfigId, two cases are equal even if their CaseIds
// differ. So equality doesn't carry over: a case without a hash can equal two whose hashes differ,
// which rules it out for keys and for sorting out duplicates.
bool TopicCase::operator==(const TopicCase& other) const {
  if (TopicId != other.TopicId) return false;
  if (!Hash.empty() && !other.Hash.empty()) return Hash == other.Hash;
  if (!ConfigId.empty() && !other.ConfigId.empty()) return ConfigId == other.ConfigId;
  return CaseId == other.CaseId;
}

// Of several properties with one name the first is found. The pointer leads into Properties, so
// use it before that list changes.
const CustomUserProperties::CustomUserProperty* CustomUserProperties::Find(std::string_view name) const {
  const auto at =
      std::ranges::find(Properties, name, [](const auto& each) -> std::string_view { return each.first; });
  return at == Properties.end() ? nullptr : &at->second;
}

// ---------------------------------------------------------------- single values

std::string TextOf(const Json& value) {
  if (value.IsNull()) return {};
  // A text comes without quotes, anything else as its JSON: 7 gives "7".
  return value.IsString() ? value.AsString() : value.Dump();
}

std::optional<double> DoubleOf(const Json& value) {
  if (value.IsNumber()) return value.AsDouble();
  const std::string& text = value.AsString();
  double number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text must be the number: "1.5" counts, while "1.5x", " 1.5" and an empty text don't.
  // from_chars also reads "inf" and "nan", which JSON can't hold, so they are refused here.
  const bool isNumber = error == std::errc() && end == text.data() + text.size() && std::isfinite(number);
  return isNumber ? std::optional(number) : std::nullopt;
}

std::optional<int64_t> IntOf(const Json& value) {
  if (value.IsInt()) return value.AsInt();
  const std::string& text = value.AsString();
  int64_t whole = 0;
  // Whole numbers are read as such first, because a detour through double would round large ones.
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), whole);
  if (!text.empty() && error == std::errc() && end == text.data() + text.size()) return whole;
  const std::optional<double> number = DoubleOf(value);
  // Lets "3.0" through as 3 and refuses "3.5". The bound lies just below 2^53, up to which a
  // double holds each whole number exactly, and it keeps the cast in range.
  const bool isWhole = number && *number == std::trunc(*number) && std::abs(*number) < 9e15;
  return isWhole ? std::optional(int64_t(*number)) : std::nullopt;
}

// Reads true, false and their texts in any case, such as "True". Numbers and other texts give
// nothing, so the caller decides what they mean.
std::optional<bool> BoolOf(const Json& value) {
  if (value.IsBool()) return value.AsBool();
  std::string text = value.AsString();
  for (char& c : text) c = c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c;
  if (text == "true") return true;
  if (text == "false") return false;
  return {};
}

// The text names no zone and DateTimeFormat reads it as UTC, so the time given must be in UTC.
// Fractions of a second are lost.
std::string StringFormat(const DateTime& time) { return time.ToString("MM/dd/yyyy HH:mm:ss"); }

std::optional<DateTime> DateTimeFormat(const std::string& text) {
  int month = 0, day = 0, year = 0, hour = 0, minute = 0, second = 0;
  // All six numbers must be found; text behind the seconds is ignored.
  if (std::sscanf(text.c_str(), "%2d/%2d/%4d %2d:%2d:%2d", &month, &day, &year, &hour, &minute, &second) != 6)
    return {};
  try {
    return DateTime(year, month, day, hour, minute, second, core::DateTimeKind::Utc);
  } catch (const std::out_of_range&) {
    return {};
  }
}

// ---------------------------------------------------------------- records with members of fixed names

namespace {

// Needed concerns reading as well: a text without such a member is refused, while for the other
// two the member keeps its default. An empty Needed member is written like an Always one.
enum class Rule { Needed, Always, Filled };  // Always, Filled: whether an empty one is written

// Calls `visit` with the name, the member and the rule of each member in turn; Self is const for
// writing and not for reading. The names are in the files of players, so a changed one is no
// longer found in rows written before. The last branch is for EventData.
template <class Self, class Visitor>
void Form(Self& self, Visitor visit) {
  using Record = std::remove_const_t<Self>;
  if constexpr (std::is_same_v<Record, TopicCase>) {
    visit("ti", self.TopicId, Rule::Always);
    visit("ci", self.CaseId, Rule::Always);
    visit("id", self.IsDefault, Rule::Always);
    visit("cfi", self.ConfigId, Rule::Always);
    visit("cfh", self.Hash, Rule::Always);
    visit("map", self.KeyToXMap, Rule::Filled);
  } else if constexpr (std::is_same_v<Record, TopicMeta>) {
    visit("ti", self.TopicId, Rule::Needed);
    visit("tt", self.TopicType, Rule::Needed);
    visit("tn", self.TopicName, Rule::Needed);
    visit("tags", self.Tags, Rule::Filled);
  } else if constexpr (std::is_same_v<Record, TopicUpdateInfo>) {
    visit("ti", self.TopicId, Rule::Needed);
    visit("ci", self.CaseId, Rule::Always);
    visit("lfst", self.LastFetchSuccessTime, Rule::Always);
    visit("id", self.IsDefault, Rule::Always);
    visit("cfi", self.ConfigId, Rule::Always);
  } else if constexpr (std::is_same_v<Record, CurrentCase>) {
    visit("ti", self.TopicId, Rule::Needed);
    visit("id", self.IsDefault, Rule::Always);
    visit("ci", self.CaseId, Rule::Needed);
  } else if constexpr (std::is_same_v<Record, AppEventMeta>) {
    visit("en", self.EventName, Rule::Needed);
  } else {
    visit("ntf", self.NeedToFix, Rule::Always);
    visit("en", self.EventName, Rule::Needed);
    visit("ts", self.Timestamp, Rule::Always);
    visit("ai", self.AccountId, Rule::Filled);
    visit("ei", self.EventId, Rule::Filled);
    visit("ci", self.CaseId, Rule::Filled);
    visit("ev", self.EventValue, Rule::Filled);
    visit("sid", self.SessionUuid, Rule::Filled);
    visit("params", self.KeyToParamMap, Rule::Filled);
    visit("tid", self.TeamId, Rule::Filled);
    visit("tgs", self.Triggers, Rule::Filled);
  }
}

Json ToMember(const std::string& text) { return text; }
Json ToMember(bool value) { return value; }
Json ToMember(const DateTime& time) { return StringFormat(time); }
Json ToMember(TopicType type) { return type == TopicType::LIFE_TIME ? "a" : "b"; }
Json ToMember(const std::optional<double>& value) { return value ? Json(*value) : Json(); }
Json ToMember(const std::vector<std::string>& texts) {
  // Stays null if there is no text to append, and a Filled member is then left out.
  Json list;
  for (const std::string& text : texts) {
    if (!text.empty()) list.Append(text);
  }
  return list;
}
Json ToMember(const std::map<std::string, int>& params) {
  Json all;
  // Each parameter is a text of JSON within the JSON: level 5 becomes "level" with the text
  // {"t":"b","v":5}.
  for (const auto& [name, value] : params) all.Set(name, Json(Json::Object{{"t", "b"}, {"v", value}}).Dump());
  return all;
}
Json ToMember(const Json& values) {
  Json list;
  for (const auto& [name, value] : values.Members()) {
    const char* type = value.IsString() ? "string" : value.IsBool() ? "bool" : "double";
    // {"gold":5} becomes a list with one entry of "k" "gold", "t" "double" and "v" 5. Whole
    // numbers go through double so that the value agrees with the type named beside it.
    list.Append(
        Json::Object{{"k", name}, {"t", type}, {"v", value.IsInt() ? Json(value.AsDouble()) : value}});
  }
  return list;
}

void FromMember(const Json& json, std::string& out) { out = TextOf(json); }
void FromMember(const Json& json, bool& out) { out = BoolOf(json).value_or(false); }
void FromMember(const Json& json, DateTime& out) {
  // A time that can't be read becomes the present one, so the record isn't lost for it.
  out = DateTimeFormat(TextOf(json)).value_or(DateTime::UtcNow());
}
void FromMember(const Json& json, std::optional<double>& out) { out = DoubleOf(json); }
void FromMember(const Json& json, std::vector<std::string>& out) {
  // Appends, so `out` has to be empty beforehand.
  for (const Json& each : json.Items()) out.push_back(TextOf(each));
}
void FromMember(const Json& json, std::map<std::string, int>& out) {
  for (const auto& [name, text] : json.Members()) {
    if (text.AsString().empty()) continue;
    const Json param = Json::Parse(text.AsString(), name);
    // Parameters of another type than "b" are passed over; a "b" without a readable number becomes
    // 0.
    if (param["t"] == Json("b")) out[name] = int(IntOf(param["v"]).value_or(0));
  }
}
void FromMember(const Json& json, Json& out) {
  for (const Json& each : json.Items()) {
    const Json* value = &each["v"];
    std::string type = each["t"].AsString();
    if (value->IsArray()) {  // the first of its kind counts
      const auto kindOf = [](const Json& item) {
        return item.IsBool() ? "bool" : item.IsString() ? "string" : item.IsNumber() ? "double" : "";
      };
      const auto& items = value->Items();
      // Nulls, lists and objects have the empty kind and are skipped: of [null,"x",3] it takes
      // "x". The entry's own type goes before the kind found, so with "double" named this "x" is
      // then left out.
      const auto at = std::ranges::find_if(items, [&](const Json& item) { return *kindOf(item) != 0; });
      if (at == items.end()) continue;
      if (type.empty()) type = kindOf(*at);
      value = &*at;
    }
    if (value->IsNull() || !each.Find("k")) continue;
    const std::string name = TextOf(each["k"]);
    // The value is turned into the type named: "5" with "double" becomes the number 5. If that
    // fails, or the type is unknown or missing, the property is left out.
    if (type == "string") out.Set(name, TextOf(*value));
    if (const auto number = DoubleOf(*value); type == "double" && number) out.Set(name, *number);
    if (const auto isOn = BoolOf(*value); type == "bool" && isOn) out.Set(name, *isOn);
  }
}
void FromMember(const Json& json, TopicType& out) {
  // Whatever isn't "b" counts as LIFE_TIME, which is why FromText checks the letter itself for a
  // TopicMeta.
  out = json.AsString() == "b" ? TopicType::LOCAL_LIFE_TIME : TopicType::LIFE_TIME;
}

}  // namespace

template <class Record>
std::string StringFormat(const Record& record) {
  Json json = Json::Object();
  Form(record, [&](std::string_view name, const auto& member, Rule rule) {
    const Json value = ToMember(member);
    // Only null and the empty text count as empty; false and 0 are written even for a Filled
    // member.
    const bool isEmpty = value.IsNull() || value == Json("");
    if (!isEmpty || rule != Rule::Filled) json.Set(name, value);
  });
  return json.Dump();
}

template <class Record>
std::optional<Record> FromText(std::string_view text) {
  const Json json = Json::Parse(text, "record");
  Record record;
  bool isWhole = json.IsObject();
  Form(record, [&](std::string_view name, auto& member, Rule rule) {
    const Json* value = json.Find(name);
    if (value) FromMember(*value, member);
    // What counts is that the name is there: a CurrentCase with "ci":"" is accepted, one without
    // "ci" is not.
    isWhole &= value || rule != Rule::Needed;
  });
  if constexpr (std::is_same_v<Record, TopicMeta>)
    isWhole &= json["tt"] == Json("a") || json["tt"] == Json("b");
  if constexpr (std::is_same_v<Record, EventData>) {
    // Reading the same text twice gives two different ids here, until the record is written back
    // with one of them.
    if (record.EventId.empty()) record.EventId = core::NewUniqueId();
  }
  return isWhole ? std::optional(std::move(record)) : std::nullopt;
}

// The bodies of both templates are in this file, so a record used elsewhere needs its line here,
// or it won't link.
#define TEXTS(Record)                               \
  template std::string StringFormat(const Record&); \
  template std::optional<Record> FromText(std::string_view);
TEXTS(TopicCase)
TEXTS(TopicMeta)
TEXTS(TopicUpdateInfo)
TEXTS(CurrentCase)
TEXTS(AppEventMeta)
TEXTS(EventData)
#undef TEXTS

// ---------------------------------------------------------------- the others

namespace {

// The place of a letter is the number of its type: 1 is "b". Changing the order in the enum would
// give saved texts another meaning, and a fifth type needs a letter here.
constexpr std::string_view kTypes = "abcd";  // in the order of ContentType
std::string NameOf(ContentType type) { return std::string(1, kTypes[size_t(type)]); }
ContentType TypeOf(const Json& name) {
  // The length is checked because find looks for pieces: "bc" would be found at 1 and an empty
  // name at 0. Unknown names count as STRING.
  const size_t at = name.AsString().size() == 1 ? kTypes.find(name.AsString()) : std::string_view::npos;
  return at == std::string_view::npos ? ContentType::STRING : ContentType(at);
}

// Gives null for a value that doesn't fit its type, such as "abc" as a NUMBER. The property stays
// in the list then, but StringFormat leaves it out.
Json ValueOf(const Json& value, ContentType type) {
  if (value.IsNull()) return {};
  if (type == ContentType::STRING) return TextOf(value);
  if (type == ContentType::BOOLEAN) return BoolOf(value) ? Json(*BoolOf(value)) : Json();
  if (type == ContentType::NUMBER) return DoubleOf(value) ? Json(*DoubleOf(value)) : Json();
  return IntOf(value) ? Json(*IntOf(value)) : Json();
}

}  // namespace

std::string StringFormat(const CustomUserProperties& properties) {
  Json all = Json::Object();
  for (const auto& [name, property] : properties.Properties) {
    if (!property.Value.IsNull())
      all.Set(name, Json::Object{{"ct", NameOf(property.Type)}, {"v", property.Value}});
  }
  return Json(Json::Object{{"v", properties.Version}, {"p", all}}).Dump();
}

CustomUserProperties CustomUserPropertiesFormat(std::string_view text) {
  const Json json = Json::Parse(text, "properties");
  CustomUserProperties properties{.Version = int(IntOf(json["v"]).value_or(0))};
  for (const auto& [name, property] : json["p"].Members()) {
    // A property without a type is dropped, since its value couldn't be read rightly.
    if (!property.Find("ct")) continue;
    const ContentType type = TypeOf(property["ct"]);
    properties.Properties.push_back({name, {type, ValueOf(property["v"], type)}});
  }
  return properties;
}

std::string StringFormat(const std::vector<CustomAudiencePropertyMeta>& metas) {
  Json list = Json::Array();
  for (const CustomAudiencePropertyMeta& meta : metas) {
    Json each = Json::Object{{"f", meta.Field}, {"ct", NameOf(meta.Type)}};
    if (const Json values = ToMember(meta.SelectValues); !values.IsNull()) each.Set("sv", values);
    list.Append(each);
  }
  return list.Dump();
}

std::vector<CustomAudiencePropertyMeta> CustomAudiencePropertyMetasFormat(std::string_view text) {
  std::vector<CustomAudiencePropertyMeta> metas;
  // Nothing stored yet is no JSON, but means an empty list.
  if (text.empty()) return metas;
  const Json list = Json::Parse(text, "properties");
  for (const Json& each : list.Items()) {
    if (!each.Find("f") || !each.Find("ct")) continue;
    // The entry is made first and its values are then read straight into it; without "sv" they
    // stay empty.
    FromMember(each["sv"], metas.emplace_back(TextOf(each["f"]), TypeOf(each["ct"])).SelectValues);
  }
  return metas;
}

std::string StringFormat(const CpmAssociation& association) {
  Json all = Json::Object();
  for (const auto& [name, triggers] : association) {
    // A name without triggers isn't written, so it is gone after the next reading.
    if (const Json list = ToMember(triggers); !list.IsNull()) all.Set(name, list);
  }
  return all.Dump();
}

CpmAssociation CpmAssociationFormat(std::string_view text) {
  CpmAssociation association;
  if (text.empty()) return association;
  const Json json = Json::Parse(text, "events");
  for (const auto& [name, triggers] : json.Members()) {
    // The index makes the entry even if the list is empty, so a name that is in the text is always
    // in the result, unless it is empty itself.
    if (!name.empty()) FromMember(triggers, association[name]);
  }
  return association;
}

}  // namespace experiments
