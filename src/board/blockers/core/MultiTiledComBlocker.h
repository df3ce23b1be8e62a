#pragma once
// The parts of an obstacle that covers several cells. One lies in each of them, with the obstacle's id and
// row, and hands whatever happens there to the obstacle (Entity). The class says how it is hit:
//
//   CommonDestroyableComBlocker         by anything; what touches several parts at once counts once
//   CommonColorDestroyableComBlocker    by matches of its own colour beside it, and by effects
//   CommonDestroyableMultiComBlocker    by anything, and in each cell by itself
//   DynamicRemoveComBlocker             as the first; its parts leave one by one
//   MultiTiledNotDestroyableComBlocker  not at all; a square piece that aims at it gets it a piece to collect
#include "board/blockers/core/BlockerRef.h"

namespace board {

class MultiTiledBlocker;

class MultiTiledComBlocker : public Blocker {
 public:
  void Reborn(int id, int parent) override;
  void Init(MultiTiledBlocker& owner);                     // before it is added to its cell
  void RefreshSelfTableData(int id) { SetTabledata(id); }  // the obstacle has reached another stage
  void RemoveCom(bool isFalling);                          // off its cell; pieces may fall in
  bool IsForbibCom = false;                                // it is about to leave: nothing hits it any more

  bool IsMultiTiledCom() const final { return true; }
  Blocker& Entity() override;
  void OnDestroyObj(bool isQuit) override;

  // --- what the obstacle answers ---
  int Color() const override;
  bool MarkMatch() const override;
  void SetMarkMatch(bool hit) override;
  EffectType MatchEffectType() const override;
  void SetMatchEffectType(EffectType type) override;
  void DecrHP() override;
  bool CanMatch() const override;
  bool HidesCell() const override;
  bool TakesBoosters() const override;
  Selectable IsCanSelectTiled() const override;
  bool CheckMulSelectWithSquare() const override;
  bool CheckSquareTarget() const override;
  virtual bool IsSquareTargetSameEntity() const { return true; }  // one flight to any part counts for all
  bool GetTiledSquareTargetSame() const override;
  bool IsSpecialMatchTarget(int targetId) const override;
  bool CheckCanAddDestroy(int guid) override;
  void ForgetTriggerEffect(int guid) override;

 protected:
  explicit MultiTiledComBlocker(int id) : Blocker(id) {}
  MultiTiledBlocker* Owner() const;  // null once that is gone

 private:
  BlockerRefTo<MultiTiledBlocker> m_entity;
};

class MultiTiledDestroyableComBlocker : public MultiTiledComBlocker {
 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  explicit MultiTiledDestroyableComBlocker(int id) : MultiTiledComBlocker(id) {}
};

class CommonDestroyableComBlocker final : public MultiTiledDestroyableComBlocker {
 public:
  explicit CommonDestroyableComBlocker(int id) : MultiTiledDestroyableComBlocker(id) {}
  bool HasSpecialTriggerAroundDestroy() const override { return true; }
  void SpecialTriggerAroundDestroy(bool isSameColor, int guid, int color) override;
};

class CommonColorDestroyableComBlocker final : public MultiTiledDestroyableComBlocker {
 public:
  explicit CommonColorDestroyableComBlocker(int id) : MultiTiledDestroyableComBlocker(id) {}
  bool HasSpecialTriggerAroundDestroy() const override { return true; }
  void SpecialTriggerAroundDestroy(bool isSameColor, int guid, int color) override;
};

class CommonDestroyableMultiComBlocker final : public MultiTiledDestroyableComBlocker {
 public:
  explicit CommonDestroyableMultiComBlocker(int id) : MultiTiledDestroyableComBlocker(id) {}
  bool CheckCanAddDestroy(int /*guid*/) override { return true; }
  bool IsSquareTargetSameEntity() const override { return false; }
};

class DynamicRemoveComBlocker final : public MultiTiledDestroyableComBlocker {
 public:
  explicit DynamicRemoveComBlocker(int id) : MultiTiledDestroyableComBlocker(id) {}
  bool IsSquareTargetSameEntity() const override { return false; }
  bool HasSpecialTriggerAroundDestroy() const override { return true; }
  void SpecialTriggerAroundDestroy(bool isSameColor, int guid, int color) override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
};

class MultiTiledNotDestroyableComBlocker final : public MultiTiledComBlocker {
 public:
  explicit MultiTiledNotDestroyableComBlocker(int id) : MultiTiledComBlocker(id) {}
  bool CanMatch() const override { return false; }
  bool PassiveMatch() const override { return false; }
  bool CheckSquareTarget() const override;
  Tiled* GetSquareTargetTiled() override;

 protected:
  Blocker* DestroyStage(Tiled* /*tiled*/) override { return this; }
  Blocker* DestroyAll(Tiled* tiled) override;
};

}  // namespace board
