#pragma once
// Follows the player's moves. A level may come with a course that was played before: as long as the player makes
// the same moves, the same pieces drop in and the same cells are hit. The first levels, and those that explain
// something, can so be made to go well.
//
// The course lies beside the level's file, as "seed_" and its name: {"datas": [{...}]}, a RecordedCourse. One is
// made by playing it:
//
//   OperateDataManager::StartRecording();           // the level's first board stands
//   OperateDataManager::Recorded()                  // whenever it rests; null: nothing is recorded
#include <map>
#include <string>
#include <vector>

#include "board/map/LevelContext.h"
#include "engine/base/Fields.h"

namespace level {

struct OperateStepData {
  int m_srcRow = -1, m_srcCol = -1, m_dstRow = -1, m_dstCol = -1;  // the second cell: -1 for a tap
  std::vector<int> m_TargetTiledGuid;                              // cells that were chosen, in order
  std::map<std::string, std::vector<int>> m_StepColData;           // by the guid of an entry: what dropped in
  FIELDS(m_srcRow, m_srcCol, m_dstRow, m_dstCol, m_TargetTiledGuid, m_StepColData)
  bool IsSameMove(const OperateStepData& other) const {
    return m_srcRow == other.m_srcRow && m_srcCol == other.m_srcCol && m_dstRow == other.m_dstRow &&
           m_dstCol == other.m_dstCol;
  }
};

struct RecordedCourse {
  std::vector<int> m_allBlockerId;  // the first colours, by the cells' guids; below 1: none
  std::vector<OperateStepData> m_TotalStep;
  std::vector<int> TargetBlockColor;  // of the sugars that were made, in order
  FIELDS(m_allBlockerId, m_TotalStep, TargetBlockColor)
};

class OperateDataManager final : public board::MoveLog {
 public:
  static void StartRecording();
  static const RecordedCourse* Recorded();
  static int TargetBlockColorListIndex();  // kept while the level waits
  static void SetTargetBlockColorListIndex(int index);

  std::optional<int> OriginBlockerId(int guid) override;
  bool HasSeedData() override;
  std::optional<int> DroppedBlockerId(int guid) override;
  std::optional<int> TargetTiled() override;
  void AddDropped(int guid, int id) override;
  void AddTargetTiled(int guid) override;
  std::optional<int> TargetBlockColor() override;
  void AddTargetBlockColor(int color) override;
  void AddSwap(const board::Tiled& from, const board::Tiled& to) override;
  void AddDoubleClick(const board::Tiled& cell) override;
  void TakeBackSwap() override;
  void AddMoves(int count) override;
  void AddHint(bool hasFewMoves) override;
};

}  // namespace level
