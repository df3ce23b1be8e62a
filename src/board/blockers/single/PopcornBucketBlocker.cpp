#include "board/blockers/single/PopcornBucketBlocker.h"

#include "board/blockers/core/SpoutTargets.h"
#include "board/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr float kPops = 0.333333f;  // seconds
constexpr int kSoundEmpty = 79;

}  // namespace

const Spout::Style& PopcornBucketBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = kPops,
                               .PopEnd_Time = kPops,
                               .PopFail_Time = kPops,
                               .PopY_Offset = 0.25f,
                               .Orgin_Scale = 0.4f,
                               .Min_Fly_Time = 0.25f,
                               .Fly_Acc1 = 15.5f,
                               .Fly_TrailPath = "Popcorn_Tail",
                               .CurveType = CollectCurveType::enPopCorn,
                               .NormalPopCount = 2,
                               .ThrowSound = 78,
                               .LandSound = 402};
  return style;
}

void PopcornBucketBlocker::OnShown() {
  Mono()->ShowIcon(TableData().data.IconId);
  Mono()->ChangeSortLayer("Block");
  Mono()->ChangeSortLayerOrder(int(Layer()));
}

Blocker* PopcornBucketBlocker::DestroyStage(Tiled* /*tiled*/) {
  SetMarkMatch(false);
  if (!Level().IsTriggerImmediateEffect()) return this;
  IsTabDestroy = true;
  PlayCrushParticle(true);
  const int count = PopCountOf(BlockerID::popcorn_id, NormalPopCount());
  PopOnto(SpoutTargets(CantAsBlockerTargetType::PopcornBucket).Choose(count));
  return this;
}

Blocker* PopcornBucketBlocker::DestroyAll(Tiled* tiled) {
  while (StepDown()) {}
  return SpoutBaseBlocker::DestroyAll(tiled);
}

void PopcornBucketBlocker::OnPlayPopSuccessEffect() { PlayCommonAnimation("popcorn_bucket_pops"); }

void PopcornBucketBlocker::OnPopSuccessEnd() {
  if (StepDown()) return;
  Level().Stage().PlaySound(kSoundEmpty, true);
  End();
}

void PopcornBucketBlocker::OnPopFailCallBack() {
  SpoutBaseBlocker::OnPopFailCallBack();
  ResetMarkMatch();
}

}  // namespace board
