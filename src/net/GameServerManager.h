#pragma once
// Tells the game when players can reach each other, and the reports when they can't.
#include <string>

#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"

namespace net {

namespace event {
// The player has come far enough to use it, and it is there.
inline constexpr core::Event<> OnConnectedGameServer{"OnConnectedGameServer"};
}  // namespace event

class GameServerManager : public core::SingletonBase<GameServerManager> {
 public:
  void CheckConnectGameServer();  // what the player has kept is ready

 private:
  friend class core::SingletonBase<GameServerManager>;
  GameServerManager();
  void OnConnected();
  void OnDisconnected(const std::string& why);

  int m_failCount = 0;  // told since it last succeeded
  bool m_isPastLogin = false;
};

}  // namespace net
