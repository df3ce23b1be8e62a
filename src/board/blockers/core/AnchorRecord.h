#pragma once
// What a level says of one obstacle over several cells: the record of its upper left cell, or null.
//
//   const auto* record = FindRecord(Level().CurrentLevelScriptableData->MapBlockDataList, SelfTiled);
#include <algorithm>
#include <vector>

#include "board/cells/Tiled.h"

namespace board {

template <class Record>
const Record* FindRecord(const std::vector<Record>& records, const Tiled* anchor) {
  auto at = std::find_if(records.begin(), records.end(),
                         [&](const Record& record) { return anchor && record.TiledGuid == anchor->Guid(); });
  return at == records.end() ? nullptr : &*at;
}

}  // namespace board
