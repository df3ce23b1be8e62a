/*
 * Runs a group of joined mirror cells that burst together. OnBoardBuilt() finds which cells lie on
 * the rim, and CanBeHit() lets only those take hits until the group starts to burst.
 * DestroyStage() reads CurHP, so DecrHP() or DestroyAll() has to lower it first: above zero the
 * new strength is shown, and at zero BreakGroup() marks the group, plays the burst and ends its
 * mirrors 0.76 seconds later.
 */
#include "board/blockers/single/WaterMirrorBlocker.h"

#include <algorithm>

#include "board/blockers/core/BlockerRef.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelTiledData.h"

namespace board {
namespace {

constexpr int kSoundsOfRim[] = {695, 696, 697}, kSoundMirrorBursts = 698;
constexpr int kStrengthIcons = 31336, kMostHits = 5;                // and the hits that are left
constexpr float kMirrorBursts = 0.76f, kMatchesAfterMirror = 0.2f;  // seconds

}  // namespace

void WaterMirrorBlocker::Reborn(int id, int parent) {
  PicturedSheetBlocker::Reborn(id, parent);
  m_isEdge = true;
  m_inPredestroy = m_isfirstDestroyInGroup = false;
}

int WaterMirrorBlocker::GroupId() const {
  return GroupIn(&config::LevelTiledData::waterMirrorData, &config::LevelWaterMirrorData::id);
}

void WaterMirrorBlocker::OnBoardBuilt() {
  // One side without a cell, or with a cell that SameOn() refuses, is enough. It is settled before
  // the picture is shown, since PictureIcon() depends on it.
  m_isEdge = std::any_of(std::begin(kSides), std::end(kSides), [this](Direction way) {
    const Tiled* neighbour = SelfTiled->Neighbor(way);
    return !neighbour || !SameOn(*neighbour);
  });
  PicturedSheetBlocker::OnBoardBuilt();
  ShowAnew();
}

int WaterMirrorBlocker::PictureIcon() const {
  // With 3 hits left a rim cell gives 31339; inner cells give 0.
  return m_isEdge ? kStrengthIcons + std::clamp(CurHP, 1, kMostHits) : 0;
}

int WaterMirrorBlocker::GetCollectTargetId() const {
  return m_isfirstDestroyInGroup ? int(BlockerID::water_mirror_e_id) : -1;
}

void WaterMirrorBlocker::DecrHP() {
  if (CanBeHit()) PicturedSheetBlocker::DecrHP();
}

void WaterMirrorBlocker::OnTouched() {
  if (TiledMapMono* view = Level().Map().Mono())
    view->ShowEffect("WaterMirrorTouchNoiseEffect", LocalPosition());
}

Blocker* WaterMirrorBlocker::DestroyStage(Tiled*) {
  if (!CanBeHit()) return this;
  SetMarkMatch(false);  // the same move may hit it again
  PlayCrushParticle(false);
  if (CurHP < 1) {
    BreakGroup();
  } else {
    // CurHP is already lowered here: 4 or more plays the first sound, 3 the second, 2 and 1 the
    // third.
    Level().Stage().PlayLimitSound(kSoundsOfRim[std::clamp(4 - CurHP, 0, 2)]);
    ShowAnew();
  }
  return this;
}

Blocker* WaterMirrorBlocker::DestroyAll(Tiled* tiled) {
  if (CanBeHit()) CurHP = 0;
  return DestroyStage(tiled);
}

void WaterMirrorBlocker::BreakGroup() {
  m_isfirstDestroyInGroup = true;
  m_hold = FallingHold::Take();
  Level().Stage().PlayLimitSound(kSoundMirrorBursts);
  std::vector<BlockerRefTo<WaterMirrorBlocker>> group;
  for (const auto& ring : GroupByRings()) {
    for (JoinedBackgroundBlocker* mirror : ring) group.emplace_back(static_cast<WaterMirrorBlocker*>(mirror));
  }
  for (const auto& mirror : group) {
    // Makes CanBeHit() false for the whole group, so more hits during the burst are ignored.
    mirror->m_inPredestroy = true;
    mirror->PlayCommonAnimation("watermirror_bursts");
  }
  Later(kMirrorBursts, [group = std::move(group)] {
    for (const auto& mirror : group) {
      // A mirror may have gone or lost its cell while the burst played.
      if (!mirror || !mirror->SelfTiled) continue;
      mirror->SelfTiled->DelayCheckCanMove(kMatchesAfterMirror);
      mirror->End();
    }
  });
}

}  // namespace board
