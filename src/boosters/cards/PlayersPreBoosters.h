#pragma once
// Fills the places for boosters on the cards before and after a level, and introduces them on their level.
#include "level/windows/before/PreBoosters.h"

namespace boosters {

class PlayersPreBoosters final : public level::PreBoosters {
 public:
  level::PreBoosterSlot* OpenSlot(engine::Node& place) override;
  Unlock UnlockDue() override;
  void OpenGuide(engine::Node& group, Unlock unlock) override;
  std::vector<int> UnlockAll() override;
  void ShowFreeBooster(std::function<void()> then) override;
};

}  // namespace boosters
