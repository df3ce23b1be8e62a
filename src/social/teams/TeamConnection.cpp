/*
 * Answers what the team code keeps asking: whether the server is connected, what time it is and
 * whether teams are open to the player.
 */
#include "social/teams/TeamConnection.h"

#include "config/GameTable.h"
#include "core/time/TimeUtils.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace social {

bool IsTeamConnected() { return net::GameServer::IsConnected(); }

bool CheckTeamConnection() {
  constexpr int kNoConnection = 10036;
  if (IsTeamConnected()) return true;
  TellTeamPlayer(kNoConnection);
  return false;
}

void TellTeamPlayer(int textId) { ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(textId)); }

int64_t TeamNow() { return core::TimeUtils::DateTimeToTimestamp(player::User::Instance().AppTime); }

// The opening level itself is enough: if it is 21, MaxLevel 21 passes.
bool IsTeamUnlocked() { return player::User::Instance().MaxLevel >= TeamOpenLevel(); }

}  // namespace social
