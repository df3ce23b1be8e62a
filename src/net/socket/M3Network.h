#pragma once
// The connection to the game server. It shows that it lives, and comes back by itself after it broke, at
// growing intervals.
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "core/http/WebSocket.h"
#include "net/socket/M3Frames.h"

namespace net {

NAMED_ENUM(WSockStatus, int32_t, Broken, Opening, Opened)

struct Waits {  // seconds
  double answer = 15, connect = 10, heartbeat = 25, background = 30;
  int silence = 30;
};

class M3Network {
 public:
  class Listener {
   public:
    virtual ~Listener() = default;
    virtual void OnOpen() = 0;
    virtual void OnDisconnect(DisconnectReason reason, const std::string& message) = 0;
    virtual void OnMessage(const M3Frames::Message& message) = 0;
  };
  static inline Waits Limits;  // tests are in a hurry
  // The magic number is the same on both sides.
  M3Network(std::string address, uint16_t magic, Listener& listener)
      : m_address(std::move(address)), m_magic(magic), m_listener(listener) {}

  void StartConnect();          // unless it is there, or on its way
  void ReconnectImmediately();  // when it is broken
  void Disconnect(DisconnectReason reason, const std::string& message);
  bool Send(int code, std::string_view content);  // false when it can't be: nothing waits for better times

  bool Connected() const { return m_status == WSockStatus::Opened; }
  WSockStatus Status() const { return m_status; }
  const std::string& URL() const { return m_address; }

  void OnUpdate(bool hasNetwork);
  void OnPause();
  void OnResume(bool hasNetwork);

  // --- the game doesn't call these yet ---
  std::string StatSummary() const;

 private:
  void Connect(bool isAutomatic);
  void TakeNews();
  void OnOpened();
  void OnData(std::string_view bytes);
  void SendHeartbeat();

  const std::string m_address;
  const uint16_t m_magic;
  Listener& m_listener;

  std::unique_ptr<core::WebSocket> m_socket;
  WSockStatus m_status = WSockStatus::Broken;
  std::optional<M3Frames> m_frames;

  double m_connectStart = 0, m_lastHeartbeat = 0, m_pausedAt = 0;  // real seconds
  float m_reconnectTimer = 0, m_reconnectInterval = 3;
  bool m_hadNetwork = true, m_hasConnected = false, m_isAutomatic = false;
  struct {
    int attempts = 0, reconnects = 0, successes = 0, reconnected = 0, failures = 0;
  } m_stats;
};

}  // namespace net
