#pragma once
// A player who can buy, with the trial store's answers:
//
//   struct OfferTest : tests::Player, tests::Purchases { ... };
//   Answer("paid");
//   Buy(101);
//   Wait(1);
#include <optional>
#include <string>

#include "trial/TrialStore.h"

namespace tests {

void PayFor(int shopId);  // and has it, without a store

class Purchases {
 public:
  Purchases();
  ~Purchases();
  void Answer(const std::string& script);  // from now on, as after a new start of the program
  static void Buy(int shopId);
  static void Wait(float seconds);  // of the game
  static void Land();               // what was bought has flown to its counters
  shop::TrialStore& store() { return *m_store; }

 private:
  std::optional<shop::TrialStore> m_store;
};

}  // namespace tests
