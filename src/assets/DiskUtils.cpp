/*
 * Measures the free space where the game keeps its files and weighs a download against it, less
 * the reserve. All judgements go through Check, which only calculates, so the measuring stays
 * apart from it.
 */
#include "assets/DiskUtils.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Format.h"
#include "engine/files/Files.h"

namespace assets::DiskUtils {

int64_t GetAvailableSpaceBytes() {
  std::error_code error;
  const auto space = std::filesystem::space(engine::Files::PersistentFolder(), error);
  return error ? -1 : int64_t(space.available);
}

SpaceCheckResult Check(int64_t requiredBytes, int64_t availableBytes) {
  SpaceCheckResult result{.RequiredBytes = requiredBytes, .AvailableBytes = availableBytes};
  // With 60 MB free 10 MB are usable, and a request for 12 MB falls 2 MB short. An unmeasured -1
  // ends up as 0 usable.
  result.UsableBytes = std::max<int64_t>(0, availableBytes - SystemReservedSpaceBytes);
  result.HasEnoughSpace = result.UsableBytes >= requiredBytes;
  result.ShortfallBytes = std::max<int64_t>(0, requiredBytes - result.UsableBytes);
  return result;
}

bool HasEnoughSpace(int64_t requiredBytes) {
  const int64_t available = GetAvailableSpaceBytes();
  return available < 0 || Check(requiredBytes, available).HasEnoughSpace;
}

int64_t GetUsableSpaceBytes() { return Check(0, GetAvailableSpaceBytes()).UsableBytes; }

std::string FormatBytes(int64_t bytes) {
  if (bytes < 0) return "Unknown";
  constexpr const char* kUnits[] = {"B", "KB", "MB", "GB", "TB"};
  auto value = double(bytes);
  size_t unit = 0;
  for (; value >= 1024 && unit + 1 < std::size(kUnits); ++unit) value /= 1024;
  std::string number = engine::Format("{:.2f}", value);
  // The two decimals guarantee a point, so only zeros behind it go: 102400 bytes give "100.00",
  // then "100.", then "100".
  number.erase(number.find_last_not_of('0') + 1);
  if (number.ends_with('.')) number.pop_back();
  return number + " " + kUnits[unit];
}

}  // namespace assets::DiskUtils
