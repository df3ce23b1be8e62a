/*
 * Finds rows of the house tables. A scene leads to its house row, chosen by test group, and to its
 * sorted steps; a step leads to the transitions that carry its ID. What comes back points into the
 * tables' own rows, so it holds only as long as those rows stay where they are.
 */
#include "minigames/house/StoryMiniGameTables.h"

#include <algorithm>

namespace minigames {

// Of several rows for the same players the last one counts.
const StoryMiniGameTableData* StoryMiniGameTable::LookupByScene(int sceneID, int testGroupID) const {
  const StoryMiniGameTableData *own = nullptr, *forAll = nullptr;
  for (const StoryMiniGameTableData& row : Rows()) {
    if (row.SceneID < 1 || row.SceneID != sceneID) continue;
    if (row.TestGroupID == testGroupID) own = &row;
    if (row.TestGroupID == 0) forAll = &row;
  }
  return own ? own : forAll;
}

StoryMiniGameTransitionMode StoryMiniGameStepTransitionTableData::GetMode() const {
  // A number outside 0 to 3 counts as Instant, so a 7 in the table cannot become an undefined
  // mode.
  return Mode >= 0 && Mode <= 3 ? StoryMiniGameTransitionMode(Mode) : StoryMiniGameTransitionMode::Instant;
}

std::vector<const StoryMiniGameStepTransitionTableData*> StoryMiniGameStepTransitionTable::GetByStep(
    int stepID) const {
  std::vector<const StoryMiniGameStepTransitionTableData*> found;
  for (const StoryMiniGameStepTransitionTableData& row : Rows()) {
    if (row.StepID == stepID) found.push_back(&row);
  }
  return found;
}

std::vector<const StoryMiniGameStepTransitionTableData*> StoryMiniGameStepTableData::GetTransitions() const {
  return config::GameTable::StoryMiniGameStepTransitionTableAsset.GetByStep(ID);
}

std::vector<const StoryMiniGameStepTableData*> StoryMiniGameStepTable::GetSortedSteps(int sceneID) const {
  std::vector<const StoryMiniGameStepTableData*> steps;
  for (const StoryMiniGameStepTableData& row : Rows()) {
    if (row.SceneID == sceneID) steps.push_back(&row);
  }
  // Rows with the same StepOrder keep their table order.
  std::ranges::stable_sort(steps, {}, &StoryMiniGameStepTableData::StepOrder);
  return steps;
}

}  // namespace minigames
