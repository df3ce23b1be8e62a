/*
 * Supplies the spout base class with the looks, sounds and targets of a press that throws juice
 * onto floor cells. ChooseTargets picks the cells for a round, and OnPopSucCallBack fills each one
 * on landing and takes its mark off.
 */
#include "board/blockers/multi/GrapeCascadeBlocker.h"

#include <algorithm>

#include "board/blockers/core/SpoutTargets.h"
#include "board/blockers/single/GrapeJuiceBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

// By the hits that are left.
constexpr int kCascadeHitSounds[] = {746, 745, 745, 744, 743, 747, 747, 747};

}  // namespace

const Spout::Style& GrapeCascadeBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0.8f,
                               .PopEnd_Time = 0.8f,
                               .PopFail_Time = 0,
                               .PopY_Offset = 1,
                               .Max_Scale = 0.8f,
                               .Final_Scale = 0.6f,
                               .Fly_TrailPath = "GrapeCascadeBlockFly",
                               .IconId = 910436,
                               .NormalPopCount = 5,
                               .LandSound = 748};
  return style;
}

int GrapeCascadeBlocker::HitSound(int hitsLeft) const {
  // Eight sounds serve 0 to 7 hits left; clamping keeps other counts inside the table, so 9 sounds
  // like 7.
  return kCascadeHitSounds[std::clamp(hitsLeft, 0, 7)];
}

// Not more than are still wanted; empty ones first.
std::vector<Tiled*> GrapeCascadeBlocker::ChooseTargets() {
  const config::TargetData* target = Level().Map().GetFistTargetDataById(BlockerID::grape_juice_id);
  const int wanted = target ? target->needCollect : 0;
  // With 3 still wanted and 5 to a round, 3 are thrown. Without a target, or with nothing left to
  // collect, it is the full 5.
  const int count = wanted > 0 ? std::min(wanted, NormalPopCount()) : NormalPopCount();
  auto has = [](const Tiled& tiled, bool juice) {
    // A cell without a grape juice floor fails both tests, so it is in neither group.
    const auto* floor = dynamic_cast<const GrapeJuiceBlocker*>(tiled.BottomBlocker());
    return floor && floor->HasJuice() == juice;
  };
  const std::vector<Tiled*> chosen = SpoutTargets::ChooseFloors(
      CantAsBlockerTargetType::GrapeCascade, count, [&](const Tiled& tiled) { return has(tiled, false); },
      [&](const Tiled& tiled) { return has(tiled, true); });
  // All or nothing: 4 cells found for a count of 5 give an empty list, not a smaller round.
  return int(chosen.size()) == count ? chosen : std::vector<Tiled*>();
}

void GrapeCascadeBlocker::OnPopSucCallBack(Tiled& tiled, int /*childId*/) {
  // The floor is looked up again on landing. If it is no longer grape juice nothing is filled, but
  // the mark still goes.
  if (auto* juice = dynamic_cast<GrapeJuiceBlocker*>(tiled.BottomBlocker())) juice->Fill(Direction::None);
  RemoveTargetTiledMarked(tiled);
}

}  // namespace board
