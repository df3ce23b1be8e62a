#pragma once
// Points at a pin when the player hesitates, until any was touched.
#include "minigames/pins/DefaultPin.h"

namespace minigames {

class ArrowGuide final : public engine::Component {
 public:
  engine::Ref<engine::Node> picture;
  FIELDS(picture)
  void OnFixed() override;

 private:
  float m_waited = 0;
};

}  // namespace minigames
