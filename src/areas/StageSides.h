#pragma once
// What grows, hangs and flies around a level's board, between it and the area behind: leaves that the area names,
// lamps that are lit in the evening, petals by day. On the root of the template "StageSides". Its space is the
// interface's, in units, with the middle of the screen at (0, 0).
#include <string_view>
#include <vector>

#include "engine/draw/SpriteRenderer.h"
#include "level/windows/LevelKind.h"

namespace areas {

class StageSides : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SpriteRenderer>> Leaves, Lamps;
  std::vector<engine::Ref<engine::Node>> LampPlaces, Day, Evening;
  engine::Ref<engine::Node> UpperLeft, UpperRight, LowerLeft, LowerRight;  // at the corners of the screen
  FIELDS(Leaves, Lamps, LampPlaces, Day, Evening, UpperLeft, UpperRight, LowerLeft, LowerRight)

  struct Lamp {
    engine::Vec2 at;  // its light, in the world
    float size = 0;   // 0: there is no room for it between the board and the screen's signs
  };
  struct Place {  // in the world
    engine::Rect board;
    std::vector<float> posts;  // how far to the right there is grass for one
  };
  // The one that hangs, and those on posts.
  static std::vector<Lamp> LampsOn(const engine::Rect& view, const Place& place);
  void StandIn(Place place);
  void Show(std::string_view leaf, level::LevelKind kind);
  void SetOpacity(float opacity);
  void OnLate() override;

 private:
  engine::Rect m_view;
  Place m_place;
};

}  // namespace areas
