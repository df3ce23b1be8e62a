#pragma once
// An obstacle that lies on a row of cells, from its own cell on, and gets shorter: every hit frees the cell
// at its far end, one after the other. Its own cell is freed last, with the hit after which no other is left.
// One that has no cell but its own goes with a single hit.
//
//   a hit → OnStep → the end moves → its cell is free → OnStepped → the next hit, or OnRest
//         → with the last one: OnFinished, Leave
#include "board/blockers/core/HitQueue.h"
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class ShrinkingBlocker : public MultiTiledBlocker {
 public:
  void OnCreated(const config::LevelBlockData* saved) override;
  void LayOver(Tiled& anchor) override;
  void DecrHP() override { MarkHit(); }  // its hit points are the hits that it can still take
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override { return DestroyCom(part); }
  int TotalUsefulCompTime() const { return m_totalUsefulCompTime; }  // the same

 protected:
  explicit ShrinkingBlocker(int id) : MultiTiledBlocker(id) {}
  virtual std::vector<Tiled*> Cells() const = 0;  // as the level has it; its own is the first
  // Seconds for one cell, and after how many of them it is free.
  struct Pace {
    float step = 0.55f, isFree = 0.332f;
  };
  virtual Pace GetPace() const { return {}; }
  virtual bool LastHitFreesCell() const { return true; }  // else it only ends what is left, after its step

  virtual std::string StepEffect() const { return EffectPath(); }  // shown where a cell begins to go

  virtual void ShowStep() {}                 // its end moves, for the whole of a step
  virtual void OnStep(int /*stepsLeft*/) {}  // one more cell begins to go; this one is counted
  virtual void OnStepped() {}                // and has gone
  virtual void OnRest() {}                   // it waits for the next hit
  virtual void OnFinished() {}               // nothing is left of it from now on
  virtual void Leave() { End(); }            // one that does more then ends by itself

 private:
  float BeginStep();
  void EndStep();

  int m_totalUsefulCompTime = 0;
  HitQueue m_hits{*this};
  Timer m_freeTimer{*this};
};

}  // namespace board
