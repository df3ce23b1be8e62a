/*
 * Fits the charged spout to throwing colour. SetOff delays the throw by 0.016 seconds,
 * ChooseTargets looks for pieces of another colour, and OnPopSucCallBack shows the landing and has
 * the piece checked for matches.
 */
#include "board/blockers/single/JellyMonsterBlocker.h"

#include "board/blockers/core/SpoutTargets.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundFull = 425;                              // those of the hits before lie below
constexpr float kNextStep = 0.016f, kMatchesInJelly = 0.1f;  // seconds

}  // namespace

const Spout::Style& JellyMonsterBlocker::GetStyle() const {
  static constexpr Style style{
      .Pop_Time = 0.3f, .Fly_TrailPath = "JellyMonsterIconTrail", .ThrowSound = 118, .LandSound = 403};
  return style;
}

// 2 hits left give 423, and 0 gives 425.
int JellyMonsterBlocker::HitSound(int hitsLeft) const { return kSoundFull - hitsLeft; }

// By then the match that hit it has taken its own pieces off the board.
void JellyMonsterBlocker::SetOff() {
  m_checkPopTimer.StartHolding(kNextStep, [this] { Throw(); });
}

std::vector<Tiled*> JellyMonsterBlocker::ChooseTargets() {
  const int color = GetJellyMonsterColor();
  // Pieces that already have the colour would gain nothing. The test reads CanMoveBlocker
  // directly, so it needs cells with a movable piece.
  SpoutTargets targets(CantAsBlockerTargetType::JellyPot,
                       [color](const Tiled& tiled) { return tiled.CanMoveBlocker->Color() != color; });
  // The pot and the other ids ask for targets in different ways; the others take their upper limit
  // from PopCountOf.
  return IsJellyPot(Id()) ? targets.Choose(NormalPopCount())
                          : targets.ChooseUpTo(PopCountOf(Id(), NormalPopCount()));
}

void JellyMonsterBlocker::OnPopSucCallBack(Tiled& tiled, int childId) {
  ChargedSpoutBlocker::OnPopSucCallBack(tiled, childId);
  if (TiledMapMono* view = Level().Map().Mono())
    view->ShowEffect("JellyMonsterIconHit", tiled.LocalPosition());
  // Read after the base class has handled the landing; the slot may be empty.
  if (tiled.CanMoveBlocker) tiled.CanMoveBlocker->DelayCheck(kMatchesInJelly);
}

}  // namespace board
