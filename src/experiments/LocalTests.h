#pragma once
// Tests in which the phone chooses the player's group itself, at its first start: without a server, and
// before the first answer.
#include "experiments/LocalConfig.h"

namespace experiments {

class LocalTests {
 public:
  // By which facts of the phone audiences are chosen: "appVersion", "region" and so on.
  using Facts = std::map<std::string, Json, std::less<>>;

  // Any of the cases of the first set that the player takes part in; null when there is none. `segment` is
  // the player's number below 100.
  static const TopicCase* Choose(const std::vector<LocalTestSets::TestSet>& sets, const Facts& facts,
                                 int segment);
  static bool IsMatch(std::string_view fact, const Facts& facts, const LocalTestSets::Audience& audience);
  static int CompareVersion(std::string_view a, std::string_view b);  // 1.2 is 1.2.0, and 1.10 above 1.9
};

}  // namespace experiments
