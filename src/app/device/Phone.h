#pragma once
// What only the phone itself knows and can do. Its own layer hands it in before the game starts; without one,
// the game runs on a Desktop. The game asks Platform and VibrateManager, not this.
//
// That layer also tells the window (engine/window/Window.h) which part of the screen is free, by SetSafeArea, and when
// the phone takes the fingers back for a gesture of its own, by CancelFingers. Else a swipe back is a tap as well.
// And before the game starts, it says where all is kept, by engine::Files::SetPersistentFolder: Android names no folder
// that may be written to.
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/NamedEnum.h"
#include "core/OutsideService.h"
#include "engine/text/Font.h"

namespace app {

class PhoneNotifications;

// The ids by which services know this install. Players keep the number of their kind: don't renumber.
NAMED_ENUM(CUIDType, int32_t, GAID, UUID, IDFA, IDFV, DIID, AIID, None)
NAMED_ENUM(IDsError, int32_t, NOT_ERR, NOT_INIT, NOT_GOT, INIT_ERR, AF_ERR)
struct FoundId {
  std::string id;
  IDsError error = IDsError::NOT_GOT;
};
struct CustomerId : FoundId {
  CUIDType type = CUIDType::None;
};

// Read once, at the start.
struct DeviceFacts {
  std::string DeviceId;  // empty where there is none: the game makes one up, and keeps it
  std::string DeviceModel = "editor", DeviceBrand = "editor";
  std::string DeviceOsVersion = "editor", OperatingSystem = "desktop", FingerPrint;
  int DeviceSDK = 0;  // of the operating system
  std::string VersionCode = "0", VersionName;
  std::string CurrentCountry = "CN", SimCountryCode = "editor", DeviceDefaultLanguage = "editor";
  std::string GenUUID32 = "none", UserAgent, NetworkType;
  bool IsTablet = false, IsFoldable = false;
  double FontSize = 1;  // the player's own scale

  int ScreenRealWidth = 0, ScreenRealHeight = 0;  // pixels
  std::string ScreenWidthDP, ScreenHeightDP;      // the same, independent of how fine they are
  double ScreenDensity = 1;                       // pixels for each of these
  std::string CpuModel, CPUArchitecture = "none";
  int CPUCores = 1, CPUMaxFreqKHz = -1;
  int DeviceRAM = 0, APPJavaMaxRAM = 0;
};

// What stands in DeviceDefaultLanguage for a language as phones write it: "de" for "de_AT", "zhSimplified" for
// "zh-Hans-CN", "id" for the older "in".
std::string LanguageOfLocale(std::string_view locale);

// The graphics and the memory by which a quality is chosen; megabytes.
struct DeviceHardware {
  bool AstcSupports = false;  // compressed textures of 4 × 4 pixels
  int GraphicsDeviceVendorID = 0;
  int GraphicsMemorySize = 0, SystemMemorySize = 0;
  std::string GraphicsDeviceName;
};

// What reports tell of the graphics; the phone's own words.
struct GraphicsFacts {
  std::string DeviceName, ProcessorType, GraphicsDeviceVersion;
  int GraphicsDeviceID = 0, GraphicsShaderLevel = 0, MaxTextureSize = 0, DeviceRefreshRate = 0;
  int SupportsMultisampledTextures = 0;
  bool GraphicsMultiThreaded = false, SupportsComputeShaders = false, SupportsInstancing = false;
  bool IsEmulatorDevice = false;
};

// Changes while the game runs.
struct DeviceMemory {
  int DeviceAvailRAM = 0, DeviceThreshold = 0, APPTotalRAM = 0;
  bool DeviceIsLowMemory = false;
};

class Phone : public core::OutsideService<Phone, class Desktop> {
 public:
  virtual DeviceFacts Facts() = 0;
  virtual std::optional<DeviceHardware> Hardware() = 0;  // none: strong enough for everything
  virtual GraphicsFacts Graphics() = 0;
  virtual DeviceMemory Memory() = 0;

  virtual bool IsConnected() = 0;  // changes are told to Platform::OnConnectivityChanged
  // The answer may come from any thread, or never.
  virtual void RequestAdvertisingId(std::function<void(std::string id)> answer) = 0;

  // The game asks IDs. Answers to requests may come from any thread, too.
  virtual void InitIds(const std::string& knownCustomerId) = 0;  // before the others, once
  virtual CustomerId GetCUID() = 0;
  virtual void GetCUIDAsync(std::function<void(CustomerId)> answer) = 0;
  virtual void GetAppInstallIDAsync(std::function<void(FoundId)> answer) = 0;
  virtual std::string GetDeviceInstallId() = 0;

  virtual PhoneNotifications* Notifications() = 0;  // null: it has none
  virtual std::string DefaultPreference(std::string_view key) = 0;
  virtual std::optional<engine::Font::PhonesFont> FontWith(char32_t letter) = 0;  // of its own; with outlines
  // Its keyboard, which neither closes nor leaves its page of faces: on Android by InputMethodManager.restartInput.
  virtual void ForgetTyped() = 0;

  virtual void Restart() = 0;  // what it begins has to outlive the process, which ends right after
  virtual void ShowHomeScreen() = 0;
  virtual void OpenPage(const std::string& address) = 0;
  virtual void ShowReviewSheet() = 0;  // the store's own; nobody learns whether the player rated

  virtual bool HasVibrator() = 0;
  virtual void Vibrate(int milliseconds, int amplitude) = 0;  // to 255
  virtual void VibrateAsUsual() = 0;                          // the phone's own pulse
};

// Knows nothing of itself that would count, is always connected, and belongs to nobody whom a service knows.
class Desktop : public Phone {
 public:
  DeviceFacts Facts() override { return {}; }
  std::optional<DeviceHardware> Hardware() override { return {}; }
  GraphicsFacts Graphics() override { return {}; }
  DeviceMemory Memory() override { return {}; }
  bool IsConnected() override { return true; }
  void RequestAdvertisingId(std::function<void(std::string id)> answer) override { answer({}); }
  void InitIds(const std::string&) override {}
  CustomerId GetCUID() override { return {}; }
  void GetCUIDAsync(std::function<void(CustomerId)> answer) override { answer(GetCUID()); }
  void GetAppInstallIDAsync(std::function<void(FoundId)> answer) override { answer({}); }
  std::string GetDeviceInstallId() override { return {}; }
  PhoneNotifications* Notifications() override { return nullptr; }
  std::string DefaultPreference(std::string_view) override { return {}; }
  std::optional<engine::Font::PhonesFont> FontWith(char32_t letter) override;
  void ForgetTyped() override {}
  void Restart() override {}
  void ShowHomeScreen() override {}
  void OpenPage(const std::string&) override {}
  void ShowReviewSheet() override;
  bool HasVibrator() override { return false; }
  void Vibrate(int, int) override {}
  void VibrateAsUsual() override {}
};

}  // namespace app
