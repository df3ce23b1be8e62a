#pragma once
// What the player of a level loses by giving it up: what winning it would bring to a merging event.
#include "activities/merge/MergeGame.h"
#include "level/windows/EventPanels.h"

namespace activities {

template <class TManager>
void AddMergeStake(level::EventPanelList& panels, level::SaveDialogTypeEnum type) {
  panels.AddStake(type, []() -> std::optional<level::LevelStake> {
    TManager& event = TManager::Instance();
    if (!event.IsOpen() || event.IsAllFinished()) return {};
    return level::LevelStake{.count = event.NextGain(), .icon = event.GetSourceIcon()};
  });
}

}  // namespace activities
