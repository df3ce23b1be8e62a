#pragma once
// What experiments ask their server, and what they tell it. Nothing waits longer than 15 seconds, and nothing
// is sent twice by itself.
#include <optional>
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "experiments/UserProperties.h"

namespace experiments::VxServer {

// Why events are sent now.
enum class UploadReason {
  STORAGE_20,
  SESSION_END,
  SESSION_BACKGROUND,
  SDK_INIT,
  INITIAL_COMPLETED,
  FREQUENT_EVENTS
};

struct ToDownloadTopic {
  std::string TopicId, CaseId, ConfigId;  // as the phone has it
};

struct RemoteConfig {
  std::optional<core::DateTime> ServerTimestamp;  // UTC
  std::vector<Topic> Topics;
  std::string VxUid, DeviceId;
  std::vector<std::string> FrequentEvents;  // to be sent at once
};

// Nothing when there is no answer, or none that can be read.
engine::Task<std::optional<RemoteConfig>> GetRemoteConfig(std::vector<UserProperties::Due> properties,
                                                          std::vector<ToDownloadTopic> topics,
                                                          std::string appKey);

// Events of one account and team. True once the server has them, or wants none of them ever again.
engine::Task<bool> UploadEvents(UploadReason reason, std::vector<EventData> events, Json sender,
                                std::string appKey);

// The form in which a message is posted. Its values are signed and written as they are, so nothing in them
// may look like a part of the form: "&" is \u0026.
std::string GetBody(const Json& message);

}  // namespace experiments::VxServer
