/*
 * Turns the enciphered configuration in the game's content into a LocalConfig. Decipher gets the
 * key from a picture, decrypts and parses the bytes, and hands the JSON to Read, which puts the
 * parts together from the small readers above it. A mistake in one value is told through onMistake
 * and costs only that value or entry, so the rest still holds. ReadTopic and ReadVariations can
 * also be called from elsewhere, with another way to tell mistakes.
 */
#include "experiments/LocalConfig.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "experiments/AesTool.h"
#include "experiments/Words.h"

namespace experiments {
namespace {

using ContentType = CustomUserProperties::ContentType;
using Op = LocalTestSets::Op;

// Keeps the order of the list; an entry that is no text is told and left out, so the result may be
// shorter.
std::vector<std::string> Texts(const Json& list, const OnMistake& onMistake) {
  std::vector<std::string> texts;
  for (const Json& each : list.Items()) {
    if (each.IsString()) {
      texts.push_back(each.AsString());
    } else {
      onMistake("a text was expected in place of " + each.Dump());
    }
  }
  return texts;
}

std::optional<int> Number(const Json& json, std::string_view name, const OnMistake& onMistake) {
  const Json* value = json.Find(name);
  const std::optional<int64_t> number = value ? IntOf(*value) : std::nullopt;
  // The cast and comparison catch what doesn't fit an int: 3000000000 would become -1294967296 and
  // is told as a mistake. A name that is absent gives nothing too, but silently.
  if (value && (!number || *number != int(*number))) {
    onMistake(engine::Format("\"{}\" is no whole number", name));
    return {};
  }
  return number ? std::optional(int(*number)) : std::nullopt;
}

// The value as its kind, or the null value.
Json As(std::string_view type, const Json& value) {
  // Json values are kept as text, like strings. A type that is none of the four gives null, just
  // as a value that doesn't fit its type does.
  if (type == "string" || type == "json") return TextOf(value);
  if (const auto number = DoubleOf(value); type == "double" && number) return *number;
  if (const auto isOn = BoolOf(value); type == "boolean" && isOn) return *isOn;
  return {};
}

// A word that isn't known counts as a string.
ContentType ContentTypeOf(std::string_view word) {
  return word == "number"    ? ContentType::NUMBER
         : word == "boolean" ? ContentType::BOOLEAN
         : word == "level"   ? ContentType::LEVEL
                             : ContentType::STRING;
}

// Conditions on what the phone is: "overEqual" 2.10 for its version.
Op OpOf(std::string_view word) {
  // The place of a word is the number of its Op, so both lists must keep the same order:
  // "overEqual" is at 3, and 3 is GE. An empty or unknown word gives EQ.
  static constexpr std::string_view kWords[] = {"",      "different",  "over",   "overEqual",
                                                "under", "underEqual", "within", "outside"};
  const auto at = std::ranges::find(kWords, word);
  return at == std::end(kWords) ? Op::EQ : Op(at - std::begin(kWords));
}

LocalTestSets::Audience ReadAudience(const Json& json, const OnMistake& onMistake) {
  // Only "either" makes one condition enough; with any other word, or none, all of them have to
  // hold.
  LocalTestSets::Audience audience{.isOr = json["operation"] == Json("either")};
  for (const Json& condition : json["conditions"].Items()) {
    if (!condition.Find("operator") || !condition.Find("value")) {
      onMistake("a condition lacks its operator or its value");
      continue;
    }
    const Op op = OpOf(condition["operator"].AsString());
    const Json& value = condition["value"];
    // A list needs IN or NI, and these need a list. A condition that breaks this is left out, and
    // the others of the audience stay.
    if (value.IsArray() != (op == Op::IN || op == Op::NI)) {
      onMistake("only \"within\" and \"outside\" look at lists");
      continue;
    }
    audience.Values.push_back({op, value});
  }
  return audience;
}

LocalTestSets::TestSet ReadTestSet(const std::string& topicId, const Json& json, const OnMistake& onMistake) {
  // Without a ratio it is 0, and LocalTests::Choose then gives the set to no segment from 0 up.
  LocalTestSets::TestSet set{.MaxTestUserRatio = Number(json, "ratio", onMistake).value_or(0)};
  // A copy of each case, because the topic's id and type are written into it before ReadTopic
  // reads it like any other topic.
  for (Json each : json[wire::Cases].Items()) {
    each.Set(wire::TopicId, topicId);
    each.Set(wire::TopicType, wire::LocalLifeTime);
    if (std::optional<Topic> topic = ReadTopic(each, onMistake)) {
      // Marks the case as one that a test gives, not the one that holds without it.
      topic->Case.IsDefault = false;
      set.Cases.push_back(std::move(topic->Case));
    }
  }
  for (const auto& [name, audience] : json["audiences"].Members()) {
    // An audience with no conditions isn't stored, and Choose treats a fact without an audience as
    // open to everybody.
    if (auto read = ReadAudience(audience, onMistake); !read.Values.empty())
      set.Audiences[name] = std::move(read);
  }
  return set;
}

}  // namespace

Json ReadVariations(const Json& list, const OnMistake& onMistake) {
  Json values = Json::Object();
  for (const Json& each : list.Items()) {
    const std::string name = TextOf(each[wire::Name]), type = TextOf(each[wire::Type]);
    const Json* value = each.Find(wire::Value);
    // The single value comes first; only without it does the first of several count.
    if (const Json::Array& several = each[wire::Values].Items(); !value && !several.empty())
      value = &several[0];
    // Null means that the value was absent or didn't fit its type, so a null never gets into the
    // result.
    if (Json read = value ? As(type, *value) : Json(); !read.IsNull()) {
      values.Set(name, std::move(read));
    } else {
      onMistake(engine::Format("\"{}\" is no {}", name, type.empty() ? "value with a type" : type));
    }
  }
  return values;
}

std::optional<Topic> ReadTopic(const Json& json, const OnMistake& onMistake) {
  const std::string id = TextOf(json[wire::TopicId]), type = TextOf(json[wire::TopicType]);
  // No type at all is allowed and counts as LIFE_TIME further down.
  if (!type.empty() && type != wire::LifeTime && type != wire::LocalLifeTime) {
    onMistake(engine::Format("the topic {} has the unknown type \"{}\"", id, type));
    return {};
  }
  return Topic{
      .Case = {.TopicId = id,
               .CaseId = TextOf(json[wire::CaseId]),
               .ConfigId = TextOf(json[wire::ConfigId]),
               .Hash = TextOf(json[wire::Hash]),
               .KeyToXMap = ReadVariations(json[wire::Variations], onMistake)},
      .Meta = {.TopicId = id,
               .TopicType = type == wire::LocalLifeTime ? TopicType::LOCAL_LIFE_TIME : TopicType::LIFE_TIME,
               .Tags = Texts(json[wire::Tags], onMistake)}};
}

LocalConfig LocalConfig::Read(const Json& json, const OnMistake& onMistake) {
  const Json& app = json["app"];
  LocalConfig config{.VxId = Number(app, keys::VxId, onMistake).value_or(0),
                     .AppKey = TextOf(app[keys::AppKey]),
                     .JsonId = TextOf(app[keys::JsonId]),
                     .TriggerInterval = {.CusAudience = Number(app, "audienceSeconds", onMistake),
                                         .Connectivity = Number(app, "connectivitySeconds", onMistake),
                                         .Timer = Number(app, "timerSeconds", onMistake)},
                     .AppEvents = Texts(app["events"], onMistake)};
  for (const Json& each : app["properties"].Items()) {
    config.CustomAudiencePropertyMetas.push_back({.Field = TextOf(each[wire::Name]),
                                                  .Type = ContentTypeOf(each[wire::Type].AsString()),
                                                  .SelectValues = Texts(each[wire::Values], onMistake)});
  }
  for (const auto& [topicId, sets] : json["testSets"].Members()) {
    // The order comes from its own list, since it decides which set Choose tries first. A set that
    // this list doesn't name is left out, and a name without a set is passed over.
    for (const std::string& name : Texts(json["testSetOrder"][topicId], onMistake)) {
      if (const Json* set = sets.Find(name))
        config.TestSets.TopicIdToTestSets[topicId].push_back(ReadTestSet(topicId, *set, onMistake));
    }
  }
  for (const Json& each : json[wire::Topics].Items()) {
    // A topic of an unknown type is skipped without ending the loop.
    if (std::optional<Topic> topic = ReadTopic(each, onMistake)) config.Topics.push_back(std::move(*topic));
  }
  for (const auto& [event, triggers] : json["triggers"].Members())
    config.CpmAssociation[event] = Texts(triggers, onMistake);
  return config;
}

std::shared_ptr<const LocalConfig> LocalConfig::Decipher(std::string_view bytes, std::string_view picture) {
  std::shared_ptr<const LocalConfig> config;
  // Without content there is nothing to decipher, and null is a normal answer that the caller has
  // to expect.
  if (bytes.empty()) return config;
  engine::Guarded("the configuration of experiments", [&] {
    const AesTool tool = AesTool::FromPicture(*engine::Picture::Decode("localKey", picture));
    const Json json = Json::Parse(tool.DecryptToBytes(bytes), "localData");
    // Assigned as the last step, so the result is either a whole configuration or null, never half
    // of one.
    config = std::make_shared<const LocalConfig>(
        Read(json, [](const std::string& mistake) { engine::LogWarning("experiments: " + mistake); }));
  });
  return config;
}

}  // namespace experiments
