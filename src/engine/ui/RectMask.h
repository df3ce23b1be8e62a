#pragma once
// Shows what lies below its node only inside its rectangle; outside, nothing is drawn or hit.
#include "engine/scene/Component.h"

namespace engine {

class RectMask final : public Component {
 public:
  void OnAttached() override;
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
