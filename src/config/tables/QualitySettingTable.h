#pragma once
// What a device must have for each quality level. Built into the program, so that it is there before the
// packages are.
#include "config/Table.h"

namespace config {

struct QualitySettingTableData {
  int ID = 0;                                        // 1 lowest to 4 high
  int ProcessorFrequency = 0;                        // nobody reads it
  int MemorySizeAndroid = 0;                         // nobody reads it
  int GraphicsMemorySizeAndroid = 0;                 // megabytes
  int MemorySizeIos = 0, GraphicsMemorySizeIos = 0;  // nobody reads them
  int GraphicsShaderLevel = 0;
  FIELDS(ID, ProcessorFrequency, MemorySizeAndroid, GraphicsMemorySizeAndroid, MemorySizeIos,
         GraphicsMemorySizeIos, GraphicsShaderLevel)
};
using QualitySettingTable = Table<QualitySettingTableData>;

namespace GameTable {
inline QualitySettingTable QualitySettingTableAsset;
}
}  // namespace config
