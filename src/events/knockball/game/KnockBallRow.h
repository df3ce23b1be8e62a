#pragma once
// A board of three models in a row: the middle one is stretched to the length that is wanted, those at the ends keep
// theirs.
#include "engine/solid/ModelRenderer.h"

namespace events {

struct KnockBallRow {
  engine::Ref<engine::ModelRenderer> left, middle, right;

  float EndsLength() const;
  float Thickness() const;  // of the middle one, and so below
  // Around this x, as long and wide as told; a width of 0 leaves theirs. The ends reach so far into the middle.
  void Lay(float center, float length, float width = 0, float overlap = 0) const;
};

// Stretches a model along y until it reaches from below up to above, in its parent's space.
void StretchUpwards(engine::ModelRenderer& renderer, float below, float above);

// Back and forth around a point, or up and down.
struct KnockBallSway {
  float offset = 0, speed = 0;
  float at = 0;
  int direction = 1;

  bool Moves() const { return offset > 0 && speed > 0; }
  void Start(float phase, float lowest, int firstDirection);
  void Advance(float seconds, float lowest);  // -offset, or nearer
};

}  // namespace events
