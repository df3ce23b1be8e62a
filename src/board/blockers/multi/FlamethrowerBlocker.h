#pragma once
// A large stove. Heated up with enough cubes its door opens; after five hits it sets the whole board on fire.
#include "board/blockers/core/CubeCollectorBlocker.h"
#include "board/effects/EffectController.h"

namespace board {

class FlamethrowerBlocker final : public CubeCollectorBlocker {
 public:
  explicit FlamethrowerBlocker(int id) : CubeCollectorBlocker(id) {}

 protected:
  Area GetArea() const override { return {3, 2}; }
  void SetFlight(CollectData& flight) const override;
  void OnCollected(int missing) override;
  int CubeId() const override { return BlockerID::flamthrower_cube_id; }
  int StageIcons() const override { return 31350; }
  float OpensAfter() const override { return 0.6f; }
  void OnOpened() override;
  void OnHit() override;
  void OnBroken() override;

 private:
  void WaitForTurn();
  void Explode();

  EffectData m_effData;
  Timer m_destroyTimer{*this};
};

}  // namespace board
