#pragma once
// Weak phones see no adverts, or get them in a simpler way.
#include <string>

#include "config/Table.h"
#include "player/User.h"

namespace adverts {

struct DeviceInfoTableData {
  int ID = 0;
  std::string MobileModel, GpuName;
  int MemThreshold = 0;  // megabytes
  int AdWay = 0;         // DeviceInfoAdWay
  int CheckType = 0;     // what has to fit: see AdWayOf
  FIELDS(ID, MobileModel, GpuName, MemThreshold, AdWay, CheckType)
};
using DeviceInfoTable = config::Table<DeviceInfoTableData>;

struct DeviceKind {
  int megabytes = 0;  // 0: not known
  std::string model, gpu;
};
player::DeviceInfoAdWay AdWayOf(const DeviceKind& device, const DeviceInfoTable& table);
player::DeviceInfoAdWay AdWayOfDevice();

}  // namespace adverts

namespace config::GameTable {
inline adverts::DeviceInfoTable DeviceInfoTableAsset;
}
