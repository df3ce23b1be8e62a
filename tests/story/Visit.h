#pragma once
// One visit of the player to the game, on one of his phones, in a process of its own: managers live as long as theirs,
// and another phone knows nothing of them.
#include <cstdint>
#include <map>
#include <string>

#include "engine/base/Fields.h"

namespace tests {

struct Visit {
  std::string phone;   // its folder
  std::string server;  // its address
  int64_t time = 0;    // of the phone and the server, as the visit begins; seconds since 1970
  std::string event;   // whose pages come by themselves
  std::string acts;    // one after another; see Player::Act
  int seed = 1;
  bool isOnline = true;
  FIELDS(phone, server, time, event, acts, seed, isOnline)
};

// By name, as text.
using Owned = std::map<std::string, std::string>;

Owned Play(const Visit& visit);
Owned ReadOwned(const std::string& phone);

}  // namespace tests
