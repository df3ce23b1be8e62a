#pragma once
// Dust over something that is built: a few clouds swell until nothing of it is seen, stir while it grows, and tear into
// wisps, those in the middle first. They lie where the thing does: over a house as a heap, along a path one after another.
#include <vector>

#include "engine/draw/SpriteRenderer.h"

namespace areas {

class AreaDust : public engine::Component {
 public:
  std::vector<engine::Asset<engine::Sprite>> clouds;  // for each shape: whole, and then more and more torn
  int steps = 6;                                      // of these, for each
  float covers = 0.16f, tears = 0.62f, gone = 1.25f;  // seconds of the building's clip
  FIELDS(clouds, steps, covers, tears, gone)

  // Around its node, as fast as the building grows.
  void Cover(const std::vector<engine::Rect>& things, float speed);
  void OnFrame() override;

 private:
  struct Cloud {
    engine::Ref<engine::SpriteRenderer> picture;
    engine::Vec2 place;
    float size = 1, lag = 0;  // seconds behind those in the middle
    size_t shape = 0;
  };
  void Add(engine::Vec2 place, float width);
  void Show(const Cloud& cloud, size_t number) const;

  std::vector<Cloud> m_clouds;
  engine::Vec2 m_middle;
  float m_age = 0, m_speed = 1;
};

}  // namespace areas
