#pragma once
// What there is to do on a land, in order: chapters, their regions, and in each region some tasks. A task asks
// for things on a path to be opened, the last of them its goal.
//
//   for (const auto* task : TasksOf(mapId, {.region = 2})) ...
#include <optional>

#include "config/Table.h"

namespace exploration {

struct FogExplorationTaskConfigTableData {
  static constexpr char separator = '|';
  int TaskId = 0, MapId = 0;
  int RegionId = 0, Chapter = 0;
  std::string TaskIcon;
  int TaskDescId = 0;    // a text
  int CollectCount = 0;  // things to open
  std::vector<int> PathItemIds;
  FIELDS(TaskId, MapId, RegionId, Chapter, TaskIcon, TaskDescId, CollectCount, PathItemIds)
};
using FogExplorationTaskConfigTable =
    config::Table<FogExplorationTaskConfigTableData, &FogExplorationTaskConfigTableData::TaskId>;

struct FogExplorationChapterConfigTableData {
  static constexpr char separator = '|';
  int ID = 0, MapID = 0, ChapterID = 0;
  std::string StartTimeLineName;  // the scene that it begins with
  int ChapterRewardID = 0;
  FIELDS(ID, MapID, ChapterID, StartTimeLineName, ChapterRewardID)
};
using FogExplorationChapterConfigTable = config::Table<FogExplorationChapterConfigTableData>;

using TaskRow = FogExplorationTaskConfigTableData;
struct TaskPlace {
  std::optional<int> region = {}, chapter = {};  // without them: all of the land
};
std::vector<const TaskRow*> TasksOf(int mapId, TaskPlace place = {});           // by their ids
const FogExplorationChapterConfigTableData* ChapterOf(int mapId, int chapter);  // null: there is none

}  // namespace exploration

namespace config::GameTable {
inline exploration::FogExplorationTaskConfigTable FogExplorationTaskConfigTableAsset;
inline exploration::FogExplorationChapterConfigTable FogExplorationChapterConfigTableAsset;
}  // namespace config::GameTable
