#pragma once
// An obstacle that covers several cells: the rules, the hit points and the picture are here, and a part lies
// in each of its cells (MultiTiledComBlocker.h). Its own cell is the upper left one. Cells don't hold it, but
// its parts.
//
// A kind says how large it is and which parts it takes. Unless it says otherwise each hit takes one stage, as
// its rows chain them, and with the last one all its cells become free.
#include <vector>

#include "board/blockers/core/Blocker.h"
#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/MultiTiledComBlocker.h"

namespace board {

class MultiTiledBlocker : public Blocker {
 public:
  using Blocker::Timer;  // for what its kinds are made of
  const std::vector<MultiTiledComBlocker*>& SelfComList() const { return m_selfComList; }
  int AreaRow() const { return GetArea().rows; }
  int AreaCol() const { return GetArea().cols; }

  void OnCreated(const config::LevelBlockData* saved) override;
  void LayOver(Tiled& anchor) override;
  void DecrHP() override;
  void OnDestroyObj(bool isQuit) override;
  int SquareTargetStatus() const override;
  bool GetTiledSquareTargetSame() const override;  // a square piece flies at one of its cells
  bool CheckCanAddDestroy(int guid) override;      // true once for each effect and match
  bool CheckCanAddDestroy(int guid, const MultiTiledComBlocker& part);  // once for each group of its parts
  void ForgetTriggerEffect(int guid) override;                          // 0: all

  // --- by its parts, as long as it isn't gone ---
  virtual Blocker* DestroyCom(MultiTiledComBlocker& part);  // one was hit; null when that one leaves its cell
  virtual Blocker* RealDestroyCom(MultiTiledComBlocker& part);  // whatever it has left, at once
  virtual void RealDestroyComSelf() {}                          // the same, of one that can't be hit
  void OnComQuit(MultiTiledComBlocker& part);  // the level is left; with the last part it goes too

  // --- those that collect pieces ---
  virtual bool CollectsPieces() const { return false; }
  virtual std::vector<Tiled*> PiecesToCollect() const { return {}; }  // which it could use now

 protected:
  struct Area {
    int rows = 2, cols = 2;
  };
  explicit MultiTiledBlocker(int id) : Blocker(id) {}
  Blocker* DestroyAll(Tiled* tiled) override;
  virtual Area GetArea() const { return {}; }
  virtual int HitGroupOf(const MultiTiledComBlocker& /*part*/) const { return 0; }
  int LastEffectOn(int group) const;  // its guid; 0: none, or it has ended
  bool HasHitOtherGroups(int guid, int group) const;
  virtual void GenerateMultiTiledComBlocker(Tiled& tiled) { AddCom<CommonDestroyableComBlocker>(tiled); }
  void SetHP(int hits);  // and that of its parts, which never show less than one
  // For DestroyCom: the last hit ends it, after any other the same move may hit it again.
  Blocker* EndOrTakeMore(MultiTiledComBlocker& part, bool isLast);

  template <class Part>
  Part& AddCom(Tiled& tiled) {
    Part& part = BlockerManager::Instance().CreatePart<Part>(Id());
    Attach(part, tiled);
    return part;
  }
  void RemoveAllCom(bool isFalling);
  void ReleaseCom(MultiTiledComBlocker& part, bool isFalling);  // one leaves for good
  // Of a cover that opens, whole or in part: what lies under it is seen again, and later may be played.
  using Parts = std::vector<MultiTiledComBlocker*>;
  void ShowCells(const Parts& parts);
  void FreeCells(const Parts& parts);

 private:
  void Attach(MultiTiledComBlocker& part, Tiled& tiled);

  std::vector<MultiTiledComBlocker*> m_selfComList;
  struct TriggerEffect {
    int guid, group;
    bool operator==(const TriggerEffect&) const = default;
  };
  std::vector<TriggerEffect> m_triggerEffectGuidList;
  bool AddTriggerEffect(const TriggerEffect& effect);
};

}  // namespace board
