#pragma once
// The levels of all small games.
#include "config/Table.h"

namespace minigames {

struct MiniGamesLevelsTableData {
  int LevelID = 0;
  std::string PrefabName;               // its template
  bool IsNeedHotfix = false;            // it comes with a download of its own, "minigame_" and its number
  std::vector<std::string> PreLoadAbs;  // read by nobody
  FIELDS(LevelID, PrefabName, IsNeedHotfix, PreLoadAbs)
};

using MiniGamesLevelsTable = config::Table<MiniGamesLevelsTableData, &MiniGamesLevelsTableData::LevelID>;

}  // namespace minigames

namespace config::GameTable {
inline minigames::MiniGamesLevelsTable MiniGamesLevelsTableAsset;
}
