#pragma once
// A dog that a hit lays down and the next one chases off. Another one lives in a kennel: it opens and shuts
// with every move, where its row names the other state as its child, and no hit counts while it is shut.
#include "board/blockers/core/HitCountBlocker.h"
#include "board/blockers/core/IdleClips.h"

namespace board {

class HitDogBlocker final : public HitCountBlocker {
 public:
  explicit HitDogBlocker(int id) : HitCountBlocker(id) {}
  void OnMoveCounted(bool isLastMove) override;
  void DecrHP() override;
  bool TakesBoosters() const override { return !IsShut() && HitCountBlocker::TakesBoosters(); }

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;

 private:
  bool IsShut() const { return Id() == BlockerID::hit_dog_1x1_close; }
  IdleClips m_idle{*this};
};

}  // namespace board
