#pragma once
// How the streak event runs in each of its groups.
#include "config/Table.h"

namespace events {

enum class StreakType { Three = 0, Five = 1 };

struct StreakData {
  int ID = 0;             // GroupId of TimeSyntaxActivityConfigTable
  int Type = 0;           // StreakType
  bool IsAlways = false;  // the rank goes on from one run of the event to the next
  FIELDS(ID, Type, IsAlways)
};
using StreakTable = config::Table<StreakData>;

}  // namespace events

namespace config::GameTable {
inline events::StreakTable StreakTableAsset;
}
