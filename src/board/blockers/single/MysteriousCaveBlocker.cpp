/*
 * Sets how the cave throws its seeds, chooses the floors they fly to and grows grass where one
 * lands.
 */
#include "board/blockers/single/MysteriousCaveBlocker.h"

#include "board/blockers/core/SpoutStyles.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/blockers/single/GrowingGrass.h"

namespace board {

const Spout::Style& MysteriousCaveBlocker::GetStyle() const {
  static constexpr Style style = [] {
    Style seeds = SmallSpoutStyle();
    seeds.Max_Scale = 1.55f;
    seeds.Final_Scale = 1.4f;
    seeds.Min_Fly_Time = 0.52f;
    seeds.IconId = 910432;
    seeds.LandSound = 499;
    return seeds;
  }();
  return style;
}

std::vector<Tiled*> MysteriousCaveBlocker::ChooseTargets() {
  const int count = NormalPopCount();
  // All or nothing: if the count is 3 and two floors are found, the result is empty and not a list
  // of two.
  std::vector<Tiled*> targets = SpoutTargets::ChooseFloors(CantAsBlockerTargetType::MysteriousCave, count);
  return int(targets.size()) == count ? targets : std::vector<Tiled*>();
}

void MysteriousCaveBlocker::OnPopSucCallBack(Tiled& tiled, int /*childId*/) {
  GrowGrass(tiled, kThickestGrass);
  // This floor has been served, so its target mark goes.
  RemoveTargetTiledMarked(tiled);
}

}  // namespace board
