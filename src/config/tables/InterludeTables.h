#pragma once
// The screens between two scenes: which change of state shows one, and from which template it is made.
#include "config/Table.h"

namespace config {

struct InterludeChangeStateTableData {
  int ID = 0;
  int LastStateId = 0, NextStateId = 0;  // nobody reads them
  std::string Condictions;               // nobody reads it
  int LoadBundleId = 0;
  FIELDS(ID, LastStateId, NextStateId, Condictions, LoadBundleId)
};
using InterludeChangeStateTable = Table<InterludeChangeStateTableData, nullptr>;

struct InterludeResourcesTableData {
  int SceneID = 0;
  std::string PrefabName;
  FIELDS(SceneID, PrefabName)
};
using InterludeResourcesTable = Table<InterludeResourcesTableData, &InterludeResourcesTableData::SceneID>;

namespace GameTable {
inline InterludeChangeStateTable InterludeChangeStateTableAsset;
inline InterludeResourcesTable InterludeResourcesTableAsset;
}  // namespace GameTable
}  // namespace config
