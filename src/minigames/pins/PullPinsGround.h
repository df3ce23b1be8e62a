#pragma once
// The earth of a level of pins and the sky over it, painted from its drawing. One lies behind the things; another one, which
// names it, in front of them.
#include <string>
#include <vector>

#include "engine/draw/Renderer.h"

namespace minigames {

// How far inside the earth each place lies: 0.5 at its edge, 0 and 1 half a cell outside and inside.
engine::Picture DepthsOf(const std::vector<std::string>& rows);

class PullPinsGround final : public engine::Renderer {
 public:
  std::vector<std::string> rows;  // as the level's drawing has them
  int kind = 0;                   // of earth: sand, clay, stone or soil
  engine::Ref<PullPinsGround> behind;
  FIELDS_AND(Renderer, rows, kind, behind)

  void OnCreated() override;
  engine::Rect Bounds() const override;
  void Draw(engine::DrawList& list) override;

 private:
  std::shared_ptr<engine::Material> m_material;
  engine::Vec2 m_size;  // cells
};

}  // namespace minigames
