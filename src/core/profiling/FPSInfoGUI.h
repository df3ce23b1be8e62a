#pragma once
// The game doesn't use this yet.
#include "engine/scene/Component.h"

namespace core {

// Shows how many frames are drawn in a second, as a text on its node.
class FPSInfoGUI : public engine::Component {
 public:
  void OnCreated() override;
  void OnFrame() override;

 private:
  float m_timePassed = 0;  // real seconds since the last count
  int m_frameCount = 0, m_lastShownFps = -1;
};

}  // namespace core
