#pragma once
// What an explosion looks like: its flash, and the pieces around it that are pushed outwards, ring by ring,
// and slide back. Looks only; the pieces stay on their cells.
#include <vector>

#include "board/effects/views/EffectView.h"

namespace board {

class Blocker;

class ExplAroundEffect {
 public:
  struct Push {
    float force = 0.4f;  // 0 to 1: the nearest ring moves by its square, the next by its fourth power, ...
    int rings = 4;       // one unit wide
    float duration = 0.125f;  // seconds, each way
    float delay = 0;          // seconds
  };
  void Show(std::string_view name, engine::Vec3 at) { m_view.Show(name, at); }
  static void StartExpl(engine::Vec3 centre, const std::vector<Blocker*>& blockers, const Push& push);
  void Recycle(float delay = 0) { m_view.Recycle(delay); }

 private:
  EffectView m_view;
};

}  // namespace board
