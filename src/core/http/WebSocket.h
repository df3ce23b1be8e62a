#pragma once
// A connection to a server that stays open, for bytes in both directions. It works beside the game; what
// happened meanwhile is taken from it on the main thread:
//
//   WebSocket socket("wss://play.example.com/socket");
//   while (auto news = socket.Take()) ...
//
// Its end closes the connection and waits for nothing.
#include <memory>
#include <optional>
#include <string>

namespace core {

class WebSocket {
 public:
  struct News {
    enum Kind { Opened, Data, Ended } kind;
    std::string text;  // the bytes; why it ended, where somebody said so
  };
  // ws or wss; whose certificates are checked. A server that shows no sign of life for so many seconds is gone: the phone
  // may have changed its network.
  explicit WebSocket(const std::string& address, int longestSilence = 30);
  ~WebSocket();
  WebSocket(const WebSocket&) = delete;

  void Send(std::string bytes);  // as one message; nothing after the end
  std::optional<News> Take();    // what is received may come in several parts; Ended is the last

 private:
  friend class WebSocketWorker;
  struct Link;
  std::shared_ptr<Link> m_link;
};

}  // namespace core
