#pragma once
// Dust over something that is built: a few clouds swell until nothing of it is seen, stir while it grows, and tear open
// from the middle.
#include <vector>

#include "engine/draw/SpriteRenderer.h"

namespace areas {

class AreaDust : public engine::Component {
 public:
  std::vector<engine::Asset<engine::Sprite>> clouds;  // for each shape: whole, and then more and more torn
  int steps = 4;                                      // of these, for each
  float covers = 0.16f, tears = 0.6f, gone = 1.1f;    // seconds of the building's clip
  FIELDS(clouds, steps, covers, tears, gone)

  void Cover(engine::Vec2 size, float speed);  // around its node, as fast as the building grows
  void OnFrame() override;

 private:
  struct Cloud {
    engine::Ref<engine::SpriteRenderer> picture;
    engine::Vec2 place;
    float size = 1, lag = 0;  // seconds behind those in the middle
    size_t shape = 0;
  };
  void Add(engine::Vec2 place, float size, float lag);
  void Show(const Cloud& cloud, size_t number) const;

  std::vector<Cloud> m_clouds;
  float m_age = 0, m_speed = 1;
};

}  // namespace areas
