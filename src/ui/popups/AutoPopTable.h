#pragma once
// Where each pop-up waits in the queue: its screen, its group and its place in the group. What has the larger
// number is shown earlier.
#include "config/CodeNames.h"
#include "config/Table.h"
#include "ui/popups/UIPopDefinitionEnum.h"

namespace ui {

struct AutoPopTableData {
  int id = 0;        // UIPopDefinitionEnum
  int scene = 0;     // UIPopSceneEnum
  int group = 0;     // a group that has begun is shown to its end
  int priority = 0;  // within the group
  FIELDS(id, scene, group, priority)
  static constexpr config::CodeNames Codes[] = {{"id", EnumItems(UIPopDefinitionEnum())},
                                                {"scene", EnumItems(UIPopSceneEnum())}};
};
using AutoPopTable = config::Table<AutoPopTableData, &AutoPopTableData::id>;

}  // namespace ui

namespace config::GameTable {
inline ui::AutoPopTable AutoPopTableAsset;
}
