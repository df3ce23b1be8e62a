#pragma once
// The plain pieces, and every simple block of one picture that has no class of its own.
#include "board/blockers/core/Blocker.h"

namespace board {

class BaseBlocker : public Blocker {
 public:
  explicit BaseBlocker(int id) : Blocker(id) {}
  bool IsBaseBlocker() const override { return GetBlockType() == BlockType::BaseBlock; }
  void DecrHP() override;

 protected:
  void OnShown() override;
};

}  // namespace board
