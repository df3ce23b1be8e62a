#pragma once
// Animals that eat or dig their way along a line, a cell with each hit. It always lies to the right or
// downwards.
#include "board/blockers/core/ChainBlocker.h"
#include "board/blockers/core/IdleClips.h"

namespace board {

class YellowCowGrassBlocker : public ChainBlocker {
 public:
  explicit YellowCowGrassBlocker(int id) : ChainBlocker(id) {}

 protected:
  const std::vector<config::SawmillAndRomanBlockData>& Records() const override;
  Direction WayOf(const config::SawmillAndRomanBlockData& record) const override;
  Pace GetPace() const override { return {0.6f, 0.332f}; }
  std::string StepEffect() const override { return "CowGrassEffect"; }
  void OnShown() override;
  void OnStep(int stepsLeft) override;
  void OnRest() override;
  virtual int StepSound() const;

 private:
  IdleClips m_idle{*this};
};

// The cow stands behind a fence, which the first hit breaks.
class CowGrassBlocker final : public YellowCowGrassBlocker {
 public:
  explicit CowGrassBlocker(int id) : YellowCowGrassBlocker(id) {}
  void Reborn(int id, int parent) override;
  void Remember(BlockerMemory& memory) override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;

 protected:
  void OnShown() override;

 private:
  bool m_isUnlocked = false;
};

class DiggerSoilBlocker final : public YellowCowGrassBlocker {
 public:
  explicit DiggerSoilBlocker(int id) : YellowCowGrassBlocker(id) {}

 protected:
  Pace GetPace() const override { return {0.4f, 0.332f}; }
  std::string StepEffect() const override { return "DiggerSoilEffect"; }
  int StepSound() const override;
  void OnFinished() override;
};

}  // namespace board
