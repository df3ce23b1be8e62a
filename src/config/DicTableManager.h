#pragma once
// The game doesn't use this yet.
// Three texts that many screens show.
#include <string>

#include "config/GameTable.h"

namespace config {

class DicTableManager {
 public:
  static std::string AddFiveOrHalfQuitSaveStr() { return GameTable::GetStr(10083); }
  static std::string InsideBoostTipDescStr() { return GameTable::GetStr(10145); }
  static std::string SeasonBeatLevel() { return GameTable::GetStr(20167); }
};

}  // namespace config
