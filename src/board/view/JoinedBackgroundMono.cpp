/*
 * Builds a cell's picture from four mirrored quarters per sheet and picks each quarter's sprite
 * from the neighbours beside it. Begin must come first: it stores the sprite family and makes the
 * renderers that Draw writes to. Draw asks about eight directions, and each quarter uses the three
 * that touch it.
 */
#include "board/view/JoinedBackgroundMono.h"

#include "assets/AssetManager.h"
#include "board/cells/Tiled.h"

namespace board {

void JoinedBackgroundMono::Begin(std::string_view sprites, int sheets) {
  m_sprites = sprites;
  // Sheets are added but not removed, so a reused component keeps its quarters.
  while (int(m_sheets.size()) < sheets) {
    auto& quarters = m_sheets.emplace_back();
    for (int i = 0; i < 4; ++i) {
      engine::Node* node = engine::Node::Create("Quarter", &GetNode());
      // Follows the order of Quarter: i = 2 is left and low, LeftDown, and is flipped only
      // vertically.
      const bool isRight = i % 2 == 1, isLow = i > 1;
      node->SetLocalPosition(
          {isRight ? Tiled::WIDTH / 4 : -Tiled::WIDTH / 4, isLow ? -Tiled::HEIGHT / 4 : Tiled::HEIGHT / 4});
      auto* picture = node->Add<engine::SpriteRenderer>();
      picture->flipX = isRight;
      picture->flipY = isLow;
      picture->sortingOrder = int(m_sheets.size());
      quarters[size_t(i)] = picture;
    }
  }
  for (size_t i = 0; i < m_sheets.size(); ++i) {
    for (auto& quarter : m_sheets[i]) quarter->GetNode().SetActive(int(i) < sheets);
  }
}

void JoinedBackgroundMono::Draw(int sheet, const std::function<bool(Direction)>& joins) {
  using D = Direction;
  const bool up = joins(D::Up), down = joins(D::Down), left = joins(D::Left), right = joins(D::Right);
  Draw(sheet, Quarter::LeftUp, up, left, joins(D::LeftUp));
  Draw(sheet, Quarter::RightUp, up, right, joins(D::RightUp));
  Draw(sheet, Quarter::LeftDown, down, left, joins(D::LeftDown));
  Draw(sheet, Quarter::RightDown, down, right, joins(D::RightDown));
}

void JoinedBackgroundMono::Draw(int sheet, Quarter quarter, bool vertical, bool horizontal, bool diagonal) {
  // The diagonal matters only when both sides join.
  const char* piece = vertical && horizontal ? (diagonal ? "_solid" : "_notch")
                      : vertical             ? "_upright"
                      : horizontal           ? "_level"
                                             : "_edge";
  // The upper sheets have pictures of their own.
  const std::string family = sheet == 0 ? m_sprites : m_sprites + std::to_string(sheet + 1);
  // For "hint_line", sheet 0 loads names like "hint_line_edge" and sheet 1 names like
  // "hint_line2_edge".
  m_sheets[size_t(sheet)][size_t(quarter)]->sprite = assets::AssetManager::LoadSprite(family + piece);
}

}  // namespace board
