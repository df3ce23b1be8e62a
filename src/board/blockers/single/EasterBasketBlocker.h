#pragma once
// Three hits fill it with eggs, and out they fly. It closes once the level has all the eggs that it wants.
#include "board/blockers/core/ChargedSpoutBlocker.h"

namespace board {

class EasterBasketBlocker final : public ChargedSpoutBlocker {
 public:
  explicit EasterBasketBlocker(int id) : ChargedSpoutBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
  void SetOff() override;
  std::vector<Tiled*> ChooseTargets() override;
  int HitSound(int /*hitsLeft*/) const override { return 494; }

 private:
  Timer m_delayPopTime{*this};
};

}  // namespace board
