#pragma once
// Shows a sprite at its node.
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Animatable.h"

namespace engine {

enum class SpriteDrawMode {
  Simple,  // at its own size
  Sliced,  // at `size`; the nine-slice borders keep theirs
  Tiled,   // at `size`, filled by repeating what lies between the borders
};
constexpr auto EnumNames(SpriteDrawMode) { return std::array{"Simple", "Sliced", "Tiled"}; }

class SpriteRenderer : public Renderer, public Tintable {
 public:
  // Plain values, to be changed at any time.
  Asset<Sprite> sprite;  // null shows nothing
  Color color;
  bool flipX = false, flipY = false;  // around the pivot
  SpriteDrawMode drawMode = SpriteDrawMode::Simple;
  Vec2 size{1, 1};  // in units; not used by Simple
  FIELDS_AND(Renderer, sprite, color, flipX, flipY, drawMode, size)

  Color GetColor() const override { return color; }
  void SetColor(Color value) override { color = value; }

  Rect LocalBounds() const;  // in its node's space
  Rect Bounds() const override;
  void Draw(DrawList& list) override;
};

}  // namespace engine
