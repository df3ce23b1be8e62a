/*
 * Places and stretches models by their bounds, so a model's origin may lie anywhere in it. Lay
 * works out what the ends leave for the middle, scales that one and sets the ends against it.
 * StretchUpwards does the like for one model along y. KnockBallSway holds a position that runs
 * between two limits; Start has to set it before Advance moves it on.
 */
#include "events/knockball/game/KnockBallRow.h"

#include <algorithm>

#include "engine/scene/Node.h"

namespace events {

using engine::Box;
using engine::ModelRenderer;
using engine::Vec3;

namespace {

constexpr float kShortest = 0.1f;  // metres of the middle

Box BoundsOf(const engine::Ref<ModelRenderer>& part) {
  return part && part->model ? part->model->Bounds() : Box();
}

}  // namespace

float KnockBallRow::EndsLength() const { return BoundsOf(left).Size().x + BoundsOf(right).Size().x; }
float KnockBallRow::Thickness() const { return BoundsOf(middle).Size().y; }

void KnockBallRow::Lay(float center, float length, float width, float overlap) const {
  // The middle never vanishes: with ends of 0.4 together and a length of 0.3 it is still 0.1, and
  // the row becomes 0.5 long.
  const float inner = std::max(length - EndsLength(), kShortest);
  // `side` is the edge of the model that comes to lie at x: its left one, its middle or its right one.
  const auto place = [&](const engine::Ref<ModelRenderer>& part, float stretch, float x, float side) {
    if (!part) return;
    const Box bounds = BoundsOf(part);
    const float deep = width > 0 && bounds.Size().z > 0 ? width / bounds.Size().z : 1;
    engine::Node& node = part->GetNode();
    node.SetLocalScale({stretch, 1, deep});
    // This is the point of the model that has to come to x. The scale moves it too, so it is taken
    // off scaled.
    const Vec3 at = bounds.Center() + Vec3(bounds.Half().x * side, 0, 0);
    node.SetLocalPosition({center + x - at.x * stretch, node.LocalPosition().y, -at.z * deep});
  };
  const float native = BoundsOf(middle).Size().x;
  place(middle, native > 0 ? inner / native : 1, 0, 0);
  place(left, 1, -inner / 2 + overlap, 1);
  place(right, 1, inner / 2 - overlap, -1);
}

void StretchUpwards(ModelRenderer& renderer, float below, float above) {
  const Box bounds = renderer.model ? renderer.model->Bounds() : Box();
  if (bounds.Size().y <= 0) return;
  const float stretch = (above - below) / bounds.Size().y;
  engine::Node& node = renderer.GetNode();
  node.SetLocalScale({1, stretch, 1});
  // The model's lower edge comes to lie at `below`. One from -1 to 1, stretched to reach from 0 to
  // 4, is scaled by 2 and set at 2.
  node.SetLocalPosition({node.LocalPosition().x, below - bounds.low.y * stretch, node.LocalPosition().z});
}

void KnockBallSway::Start(float phase, float lowest, int firstDirection) {
  direction = firstDirection < 0 ? -1 : 1;
  // What doesn't move stays at 0, so its position can be added without asking. The lowest must not
  // lie above the offset.
  at = Moves() ? std::clamp(phase, lowest, offset) : 0;
}

void KnockBallSway::Advance(float seconds, float lowest) {
  at += seconds * speed * float(direction);
  // What goes beyond the end is cut off, not thrown back: from 0.95 a step of 0.1 ends at an
  // offset of 1, and the next one goes back.
  if (at >= offset) {
    at = offset, direction = -1;
  } else if (at <= lowest) {
    at = lowest, direction = 1;
  }
}

}  // namespace events
