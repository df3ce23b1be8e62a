/*
 * Declares the hooks through which the collector reports its progress, and the private steps that
 * lead from a full monster to its blast.
 */
#pragma once
// Full of pieces of its colour, it blows up the whole board.
#include "board/blockers/core/CollectorBlocker.h"
#include "board/blockers/core/IdleClips.h"
#include "board/effects/EffectController.h"

namespace board {

class TntMonsterBlocker final : public CollectorBlocker {
 public:
  explicit TntMonsterBlocker(int id) : CollectorBlocker(id) {}
  void LayOver(Tiled& anchor) override;

 protected:
  void OnShown() override;
  CollectorRank Rank() const override { return CollectorRank::TntMonster; }
  int UsualCount() const override { return 18; }
  void OnCollected(int missing) override;
  void OnFull() override;

 private:
  void ChangeColor();
  void SpillJuice() const;
  void Explode();
  // Explode hands this to the blast; as a member it outlasts that call.
  EffectData m_effData;
  // Runs from OnFull to Explode.
  Timer m_playEffectTimer{*this};
  IdleClips m_idle{*this};
};

}  // namespace board
