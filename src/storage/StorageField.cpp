/*
 * Turns single values into typed blobs and back, for StorageField's ToBlob and FromBlob. The first
 * byte tells the type, and reading a blob under another type throws WireError instead of giving a
 * wrong value.
 */
#include "storage/StorageField.h"

namespace storage {
namespace {

// A type code, then the number's bytes from the lowest.
template <class T>
std::string ToBlob(char code, T bits) {
  std::string blob(1, code);
  // Shifting makes the bytes the same on every machine: the int 258 becomes 1, then 2, 1, 0, 0.
  for (size_t i = 0; i < sizeof bits; ++i) blob += char(bits >> (8 * i));
  return blob;
}

template <class T>
T FromBlob(char code, std::string_view blob) {
  if (blob.size() < 1 + sizeof(T) || blob[0] != code) throw WireError("a value of another type");
  T bits = 0;
  // Without the cast to uint8_t, a byte from 128 up could be sign-extended and spoil the higher
  // bits.
  for (size_t i = 0; i < sizeof bits; ++i) bits |= T(T(uint8_t(blob[1 + i])) << (8 * i));
  return bits;
}

}  // namespace

std::string ScalarToBlob(int value) { return ToBlob(1, uint32_t(value)); }
std::string ScalarToBlob(float value) {
  uint32_t bits;
  // Copies the bit pattern, so no digits are lost to rounding.
  std::memcpy(&bits, &value, sizeof bits);
  return ToBlob(2, bits);
}
std::string ScalarToBlob(int64_t value) { return ToBlob(3, uint64_t(value)); }
std::string ScalarToBlob(bool value) { return ToBlob(4, uint8_t(value)); }
std::string ScalarToBlob(const std::string& value) { return '\x05' + value; }

void ScalarFromBlob(std::string_view blob, int& value) { value = int(FromBlob<uint32_t>(1, blob)); }
void ScalarFromBlob(std::string_view blob, float& value) {
  auto bits = FromBlob<uint32_t>(2, blob);
  std::memcpy(&value, &bits, sizeof value);
}
void ScalarFromBlob(std::string_view blob, int64_t& value) { value = int64_t(FromBlob<uint64_t>(3, blob)); }
void ScalarFromBlob(std::string_view blob, bool& value) { value = FromBlob<uint8_t>(4, blob) != 0; }
void ScalarFromBlob(std::string_view blob, std::string& value) {
  // A blob of the code alone is valid and gives an empty text.
  if (blob.empty() || blob[0] != '\x05') throw WireError("no text");
  value = blob.substr(1);
}

template class StorageField<int>;
template class StorageField<int64_t>;
template class StorageField<float>;
template class StorageField<bool>;
template class StorageField<std::string>;

}  // namespace storage
