#pragma once
// An ice-cream ball on its track. Hits only push it: once the board has settled it rolls on by as many cells
// and clears them. In the bucket at the end of its track it is at home.
#include "board/blockers/core/Blocker.h"
#include "board/effects/EffectController.h"
#include "board/effects/obstacles/IRollingBall.h"
#include "board/falling/ISpoutBlocker.h"

namespace board {

class IceCreamBallBlocker final : public Blocker, public ISpoutBlocker, public IRollingBall {
 public:
  explicit IceCreamBallBlocker(int id) : Blocker(id) {}
  void Reborn(int id, int parent) override;
  void OnBoardBuilt() override;
  void DecrHP() override { MarkHit(); }
  int GetLastStep() const { return m_MaxRollingTimes; }  // cells of its track that lie ahead

  // --- the roll, once the board has settled ---
  int SpoutId() const override { return Id(); }
  int NormalPopCount() const override { return 0; }
  bool ChoosePopTargets() override { return true; }  // none: it knows its way
  void Pop(std::function<void(bool needFalling)> done) override;
  bool IsRolling() const override { return m_RollingTimes > 0 && m_MaxRollingTimes > 0; }
  void DecrRollingTimes() override;
  void SetDir(Direction way) override;
  void OnRollEnd(Tiled& tiled) override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;

 private:
  void AddEnergy();
  int m_RollingTimes = 0, m_MaxRollingTimes = 0;
  EffectData m_effData;
};

}  // namespace board
