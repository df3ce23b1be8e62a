#pragma once
// Base of the lollipops' effects: it wakes up and sends a beam of light to one piece after the
// other, in random order. Pieces of the colour that come in meanwhile get beams too. What a beam does to its
// piece, and what happens once the last has arrived, is for each effect to say.
//
// A super lollipop does the same, a wave at a time; when nothing is left of the first colour it wakes up
// again and goes on with a second.
#include <deque>

#include "board/effects/EffectBase.h"

namespace board {

class SameColorBlocker;

class EffectSameColorInterface : public EffectBase {
 public:
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  explicit EffectSameColorInterface(EffectType type) : EffectBase(type) {}
  void OnStart() override;  // once the row has been loaded
  bool ExecuteFinishCondition() override;

  // Chooses the pieces of this colour that aren't chosen yet, for the next beams.
  virtual void MatchCheck(int color) = 0;
  virtual void LineArrivedAction(Tiled& tiled) = 0;

  void FindTargets();   // the first choice
  void CreateEffect();  // sends a beam to each cell just chosen
  void EndBeams();      // first thing in Finish

  void Choose(Tiled& tiled);  // nothing falls into it, and no other effect takes it
  static void Release(Tiled& tiled);
  static bool IsSkipping();  // the player skips the end of a won level: nothing more is destroyed
  bool IsSuper() const { return m_isSuper; }
  Blocker* Partner() const;  // what it was swapped with; null when set off alone, or when that is gone
  float FinishWaitTime() const;

  BlockerRefTo<SameColorBlocker> m_samecolor;
  Tiled* m_otherTiled = nullptr;       // the partner's cell
  int m_mostId = 0;                    // the colour; below 1: none
  std::vector<Tiled*> m_tiledlst;      // all that were chosen in this run
  std::vector<Tiled*> m_tempTiledLst;  // those that wait for their beams

 private:
  void SendBeam(Tiled& tiled, float delay);
  void OnBeamArrived(Tiled& tiled);
  void NextWave();
  void PutOutBeams();

  BlockerRef m_srcBlocker;
  bool m_isLit = false;  // its beams are shown
  bool m_isSuper = false, m_isSecondBegin = false;
  int m_secondId = 0;  // the second colour of a super lollipop
  int m_count = 0;     // beams still to arrive
  std::deque<Delay> m_timers;
};

}  // namespace board
