/*
 * Moves and scales a task's picture by the part of it that is really drawn, so that the empty
 * margin doesn't count.
 */
#include "exploration/things/TaskPicture.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "engine/ui/RectTransform.h"

namespace exploration {

void ShowTaskPicture(engine::Image& place, const TaskRow& task) {
  constexpr float kFilled = 0.75f;
  const auto sprite = assets::AssetManager::LoadSprite(task.TaskIcon);
  place.sprite = sprite;
  if (!sprite) return;
  const engine::Rect whole = sprite->Bounds(), drawn = sprite->DrawnBounds();
  const float side = std::max(whole.width, whole.height);
  engine::RectTransform::Ensure(place.GetNode())
      .SetPivot(engine::Vec2{0.5f, 0.5f} + (drawn.Center() - whole.Center()) / side);
  // With a side of 200 and a drawn part 100 long, the scale is 0.75 * 200 / 100 = 1.5.
  place.GetNode().SetLocalScale(kFilled * side / std::max(drawn.width, drawn.height));
}

}  // namespace exploration
