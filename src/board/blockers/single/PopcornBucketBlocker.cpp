/*
 * Throws popcorn for a hit and uses up a stage only once the throw has succeeded. DestroyStage
 * picks the targets and starts the throw; OnPopSuccessEnd steps down or ends the bucket, while
 * OnPopFailCallBack resets the match mark and leaves the stage as it was.
 */
#include "board/blockers/single/PopcornBucketBlocker.h"

#include "board/blockers/core/SpoutStyles.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/map/LevelContext.h"

namespace board {
namespace {

constexpr int kSoundEmpty = 79;

}  // namespace

const Spout::Style& PopcornBucketBlocker::GetStyle() const {
  static constexpr Style style = [] {
    Style popcorn = SmallSpoutStyle();
    popcorn.Min_Fly_Time = 0.25f;
    popcorn.Fly_Acc1 = 15.5f;
    popcorn.Fly_TrailPath = "Popcorn_Tail";
    popcorn.CurveType = CollectCurveType::enPopCorn;
    popcorn.NormalPopCount = 2;
    popcorn.ThrowSound = 78;
    popcorn.LandSound = 402;
    return popcorn;
  }();
  return style;
}

Blocker* PopcornBucketBlocker::DestroyStage(Tiled* /*tiled*/) {
  SetMarkMatch(false);
  // When effects are not to be triggered the hit throws nothing, and the bucket stays at its
  // stage.
  if (!Level().IsTriggerImmediateEffect()) return this;
  IsTabDestroy = true;
  PlayCrushParticle(true);
  const int count = PopCountOf(BlockerID::popcorn_id, NormalPopCount());
  PopOnto(SpoutTargets(CantAsBlockerTargetType::PopcornBucket).Choose(count));
  return this;
}

Blocker* PopcornBucketBlocker::DestroyAll(Tiled* tiled) {
  // Runs through the stages that are left without a throw, so the base destroys the last one.
  while (StepDown()) {}
  return SpoutBaseBlocker::DestroyAll(tiled);
}

void PopcornBucketBlocker::OnPlayPopSuccessEffect() { PlayCommonAnimation("popcorn_bucket_pops"); }

void PopcornBucketBlocker::OnPopSuccessEnd() {
  if (StepDown()) return;
  Level().Stage().PlayLimitSound(kSoundEmpty);
  End();
}

void PopcornBucketBlocker::OnPopFailCallBack() {
  SpoutBaseBlocker::OnPopFailCallBack();
  ResetMarkMatch();
}

}  // namespace board
