#include "board/blockers/single/MysteriousCaveBlocker.h"

#include "board/blockers/core/SpoutTargets.h"
#include "board/blockers/single/GrowingGrass.h"

namespace board {
namespace {

constexpr float kThrows = 0.333333f;  // seconds

}  // namespace

const Spout::Style& MysteriousCaveBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = kThrows,
                               .PopEnd_Time = kThrows,
                               .PopFail_Time = kThrows,
                               .PopY_Offset = 0.25f,
                               .Orgin_Scale = 0.4f,
                               .Max_Scale = 1.55f,
                               .Final_Scale = 1.4f,
                               .Min_Fly_Time = 0.52f,
                               .IconId = 910432,
                               .LandSound = 499};
  return style;
}

std::vector<Tiled*> MysteriousCaveBlocker::ChooseTargets() {
  const int count = NormalPopCount();
  std::vector<Tiled*> targets = SpoutTargets::ChooseFloors(CantAsBlockerTargetType::MysteriousCave, count);
  return int(targets.size()) == count ? targets : std::vector<Tiled*>();
}

void MysteriousCaveBlocker::OnPopSucCallBack(Tiled& tiled, int /*childId*/) {
  GrowGrass(tiled, kThickestGrass);
  RemoveTargetTiledMarked(tiled);
}

}  // namespace board
