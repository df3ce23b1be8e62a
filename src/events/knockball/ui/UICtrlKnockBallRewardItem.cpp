/*
 * Fills one cell of a scrolling prize list that runs from the last level down to the first.
 * OnRefresh turns the cell's index into a row of the displayed group's levels, then sets the
 * marks, the number and the prize from how far the player has come. CellCount and
 * LevelIndexToCellIndex use the same node count as OnRefresh, so the three must change together.
 */
#include "events/knockball/ui/UICtrlKnockBallRewardItem.h"

#include <algorithm>

#include "events/knockball/KnockBallActivityManager.h"

namespace events {

int UICtrlKnockBallRewardItem::CellCount() { return KnockBall().DisplayNodeLevelCount() + 1; }

int UICtrlKnockBallRewardItem::LevelIndexToCellIndex(int levelIndex) {
  const int nodes = KnockBall().DisplayNodeLevelCount();
  // With 5 nodes, level 1 is cell 5 and level 5 is cell 1. Level 6, the last, would be 0 and is
  // held at 1, the nearest cell that shows a prize.
  return nodes < 1 ? 0 : std::clamp(nodes - levelIndex + 1, 1, nodes);
}

// The last level's prize has a place of its own above the list: here is only the line that leads there.
void UICtrlKnockBallRewardItem::OnRefresh() {
  const auto levels = KnockBall().DisplayGroupLevels();
  const int cell = Index, row = KnockBall().DisplayNodeLevelCount() - cell;
  if (row < 0 || size_t(row) >= levels.size()) return;
  const KnockBallLevelRewardTableData& level = levels[size_t(row)];
  const int index = KnockBallLevelCode::GetLevelIndex(level.Id);
  const bool isCurrentGroup = KnockBall().DisplayGroupId() == KnockBall().CurrentGroupId();
  // Progress counts for the current group alone, so in another group no level shows as passed.
  const bool isPassed = isCurrentGroup && KnockBall().PassedLevelIndex() >= index;
  const bool isLast = cell == 0;
  ShowLine(cell, isPassed);
  uiview->ContentRoot.SetActive(!isLast);
  uiview->LevelTxt_simple.SetActive(!isLast && !isPassed);
  uiview->LevelGreenTxt_simple.SetActive(!isLast && isPassed);
  uiview->LockObj.SetActive(!isLast && !isPassed);
  uiview->GetMarkObj.SetActive(!isLast && isPassed);
  uiview->EffectObj.SetActive(!isLast && isCurrentGroup && index == KnockBall().PassedLevelIndex() + 1);
  // The cell may still hold the prize of its previous level. It goes back before the return below,
  // or cell 0 would keep it.
  if (m_rewardItem) std::exchange(m_rewardItem, nullptr)->Recycle();
  if (isLast) return;
  uiview->LevelTxt_simple->SetString(std::to_string(index));
  uiview->LevelGreenTxt_simple->SetString(std::to_string(index));
  constexpr float kInRow = 0.76f;  // with its number
  m_rewardItem = level.RewardId > 0 ? KnockBallProgressItem::Spawn(uiview->IconTrs.Get(), kInRow) : nullptr;
  if (m_rewardItem) m_rewardItem->SetReward(level.RewardId, level.BoxId);
}

void UICtrlKnockBallRewardItem::ShowLine(int cell, bool isPassed) {
  const bool isFirst = cell == 0, isLast = !isFirst && cell == CellCount() - 1;
  uiview->FirstObj.SetActive(isFirst && !isPassed);
  uiview->FirstFinished.SetActive(isFirst && isPassed);
  uiview->LastObj.SetActive(isLast && !isPassed);
  uiview->LastFinished.SetActive(isLast && isPassed);
  uiview->NotGet.SetActive(!isFirst && !isLast && !isPassed);
  uiview->AreadyGet.SetActive(!isFirst && !isLast && isPassed);
}

}  // namespace events
