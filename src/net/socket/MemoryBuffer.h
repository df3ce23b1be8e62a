#pragma once
// The numbers and texts inside the frames of the game server's connection, each with a first byte that tells
// its kind.
//
//   MemoryBuffer payload(bytes);              // a view
//   int code = payload.ReadInt();             // throws std::runtime_error when it is none
//   MemoryBuffer::WriteString(bytes, "hello");
#include <cstdint>
#include <string>
#include <string_view>

namespace net {

class MemoryBuffer {
 public:
  explicit MemoryBuffer(std::string_view bytes) : m_bytes(bytes) {}
  int ReadInt();
  std::string ReadString();  // unpacked when it came packed

  static void WriteInt(std::string& to, uint32_t value);
  static void WriteString(std::string& to, std::string_view text);

 private:
  std::string_view Take(size_t count);
  uint32_t TakeNumber(size_t bytes);

  std::string_view m_bytes;
  size_t m_position = 0;
};

}  // namespace net
