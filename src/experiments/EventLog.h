#pragma once
// What the player did, for comparing the groups of an experiment. Events wait on the phone until the server
// has them; those of a player who refuses are neither kept nor sent, and who hasn't been asked keeps them for
// a week at most.
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/loop/Cancel.h"
#include "experiments/Memory.h"
#include "experiments/VxServer.h"

namespace experiments {

// The time that the player spends in the game at a stretch.
struct Session {
  std::string uuid;  // empty: none is running
  double startedAt = 0;
  bool IsStarted() const { return !uuid.empty(); }
};

class EventLog {
 public:
  using Reason = VxServer::UploadReason;
  EventLog(Memory& memory, const UserProperties& properties, const Session& session)
      : m_memory(memory), m_properties(properties), m_session(session) {}

  void Start();  // what an earlier run has left
  // Nothing unless the game's content declares it. `testTopic`: the test that the player was put in.
  void Log(std::string_view name, std::optional<double> value = {}, std::string_view testTopic = {});
  void OnSessionBackground(double seconds);  // the game may never come back
  void OnSessionEnd(double seconds);

  void OnGroupsKnown();  // the server has answered for the first time
  void OnOtherCase();    // the player is in another group than before
  void FixCases(const std::map<std::string, std::string>& fixedCases);
  void SetFrequentEvents(std::vector<std::string> names);

  void Upload(Reason reason);
  static bool MaySend();  // now

 private:
  struct Batch {
    std::vector<EventData> events;
    std::vector<int> numbers;
  };
  std::optional<EventData> Construct(std::string_view name, std::optional<double> value,
                                     std::string_view testTopic);
  void LogActive();
  void Tell(EventData event);    // soon, once there are enough for a request
  void Insert(EventData event);  // for the next upload
  void MoveNewUserEvents();
  bool IsNewUser() const;
  std::vector<Batch> TakeBatches();
  void RestAfter(bool isThere);
  engine::Task<> Send(Reason reason, std::vector<Batch> batches, engine::CancelToken run);

  Memory& m_memory;
  const UserProperties& m_properties;
  const Session& m_session;
  std::map<std::string, EventData, std::less<>> m_last;  // by name, of this run
  std::vector<std::string> m_frequentEvents;
  std::set<int> m_onTheWay;  // numbers of events
  int m_failures = 0;        // in a row
  double m_restsUntil = 0;
  engine::CancelSource m_run;
};

}  // namespace experiments
