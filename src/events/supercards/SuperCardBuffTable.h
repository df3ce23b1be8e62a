#pragma once
// The super cards. Each makes a pair of special pieces stronger.
#include "config/Table.h"

namespace events {

enum class SuperCardBuffType { SuperBomb = 1, SuperRocket = 2, GhostPlane = 3 };

struct SuperCardBuffTableData {
  int id = 0;  // SuperCardBuffType
  int NameId = 0, InfoId = 0;
  std::string VideoName;  // the template of a small scene that shows what it does
  FIELDS(id, NameId, InfoId, VideoName)
};
using SuperCardBuffTable = config::Table<SuperCardBuffTableData, &SuperCardBuffTableData::id>;

}  // namespace events

namespace config::GameTable {
inline events::SuperCardBuffTable SuperCardBuffTableAsset;
}
