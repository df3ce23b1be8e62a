/*
 * Shows, sounds and bursts a box by the hits it has left, all read from one table through StageOf.
 * DestroyCom plays the hit for the current CurHP and ends the box below 1; RealDestroyCom first
 * brings CurHP down to 0. Neither does anything while the box falls.
 */
#include "board/blockers/multi/MovableSuitBoxBlocker.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

// By the hits that are left: what it looks like, and how the hit before sounded and burst.
struct Stage {
  const char* picture;
  int sound;
  const char* burst;
};
constexpr Stage kSuitBoxStages[] = {{"", 20010, "SuitBoxDestroy2to3"},
                                    {"open", 20009, "SuitBoxDestroy1to2"},
                                    {"loose", 20008, "SuitBoxDestroy0to1"},
                                    {"closed", 0, ""}};

const Stage& StageOf(int hits) { return kSuitBoxStages[std::clamp(hits, 0, 3)]; }

}  // namespace

void MovableSuitBoxBlocker::OnShown() {
  for (const Stage& stage : kSuitBoxStages) {
    // Addresses can be compared because StageOf returns a row of this same table. At 0 hits left
    // the row for 1 is used, so the open box stays in view.
    if (*stage.picture) Mono()->ShowPart(stage.picture, &stage == &StageOf(std::max(CurHP, 1)));
  }
  Mono()->ChangeSortLayer("Block");
  Mono()->ChangeSortLayerOrder(int(Layer()) + 1);
}

Blocker* MovableSuitBoxBlocker::DestroyCom(MultiTiledComBlocker& part) {
  if (Falling) return &part;
  ShowAnew();
  PlayCommonAnimation("ele_anim_SuitBox_box_shake");
  Level().Stage().PlayLimitSound(StageOf(CurHP).sound);
  PlayDestroyParticle();
  return EndOrTakeMore(part, CurHP < 1);
}

Blocker* MovableSuitBoxBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  if (Falling) return &part;
  // From 3 hits left this shows the bursts for 2, 1 and 0, and DestroyCom then finds 0 and ends
  // the box.
  while (CurHP > 0) {
    --CurHP;
    PlayDestroyParticle();
  }
  return DestroyCom(part);
}

void MovableSuitBoxBlocker::PlayDestroyParticle() {
  TiledMapMono* view = Level().Map().Mono();
  if (view) view->ShowEffect(StageOf(CurHP).burst, LocalPosition() + engine::Vec3(0, Tiled::HEIGHT / 2));
}

void MovableSuitBoxBlocker::OnPlayDropEndAnimation(Direction) {
  PlayCommonAnimation("ele_anim_SuitBox_box_fall");
}

}  // namespace board
