#pragma once
// The time of the game server, by which timed events go.

namespace net {

class ServerTime {
 public:
  // Sets the player's clock right (User::FixAppTime) once the server has answered, however often it has to be asked.
  static void Request();
  // The answer may come at any moment, for some seconds at most.
  static bool IsAwaited();
};

}  // namespace net
