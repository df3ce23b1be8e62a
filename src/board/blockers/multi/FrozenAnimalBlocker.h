#pragma once
// Animals that two hits set free, and that walk or fly to the panel as they are: a penguin in a long block of
// ice, a pink bear that sleeps.
#include "board/blockers/core/IdleClips.h"
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class FrozenAnimalBlocker : public MultiTiledBlocker {
 public:
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;

 protected:
  explicit FrozenAnimalBlocker(int id) : MultiTiledBlocker(id) {}
  struct Style {
    int soundHit, soundFree;
    const char *burstHit, *burstFree;
    float leaves;  // seconds from the last hit until it is on its way
  };
  virtual const Style& GetStyle() const = 0;
  void OnShown() override;

 private:
  int Stage() const;
  IdleClips m_idle{*this};
};

class PenguinIceBlocker final : public FrozenAnimalBlocker {
 public:
  explicit PenguinIceBlocker(int id) : FrozenAnimalBlocker(id) {}

 protected:
  Area GetArea() const override { return {1, 2}; }
  const Style& GetStyle() const override;
};

class PinkBearBlock final : public FrozenAnimalBlocker {
 public:
  explicit PinkBearBlock(int id) : FrozenAnimalBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
};

}  // namespace board
