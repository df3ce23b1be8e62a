#pragma once
#include <malloc.h>

namespace pack {

// Painters take and return large canvases all the time: the process keeps their memory.
inline void KeepFreedMemory() {
  constexpr int kLargest = 32 << 20;
  mallopt(M_MMAP_THRESHOLD, kLargest);
  mallopt(M_TRIM_THRESHOLD, 1 << 30);
}

}  // namespace pack
