#pragma once
// Closed, it takes no hits and collects cubes of its own kind, which other obstacles give. Full, it opens:
// from then on it is broken hit by hit, with a picture for each hit that is left.
//
// Its template has the part "Count".
#include "board/blockers/core/CollectorBlocker.h"

namespace board {

class CubeCollectorBlocker : public CollectorBlocker {
 public:
  void DecrHP() override;
  bool CollectsPieces() const override { return false; }  // planes have no cubes to bring
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;
  bool IsOpen() const { return ParentId() < 1; }

 protected:
  explicit CubeCollectorBlocker(int id) : CollectorBlocker(id) {}
  void GenerateMultiTiledComBlocker(Tiled& tiled) override { AddCom<CommonDestroyableComBlocker>(tiled); }
  void OnShown() override;
  CollectorRank Rank() const override { return RankInLevel(); }
  bool Takes(const Blocker& piece) const override { return piece.Id() == CubeId(); }
  int UsualCount() const override { return 3; }
  int CountInLevel() const override;
  void OnCollected(int missing) override;
  void OnFull() override;

  // --- a kind's own ---
  virtual int CubeId() const = 0;
  virtual int StageIcons() const = 0;  // and the number of hits that are left
  virtual float OpensAfter() const = 0;
  virtual void OnOpened() = 0;
  virtual void OnHit() = 0;     // it stands
  virtual void OnBroken() = 0;  // that was the last; it ends itself

 private:
  void Open();
};

}  // namespace board
