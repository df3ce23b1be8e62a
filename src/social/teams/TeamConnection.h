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

inline int TeamSetting(int id, int usual) {
  const auto* row = config::GameTable::GlobalConfigAsset.Lookup(id);
  return row ? row->Param : usual;
}
inline int TeamOpenLevel() { return TeamSetting(74, 21); }
inline int CreateTeamCoins() { return TeamSetting(103, 2000); }
bool IsTeamUnlocked();  // the player has come so far

}  // namespace social
