#pragma once
// Base of every effect. One run goes
//
//   Reset       takes its cell and marks its pieces
//   OnStart     chooses what it will hit (CheckValidBlockers), sets WaitTime
//   Play        once WaitTime has run out, or ExecutePlayCondition holds: destroys, sets WaitTime again
//   Finish      likewise; ends with End(), which runs the chain reactions and then reports
//
// Owned by EffectControllerFactory and used again: Reset starts from nothing.
#include <functional>
#include <vector>

#include "board/effects/EffectController.h"
#include "board/falling/Delay.h"

namespace board {

struct EffectTableData;

class EffectBase {
 public:
  virtual ~EffectBase();
  EffectType EffType() const { return m_effType; }

  virtual void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args);
  virtual void OnRecovery();  // it has reported, or the level is left
  void Run();                 // by its controller

 protected:
  explicit EffectBase(EffectType type) : m_effType(type) {}
  bool CountDown();  // of WaitTime, a step at a time

  virtual void OnStart() {}
  virtual void Play() {}
  virtual void Finish() { End(); }
  virtual bool ExecutePlayCondition() { return CountDown(); }
  virtual bool ExecuteFinishCondition() { return CountDown(); }
  virtual bool SetsOffOnItsCell() const { return false; }  // of what comes flying: no piece there is its own
  void End();  // runs what it set off, and reports when that has ended
  void InitTableData(int effectTableId);
  void MarkPiece(Blocker* piece);  // its own: nothing else hits, matches or moves it. Null: nothing
  // Tells the level what went off; for a pair with its other cell.
  void CollectCombination(const Tiled* other = nullptr);

  // What an effect hits on one cell; it is added to `blockers`.
  struct HitRule {
    bool skipOriginOnlyBottom = false;
    bool isAddVBs = true;  // the borders between cells that are both hit fall
    bool isAddMagicHat = false;
    bool isSkipBottom = false;
  };
  struct Hit {
    bool IsResist = false;  // something took it that stops effects
    bool IsAddedBlocker = false;
  };
  Hit CheckValidBlockers(Tiled* tiled, BlockerRefs& blockers, const HitRule& rule);
  bool HitBorders(Tiled& tiled, BlockerRefs& blockers);  // whether it has any
  Blocker* CheckBottomMatch(Blocker& blocker, BlockerRefs& blockers);
  void AddHit(Blocker& blocker, BlockerRefs& blockers, bool flag = true);
  // Destroys what it has hit, in order of cells, so that collected pieces leave one after the other.
  void DestroyHits(BlockerRefs& blockers, EffectType type);

  // Special pieces among what was hit go off; they leave m_matchItems, as their own effects destroy them.
  void AgainTryMatch();
  static void SortByTiled(BlockerRefs& blockers);  // so collected pieces leave in order
  void ResetBlockTriggerEffect(const BlockerRefs& blockers);
  void ReleaseMarkBlocks();

  const EffectType m_effType;
  Tiled* m_orign = nullptr;
  EffectArgs m_args;
  EffectData* m_data = nullptr;
  const EffectTableData* m_row = nullptr;  // null when the effect table lacks it: no views and no waits
  EffectController* m_ctrl = nullptr;      // of its chain reactions
  float WaitTime = 0;                      // seconds
  bool m_matchSuccess = false;
  bool m_isOfOwnPiece = false;  // of a special piece that no lollipop has made
  bool m_carriesJuice = false;  // and pours it on what it hits
  BlockerRefs m_matchItems;     // everything it has hit, in order
  BlockerRefs m_markBlocks;     // pieces under covers that it hit
  int m_triggerEffectGuid = 0;  // one run hits an obstacle over several cells once

 private:
  // --- CheckValidBlockers, part by part; each tells whether it added something ---
  bool HitBottom(const Tiled& tiled, BlockerRefs& blockers, const HitRule& rule);
  bool HitWhatItCovered(const Blocker& gone, Tiled& tiled, BlockerRefs& blockers, const HitRule& rule);
  // False when nothing more happens to the cell.
  bool HitFirst(Blocker& first, Tiled& tiled, BlockerRefs& blockers, const HitRule& rule, Hit& hit);
  bool SetsOff(Blocker& check);  // a special piece

  friend class EffectControllerFactory;
  std::function<void()> m_callback;
  Delay m_timer;
  EffectType m_registeredAs = EffectType::None;  // the pool that it comes from
};

}  // namespace board
