#pragma once
// A hive behind bars. Each hit breaks some, and at last three bees fly out, each to a square of four cells.
#include <array>

#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/effects/EffectController.h"
#include "board/effects/views/EffectView.h"
#include "board/flights/BeeFlyBehaviour.h"

namespace board {

class JackBlocker final : public MultiTiledBlocker {
 public:
  explicit JackBlocker(int id) : MultiTiledBlocker(id) {}
  void DecrHP() override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  void OnDestroyObj(bool isQuit) override;

 protected:
  void OnShown() override;

 private:
  struct Bee {
    Tiled* target = nullptr;  // the upper left one of four
    BeeFlyBehaviour flight;
    EffectView view;
    EffectData effData;
  };
  void StartCrush();
  void CreateBeeFly();
  bool FlyOn();
  void OnArrivedTargetTiled(Bee& bee);

  std::array<Bee, 3> m_bees;
  float m_flownFor = 0;  // seconds
  int m_onTheirWay = 0;  // bees, and what they have set off
  Timer m_crushBodyTimer{*this}, m_flyTimer{*this};
};

}  // namespace board
