#pragma once
// What only the phone itself knows and can do. Its own layer hands it in before the game starts; without one,
// on a desktop, the answers are the ones given here. The game asks Platform and VibrateManager, not this.
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/NamedEnum.h"
#include "core/ServiceBase.h"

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

class Phone : public core::ServiceBase<Phone> {
 public:
  virtual DeviceFacts Facts() { return {}; }
  virtual std::optional<DeviceHardware> Hardware() { return {}; }  // none: strong enough for everything
  virtual GraphicsFacts Graphics() { return {}; }
  virtual DeviceMemory Memory() { return {}; }

  virtual bool IsConnected() { return true; }  // changes are told to Platform::OnConnectivityChanged
  // The answer may come from any thread, or never.
  virtual void RequestAdvertisingId(std::function<void(std::string id)> answer) { answer({}); }

  // The game asks IDs. Answers to requests may come from any thread, too.
  virtual void InitIds(const std::string& /*knownCustomerId*/) {}  // before the others, once
  virtual CustomerId GetCUID() { return {}; }
  virtual void GetCUIDAsync(std::function<void(CustomerId)> answer) { answer(GetCUID()); }
  virtual void GetAppInstallIDAsync(std::function<void(FoundId)> answer) { answer({}); }
  virtual std::string GetDeviceInstallId() { return {}; }

  virtual PhoneNotifications* Notifications() { return nullptr; }  // null: it has none
  virtual std::string DefaultPreference(std::string_view /*key*/) { return {}; }

  virtual void Restart() {}
  virtual void ShowHomeScreen() {}
  virtual void OpenPage(const std::string& /*address*/) {}
  virtual void ShowReviewSheet();  // the store's own; nobody learns whether the player rated

  virtual bool HasVibrator() { return false; }
  virtual void Vibrate(int /*milliseconds*/, int /*amplitude, to 255*/) {}
  virtual void VibrateAsUsual() {}  // the phone's own pulse
};

}  // namespace app
