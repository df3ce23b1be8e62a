#pragma once
// The sounds, by id.
#include "config/Table.h"

namespace config {

struct AudiosTableData {
  int ID = 0;
  std::string Name;     // of the clip
  float Volume = 1;     // 0 to 1
  float LimitTime = 0;  // seconds in which it isn't played again, for sounds that many pieces make at once
  int UseScene = 0;     // nobody reads it
  FIELDS(ID, Name, Volume, LimitTime, UseScene)
};
using AudiosTable = Table<AudiosTableData>;

namespace GameTable {
inline AudiosTable AudiosTableAsset;
}
}  // namespace config
