/*
 * Works out what a level asks for, once over all its boards and once for the board in play. Both
 * read the target lists of the level, one list for each board. The sum over boards takes each
 * number from CountWanted, which knows ducks as a total of the whole level.
 */
#include "level/LevelTargets.h"

#include <algorithm>

#include "board/blockers/core/BlockerKinds.h"
#include "board/multiboard/DuckMultiBoardProgressController.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "level/LevelManager.h"

namespace level {

int CountWanted(const config::LevelScriptableData& level, const config::LevelTargetData& target) {
  using Ducks = board::DuckMultiBoardProgressController;
  // Without a configured duck count, or when it comes to 0, the target's own number holds.
  const bool isOfAllBoards = board::IsDuck(target.type) && Ducks::IsConfigured(level);
  const int ducks = isOfAllBoards ? Ducks::ComputeConfiguredDuckCount(level) : 0;
  return ducks > 0 ? ducks : target.count;
}

std::vector<config::LevelTargetData> TargetsOfLevel(const config::LevelScriptable& level) {
  std::vector<config::LevelTargetData> all;
  for (const std::vector<config::TargetData>& board : level.TargetDataList) {
    for (const config::TargetData& target : board) {
      const int type = target.lvldata->type, count = CountWanted(level.data, *target.lvldata);
      const auto same = std::ranges::find(all, type, &config::LevelTargetData::type);
      if (same == all.end()) {
        all.push_back({.type = type, .count = count});
      } else if (!board::IsDuck(type)) {
        // Boards that want 10 and 15 of one type give 25. Ducks keep the number of their first
        // entry, as adding up a total of all boards would count them again.
        same->count += count;
      }
    }
  }
  return all;
}

std::vector<config::TargetData> TargetsOfBoard() {
  // Static, because the returned target keeps a pointer to it after the function has ended.
  static const config::LevelTargetData kWall{.type = board::BlockerID::wall_tnt_id, .count = 1};
  const LevelManager& manager = LevelManager::Instance();
  const config::LevelScriptable& level = manager.CurrentLevelScriptable();
  // Has to precede the clamp, whose upper bound would be -1 for an empty list. With three boards,
  // an index of 3 becomes 2.
  if (level.TargetDataList.empty()) return {};
  const int index = std::clamp(manager.UnlockMapIndex, 0, int(level.TargetDataList.size()) - 1);
  const auto* board = board::MultiBoardLevelDataUtility::GetBoardData(level.data, index);
  if (board && board::MultiBoardScrollHelper::HasWall(*board)) return {{.lvldata = &kWall, .needCollect = 1}};
  return level.TargetDataList[size_t(index)];
}

}  // namespace level
