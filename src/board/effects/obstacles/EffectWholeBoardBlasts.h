#pragma once
// Obstacles whose end hits every cell of the board, ring by ring from where they stood: the largest gummy
// bear, and a TNT monster that has eaten enough.
#include "board/effects/specials/EffectSameColor.h"

namespace board {

class EffectWholeBoardBlast : public EffectSameColorAndSameColorBase {
 public:
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  struct Blast {
    const char* view;
    int ringsAtOnce;
    float before, after;  // seconds
    int soundStart, soundBlast, vibrate;
  };
  EffectWholeBoardBlast(EffectType type, const Blast& blast)
      : EffectSameColorAndSameColorBase(type), m_blast(blast) {}
  void OnStart() override;
  void Play() override;
  bool ExecuteFinishCondition() override { return CountDown() && m_isWaveOver; }
  void Finish() override;
  virtual std::string View() const { return m_blast.view; }

 private:
  engine::Vec3 Centre() const;
  const Blast m_blast;
  SameColorExplAroundEffect m_wave;
  bool m_isWaveOver = false;  // from the edge of a large board it takes longer than the blast
};

// What fires is given as EffectArgs::piece; it is in the middle of the blast.
class EffectGummyBear final : public EffectWholeBoardBlast {
 public:
  explicit EffectGummyBear(EffectType type)
      : EffectWholeBoardBlast(type, {"GummybearSuperBang", 3, 0.3f, 0.5f, 125, 65, 0}) {}
};
class EffectTntMonster final : public EffectWholeBoardBlast {
 public:
  explicit EffectTntMonster(EffectType type)
      : EffectWholeBoardBlast(type, {"TntMonsterDestroy", 6, 0, 1, 0, 0, 35}) {}

 protected:
  std::string View() const override;  // in the monster's colour
};

}  // namespace board
