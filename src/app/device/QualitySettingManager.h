#pragma once
// How much this phone can do, graded once at the start. Weak ones get cheaper effects, a gentler way to load
// and fewer pictures a second; a step of the game is the same everywhere.
//
//   if (QualitySettingManager::Instance().IsAssetLow()) ...
#include "app/device/Phone.h"
#include "core/SingletonBase.h"

namespace app {

enum class EQualityLevel { SuperLow = 1, Low, Middle, High };

class QualitySettingManager : public core::SingletonBase<QualitySettingManager> {
 public:
  void Init();
  EQualityLevel QualityLevel = EQualityLevel::High;

  bool IsAssetLow() const { return QualityLevel <= EQualityLevel::Low; }  // simple effects and animations
  bool IsLoadingLow() const { return QualityLevel <= EQualityLevel::Low; }
  bool IsLoadingMiddle() const { return QualityLevel == EQualityLevel::Middle; }
  bool IsLoadingHigh() const { return QualityLevel == EQualityLevel::High; }

  // By the thresholds of QualitySettingTable; one that is missing there rules nothing out.
  static EQualityLevel GetAndroidDeviceLevel(const DeviceHardware& device);
  void SetTargetFrame() const;

 private:
  friend class core::SingletonBase<QualitySettingManager>;
  QualitySettingManager() = default;
};

}  // namespace app
