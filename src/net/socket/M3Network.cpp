/*
 * Runs one connection through its states Broken, Opening and Opened. OnUpdate drives it: it first
 * takes the socket's news, then sends a heartbeat, gives up a slow try or counts towards the next
 * one, depending on the state. Incoming bytes go through M3Frames to the listener, and every loss
 * ends in Disconnect, the one way back to Broken. The socket and the frames are made anew for each
 * connection.
 */
#include "net/socket/M3Network.h"

#include <algorithm>

#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/loop/Time.h"

namespace net {
namespace {

using engine::Time;

constexpr float kFirstRetry = 3, kLatestRetry = 30;  // seconds between tries

}  // namespace

// ---------------------------------------------------------------- comes and goes

void M3Network::StartConnect() {
  if (m_status == WSockStatus::Broken) ReconnectImmediately();
}

void M3Network::ReconnectImmediately() {
  // The pause goes back to its shortest even when the connection is not broken and no new try
  // begins.
  m_reconnectTimer = 0, m_reconnectInterval = kFirstRetry;
  if (m_status == WSockStatus::Broken) Connect(false);
}

void M3Network::Connect(bool isAutomatic) {
  m_isAutomatic = isAutomatic;
  m_status = WSockStatus::Opening;
  m_connectStart = Time::Real();
  ++m_stats.attempts;
  // Adds 0 or 1: a try counts as a reconnect after an earlier success, or when the timer started
  // it.
  m_stats.reconnects += m_hasConnected || isAutomatic;
  m_socket = std::make_unique<core::WebSocket>(m_address, Limits.silence);
}

void M3Network::OnOpened() {
  m_status = WSockStatus::Opened;
  m_isAutomatic = false;
  m_reconnectTimer = 0, m_reconnectInterval = kFirstRetry;
  ++m_stats.successes;
  m_stats.reconnected += std::exchange(m_hasConnected, true);
  // New frames start the greeting and the serials afresh. The hello has to go out before the
  // listener hears of the opening, because the listener may send at once and the server expects
  // the greeting first.
  m_socket->Send(m_frames.emplace(m_magic).Hello());
  m_lastHeartbeat = Time::Real();
  m_listener.OnOpen();
}

void M3Network::Disconnect(DisconnectReason reason, const std::string& message) {
  ++m_stats.failures;
  // Tries that nobody asked for fail quietly.
  const bool isNews = Connected() || (m_status == WSockStatus::Opening && !m_isAutomatic);
  m_socket.reset();
  m_status = WSockStatus::Broken;
  m_frames.reset();
  // The same session would be refused again at once.
  if (reason == DisconnectReason::LoginFailed) m_reconnectInterval = kLatestRetry;
  // Told last, when the state is already Broken, so that the listener can ask for a new connection
  // from within the call.
  if (isNews) engine::Guarded("a lost connection", [&] { m_listener.OnDisconnect(reason, message); });
}

void M3Network::OnUpdate(bool hasNetwork) {
  TakeNews();
  // Only the step from no network to network counts here; the exchange is not reached while there
  // is none.
  if (hasNetwork && !std::exchange(m_hadNetwork, true)) ReconnectImmediately();
  m_hadNetwork = hasNetwork;
  const double now = Time::Real();
  if (Connected()) {
    if (now - m_lastHeartbeat >= Limits.heartbeat) SendHeartbeat();
  } else if (m_status == WSockStatus::Opening) {
    if (now - m_connectStart >= Limits.connect) Disconnect(DisconnectReason::Timeout, "connection timeout");
  } else {
    // Without a network the timer stays at 0, so no tries are wasted.
    m_reconnectTimer = hasNetwork ? m_reconnectTimer + Time::RealDelta() : 0;
    if (m_reconnectTimer < m_reconnectInterval) return;
    m_reconnectTimer = 0;
    // The pause after 3 seconds is between 4.5 and 6, the next between 6.75 and 10.5, and so on up
    // to 30. The random part keeps many phones from coming back in step.
    m_reconnectInterval =
        std::min(m_reconnectInterval * 1.5f + core::Utils::RandomRange(0.f, 1.5f), kLatestRetry);
    Connect(true);
  }
}

void M3Network::OnPause() {
  m_pausedAt = Time::Real();
  m_reconnectTimer = 0;
}

void M3Network::OnResume(bool hasNetwork) {
  const double away = Time::Real() - m_pausedAt;
  // After 40 seconds away the connection is given up even if it looks open, and a new one is begun
  // below if there is a network. After 10 seconds it is kept, and a heartbeat goes out at once.
  if (away >= Limits.background && m_status != WSockStatus::Broken) {
    Disconnect(DisconnectReason::Timeout, engine::Format("background timeout ({0:.1f}s)", away));
  }
  if (Connected() && !hasNetwork) return Disconnect(DisconnectReason::Error, "stale connection on resume");
  if (Connected()) SendHeartbeat();
  if (hasNetwork) ReconnectImmediately();
}

std::string M3Network::StatSummary() const {
  // The numbers in brackets are part of those before them: three openings in one run read as
  // Success: 3 (Recon: 2).
  return engine::Format("[Stats] Attempts: {0} (Recon: {1}) | Success: {2} (Recon: {3}) | Failures: {4}",
                        m_stats.attempts, m_stats.reconnects, m_stats.successes, m_stats.reconnected,
                        m_stats.failures);
}

// ---------------------------------------------------------------- what goes over it

bool M3Network::Send(int code, std::string_view content) {
  // Connected() comes first, as there are no frames to encode with otherwise. Encode is inside the
  // guard because it throws when the content is too long.
  return Connected() &&
         engine::Guarded("a message to the server", [&] { m_socket->Send(m_frames->Encode(code, content)); });
}

void M3Network::SendHeartbeat() {
  m_lastHeartbeat = Time::Real();
  m_socket->Send(M3Frames::Heartbeat());
}

void M3Network::TakeNews() {
  // Asked again in each round, since handling the news may have dropped the socket.
  while (m_socket) {
    const auto news = m_socket->Take();
    if (!news) return;
    switch (news->kind) {
      case core::WebSocket::News::Opened:
        OnOpened();
        break;
      case core::WebSocket::News::Data:
        OnData(news->text);
        break;
      case core::WebSocket::News::Ended:
        // An end before the opening is an Error, one after it is Closed.
        Disconnect(Connected() ? DisconnectReason::Closed : DisconnectReason::Error, news->text);
    }
  }
}

void M3Network::OnData(std::string_view bytes) {
  m_frames->Append(bytes);
  try {
    while (const auto message =
               m_frames ? m_frames->Next() : std::nullopt) {  // who hears it may end the connection
      engine::Guarded("a message of the server", [&] { m_listener.OnMessage(*message); });
    }
  } catch (const M3Frames::Fault& fault) {
    // After a fault the rest of the bytes can't be trusted to start at a frame, so the whole
    // connection goes, and its buffer with it.
    Disconnect(fault.reason, fault.message);
  }
}

}  // namespace net
