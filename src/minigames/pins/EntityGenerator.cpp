#include "minigames/pins/EntityGenerator.h"

namespace minigames {

std::vector<engine::Node*> WaterGenerator::Generates() {
  constexpr float kAstray = 0.01f;  // a little, or they would stand on top of each other for ever
  std::vector<engine::Node*> things;
  const int rows = (generateCount + columns - 1) / std::max(columns, 1);
  for (int i = 0; i < generateCount; ++i) {
    engine::Node* thing = engine::Instantiate(entity, &GetNode());
    if (!thing) break;
    const engine::Vec2 share{(float(i % columns) + 0.5f) / float(columns) - 0.5f,
                             (float(i / columns) + 0.5f) / float(rows) - 0.5f};
    thing->SetLocalPosition({share.x * size.x + kAstray * float(i * 7 % 5 - 2), share.y * size.y});
    things.push_back(thing);
  }
  return things;
}

}  // namespace minigames
