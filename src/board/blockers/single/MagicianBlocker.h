#pragma once
// Two hits hatch a little wizard from its egg. From then on it is matched as a piece of its colour, casts a
// spell where its arrow points, turns a quarter and is ready again. It never leaves.
#include "board/blockers/core/Blocker.h"
#include "board/effects/EffectController.h"

namespace board {

class MagicianBlocker final : public Blocker {
 public:
  explicit MagicianBlocker(int id) : Blocker(id) {}
  void Reborn(int id, int parent) override;
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;

  int Color() const override { return IsHatched() ? m_magicianColor : 0; }
  bool ChangeColor(int color) override;
  bool CanMatch() const override { return true; }
  bool ActiveMatch() const override { return IsHatched(); }
  bool PassiveMatch() const override { return !IsHatched(); }
  bool ForbidSwitch() const override { return !IsHatched(); }

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;

 private:
  bool IsHatched() const { return CurHP < 2; }
  void BreakEgg();
  void PlayEffect();
  void PopEnd();
  void GetReady();  // to be matched again
  void LetGo();     // the blow is over, and it may fall

  int m_magicianColor = BlockerID::baseredid;
  bool m_isFiring = false;
  EffectData m_effData;
};

}  // namespace board
