#pragma once
// The app and the device in the words and units of the experiments' server. They are those of the start, also
// when the player travels or takes out the SIM card later on.
#include <cstdint>
#include <optional>
#include <string>

#include "core/SingletonBase.h"

namespace app {

// What isn't known is empty.
class PlatformPropertyManager : public core::SingletonBase<PlatformPropertyManager> {
 public:
  std::string GetBundleId() const;
  std::string GetAppVersion() const;
  std::optional<int> GetAppVersionCode() const;

  std::string GetOsVersion() const;
  std::string GetDeviceBrand() const;
  std::string GetDeviceModel() const;
  std::string GetDeviceType() const { return "Phone"; }  // tablets, too
  std::optional<int64_t> GetMemorySize() const;          // megabytes
  std::optional<int> GetCpuCoreCount() const;
  std::optional<int64_t> GetMaxCpuFreq() const;  // 1024 for each megahertz

  std::string GetLocaleLanguage() const;
  std::string GetLocaleCountry() const;  // "US"
  std::string GetSimCountry() const;
  std::optional<int> GetTimezone() const { return m_timezone; }  // seconds ahead of UTC, without summer time
  double GetSystemFontSize() const;                              // 1 unless the player chose another

  std::optional<int> GetScreenWidthInPx() const;
  std::optional<int> GetScreenHeightInPx() const;
  std::optional<int> GetScreenWidthInDp() const;  // the same, independent of how fine they are
  std::optional<int> GetScreenHeightInDp() const;

 private:
  friend class core::SingletonBase<PlatformPropertyManager>;
  PlatformPropertyManager();
  const int m_timezone;
};

}  // namespace app
