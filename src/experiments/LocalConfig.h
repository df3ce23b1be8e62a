#pragma once
// What experiments know before the server has answered: each topic with the case that holds without it, which
// events and properties there are, and the tests in which the phone chooses the group itself. tools/pack
// writes it out of content/experiments.json and the remote topics.
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "experiments/Records.h"

namespace experiments {

// A topic as a configuration brings it.
struct Topic {
  TopicCase Case;
  TopicMeta Meta;
};

// Reads one; what is wrong with a value is told, and the value left out. Nothing for one of an unknown type.
using OnMistake = std::function<void(const std::string& mistake)>;
std::optional<Topic> ReadTopic(const Json& json, const OnMistake& onMistake);
Json ReadVariations(const Json& list, const OnMistake& onMistake);

struct LocalTestSets {
  enum class Op { EQ, NE, GT, GE, LT, LE, IN, NI };
  struct Value {
    Op op = Op::EQ;
    Json value;  // a number for the time zone, a list for IN and NI, else a text
  };
  struct Audience {
    bool isOr = false;  // one of the values is enough
    std::vector<Value> Values;
  };
  struct TestSet {
    int MaxTestUserRatio = 0;  // of a hundred players
    std::vector<TopicCase> Cases;
    std::map<std::string, Audience> Audiences;  // by the fact that they look at
  };
  std::map<std::string, std::vector<TestSet>> TopicIdToTestSets;  // in the order in which they are tried
};

struct LocalConfig {
  int VxId = 0;
  std::string AppKey, JsonId;  // JsonId: another one for each content
  struct {
    std::optional<int> CusAudience, Connectivity, Timer;
  } TriggerInterval;  // seconds between two requests of a kind
  std::vector<CustomAudiencePropertyMeta> CustomAudiencePropertyMetas;
  std::vector<std::string> AppEvents;
  LocalTestSets TestSets;
  std::vector<Topic> Topics;
  experiments::CpmAssociation CpmAssociation;

  static LocalConfig Read(const Json& json, const OnMistake& onMistake);
  // As it lies in the content, with the picture that holds its key; null when there is none or it can't be
  // read.
  static std::shared_ptr<const LocalConfig> Decipher(std::string_view bytes, std::string_view picture);
};

}  // namespace experiments
