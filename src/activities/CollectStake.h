#pragma once
// What the player of a level loses by giving it up: what winning it would bring to an event that collects.
//
//   const core::Registration<level::EventPanelList> s_panels(
//       &AddCollectStake<BingoActivityManager, level::SaveDialogTypeEnum::Bingo>);
//
// The event says how much that is: int GetCurCollectScore(); 0 while it doesn't run.
#include "home/GameEntryManager.h"
#include "level/windows/EventPanels.h"

namespace activities {

template <class TManager, level::SaveDialogTypeEnum type>
void AddCollectStake(level::EventPanelList& panels) {
  panels.AddStake(type, []() -> std::optional<level::LevelStake> {
    const bool isCounted = home::GameEntryManager::Instance().IsOnWay();
    const int count = isCounted ? TManager::Instance().GetCurCollectScore() : 0;
    if (count < 1) return {};
    return level::LevelStake{.count = count};
  });
}

}  // namespace activities
