/*
 * Keeps up to three child nodes whose renderers repeat the sprite of this node, flipped and moved
 * next to it. SyncAll goes through all three each time, so a change of mirrorType creates the
 * missing images and destroys those no longer wanted. Their settings are copied anew on every
 * pass, so changes made to a child's renderer don't last.
 */
#include "core/effects/SpriteMirror.h"

namespace core {
namespace {

// A node that was copied brought its mirror images along.
engine::Node* FindClone(const engine::Node& node, const char* suffix) {
  for (engine::Node* child : node.Children()) {
    if (child->IsAlive() && child->Name().ends_with(suffix)) return child;
  }
  return nullptr;
}

}  // namespace

void SpriteMirror::SyncAll() {
  bool both = mirrorType == SpriteMirrorType::Both;
  Sync(m_horizontalClone, both || mirrorType == SpriteMirrorType::Horizontal, "_MirrorH", true, false);
  Sync(m_verticalClone, both || mirrorType == SpriteMirrorType::Vertical, "_MirrorV", false, true);
  Sync(m_diagonalClone, both, "_MirrorD", true, true);
}

void SpriteMirror::OnDisabled() {
  for (Clone* clone : {&m_horizontalClone, &m_verticalClone, &m_diagonalClone}) {
    if (*clone) (*clone)->GetNode().Destroy();
  }
}

void SpriteMirror::Sync(Clone& clone, bool wanted, const char* suffix, bool flipX, bool flipY) {
  if (!wanted) {
    if (clone) clone->GetNode().Destroy();
    return;
  }
  auto* source = GetNode().Get<engine::SpriteRenderer>();
  if (!source || !source->sprite) return;
  if (!clone) {
    // Taking over an existing child keeps a copied node from getting a second set of images.
    engine::Node* node = FindClone(GetNode(), suffix);
    if (!node) node = engine::Node::Create(GetNode().Name() + suffix, &GetNode());
    node->SetLayer(GetNode().Layer());
    clone = node->GetOrAdd<engine::SpriteRenderer>();
  }
  clone->sprite = source->sprite;
  clone->color = source->color;
  clone->material = source->material;
  clone->sortingLayer = source->sortingLayer;
  clone->sortingOrder = source->sortingOrder;
  clone->maskInteraction = source->maskInteraction;
  clone->drawMode = source->drawMode;
  clone->size = source->size;
  // Compared, not assigned: an image of a sprite that is already flipped comes out unflipped.
  clone->flipX = source->flipX != flipX;
  clone->flipY = source->flipY != flipY;

  // Edge to edge, wherever the pivot lies.
  engine::Rect bounds = source->sprite->Bounds();
  engine::Vec2 size = source->drawMode == engine::SpriteDrawMode::Simple ? bounds.Size() : source->size;
  // With the pivot at the left edge of a sprite 2 wide, the centre is at 1 and the step is 4: the
  // flipped image reaches from -2 to 0 around its pivot and lands on 2 to 4.
  engine::Vec2 step = bounds.Center() * 2 + size + offset;
  clone->GetNode().SetLocalPosition({flipX ? step.x : 0, flipY ? step.y : 0});
}

}  // namespace core
