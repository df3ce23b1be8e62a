#pragma once
// A picture, its first child, as often side by side as a journey is long.
#include "engine/base/Fields.h"
#include "engine/scene/Node.h"

namespace minigames {

class JourneyRow : public engine::Component {
 public:
  int times = 1;
  FIELDS(times)

  void OnCreated() override;
};

}  // namespace minigames
