/*
 * Sets how the jar throws and where: the number of targets comes from PopCountOf, asked with the
 * first jar's id and the normal count.
 */
#include "board/blockers/multi/CandyJarBlocker.h"

#include "board/blockers/core/SpoutTargets.h"

namespace board {

const Spout::Style& CandyJarBlocker::GetStyle() const {
  static constexpr Style style{
      .Pop_Time = 0.33f, .PopEnd_Time = 0.8f, .PopFail_Time = 0, .ThrowSound = 172, .LandSound = 410};
  return style;
}

std::vector<Tiled*> CandyJarBlocker::ChooseTargets() {
  return SpoutTargets(CantAsBlockerTargetType::CandyJar)
      .Choose(PopCountOf(BlockerID::candy_jar_a_id, NormalPopCount()));
}

}  // namespace board
