#pragma once
// The game doesn't use this yet.
// Completes a sprite by its mirror images: one half or one quarter of a symmetric picture is enough.
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"

namespace core {

enum class SpriteMirrorType { Horizontal, Vertical, Both };
constexpr auto EnumNames(SpriteMirrorType) { return std::array{"Horizontal", "Vertical", "Both"}; }

// On the node of the sprite. The mirror images are children of it for as long as this component runs, and
// follow the sprite in every frame.
class SpriteMirror : public engine::Component {
 public:
  // Plain values, to be changed at any time.
  SpriteMirrorType mirrorType = SpriteMirrorType::Horizontal;
  engine::Vec2 offset;  // opens or closes the seam
  FIELDS(mirrorType, offset)

  void SyncAll();  // as every frame does

  void OnEnabled() override { SyncAll(); }
  void OnLate() override { SyncAll(); }
  void OnDisabled() override;

 private:
  using Clone = engine::Ref<engine::SpriteRenderer>;
  void Sync(Clone& clone, bool wanted, const char* suffix, bool flipX, bool flipY);

  Clone m_horizontalClone, m_verticalClone, m_diagonalClone;
};

}  // namespace core
