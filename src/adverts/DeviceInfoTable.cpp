/*
 * Chooses how adverts are given on a phone from its memory, model and graphics chip, by going
 * through the configured rows in order. AdWayOfDevice fills in the values of the real phone.
 */
#include "adverts/DeviceInfoTable.h"

#include "app/device/Platform.h"

namespace adverts {

using player::DeviceInfoAdWay;

// The last row that fits counts; "no adverts" is final.
DeviceInfoAdWay AdWayOf(const DeviceKind& device, const DeviceInfoTable& table) {
  constexpr int kTooLittle = 1056;
  DeviceInfoAdWay way = DeviceInfoAdWay::Default;
  // Has to come before the next check, where an unknown size of 0 would count as too little.
  if (device.megabytes == 0) return way;
  if (device.megabytes <= kTooLittle) return DeviceInfoAdWay::NoAd;
  for (const DeviceInfoTableData& row : table.Rows()) {
    const bool isModel = !row.MobileModel.empty() && row.MobileModel == device.model;
    const bool isGpu = !row.GpuName.empty() && row.GpuName == device.gpu;
    const bool isWeak = device.megabytes <= row.MemThreshold;
    // For this check type a weak phone of the model gets no adverts, whatever the row's AdWay says
    // and whichever chip it has.
    if (row.CheckType == 0 && isModel && isWeak) return DeviceInfoAdWay::NoAd;
    const bool fits = (row.CheckType == 0 && isModel && isGpu) || (row.CheckType == 1 && isGpu && isWeak) ||
                      (row.CheckType == 2 && isModel && isGpu && isWeak);
    if (fits) way = DeviceInfoAdWay(row.AdWay);
    if (way == DeviceInfoAdWay::NoAd) return way;
  }
  return way;
}

DeviceInfoAdWay AdWayOfDevice() {
  const app::Platform& platform = app::Platform::Instance();
  const auto hardware = app::Phone::Current().Hardware();
  return AdWayOf({platform.DeviceRAM, platform.DeviceModel, hardware ? hardware->GraphicsDeviceName : ""},
                 config::GameTable::DeviceInfoTableAsset);
}

}  // namespace adverts
