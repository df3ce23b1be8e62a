#pragma once
// The game doesn't use this yet.
// Reads the fixed layout in which five kinds of record were kept in the cloud before they became protobuf
// messages: value after value, little-endian, without tags. Past the end everything reads as zero or missing,
// so an older, shorter layout leaves the later fields at 0.
#include <cstdint>
#include <string>
#include <string_view>

class ConfBinaryHelper {
 public:
  explicit ConfBinaryHelper(std::string bytes) : m_bytes(std::move(bytes)) {}

  bool IsAtEnd() const { return m_at >= m_bytes.size(); }
  int ReadInt() { return int(Read(4)); }
  uint32_t ReadUInt() { return uint32_t(Read(4)); }
  int16_t ReadShort() { return int16_t(Read(2)); }
  int64_t ReadLong() { return int64_t(Read(8)); }
  float ReadFloat();
  double ReadDouble();
  bool ReadBool() { return Read(1) != 0; }
  uint8_t ReadByte() { return uint8_t(Read(1)); }
  // UTF-16 after the number of its bytes. Throws std::runtime_error when that is odd.
  std::string ReadString();

  // A number of elements, never more than the bytes left could hold.
  int ReadCount();

 private:
  uint64_t Read(size_t size);
  std::string m_bytes;
  size_t m_at = 0;
};
