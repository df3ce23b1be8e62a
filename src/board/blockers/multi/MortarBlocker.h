#pragma once
// A mortar that wants pieces of one colour after the other. Loaded with four shells, it fires them at the
// best places of the board.
#include <array>

#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/effects/EffectController.h"

namespace board {

class MortarBlocker final : public MultiTiledBlocker {
 public:
  explicit MortarBlocker(int id) : MultiTiledBlocker(id) {}
  bool IsSpecialMatchTarget(int targetId) const override;
  void DecrHP() override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;

 protected:
  void GenerateMultiTiledComBlocker(Tiled& tiled) override {
    AddCom<CommonColorDestroyableComBlocker>(tiled);
  }

 private:
  static constexpr int MAX_FIRE_COUNT = 4;
  void FindMatchTiledList();
  void StartFire(int shell);
  void CheckArriveTargetPos(int shell);

  std::array<Tiled*, MAX_FIRE_COUNT> m_targets{};
  int m_currentArriveTargetIndex = 0;  // shells that have landed
  std::array<EffectData, MAX_FIRE_COUNT> m_effData;
};

}  // namespace board
