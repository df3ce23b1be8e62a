#pragma once
// An obstacle that lies in a straight line from its cell on, and gets shorter: every hit frees the cell at
// its far end, one after the other. Its own cell is freed last, with the hit after which no other is left.
// The level's records say which way it lies and how long it is; without one a single hit removes it.
//
//   a hit → OnStep → the end moves → its cell is free → OnRest, or the next hit → the last: OnFinished
//
// It is drawn as one picture, stretched between its own ends. With the template "LineBlock" a "Figure" sits
// on its far end, always upright: a saw, a dog. Its picture is the first icon behind that of the row.
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/Delay.h"

namespace config {
struct SawmillAndRomanBlockData;
}

namespace board {

class ChainBlocker : public MultiTiledBlocker {
 public:
  void OnCreated(const config::LevelBlockData* saved) override;
  void LayOver(Tiled& anchor) override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override { return DestroyCom(part); }
  int TotalUsefulCompTime() const { return m_totalUsefulCompTime; }  // hits that it can still take

 protected:
  explicit ChainBlocker(int id) : MultiTiledBlocker(id) {}
  virtual const std::vector<config::SawmillAndRomanBlockData>& Records() const = 0;
  // Seconds for one cell, and after how many of them it is free.
  struct Pace {
    float step = 0.55f, isFree = 0.332f;
  };
  virtual Pace GetPace() const { return {}; }
  virtual Direction WayOf(const config::SawmillAndRomanBlockData& record) const;
  static Direction RightOrDown(Direction way);            // for those that lie no other way
  virtual bool LastHitFreesCell() const { return true; }  // else it only ends what is left, after its step

  virtual std::string StepEffect() const { return EffectPath(); }  // shown where a cell begins to go

  virtual void OnStep(int /*stepsLeft*/) {}  // one more cell begins to go; this one is counted
  virtual void OnRest() {}                   // it waits for the next hit
  virtual void OnFinished() {}               // nothing is left of it from now on
  virtual void Leave() { End(); }            // one that does more then ends by itself
  Direction Way() const { return m_direction; }
  void OnShown() override;

 private:
  void BeginStep();
  void EndStep();
  void ShowLength(float cells);

  Direction m_direction = Direction::None;
  int m_totalUsefulCompTime = 0;
  int m_curCompTime = 0;  // steps that are due, the running one included
  float m_signalOpenTime = 0;
  Timer m_timer{*this};
};

}  // namespace board
