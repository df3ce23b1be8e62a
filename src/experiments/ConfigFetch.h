#pragma once
// Asks the server in which cases the player is: at the start of a session, and when the game has something
// new to say of its player. One question at a time; nobody waits for the answer.
#include "experiments/EventLog.h"
#include "experiments/TopicConfigs.h"

namespace experiments {

enum class RequestReason {
  FIRST_INIT,
  SESSION_START,
  CONNECTIVITY_STATUS_CHANGE,
  TIMER,
  CUSTOM_AUDIENCE_CHANGE
};

class ConfigFetch {
 public:
  ConfigFetch(Memory& memory, UserProperties& properties, TopicConfigs& topics, EventLog& events,
              const Session& session)
      : m_memory(memory), m_properties(properties), m_topics(topics), m_events(events), m_session(session) {}

  void RefreshConfig(RequestReason reason);

  // Seconds after the first launch at which the server is asked again, when it was asked last so long after
  // it.
  static double NextTriggerTime(double done);

 private:
  bool IsMeetRequestCondition(RequestReason reason);
  engine::Task<> Fetch(engine::CancelToken run);
  engine::Task<> FetchOnce(engine::CancelToken run);
  // The topics that it brought.
  std::set<std::string, std::less<>> OnAnswer(const std::vector<UserProperties::Due>& told,
                                              const std::vector<VxServer::ToDownloadTopic>& asked,
                                              VxServer::RemoteConfig answer);
  std::optional<double> SecondsSinceLastUpgrade() const;
  engine::Task<> AskAgainToday(engine::CancelToken run);

  Memory& m_memory;
  UserProperties& m_properties;
  TopicConfigs& m_topics;
  EventLog& m_events;
  const Session& m_session;
  bool m_isFetching = false, m_isPending = false;  // one question is on its way; another one waits
  // The last answer lacked topics; for which it is asked again.
  bool m_isIncomplete = false, m_hasTimer = false;
  std::map<RequestReason, double> m_lastTriggers;
  engine::CancelSource m_run;
};

}  // namespace experiments
