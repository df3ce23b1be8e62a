#pragma once
// One visit of the player to the game, on one of his phones, in a process of its own: managers live as long as theirs, and
// another phone must know nothing of what they remember.
//
//   const Account account = Play({.phone = folder + "/a", .server = server.Address(), .time = monday, .event = "Pinata",
//                                 .acts = "home event spree win home leave"});
//   account.owned.at("coins")
//
// What the player sees and is given stands in the phone's log. Acts, one after another:
//
//   home   he looks at home until nothing opens by itself any more     event  joins the event, and opens its page
//   page   until something lies on the screen, which stays there       spree  wins levels that only the event hears of,
//                                                                             and plays it (PlayEvent.h)
//   paid   until he is given something, whose page stays open          win, lose, enter: a level
//   late   wins a level during which the event ends                    buy    what the event sells
//   play   spends what he has won there                                leave, kill: the end of the visit
#include <cstdint>
#include <map>
#include <string>

#include "engine/base/Fields.h"

namespace tests {

struct Visit {
  std::string phone;   // its folder
  std::string server;  // its address
  int64_t time = 0;    // of both, as the visit begins; seconds since 1970
  std::string event;   // no other runs; empty: the player's very first visit
  std::string acts;
  bool isOnline = true;
  bool lacksPictures = false;  // of the event
  bool isStoreSilent = false;  // it takes the money, and answers in another visit
  FIELDS(phone, server, time, event, acts, isOnline, lacksPictures, isStoreSilent)
};

// How he leaves it.
struct Account {
  std::map<std::string, int> owned;  // also what still flies to its counter
  int64_t opensIn = -1, left = -1;   // seconds until the event opens, and ends; -1: it won't, or doesn't run
  int bought = 0;                    // a ware
  FIELDS(owned, opensIn, left, bought)
};

Account Play(const Visit& visit);

// By whom he was given what on this phone: "660 coins: TeamTreasure".
std::map<std::string, int> Given(const std::string& phone);
constexpr char kOfLevels[] = "coins: levels";  // among them

}  // namespace tests
