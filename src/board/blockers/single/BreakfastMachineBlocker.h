#pragma once
// A toaster among the pieces. With every move the toast pops up or goes down, and only while it is up can the
// toaster be hit. For the last move it is up.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class BreakfastMachineBlocker final : public ObstacleBlocker {
 public:
  explicit BreakfastMachineBlocker(int id) : ObstacleBlocker(id) {}
  void OnMoveCounted(bool isLastMove) override;
};

}  // namespace board
