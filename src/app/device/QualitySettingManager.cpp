/*
 * Grades the device from its hardware and sets the drawing accordingly. Init loads the table of
 * thresholds, grades, then sets particle shadows, resolution and smoothing. The frame rate follows
 * only when SetTargetFrame is called, which needs the grade and so belongs after Init.
 */
#include "app/device/QualitySettingManager.h"

#include "config/GameTable.h"
#include "config/tables/QualitySettingTable.h"
#include "engine/draw/Drawing.h"
#include "engine/particles/ParticleShadow.h"
#include "engine/window/Window.h"

namespace app {
namespace {

constexpr int kIntegratedGraphics = 0x8086;  // the vendor of graphics that are part of a PC's processor
constexpr int kLowMemorySize = 3072, kSmoothMemorySize = 6144;

}  // namespace

void QualitySettingManager::Init() {
  const auto hardware = Phone::Current().Hardware();
  // Without hardware data the grade stays High and the drawing isn't touched.
  if (!hardware) return;
  constexpr const char* kTable = "QualitySettingTable";
  // Has to be done before the grading below, which looks up its rows.
  config::GameTable::LoadConfigSync(kTable, config::ContentPackage::Main,
                                    *config::GameTable::FindTable(kTable));
  QualityLevel = GetAndroidDeviceLevel(*hardware);
  engine::ParticleShadow::AreDrawn = !IsAssetLow();
  const bool isSmooth =
      QualityLevel == EQualityLevel::High && hardware->SystemMemorySize >= kSmoothMemorySize;
  engine::Drawing::SetDetail(
      {.resolution = QualityLevel == EQualityLevel::SuperLow ? 0.8f : 1.0f, .samples = isSmooth ? 2 : 0});
}

// Goes from the weakest grade up, and the first threshold that isn't exceeded decides. With 1000,
// 2000 and 4000 as thresholds, graphics memory of 2000 gives Low, 3000 gives Middle and 5000 High.
EQualityLevel QualitySettingManager::GetAndroidDeviceLevel(const DeviceHardware& device) {
  if (!device.AstcSupports) return EQualityLevel::SuperLow;
  if (device.GraphicsDeviceVendorID == kIntegratedGraphics) return EQualityLevel::Low;
  auto fits = [&](EQualityLevel level) {
    const auto* row = config::GameTable::QualitySettingTableAsset.Lookup(int(level));
    return row && device.GraphicsMemorySize <= row->GraphicsMemorySizeAndroid;
  };
  if (fits(EQualityLevel::SuperLow)) return EQualityLevel::SuperLow;
  if (fits(EQualityLevel::Low)) return EQualityLevel::Low;
  if (!fits(EQualityLevel::Middle)) return EQualityLevel::High;
  // Middle also needs more than kLowMemorySize of system memory; exactly that much is still Low.
  return device.SystemMemorySize > kLowMemorySize ? EQualityLevel::Middle : EQualityLevel::Low;
}

void QualitySettingManager::SetTargetFrame() const {
  engine::Window::SetFrameRate(QualityLevel == EQualityLevel::SuperLow ? 30 : 60);
}

}  // namespace app
