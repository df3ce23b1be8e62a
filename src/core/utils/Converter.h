/*
 * Copies trivially copyable values to and from byte strings exactly as they lie in memory, and
 * converts lengths on the screen by a shared ScreenDpi. The named getters and the Marshal
 * functions all go through Get or GetBytes, where the bounds are checked. Reader and writer must
 * agree on type and offset, since nothing about them is stored in the bytes.
 */
#pragma once
// The game doesn't use this yet.
// Numbers and plain structs as bytes, the least significant first.
#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

#include "core/FrameworkException.h"

namespace core::Utility::Converter {

// The bytes are copied without any swapping, so on a big-endian machine they would come out in the
// other order; there it shall not compile.
static_assert(std::endian::native == std::endian::little);

template <class T>
requires std::is_trivially_copyable_v<T> std::string GetBytes(const T& value) {
  return std::string(reinterpret_cast<const char*>(&value), sizeof(T));
}
// Over the bytes that are there, from startIndex on.
template <class T>
requires std::is_trivially_copyable_v<T>
void GetBytes(const T& value, std::string& buffer, int startIndex = 0) {
  // The sign is tested first, because a negative index would turn into a huge size_t. Four bytes
  // at index 4 just fit into a buffer of 8; at index 5 they throw, and the buffer stays as it was.
  if (startIndex < 0 || size_t(startIndex) + sizeof(T) > buffer.size()) {
    throw FrameworkException("Start index is invalid.");
  }
  std::memcpy(buffer.data() + startIndex, &value, sizeof(T));
}

template <class T>
requires std::is_trivially_copyable_v<T> T Get(std::string_view value, int startIndex = 0) {
  if (startIndex < 0 || size_t(startIndex) + sizeof(T) > value.size()) {
    throw FrameworkException("Buffer length is not enough.");
  }
  T result;
  // Copied rather than read through a cast pointer, since the offset need not suit the alignment
  // of T.
  std::memcpy(&result, value.data() + startIndex, sizeof(T));
  return result;
}
inline bool GetBoolean(std::string_view value, int startIndex = 0) {
  // Read as a number, so any byte but 0 counts as true; a bool holding another value than 0 or 1
  // would be undefined behaviour.
  return Get<uint8_t>(value, startIndex) != 0;
}
inline char16_t GetChar(std::string_view value, int startIndex = 0) {
  // Takes two bytes, one UTF-16 unit, not a single char.
  return Get<char16_t>(value, startIndex);
}
inline int16_t GetInt16(std::string_view value, int startIndex = 0) {
  return Get<int16_t>(value, startIndex);
}
inline uint16_t GetUInt16(std::string_view value, int startIndex = 0) {
  return Get<uint16_t>(value, startIndex);
}
inline int32_t GetInt32(std::string_view value, int startIndex = 0) {
  return Get<int32_t>(value, startIndex);
}
inline uint32_t GetUInt32(std::string_view value, int startIndex = 0) {
  return Get<uint32_t>(value, startIndex);
}
inline int64_t GetInt64(std::string_view value, int startIndex = 0) {
  return Get<int64_t>(value, startIndex);
}
inline uint64_t GetUInt64(std::string_view value, int startIndex = 0) {
  return Get<uint64_t>(value, startIndex);
}
inline float GetSingle(std::string_view value, int startIndex = 0) { return Get<float>(value, startIndex); }
inline double GetDouble(std::string_view value, int startIndex = 0) { return Get<double>(value, startIndex); }

// --- lengths on the screen ---
inline constexpr float InchesToCentimeters = 2.54f;
// One variable for the whole program. While it is 0 or less, the four functions below throw, so
// none divides by zero.
inline float ScreenDpi = 0;  // dots per inch; to be set before the others are asked

inline float GetInchesFromPixels(float pixels) {
  if (ScreenDpi <= 0) throw FrameworkException("You must set screen DPI first.");
  return pixels / ScreenDpi;
}
inline float GetPixelsFromInches(float inches) {
  if (ScreenDpi <= 0) throw FrameworkException("You must set screen DPI first.");
  return inches * ScreenDpi;
}
inline float GetCentimetersFromPixels(float pixels) {
  // 320 pixels at 160 dots per inch are 2 inches, which gives 5.08 centimeters.
  return GetInchesFromPixels(pixels) * InchesToCentimeters;
}
inline float GetPixelsFromCentimeters(float centimeters) {
  return GetPixelsFromInches(centimeters / InchesToCentimeters);
}

}  // namespace core::Utility::Converter

// Plain structs as they lie in memory.
namespace core::Utility::Marshal {

// Padding between the members is copied along, and a pointer member would be stored as a mere
// address. The struct has to be trivially copyable, which GetBytes demands.
template <class T>
std::string StructureToBytes(const T& structure) {
  return Converter::GetBytes(structure);
}
template <class T>
T BytesToStructure(std::string_view buffer, int startIndex = 0) {
  return Converter::Get<T>(buffer, startIndex);
}

}  // namespace core::Utility::Marshal
