#pragma once
// On a picture of leaves at home's signs: they are those of the place behind it, green or blue.
#include "engine/scene/Component.h"

namespace areas {

class LeavesOfPlace : public engine::Component {
 public:
  void OnLate() override;

 private:
  int m_areasId = 0;  // whose leaves are shown
};

}  // namespace areas
