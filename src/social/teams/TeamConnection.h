#pragma once
// Teams live on the game server. What the player asks of it comes to nothing without a connection, and says so:
//
//   if (!CheckTeamConnection()) co_return false;
#include "config/tables/GlobalConfigTable.h"

namespace social {

bool IsTeamConnected();
bool CheckTeamConnection();       // else the player is told
void TellTeamPlayer(int textId);  // a common toast
inline constexpr int kTryAgainText = 917301;
int64_t TeamNow();  // seconds since 1970, by the server's clock

inline int TeamOpenLevel() {
  return config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::TeamOpenLevel, 21);
}
inline int CreateTeamCoins() {
  return config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::CreateTeamCoins, 2000);
}
bool IsTeamUnlocked();  // the player has come so far

}  // namespace social
