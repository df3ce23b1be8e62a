#pragma once
// The time of the game server, by which timed events go.

#include <functional>

namespace net {

class ServerTime {
 public:
  // Sets the player's clock right (User::FixAppTime) once the server has answered, however often it has to be asked.
  // `onSilence`: it hasn't at once.
  static void Request(std::function<void()> onSilence = {});
  // The answer may come at any moment, for some seconds at most: by the phone's clock nothing of his ends meanwhile.
  static bool IsAwaited();
};

}  // namespace net
