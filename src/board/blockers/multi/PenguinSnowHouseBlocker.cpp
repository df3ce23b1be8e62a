/*
 * Gives the snow house its own timing, sounds, targets and flying figure, while the popping itself
 * is left to the base classes.
 */
#include "board/blockers/multi/PenguinSnowHouseBlocker.h"

#include "board/blockers/core/SpoutTargets.h"
#include "board/cells/Tiled.h"

namespace board {
namespace {

constexpr int kSnowHouseHitSounds[] = {419, 418, 417, 281};  // by the hits that are left
constexpr float kBetweenPenguins = 0.6f;

}  // namespace

const Spout::Style& PenguinSnowHouseBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0.15f,
                               .PopEnd_Time = 0.16f,
                               .PopFail_Time = 0,
                               .Orgin_Scale = 0.8f,
                               .Max_Scale = 1.3f,
                               .FlyHoverTime = 0.5f,
                               .CurveType = CollectCurveType::enPopPenguin,
                               .ThrowSound = 420,
                               .LandSound = 402};
  return style;
}

std::vector<Tiled*> PenguinSnowHouseBlocker::ChooseTargets() { return ChooseHouseTargets(NormalPopCount()); }

// The mask keeps the index within the four sounds: 3 hits left play 281, 0 play 419, and 4 would
// play the same as 0.
int PenguinSnowHouseBlocker::HitSound(int hitsLeft) const { return kSnowHouseHitSounds[hitsLeft & 3]; }

engine::Vec3 PenguinSnowHouseBlocker::StartOf(size_t number) const {
  // Penguins 0, 1 and 2 start at -0.6, 0 and 0.6 from the middle. The cast comes before the
  // subtraction, as 0 - 1 would wrap around in size_t.
  return Position() + engine::Vec3((float(number) - 1) * kBetweenPenguins, 0);
}

engine::Node* PenguinSnowHouseBlocker::FigureFor(const Tiled& /*to*/) {
  return NewFigure("PenguinBlock", "collection_flying");
}

}  // namespace board
