#include "areas/GoesOnAside.h"

#include <algorithm>

#include "config/GameSettings.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"

namespace areas {
namespace {

constexpr float kNearlyThere = 0.05f;
constexpr float kSoftEdge = 0.003f;  // of each picture; it would show as a line

struct Edges {
  float left, right;
};

Edges EdgesOf(const engine::Node& page) {
  const float half = config::GameSettings::Get().BaseWidth / 200;
  return {page.ToWorld({-half, 0, 0}).x, page.ToWorld({half, 0, 0}).x};
}

engine::Rect PlaceOf(const engine::SpriteRenderer& picture) {
  return engine::WorldBounds(picture.GetNode().World(), picture.sprite->DrawnBounds());
}

// What ends by itself before its paper does is whole, wherever that lies.
bool IsCutOff(const engine::SpriteRenderer& picture) {
  const engine::Rect paper = picture.sprite->Bounds(), drawn = picture.sprite->DrawnBounds();
  return drawn.x < paper.x + kNearlyThere || drawn.Right() > paper.Right() - kNearlyThere;
}

}  // namespace

void GoesOnAside::AddTo(engine::Node& node, const engine::Node& page) {
  const Edges edges = EdgesOf(page);
  for (const auto* picture : node.AllInChildren<engine::SpriteRenderer>(true)) {
    if (!picture->sprite || !IsCutOff(*picture)) continue;
    const engine::Rect place = PlaceOf(*picture);
    if (place.x > edges.left + kNearlyThere && place.Right() < edges.right - kNearlyThere) continue;
    auto* more = picture->GetNode().Add<GoesOnAside>();
    more->m_page = &page;
    more->sortingLayer = picture->sortingLayer;
    more->sortingOrder = picture->sortingOrder;
  }
}

engine::Rect GoesOnAside::Bounds() const {
  const auto* picture = GetNode().Get<engine::SpriteRenderer>();
  if (!m_page || !picture || !picture->sprite) return {};
  const Edges edges = EdgesOf(*m_page);
  const engine::Rect place = PlaceOf(*picture);
  const float width = edges.right - edges.left;
  return {edges.left - width, place.y, 3 * width, place.height};
}

void GoesOnAside::Draw(engine::DrawList& list) {
  const auto* picture = GetNode().Get<engine::SpriteRenderer>();
  if (!m_page || !picture || !picture->IsEnabled() || !picture->sprite || picture->color.a <= 0) return;
  Edges edges = EdgesOf(*m_page);
  const engine::Rect place = PlaceOf(*picture);  // some end a little before the page does
  if (place.x < edges.left + kNearlyThere) edges.left = place.x + kSoftEdge;
  if (place.Right() > edges.right - kNearlyThere) edges.right = place.Right() - kSoftEdge;
  for (float edge : {edges.left, edges.right}) {
    engine::Vertex corners[4];
    engine::PlaceQuad(corners, GetNode().World(), picture->sprite->DrawnBounds(), picture->sprite->DrawnUv(),
                      picture->color.Packed());
    for (engine::Vertex& corner : corners) corner.position.x = 2 * edge - corner.position.x;
    std::ranges::reverse(corners);  // the left ones come first
    list.AddQuads(corners, *picture->sprite->Picture(), picture->material.get());
  }
}

}  // namespace areas
