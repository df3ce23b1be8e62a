#pragma once
// The bytes of one connection to the game server, as messages. Each side first shows that it knows the magic
// number; then come frames, numbered on both sides, so that a lost or doubled one is noticed.
//
//   frames.Append(bytes);
//   while (auto message = frames.Next()) ...     // throws M3Frames::Fault
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "core/NamedEnum.h"

namespace net {

NAMED_ENUM(DisconnectReason, int32_t, None, Error, Closed, BadMagic, BadSerial, Timeout, Corrupted,
           LoginFailed)

class M3Frames {
 public:
  struct Message {
    int code = 0, error = 0;
    std::string content;
  };
  struct Fault {  // ends the connection
    DisconnectReason reason;
    std::string message;
  };
  explicit M3Frames(uint16_t magic) : m_magic(magic) {}

  std::string Hello() const;                               // the first bytes
  std::string Encode(int code, std::string_view content);  // throws std::runtime_error when it is too long
  static std::string Heartbeat();

  void Append(std::string_view bytes);
  std::optional<Message> Next();

 private:
  bool TakeHello(std::string_view left);

  const uint16_t m_magic;
  bool m_isGreeted = false;  // the server has shown that it speaks the same way
  uint8_t m_upSerial = 0, m_downSerial = 0;
  std::string m_received;
  size_t m_read = 0;  // so much of it
};

}  // namespace net
