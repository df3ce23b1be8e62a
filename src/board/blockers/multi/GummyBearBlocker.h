#pragma once
// A gummy bear under the ice. With the last piece of ice over it, it jumps out; the largest blast the whole
// board. Things of the household lie there as well, each in a square of cells; they count by themselves.
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/effects/EffectController.h"

namespace board {

class GummyBearBlocker final : public MultiTiledBlocker {
 public:
  explicit GummyBearBlocker(int id) : MultiTiledBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void DecrHP() override;
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;

 protected:
  Area GetArea() const override;
  void GenerateMultiTiledComBlocker(Tiled& tiled) override;
  void OnShown() override;

 private:
  bool IsPitySquare() const { return Id() > BlockerID::gummy_bear_f_id; }
  int GetPitySquareSize() const;  // cells along each side: as many in all as it takes hits
  bool IsLying() const { return !IsPitySquare() && Id() % 2 == 0; }
  bool IsSpecial() const { return !IsPitySquare() && Id() >= BlockerID::gummy_bear_e_id; }
  void DestroySelf();

  bool m_isRestored = false;
  EffectData m_effData;
};

// Hit only through the ice over it; the bear loses a hit, and the cell is free of it.
class GummyBearComBlocker final : public MultiTiledComBlocker {
 public:
  explicit GummyBearComBlocker(int id) : MultiTiledComBlocker(id) {}
  bool CanMatch() const override { return false; }
  bool PassiveMatch() const override { return false; }
  void DecrHP() override;

 protected:
  Blocker* DestroyStage(Tiled* /*tiled*/) override { return this; }
  Blocker* DestroyAll(Tiled* /*tiled*/) override { return this; }
};

}  // namespace board
