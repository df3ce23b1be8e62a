// What experiments know before a server has answered: every topic of the game, the tests that the phone makes
// by itself, and what may be said of players. Enciphered, and beside it the picture that holds the key: so no
// secret belongs here.
#include <set>

#include "config/posters/PosterBase.h"
#include "config/posters/PosterList.h"
#include "core/utils/Digests.h"
#include "engine/base/Format.h"
#include "experiments/AesTool.h"
#include "experiments/LocalConfig.h"
#include "experiments/Words.h"
#include "pack/Roads.h"

namespace pack {
namespace {

using engine::Json;
using namespace experiments;

Json::Object Named(std::initializer_list<std::pair<std::string_view, Json>> members) {
  Json::Object object;
  for (const auto& [name, value] : members) object.emplace_back(name, value);
  return object;
}

// What is neither a string nor a boolean is called a double: {"blank": 1, "switch": true} gives a
// double and a boolean.
Json Variations(const Json& values) {
  Json list = Json::Array();
  for (const auto& [name, value] : values.Members()) {
    const char* type = value.IsString() ? "string" : value.IsBool() ? "boolean" : "double";
    list.Append(Named({{wire::Name, name}, {wire::Type, type}, {wire::Value, value}}));
  }
  return list;
}

// By the topics, their tests: [{"ratio": 20, "cases": {"as it was": {"blank": 1}, "new": {"blank": 2,
// "switch": true}}}]
void AddTests(const Json& tests, Json& config) {
  Json allSets, allOrders;
  for (const auto& [topicId, sets] : tests.Members()) {
    // An object from the start, so that its members can be counted before the first set is in, and
    // a topic without sets still has one.
    Json named = Json::Object(), order;
    for (const Json& set : sets.Items()) {
      // A copy, so that the ratio and whatever else the set says stay; only its cases are replaced
      // by the packed form.
      Json cases, packed = set;
      for (const auto& [caseId, values] : set["cases"].Members())
        cases.Append(Named({{wire::CaseId, caseId}, {wire::Variations, Variations(values)}}));
      packed.Set(wire::Cases, cases);
      // Counted before the set is added, so the names are set1, set2 and so on. The list beside
      // them keeps the order in which they were written.
      const std::string name = engine::Format("set{}", named.Members().size() + 1);
      named.Set(name, packed);
      order.Append(name);
    }
    allSets.Set(topicId, named);
    allOrders.Set(topicId, order);
  }
  config.Set("testSets", allSets);
  config.Set("testSetOrder", allOrders);
}

Json Topics(const Json& shipped, const Json& tests, const std::string& file, Packing& packing) {
  Json topics;
  std::set<std::string_view> known;
  for (const config::PosterBase* poster : config::AllPosters()) {
    // Archived posters don't get into the known names, so a value or a test for one is reported
    // below. The insertion also drops a second poster of the same name.
    if (poster->IsTopicArchived || !known.insert(poster->PosterName).second) continue;
    // Having tests in the file is what makes a topic a local one.
    const bool isLocal = tests.Find(poster->PosterName);
    topics.Append(Named({{wire::TopicId, poster->PosterName},
                         {wire::TopicType, isLocal ? wire::LocalLifeTime : wire::LifeTime},
                         {wire::Variations, Variations(shipped[poster->PosterName])}}));
  }
  for (const Json* all : {&shipped, &tests}) {
    for (const auto& [topic, values] : all->Members()) {
      if (!known.contains(topic))
        packing.mistakes.Add(packing.Shown(file), values.Line(), "no poster asks for \"" + topic + "\"");
    }
  }
  return topics;
}

// Colours that run into each other; the key lies in their last digits.
engine::Picture KeyPicture(const std::string& text) {
  // With 48 the sums stay within a byte: red ends at 201, green at 184, and blue falls no lower
  // than 106.
  constexpr int kSide = 48;
  engine::Picture picture(kSide, kSide);
  for (int y = 0; y < kSide; ++y) {
    for (int x = 0; x < kSide; ++x)
      picture.At(x, y) = {uint8_t(60 + 3 * x), uint8_t(90 + 2 * y), uint8_t(200 - x - y), 255};
  }
  // Taken from the text itself, so the same settings give the same picture and the same bytes at
  // each packing.
  const std::string digits = core::Utility::GenerateSHA256(text);
  AesTool::HideIn(picture, digits.substr(0, 32), "CBC_PKCS7_BLOCK_128", digits.substr(32, 16));
  return picture;
}

}  // namespace

void PackExperiments(Packing& packing) {
  const std::string file = "experiments.json", topicsFile = "settings/RemoteTopics.json";
  if (!packing.Has(file)) return;
  packing.mistakes.Catch(packing.Shown(file), [&] {
    const Json source = Json::Parse(packing.Read(file), file);
    // This file may be absent; the topics are then packed without shipped values.
    const Json shipped = packing.Has(topicsFile) ? Json::Parse(ReadWhole(topicsFile, packing)) : Json();
    Json config = Named({{"app", source["app"]}, {"triggers", source["triggers"]}});
    config.Set(wire::Topics, Topics(shipped, source["tests"], file, packing));
    AddTests(source["tests"], config);
    Json app = config["app"];
    // The id is a digest of everything put together so far, so it has to come after the topics and
    // the tests. A change in any of them gives another id.
    app.Set(keys::JsonId, core::Utility::GenerateSHA256(config.Dump()).substr(0, 16));
    config.Set("app", app);
    // A trial reading, whose result isn't kept: it is there for the mistakes that it reports.
    LocalConfig::Read(
        config, [&](const std::string& mistake) { packing.mistakes.Add(packing.Shown(file), 0, mistake); });

    // Dumped again, because the text from which the id was made doesn't contain it yet.
    const std::string text = config.Dump();
    const engine::Picture picture = KeyPicture(text);
    // Enciphered with the key as read back from the picture, not with the digits directly, so both
    // files depend on what the picture really holds. They belong together and must be packed from
    // the same text.
    packing.Add("settings/localData", AesTool::FromPicture(picture).EncryptToBytes(text), file);
    // PNG loses nothing; a format that changes colours slightly would destroy the last digits, and
    // the key with them.
    packing.Add("settings/localKey", picture.ToPng(), file);
  });
}

}  // namespace pack
