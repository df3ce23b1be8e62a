/*
 * Puts the sprites of board pieces on the child nodes of a template that an EffectView has taken
 * from the pool. ShowComposed also animates them and the node around them, while ShowPlane only
 * dresses the node and leaves its flight to others. The node may have been shown before, so both
 * set its scale and angle back before use. When the view gets no node, both return without
 * drawing.
 */
#include "board/effects/views/ComposeViews.h"

#include "board/blockers/core/SpecialBlockers.h"
#include "board/cells/Tiled.h"
#include "config/tables/IconTable.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

namespace board {
namespace {

using engine::Node;
using engine::Vec3;

// A missing child or renderer is passed over. An id without a row, or with an icon of 0, clears
// the sprite, so that a node used again doesn't keep its last picture.
void SetPicture(Node& parent, const char* name, int blockId) {
  Node* node = parent.Find(name);
  auto* picture = node ? node->Get<engine::SpriteRenderer>() : nullptr;
  if (!picture) return;
  const BlockScriptableData* row = GetBlockData(blockId);
  // The square piece asks for its icon at the moment of the call; the others have theirs in their
  // row.
  const int icon = blockId == BlockerID::squareid ? SquareBlocker::IconNow()
                   : row                          ? int(row->data.IconId)
                                                  : 0;
  picture->sprite = icon > 0 ? config::GameTable::IconTableAsset.GetIcon(icon) : nullptr;
}

}  // namespace

void ShowComposed(EffectView& view, std::string_view name, const Tiled& orign, const Tiled& other,
                  float seconds) {
  Node* node = view.Show(name, orign.LocalPosition());
  if (!node) return;
  const Vec3 way = (other.LocalPosition() - orign.LocalPosition()).Normalized();
  // The node stands at orign, so the sides are measured from there. With orign at (0, 0) and other
  // at (1, 0), way is (1, 0): "One" ends at x = 0.2 and "Two" at x = -0.2.
  for (const auto& [part, tiled, side] : {std::tuple{"One", &other, 0.2f}, {"Two", &orign, -0.2f}}) {
    Node* picture = node->Find(part);
    if (!picture || !tiled->CanMoveBlocker) continue;
    SetPicture(*node, part, tiled->CanMoveBlocker->Id());
    engine::KillTweens(picture);
    // From where it is seen, which may be on the other one, to its side, so that both can be seen.
    picture->SetLocalPosition(tiled->CanMoveBlocker->LocalPosition() - orign.LocalPosition());
    engine::TweenMove(picture, way * side, seconds * 0.35f).SetEase(engine::Ease::OutQuad);
  }
  // It swells, trembles more and more, and is about to burst.
  const float swells = seconds * 0.4f, bursts = seconds - swells;
  engine::KillTweens(node);
  node->SetLocalScale(1);
  node->SetLocalAngle(0);
  engine::TweenScale(node, 1.7f, swells).SetEase(engine::Ease::OutBack).OnComplete([node, bursts] {
    engine::TweenScale(node, 2.1f, bursts).SetEase(engine::Ease::InQuad);
    engine::TweenShakeTurn(node, {0, 0, 7}, bursts, 26, 0, false);
    engine::TweenShakeMove(node, {0.07f, 0.07f, 0}, bursts, 30, 90, false);
  });
}

void ShowPlane(EffectView& view, const Tiled& from, int carriedId, bool isGhostPlane) {
  Node* node = view.Show("SquareArtRoot", from.LocalPosition());
  if (!node) return;
  node->SetLocalScale(1);
  node->SetLocalAngle(0);  // another one has landed with it
  SetPicture(*node, "Root", BlockerID::squareid);
  SetPicture(*node, "Carried", carriedId);
  // The colour is set in both cases, as the tint of a ghost would otherwise stay on the node for
  // the next plane.
  if (auto* picture = node->Find("Root") ? node->Find("Root")->Get<engine::SpriteRenderer>() : nullptr) {
    picture->color = isGhostPlane ? engine::Color(1, 1, 1, 0.6f) : engine::Color();
  }
}

}  // namespace board
