#pragma once
// What grows, hangs and flies around a level's board, between it and the area behind: leaves that the area names,
// lamps that are lit in the evening, petals by day. On the root of the template "StageSides". Its space is the
// interface's, in units, with the middle of the screen at (0, 0).
#include <array>
#include <string_view>
#include <vector>

#include "engine/draw/SpriteRenderer.h"
#include "level/windows/LevelKind.h"

namespace areas {

class StageSides : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SpriteRenderer>> Leaves, Lamps;
  std::vector<engine::Ref<engine::Node>> Day, Evening;
  engine::Ref<engine::Node> UpperLeft, UpperRight, LowerLeft, LowerRight;  // at the corners of the screen
  FIELDS(Leaves, Lamps, Day, Evening, UpperLeft, UpperRight, LowerLeft, LowerRight)

  static std::array<engine::Vec2, 3> LampsOn(const engine::Rect& view);  // in the world
  void Show(std::string_view leaf, level::LevelKind kind);
  void SetOpacity(float opacity);
  void OnLate() override;

 private:
  engine::Rect m_view;
};

}  // namespace areas
