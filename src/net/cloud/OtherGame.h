#pragma once
// The player has played on two phones that didn't know of each other: one game goes on, and the other one gives way.
// What he has for good comes along: what he has paid for or was given by a server, his looks, and the cards of his album.
// Other coins and items don't, nor what events hold: whatever was given on both phones would be his twice. Only where it
// was a copy from the games service is it known what has come since: that does.
//
//   const OtherGame other([&](UserDataType type) { return ...; });  // its records
//   ...                                                             // one game goes on
//   other.BringAlong();
#include <functional>
#include <map>
#include <string>

#include "storage/UserDataType.h"

namespace net {

// Coins and items by product, with what is still on its way to the counters.
std::map<int, int> HeldHere();

class OtherGame {
 public:
  explicit OtherGame(const std::function<std::string(storage::UserDataType)>& recordOf);
  void BringAlong() const;
  // Of a game that he has turned down, with all that is in it: he has paid all the same, and no adverts come.
  static void KeepHistory(const std::string& purchases);

 private:
  const std::string m_purchases, m_gifts, m_looks, m_cards;
  std::map<int, int> m_won;  // coins and items, since it was copied
};

}  // namespace net
