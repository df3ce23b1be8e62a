#pragma once
// The sheets of an obstacle that joins its neighbours, drawn in quarters of a cell. Each quarter shows one of
// five pictures of a family, all drawn for the upper left one and mirrored for the others:
//
//   _edge     the sheet's own corner         _notch   around the corner of a gap
//   _upright  its border to the side         _level   its border above or below
//   _solid    no border
#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "board/cells/Direction.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace board {

class JoinedBackgroundMono final : public engine::Component {
 public:
  void Begin(std::string_view sprites, int sheets);  // further sheets are hidden
  // Whether it goes on in the cell that way.
  void Draw(int sheet, const std::function<bool(Direction)>& joins);

 private:
  enum class Quarter { LeftUp, RightUp, LeftDown, RightDown };
  // What lies beside the quarter: above or below it, to its side, and between these two.
  void Draw(int sheet, Quarter quarter, bool vertical, bool horizontal, bool diagonal);

  std::string m_sprites;
  std::vector<std::array<engine::Ref<engine::SpriteRenderer>, 4>> m_sheets;
};

}  // namespace board
