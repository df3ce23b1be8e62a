#pragma once
// What the versions of the game bring, for those who update.
#include "config/Table.h"

namespace config {

struct UpgradeNoticeTableData {
  int Id = 0;
  int Version = 0;           // told from this version code on
  int Title = 0, Desc = 0;   // texts
  int Reward = 0;            // a bundle
  int PreVersionLimit = -1;  // not to those who come from an older one; -1: to all
  FIELDS(Id, Version, Title, Desc, Reward, PreVersionLimit)
};

struct UpgradeNoticeTable : Table<UpgradeNoticeTableData, &UpgradeNoticeTableData::Id> {
  // The newest that this version has; null when there is none.
  const UpgradeNoticeTableData* GetUpgradeNoticeDataByVersionCode(int version) const;
};

namespace GameTable {
inline UpgradeNoticeTable UpgradeNoticeTableAsset;
}
}  // namespace config
