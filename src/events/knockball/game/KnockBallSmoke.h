#pragma once
// Smoke, dust and light of something in the field: particles that the page draws flat over the field's picture, each time
// the node is switched on. One of their units is a metre there.
#include <string>

#include "engine/scene/Component.h"

namespace events {

class KnockBallSmoke : public engine::Component {
 public:
  std::string particles;
  float jolt = 0;  // metres that the picture is shaken by it
  FIELDS(particles, jolt)

  void OnEnabled() override { m_isShown = false; }
  void OnLate() override;

 private:
  bool m_isShown = false;
};

}  // namespace events
