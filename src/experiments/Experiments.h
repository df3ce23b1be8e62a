#pragma once
// What runs behind VxSDK.
#include "experiments/ConfigFetch.h"

namespace experiments {

class Experiments {
 public:
  Experiments(std::shared_ptr<Memory> kept, const LocalConfig* config, bool isUpgradeUser);
  ~Experiments();
  void Start();  // what talks to the server

  void StartSession();
  void EndSession(double seconds);
  void EnterBackground();
  void EnterForeground();

 private:
  void TakeConfig(const LocalConfig& config);
  void NoteVersions();
  void OnConnectivityChanged(bool isConnected);

  const std::shared_ptr<Memory> m_memory;

 public:
  Memory& memory = *m_memory;
  UserProperties properties{memory};
  TopicConfigs topics{memory};
  Session session;
  EventLog events{memory, properties, session};
  ConfigFetch fetch{memory, properties, topics, events, session};

 private:
  std::vector<std::string> m_newTests;  // that the player has just been put in
};

}  // namespace experiments
