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

void SetPicture(Node& parent, const char* name, int blockId) {
  Node* node = parent.Find(name);
  auto* picture = node ? node->Get<engine::SpriteRenderer>() : nullptr;
  if (!picture) return;
  const BlockScriptableData* row = GetBlockData(blockId);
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
  const Vec3 way = other.LocalPosition() - orign.LocalPosition();
  for (const auto& [part, tiled, from] : {std::tuple{"One", &other, way}, {"Two", &orign, Vec3()}}) {
    if (tiled->CanMoveBlocker) SetPicture(*node, part, tiled->CanMoveBlocker->Id());
    if (Node* picture = node->Find(part)) {
      engine::KillTweens(picture);
      picture->SetLocalPosition(from);
      // Side by side, so that both can be seen.
      const Vec3 place = way.Normalized() * (tiled == &other ? 0.2f : -0.2f);
      engine::TweenMove(picture, place, seconds * 0.35f).SetEase(engine::Ease::InOutQuad);
    }
  }
  engine::KillTweens(node);
  node->SetLocalScale(1);
  engine::TweenScale(node, 1.9f, seconds).SetEase(engine::Ease::OutBack);
  engine::TweenShakeTurn(node, {0, 0, 9}, seconds, 22);
}

void ShowPlane(EffectView& view, const Tiled& from, int carriedId, bool isGhostPlane) {
  Node* node = view.Show("SquareArtRoot", from.LocalPosition());
  if (!node) return;
  node->SetLocalScale(1);
  node->SetLocalAngle(0);  // another one has landed with it
  SetPicture(*node, "Root", BlockerID::squareid);
  SetPicture(*node, "Carried", carriedId);
  if (auto* picture = node->Find("Root") ? node->Find("Root")->Get<engine::SpriteRenderer>() : nullptr) {
    picture->color = isGhostPlane ? engine::Color(1, 1, 1, 0.6f) : engine::Color();
  }
}

}  // namespace board
