#pragma once
// The kinds that give something with every hit, until the level has enough (core/SourceBlocker.h).
#include "board/blockers/core/ITouchable.h"
#include "board/blockers/core/SourceBlocker.h"

namespace board {

// Throws out flames.
class FurnaceBlocker final : public SourceBlocker {
 public:
  explicit FurnaceBlocker(int id) : SourceBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
};

// Full of cola.
class SugarBowlBlocker final : public SourceBlocker {
 public:
  explicit SugarBowlBlocker(int id) : SourceBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
};

// Lays an egg with each hit while it is awake. It falls asleep and wakes up with every move, and is awake for
// the last one.
class ChickenBlocker final : public SourceBlocker, public ITouchable {
 public:
  explicit ChickenBlocker(int id) : SourceBlocker(id) {}
  void OnMoveCounted(bool isLastMove) override;
  void OnTouched() override;
  int GetCollectTargetId() const override { return BlockerID::chicken_open_id; }
  bool IsSpecialMatchTarget(int targetId) const override { return targetId == GetCollectTargetId(); }

 protected:
  const Style& GetStyle() const override;
  bool Gives() const override { return IsChickenOpen(Id()); }
};

// Those that stay, shut, when the level has enough.
class ShuttingSourceBlocker : public SourceBlocker {
 public:
  void Reborn(int id, int parent) override;
  void Remember(BlockerMemory& memory) override;
  bool CheckSquareTarget() const override { return !m_isClosed; }
  bool TakesBoosters() const override { return !m_isClosed && SourceBlocker::TakesBoosters(); }

 protected:
  explicit ShuttingSourceBlocker(int id) : SourceBlocker(id) {}
  bool Gives() const override { return !m_isClosed; }
  void OnEnough() override;
  void OnShown() override;

 private:
  bool m_isClosed = false;
};

// A squirrel looks out with each hit, and runs.
class SquirrelNestBlocker final : public ShuttingSourceBlocker {
 public:
  explicit SquirrelNestBlocker(int id) : ShuttingSourceBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
};

class BirdHouseBlocker final : public ShuttingSourceBlocker {
 public:
  explicit BirdHouseBlocker(int id) : ShuttingSourceBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
};

}  // namespace board
