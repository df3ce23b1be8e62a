#pragma once
// Tells damaged bytes from whole ones (CRC-32).
#include <cstdint>
#include <string_view>

namespace engine {

uint32_t Checksum(std::string_view bytes);

}  // namespace engine
