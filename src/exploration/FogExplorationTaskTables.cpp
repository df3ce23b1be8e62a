/*
 * Filters the rows of the task and chapter tables for one land and returns pointers into those
 * tables, which the caller doesn't own.
 */
#include "exploration/FogExplorationTaskTables.h"

#include <algorithm>

namespace exploration {

std::vector<const TaskRow*> TasksOf(int mapId, TaskPlace place) {
  std::vector<const TaskRow*> tasks;
  for (const TaskRow& row : config::GameTable::FogExplorationTaskConfigTableAsset.Rows()) {
    // A missing region or chapter falls back to the row's own value and so matches itself: with
    // {.region = 2}, rows of region 2 pass whatever their chapter.
    if (row.MapId == mapId && row.RegionId == place.region.value_or(row.RegionId) &&
        row.Chapter == place.chapter.value_or(row.Chapter)) {
      tasks.push_back(&row);
    }
  }
  std::ranges::sort(tasks, {}, &TaskRow::TaskId);
  return tasks;
}

const FogExplorationChapterConfigTableData* ChapterOf(int mapId, int chapter) {
  const auto& rows = config::GameTable::FogExplorationChapterConfigTableAsset.Rows();
  const auto found = std::ranges::find_if(
      rows, [=](const auto& row) { return row.MapID == mapId && row.ChapterID == chapter; });
  return found == rows.end() ? nullptr : &*found;
}

}  // namespace exploration
