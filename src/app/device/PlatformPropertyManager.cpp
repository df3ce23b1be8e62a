/*
 * Translates the facts that Platform holds into the values the experiments' server expects. The
 * getters read those facts at each call, so Platform::Init has to come first; only the time zone
 * is worked out once, in the constructor. Small helpers turn unusable numbers and country codes
 * into empty values and convert pixels.
 */
#include "app/device/PlatformPropertyManager.h"

#include <algorithm>
#include <ctime>

#include "app/device/Platform.h"
#include "db/OldTexts.h"

namespace app {
namespace {

const DeviceFacts& Facts() { return Platform::Instance(); }

// Zero and negative numbers count as unknown.
template <class T>
std::optional<T> Known(T value) {
  return value > 0 ? std::optional(value) : std::nullopt;
}

// A desktop says "editor" in its place.
std::string Country(std::string code) {
  // "us" becomes "US"; anything that isn't two characters long becomes empty.
  if (code.size() != 2) return {};
  for (char& letter : code) {
    if (letter >= 'a' && letter <= 'z') letter += 'A' - 'a';
  }
  return code;
}

// Rounds to the nearest: 1440 pixels at a density of 3.5 are 411.4, so 411. The check also keeps a
// density of 0 out of the division.
std::optional<int> InDp(std::optional<int> pixels) {
  const double density = Facts().ScreenDensity;
  if (!pixels || density <= 0) return {};
  return int(*pixels / density + 0.5);
}

// Months count from 0. Berlin has 3600 in January and 7200 in July, Sydney 39600 and 36000; the
// smaller one is the time without summer time in both halves of the world.
int SecondsAheadOfUtc(int month) {
  std::tm day{};
  // Years count from 1900, so 126 is 2026; -1 leaves it to mktime whether summer time applies.
  day.tm_year = 126, day.tm_mon = month, day.tm_mday = 1, day.tm_hour = 12, day.tm_isdst = -1;
  // Called for what it fills in: tm_gmtoff is read below.
  std::mktime(&day);
  return int(day.tm_gmtoff);
}

}  // namespace

// Summer, wherever it is, only moves clocks forward.
PlatformPropertyManager::PlatformPropertyManager()
    : m_timezone(std::min(SecondsAheadOfUtc(0), SecondsAheadOfUtc(6))) {}

std::string PlatformPropertyManager::GetBundleId() const { return Platform::Instance().PackageName(); }
std::string PlatformPropertyManager::GetAppVersion() const { return Facts().VersionName; }
std::optional<int> PlatformPropertyManager::GetAppVersionCode() const {
  int code = 0;
  return db::ParseInto(Facts().VersionCode, code) ? std::optional(code) : std::nullopt;
}

std::string PlatformPropertyManager::GetOsVersion() const { return Facts().DeviceOsVersion; }
std::string PlatformPropertyManager::GetDeviceBrand() const { return Facts().DeviceBrand; }
std::string PlatformPropertyManager::GetDeviceModel() const { return Facts().DeviceModel; }
std::optional<int64_t> PlatformPropertyManager::GetMemorySize() const {
  return Known<int64_t>(Facts().DeviceRAM);
}
std::optional<int> PlatformPropertyManager::GetCpuCoreCount() const { return Known(Facts().CPUCores); }
std::optional<int64_t> PlatformPropertyManager::GetMaxCpuFreq() const {
  // The division comes first and drops the fraction: 2841600 kHz are 2841 MHz, which gives
  // 2909184.
  return Known<int64_t>(int64_t(Facts().CPUMaxFreqKHz / 1000) * 1024);
}

std::string PlatformPropertyManager::GetLocaleLanguage() const { return Facts().DeviceDefaultLanguage; }
std::string PlatformPropertyManager::GetLocaleCountry() const { return Country(Facts().CurrentCountry); }
std::string PlatformPropertyManager::GetSimCountry() const { return Country(Facts().SimCountryCode); }
double PlatformPropertyManager::GetSystemFontSize() const { return Facts().FontSize; }

std::optional<int> PlatformPropertyManager::GetScreenWidthInPx() const {
  return Known(Facts().ScreenRealWidth);
}
std::optional<int> PlatformPropertyManager::GetScreenHeightInPx() const {
  return Known(Facts().ScreenRealHeight);
}
std::optional<int> PlatformPropertyManager::GetScreenWidthInDp() const { return InDp(GetScreenWidthInPx()); }
std::optional<int> PlatformPropertyManager::GetScreenHeightInDp() const {
  return InDp(GetScreenHeightInPx());
}

}  // namespace app
