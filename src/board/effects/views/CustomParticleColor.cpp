/*
 * Gives a particle system its colour from a linked list, by an index that is checked first.
 */
#include "board/effects/views/CustomParticleColor.h"

namespace board {

void CustomParticleColor::UpdateColor(int idx) const {
  if (particle && color && idx >= 0 && idx < int(color->colorList.size()))
    particle->color = color->colorList[size_t(idx)];
}

}  // namespace board
