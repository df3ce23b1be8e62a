#pragma once
// A part of a journey's picture that lies far away: it goes along with the camera for some of the way. Or one that stands
// at an edge of the screen, however wide that is.
#include "engine/base/Fields.h"
#include "engine/scene/Node.h"

namespace minigames {

class JourneyBackdrop : public engine::Component {
 public:
  float distance = 1;  // 0: as near as the path; 1: it stays where it is on the screen
  int side = 0;        // -1: keeps to the left edge; 1: to the right one
  FIELDS(distance, side)

  void OnLate() override;

 private:
  float m_moved = 0;
};

}  // namespace minigames
