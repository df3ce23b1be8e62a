/*
 * Collects the ids of what occurs in the level, turns them into table rows and shows one card for
 * each title. BlocksOfLevel gathers blocks, cell features and targets in a set,
 * ObstacleInfosOfLevel finds, filters and sorts the rows, and OnShow builds the cards from them.
 * OpenObstacleInfo is the way in that also reports the opening and ends a running target tip.
 */
#include "boosters/obstacles/UICtrlObstacleInfo.h"

#include <algorithm>
#include <set>

#include "board/blockers/core/BlockTable.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "boosters/obstacles/ObstacleInfoGuideManager.h"
#include "config/level/TargetData.h"
#include "config/tables/IconTable.h"
#include "core/utils/Objects.h"
#include "level/LevelManager.h"
#include "level/windows/LevelReport.h"
#include "player/User.h"
#include "ui/core/GUIManager.h"

namespace boosters {
namespace {

// Whatever the level or its board began with, has now, or still asks for.
std::set<int> BlocksOfLevel() {
  const level::LevelManager& level = level::LevelManager::Instance();
  const config::LevelScriptableData* current = level.CurrentLevelScriptableData;
  std::set<int> blocks{kSpecialsInfo, kPairsInfo};
  // The level's data and the current data may name the same things; the set takes each id once.
  // The current data can be null.
  for (const config::LevelScriptableData* board : {&level.CurrentLevelScriptable().data, current}) {
    if (!board) continue;
    for (const auto& cell : board->tiledData) {
      for (const auto* list : {&cell.blockDataList, &cell.borderDataList}) {
        for (const auto& block : *list) blocks.insert(block.id);
      }
      if (cell.conveyerData) blocks.insert(kBeltInfo);
      if (cell.IsTeleportIn) blocks.insert(kPortalInfo);
      if (cell.moveDirectionData) blocks.insert(kFallsInfo);
    }
  }
  // Pieces that came onto the board during play are found here, as the data above need not name
  // them.
  for (const board::Blocker* blocker : level.Map().AllBlockers()) blocks.insert(blocker->Id());
  if (current && board::MultiBoardScrollHelper::HasWall(*current))
    blocks.insert(board::BlockerID::wall_tnt_id);
  if (!level.TargetDataList) return blocks;
  for (const config::TargetData& target : *level.TargetDataList) blocks.insert(target.lvldata->type);
  return blocks;
}

// Some are only explained to players of the first levels.
bool ShouldShow(int infoId) {
  constexpr int kFirstSteps = 1, kLastLevel = 5;
  return infoId != kFirstSteps || player::User::Instance().MaxLevel <= kLastLevel;
}

}  // namespace

ObstacleInfoRows ObstacleInfosOfLevel() {
  ObstacleInfoRows rows;
  std::set<int> titles;
  for (int block : BlocksOfLevel()) {
    const auto* row = FindObstacleInfo(block);
    // The title is noted last, so a row that is not to be shown does not use it up for another.
    // Block ids come in ascending order, and so of several rows with one title that of the lowest
    // block id stays.
    if (row && ShouldShow(row->ID) && titles.insert(row->TitleID).second) rows.push_back(row);
  }
  std::sort(rows.begin(), rows.end(), [](const auto* a, const auto* b) {
    // Compared with "greater", so both values descend: priority and ID of (2, 10), (5, 1) and (2,
    // 30) come out as (5, 1), (2, 30), (2, 10).
    return std::pair(a->SortPriority, a->ID) > std::pair(b->SortPriority, b->ID);
  });
  return rows;
}

void OpenObstacleInfo(std::string_view pageFrom) {
  level::ReportLevel(
      "ObstacleGuide_InLevel_Show",
      {"game_current_level", "page_from", "level_difficulty", "fail_times", "game_remain_step"},
      {{"page_from", std::string(pageFrom)},
       {"fail_times", std::to_string(player::User::Instance().MaxLevelFailCount().Get())},
       {"game_remain_step", std::to_string(level::LevelManager::Instance().CurrentLevelLimit())}});
  // Whoever opens the explanation has found it, so the targets need not shine any longer.
  ObstacleInfoGuideManager::CompleteCurrentGuide();
  UICtrlObstacleInfo::OpenUI();
}

void UIItemObstacleInfo::Init(const ObstacleInfoTableData& info) {
  GetNode().SetLocalScale(1);
  Title_txt->SetString(info.TitleID);
  Desc_txt->SetString(info.DescID);
  // The row's ID is tried as a block id for want of a sprite. If there is no such block either,
  // the image stays as it is.
  const board::BlockScriptableData* block = board::GetBlockData(info.ID);
  if (!info.InstructionPic.empty()) {
    core::Utils::SetSprite(Instruction_img, info.InstructionPic);
  } else if (block) {
    core::Utils::SetSprite(Instruction_img, config::GameTable::IconTableAsset.GetIcon(block->data.IconId));
  }
}

void UICtrlObstacleInfo::OnShow() {
  constexpr float kRow = 224, kAround = 258, kTallest = 1280;
  // The list is emptied first, so that a second showing does not add its cards to the old ones. An
  // item may be gone by now, hence the test.
  for (const auto& item : std::exchange(m_obstacleInfoItems, {})) {
    if (item) item->Recycle();
  }
  for (const ObstacleInfoTableData* info : ObstacleInfosOfLevel()) {
    auto* item = ui::GUIManager::Instance().AddUIItem<UIItemObstacleInfo>(uiview->ItemRoot.Get());
    if (!item) continue;
    item->Init(*info);
    m_obstacleInfoItems.emplace_back(item);
  }
  // Counts the cards that were really made. Three give 258 + 3 * 224 = 930; five would give 1378
  // and are held at 1280.
  uiview->Card->SetHeight(std::min(kAround + kRow * float(m_obstacleInfoItems.size()), kTallest));
}

}  // namespace boosters
