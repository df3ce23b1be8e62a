#pragma once
// Whether a download fits on the phone. Some room always stays free for the phone itself. Sizes in bytes.
#include <cstdint>
#include <string>

namespace assets::DiskUtils {

inline constexpr int64_t SystemReservedSpaceBytes = 50 << 20;

struct SpaceCheckResult {
  int64_t RequiredBytes = 0;
  int64_t AvailableBytes = 0;  // -1 when it can't be measured
  int64_t UsableBytes = 0;     // what is left of it beyond the reserve
  bool HasEnoughSpace = false;
  int64_t ShortfallBytes = 0;
};

int64_t GetAvailableSpaceBytes();  // where the game keeps its files; -1 when it can't be measured
SpaceCheckResult Check(int64_t requiredBytes, int64_t availableBytes);
bool HasEnoughSpace(int64_t requiredBytes);  // where nothing can be measured, a download may be tried
int64_t GetUsableSpaceBytes();
std::string FormatBytes(int64_t bytes);  // "1.5 KB"

}  // namespace assets::DiskUtils
