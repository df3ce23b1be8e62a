#pragma once
#include <cstdint>
#include <string_view>

namespace pack {

// Changes with any letter of the text (FNV-1a).
inline uint64_t Fingerprint(std::string_view text) {
  uint64_t sum = 14695981039346656037u;
  for (char letter : text) sum = (sum ^ uint8_t(letter)) * 1099511628211u;
  return sum;
}

}  // namespace pack
