/*
 * Picks clips and sounds by whether the bat is out of its cup, which its id tells. A hit stops the
 * idle clips and leaves the change of stage to the base class, then plays what fits the new stage.
 */
#include "board/blockers/single/BatBlocker.h"

#include "board/blockers/core/StageIcon.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundCupCracks = 603, kSoundCupBreaks = 604, kSoundBatFlies = 606;

}  // namespace

void BatBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  if (IsOutOfCup()) m_idle.Start({"cup3_idle", "cup3_idle2"});
}

void BatBlocker::OnPlayDropEndAnimation(Direction dir) {
  if (!IsOutOfCup()) return ObstacleBlocker::OnPlayDropEndAnimation(dir);
  PlayCommonAnimation("cup3_fall_end");
}

Blocker* BatBlocker::DestroyStage(Tiled* tiled) {
  m_idle.Stop();
  // The base may change the id, so IsOutOfCup is asked only after it. Null means nothing is left
  // to play a clip on.
  Blocker* left = ObstacleBlocker::DestroyStage(tiled);
  if (!left) return nullptr;
  SetMarkMatch(false);  // the same move may hit it again
  Level().Stage().PlayLimitSound(IsOutOfCup() ? kSoundCupBreaks : kSoundCupCracks);
  PlayCommonAnimation(IsOutOfCup() ? "cup3_start" : "cup2_start");
  return left;
}

void BatBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  Level().Stage().PlayLimitSound(kSoundBatFlies);
  // A copy flies in place of the blocker's own view, so Mono() must still exist here.
  engine::Node* bat = Mono()->CopyToFly("bat_fly_start", "bat_flying");
  bat->Get<BlockerMono>()->ShowIcon(StageIcon(TableData().data.IconId, 1));
  flight.CollectObj = bat;
}

}  // namespace board
