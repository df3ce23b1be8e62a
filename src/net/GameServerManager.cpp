#include "net/GameServerManager.h"

#include <algorithm>

#include "net/GameServer.h"
#include "player/PlayerServices.h"

namespace net {

using app::EventDispatcher;
using engine::On;

GameServerManager::GameServerManager() {
  EventDispatcher::AddListener(event::gameserver_connect_success, On<&GameServerManager::OnConnected>(this));
  EventDispatcher::AddListener(event::gameserver_disconnect, On<&GameServerManager::OnDisconnected>(this));
}

void GameServerManager::CheckConnectGameServer() {
  m_isPastLogin = true;
  if (GameServer::IsConnected()) EventDispatcher::Notify(event::OnConnectedGameServer);
}

void GameServerManager::OnConnected() {
  m_failCount = 0;
  if (m_isPastLogin) EventDispatcher::Notify(event::OnConnectedGameServer);
}

void GameServerManager::OnDisconnected(const std::string& why) {
  constexpr int kMostReports = 2;
  if (m_failCount >= kMostReports) return;
  ++m_failCount;
  std::string reason = why.empty() ? "null" : why;
  std::replace(reason.begin(), reason.end(), ',', '_');
  player::PlayerServices::Current().Report("Gameserver_Connect_Failed", {{"error_body", reason}});
}

}  // namespace net
