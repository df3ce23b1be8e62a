#pragma once
// The earth of a level of pins, with its walls (PullPinsWalls.h) and the sky over it. All of that is painted once, as the
// level begins, and then shown as a picture: as a whole behind the things, and by another one, which names the first, over
// them where earth is. So nothing reaches over the edge that things hit.
#include <string>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/RenderTexture.h"
#include "minigames/pins/PullPinsWalls.h"

namespace minigames {

// How far inside the earth each place lies: 0.5 at its edge, 0 and 1 half a cell outside and inside.
engine::Picture DepthsOf(const std::vector<std::string>& rows);

class PullPinsGround final : public engine::Renderer {
 public:
  std::vector<std::string> rows;  // as the level's drawing has them
  int kind = 0;                   // of earth: sand, clay, stone or soil
  engine::Ref<PullPinsGround> behind;
  engine::Ref<engine::Node> torch;  // burns where the walls have room for it
  engine::Ref<engine::Node> well;   // stands over the highest room
  FIELDS_AND(Renderer, rows, kind, behind, torch, well)

  void OnCreated() override;
  void OnFrame() override;
  engine::Rect Bounds() const override;
  void Draw(engine::DrawList& list) override;

 private:
  void Build();
  void PaintAgain(const engine::Rect& view, const engine::Rect& pixels);
  void FindEdge(const PullPinsWalls& walls);

  engine::Vec2 m_size;  // cells
  std::shared_ptr<engine::RenderTexture> m_picture;
  engine::Rect m_view;                // of the world, as it was painted
  engine::Ref<engine::Node> m_scene;  // what is painted; away from all that the screen shows
  engine::Ref<engine::Camera> m_painter;
  std::vector<engine::Vec2> m_edge;  // of the earth near the shaft: four corners for each cell
};

}  // namespace minigames
