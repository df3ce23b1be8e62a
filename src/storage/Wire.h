#pragma once
// The protobuf wire format, as far as stored values need it. Records are kept on the device and sent to the
// cloud in the same form, so that one walk over their members serves both.
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace storage {

// What can be kept as a single value.
template <class T>
concept Scalar = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>;

class WireError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

enum class WireType { Varint = 0, Fixed64 = 1, Bytes = 2, Fixed32 = 5 };

struct WireField {
  int tag = 0;
  WireType type = WireType::Varint;
  uint64_t number = 0;     // of the three number types
  std::string_view bytes;  // of Bytes; points into what is read
  std::string_view whole;  // the field as it stands there
};

// Walks the fields of one message. Throws WireError when the bytes are none.
class WireReader {
 public:
  explicit WireReader(std::string_view message) : m_rest(message) {}
  bool Next(WireField& field);        // false at the end
  bool NextNumber(WireField& field);  // of the field's type, which alone stands there; false at the end

 private:
  uint64_t Varint();
  uint64_t Fixed(size_t size);
  std::string_view m_rest;
};

void PutVarint(std::string& out, int tag, uint64_t number);
void PutFixed32(std::string& out, int tag, uint32_t number);
void PutFixed64(std::string& out, int tag, uint64_t number);
void PutBytes(std::string& out, int tag, std::string_view bytes);

template <Scalar T>
void Put(std::string& out, int tag, const T& value) {
  if constexpr (std::is_same_v<T, std::string>) {
    PutBytes(out, tag, value);
  } else if constexpr (std::is_same_v<T, float>) {
    uint32_t bits;
    std::memcpy(&bits, &value, sizeof bits);
    PutFixed32(out, tag, bits);
  } else if constexpr (std::is_same_v<T, double>) {
    uint64_t bits;
    std::memcpy(&bits, &value, sizeof bits);
    PutFixed64(out, tag, bits);
  } else if constexpr (std::is_signed_v<T> || std::is_enum_v<T>) {
    PutVarint(out, tag, uint64_t(int64_t(value)));  // a negative int takes ten bytes, as everywhere
  } else {
    PutVarint(out, tag, uint64_t(value));
  }
}

uint64_t ToInteger(const WireField& field);
double ToReal(const WireField& field);
std::string_view ToText(const WireField& field);

// Throws WireError when the field is of another kind.
template <Scalar T>
void Take(const WireField& field, T& value) {
  if constexpr (std::is_same_v<T, std::string>) {
    value = ToText(field);
  } else if constexpr (std::is_floating_point_v<T>) {
    value = T(ToReal(field));
  } else if constexpr (std::is_same_v<T, bool>) {
    value = ToInteger(field) != 0;
  } else {
    value = T(ToInteger(field));
  }
}

// One of a list. Other writers put all numbers of a list into one field.
template <Scalar T>
void TakeItems(const WireField& field, std::vector<T>& list) {
  if (std::is_same_v<T, std::string> || field.type != WireType::Bytes)
    return Take(field, list.emplace_back());
  constexpr WireType kReal = sizeof(T) == sizeof(float) ? WireType::Fixed32 : WireType::Fixed64;
  WireField number{.type = std::is_floating_point_v<T> ? kReal : WireType::Varint};
  for (WireReader numbers(field.bytes); numbers.NextNumber(number);) Take(number, list.emplace_back());
}

}  // namespace storage
