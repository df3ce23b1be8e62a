#pragma once
// The area as it lies behind a level's board: a small picture of it, a little out of focus, in the light of the level.
// So it costs no more than a sky, however much is built there. It lies so high that what stands there looks over the
// board.
#include "areas/StageSides.h"
#include "assets/AssetManager.h"
#include "engine/loop/Task.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "level/windows/LevelKind.h"

namespace areas {

struct AreaStage;
struct StageLight;

class AreaBehindBoard : public engine::Component {
 public:
  // The area has to be active; two frames later it gives way to its picture.
  engine::Task<> Take(engine::Ref<engine::Node> area, level::LevelKind kind);
  void Hide();
  void OnLate() override;

 private:
  engine::Rect Board() const;
  StageSides::Place PlaceOfSides() const;
  float HighestSeen() const;
  void AddFar(const AreaStage& stage, level::LevelKind kind) const;
  StageLight LightOf(const engine::Node& area, level::LevelKind kind) const;
  void Place();
  void PutLensAway();
  engine::Ref<engine::Node> m_area, m_lens;        // while the picture is taken
  std::shared_ptr<engine::Sprite> m_withoutBoard;  // the picture that follows as that is taken down
  assets::EntityObject m_sides;
  float m_overBoard = 0;       // the height on the page that lies at the board's upper edge
  std::vector<float> m_posts;  // across the page
  engine::Rect m_board;        // on the parent's page, also once it is taken down
  engine::Vec2 m_seen;         // of the world, as it was placed
};

}  // namespace areas
