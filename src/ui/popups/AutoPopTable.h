#pragma once
// Where each pop-up waits in the queue: its screen, its group and its place in the group. What has the larger
// number is shown earlier.
#include "config/Table.h"

namespace ui {

struct AutoPopTableData {
  int id = 0;        // UIPopDefinitionEnum
  int scene = 0;     // UIPopSceneEnum
  int group = 0;     // a group that has begun is shown to its end
  int priority = 0;  // within the group
  FIELDS(id, scene, group, priority)
};
using AutoPopTable = config::Table<AutoPopTableData, &AutoPopTableData::id>;

}  // namespace ui

namespace config::GameTable {
inline ui::AutoPopTable AutoPopTableAsset;
}
