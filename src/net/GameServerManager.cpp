/*
 * Turns the game server's connects and disconnects into the game's own event and a report. The
 * event needs both an accepted login and CheckConnectGameServer(); whichever comes second sends
 * it, and later reconnects send it again.
 */
#include "net/GameServerManager.h"

#include <algorithm>

#include "analytics/Report.h"
#include "net/GameServer.h"
#include "player/User.h"

namespace net {

using core::EventDispatcher;
using engine::On;

// Whoever started without a connection hears the true time only now.
static void TellConnected() {
  // Before the event, so that its listeners already find the new time.
  player::User::Instance().UpdateAppTime();
  EventDispatcher::Notify(event::OnConnectedGameServer);
}

GameServerManager::GameServerManager() {
  EventDispatcher::AddListener(event::gameserver_connect_success, On<&GameServerManager::OnConnected>(this));
  EventDispatcher::AddListener(event::gameserver_disconnect, On<&GameServerManager::OnDisconnected>(this));
}

void GameServerManager::CheckConnectGameServer() {
  m_isPastLogin = true;
  if (GameServer::IsConnected()) TellConnected();
}

void GameServerManager::OnConnected() {
  m_failCount = 0;
  if (m_isPastLogin) TellConnected();
}

void GameServerManager::OnDisconnected(const std::string& why) {
  constexpr int kMostReports = 2;
  // After two reports it stays silent until OnConnected sets the count back.
  if (m_failCount >= kMostReports) return;
  ++m_failCount;
  std::string reason = why.empty() ? "null" : why;
  std::replace(reason.begin(), reason.end(), ',', '_');
  analytics::Report("Gameserver_Connect_Failed", {{"error_body", reason}});
}

}  // namespace net
