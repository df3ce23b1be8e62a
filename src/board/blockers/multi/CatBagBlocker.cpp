/*
 * Fits the spout base class to a bag that stays on the board. It sets the look and length of the
 * flights, chooses targets, and on closing changes its id together with that of its parts.
 */
#include "board/blockers/multi/CatBagBlocker.h"

#include <algorithm>

#include "board/blockers/core/SpoutTargets.h"
#include "board/cells/Tiled.h"

namespace board {
namespace {

constexpr int kSoundFull = 789;  // and one more for each hit that is left

}  // namespace

const Spout::Style& CatBagBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0.016f,
                               .PopEnd_Time = 0.02f,
                               .PopFail_Time = 0,
                               .PopY_Offset = 1,
                               .Orgin_Scale = 1,
                               .Max_Scale = 1.53f,
                               .Fly_TrailPath = "CatBagBallFlyTrail",
                               .CurveType = CollectCurveType::enCatBagPop,
                               .LandSound = 796};
  return style;
}

bool CatBagBlocker::IsSpecialMatchTarget(int targetId) const {
  // An open bag counts as a match for the cat target; a closed one doesn't.
  return targetId == BlockerID::cat_a_id && !IsClosed();
}

std::vector<Tiled*> CatBagBlocker::ChooseTargets() {
  return SpoutTargets(CantAsBlockerTargetType::CatBag).Choose(NormalPopCount());
}

float CatBagBlocker::FlyTime(const Tiled& to) const {
  // Farther cells take longer, within limits: a distance of 10 gives 0.9 + 0.2 = 1.1 seconds, and
  // from 30 on it stays at 1.5.
  return std::clamp(0.9f + 0.02f * engine::Distance(LocalPosition(), to.LocalPosition()), 0.9f, 1.5f);
}

// With 2 hits left it is 789 + 2 = 791.
int CatBagBlocker::HitSound(int hitsLeft) const { return kSoundFull + hitsLeft; }

bool CatBagBlocker::IsClosed() const {
  return Id() == BlockerID::cat_bag_close_id || MultiTiledSpoutBlocker::IsClosed();
}

// From now on nothing aims at it.
void CatBagBlocker::Close() {
  if (StepDown()) {
    // After the step Id() is the new one, and the parts must take their table data from it too.
    for (MultiTiledComBlocker* part : SelfComList()) part->RefreshSelfTableData(Id());
  }
  MultiTiledSpoutBlocker::Close();
}

}  // namespace board
