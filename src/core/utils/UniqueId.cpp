/*
 * Makes random ids out of sixteen bytes from OpenSSL, and throws when it gets none.
 */
#include "core/utils/UniqueId.h"

#include <openssl/rand.h>

#include <stdexcept>

#include "core/Encoding.h"

namespace core {

std::string NewUniqueId() {
  std::string bytes(16, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(bytes.size())) != 1) {
    throw std::runtime_error("no random numbers");
  }
  bytes[6] = char((bytes[6] & 0x0F) | 0x40), bytes[8] = char((bytes[8] & 0x3F) | 0x80);  // version 4
  std::string text = HexEncode(bytes);
  // From the back, so that no insertion shifts the places still to come: 8-4-4-4-12 digits.
  for (size_t hyphen : {20, 16, 12, 8}) text.insert(hyphen, 1, '-');
  return text;
}

}  // namespace core
