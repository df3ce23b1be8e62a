#pragma once
// What the posters ask: the values of experiments, as the server last said or as they came with the game.
// Before those are read, and when they can't be, the shipped ones hold.
#include "config/posters/ShippedTopics.h"

namespace experiments {

class ExperimentTopics : public config::ShippedTopics {
 public:
  const engine::Json* GetTopic(std::string_view posterName) override;
  bool IsFetched(std::string_view posterName) override;
  void WhenFetched(std::string_view posterName, std::function<void()> then) override;
  void ReportEvent(std::string_view eventName) override;
};

}  // namespace experiments
