#pragma once
// The special pieces: lines, the area bomb, the square, the lollipops. They are born from matches. Set
// off, a piece hands its cell to the move states, which start its effect (OnTriggerEffect); what is here is
// its life on the board.
#include "board/blockers/core/Blocker.h"

namespace board {

// The clips of one kind; an empty one isn't played.
struct SpecialClips {
  std::string_view birth, idle, fall, land;
  int appearSound = 0;
};

class SpecialBlocker : public Blocker {
 public:
  void OnCreated(const config::LevelBlockData* saved) override;
  void StartFalling() override;
  void OnPlayDropEndAnimation(Direction dir) override;
  void PlayAppearSound() override;
  bool IsDestroyPlayCrushParticle() const override;  // not when its effect has hidden it

 protected:
  explicit SpecialBlocker(int id) : Blocker(id) {}
  Blocker* DestroyStage(Tiled* tiled) override;
  virtual const SpecialClips& Clips() const = 0;
  void PlayBirth();

 private:
  Timer m_createTimer{*this};  // while it is being born it neither falls nor lands in its looks
};

class LineBlocker final : public SpecialBlocker {
 public:
  explicit LineBlocker(int id) : SpecialBlocker(id) {}

 protected:
  const SpecialClips& Clips() const override;
};

class AreaBlocker final : public SpecialBlocker {
 public:
  explicit AreaBlocker(int id) : SpecialBlocker(id) {}

 protected:
  const SpecialClips& Clips() const override;
};

class SquareBlocker final : public SpecialBlocker {
 public:
  explicit SquareBlocker(int id) : SpecialBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  static int IconNow();  // another one while it sends more planes

 protected:
  void OnShown() override;
  const SpecialClips& Clips() const override;
};

class SameColorBlocker : public SpecialBlocker {
 public:
  enum class EffectIdx { crushIdle = 0, ready = 1, ready1 = 2, close = 3 };
  explicit SameColorBlocker(int id) : SpecialBlocker(id) {}
  bool CountsAsDrop(int dropId) const override { return IsSameColor(dropId); }
  virtual void PlayCrushAnimation(EffectIdx idx);  // by the lollipop effects
  void SetColor(int color) { m_color = color; }    // what it clears, while it does
  int Color() const override { return m_color; }
  void Reborn(int id, int parent) override;

 protected:
  const SpecialClips& Clips() const override;
  void Activate(std::string_view clip);

 private:
  int m_color = 0;
  Timer m_activationTimer{*this};
};

class SuperSameColorBlocker final : public SameColorBlocker {
 public:
  explicit SuperSameColorBlocker(int id) : SameColorBlocker(id) {}
  void PlayCrushAnimation(EffectIdx idx) override;
};

}  // namespace board
