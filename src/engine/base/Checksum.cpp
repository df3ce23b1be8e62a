#include "engine/base/Checksum.h"

#include <zlib.h>

namespace engine {

uint32_t Checksum(std::string_view bytes) {
  return uint32_t(::crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

}  // namespace engine
