#pragma once
// Little-endian bytes of table files, level files and several stored records, without padding. A text is its
// length in bytes (int32) and UTF-16LE; an empty one is the length 0 alone.
//
//   BinaryHelper out;
//   out.Write(7);
//   BinaryHelper in(out.GetBytes());
//   int seven = in.ReadInt();
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>

namespace config {

// Bytes that are no such file: cut short, damaged, or of a kind that this version doesn't know.
class DataError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

class BinaryHelper {
 public:
  BinaryHelper() = default;                                          // to write
  explicit BinaryHelper(std::string_view bytes) : m_bytes(bytes) {}  // to read; the bytes must outlive it

  // Each throws DataError when the bytes end too early.
  uint8_t ReadByte() { return Read<uint8_t>(); }
  bool ReadBool() { return Read<uint8_t>() != 0; }
  int16_t ReadShort() { return Read<int16_t>(); }
  int32_t ReadInt() { return Read<int32_t>(); }
  uint32_t ReadUInt() { return Read<uint32_t>(); }
  int64_t ReadLong() { return Read<int64_t>(); }
  float ReadFloat() { return Read<float>(); }
  double ReadDouble() { return Read<double>(); }
  std::string ReadString();
  // How many elements follow: none when negative; more than the bytes left can hold is an error.
  size_t ReadCount(size_t leastSize = 1);

  size_t Position() const { return m_at; }
  size_t Left() const { return m_bytes.size() - m_at; }

  void Write(uint8_t value) { Append(value); }
  void Write(bool value) { Append(uint8_t(value)); }
  void Write(int16_t value) { Append(value); }
  void Write(int32_t value) { Append(value); }
  void Write(uint32_t value) { Append(value); }
  void Write(int64_t value) { Append(value); }
  void Write(float value) { Append(value); }
  void Write(double value) { Append(value); }
  void Write(std::string_view text);
  void Write(const char* text) { Write(std::string_view(text)); }  // else it would be taken for a bool
  void WriteCount(size_t count) { Write(int32_t(count)); }
  const std::string& GetBytes() const { return m_written; }

 private:
  [[noreturn]] static void FailCutShort();
  template <class T>
  T Read() {
    if (Left() < sizeof(T)) FailCutShort();
    T value;
    std::memcpy(&value, m_bytes.data() + m_at, sizeof(T));
    m_at += sizeof(T);
    return value;
  }
  template <class T>
  void Append(T value) {
    m_written.append(reinterpret_cast<const char*>(&value), sizeof(T));
  }

  std::string_view m_bytes;
  size_t m_at = 0;
  std::string m_written;
};

}  // namespace config
