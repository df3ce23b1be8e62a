#pragma once
// A penguin that wants off the board. It falls with the pieces and leaves where the level has an exit for it;
// nothing hits it on the way.
#include "board/blockers/core/Blocker.h"

namespace board {

class PenguinBlocker : public Blocker {
 public:
  explicit PenguinBlocker(int id) : Blocker(id) {}
  void StartFalling() override;
  void StopFalling(Direction toDir) override;
  void OnPlayDropEndAnimation(Direction dir) override;
  void PlayMoveDirectionTipsAnimation() override;
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;

 protected:
  void OnShown() override;
  struct Sounds {
    int collected, flies;
  };
  virtual Sounds GetSounds() const { return {420, 421}; }

 private:
  void PlayStandbyAnim();
  void RestartStandby();

  int m_standbyIndex = 0;
  Timer m_playStandbyTimer{*this};
};

}  // namespace board
