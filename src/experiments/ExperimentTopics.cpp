/*
 * Answers the posters from VxSDK and falls back on the shipped values when there is no topic or it
 * has none. Events go to VXEventMgr instead.
 */
#include "experiments/ExperimentTopics.h"

#include "experiments/VXEventMgr.h"
#include "experiments/VxSDK.h"

namespace experiments {

const engine::Json* ExperimentTopics::GetTopic(std::string_view posterName) {
  const auto topic = VxSDK::Instance().GetTopic(posterName);
  const engine::Json* values = topic ? topic->Values() : nullptr;
  return values ? values : ShippedTopics::GetTopic(posterName);
}

bool ExperimentTopics::IsFetched(std::string_view posterName) {
  const auto topic = VxSDK::Instance().GetTopic(posterName);
  return topic && topic->IsRemoteConfig();
}

void ExperimentTopics::WhenFetched(std::string_view posterName, std::function<void()> then) {
  // Without a topic `then` is dropped and never called, so nobody may depend on it.
  if (const auto topic = VxSDK::Instance().GetTopic(posterName)) topic->WhenFetched(std::move(then));
}

void ExperimentTopics::ReportEvent(std::string_view eventName) { VXEventMgr::Instance().AddEvent(eventName); }

}  // namespace experiments
