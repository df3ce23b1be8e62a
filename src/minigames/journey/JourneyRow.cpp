#include "minigames/journey/JourneyRow.h"

#include "engine/content/Template.h"

namespace minigames {

void JourneyRow::OnCreated() {
  constexpr float kWidth = 12.38f;  // a little less than the picture's, so that no gap is seen
  const engine::Node& first = *GetNode().Child(0);
  for (int i = 1; i < times; ++i) {
    engine::Node* next = engine::CopyNode(first, &GetNode());
    next->SetLocalPosition(first.LocalPosition() + engine::Vec3(kWidth * float(i), 0));
  }
}

}  // namespace minigames
