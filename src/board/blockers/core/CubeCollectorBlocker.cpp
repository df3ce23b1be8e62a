/*
 * Leads an obstacle through two phases that the parent id tells apart: with one it is closed and
 * eats cubes, without one it is open and loses hits. The last landing starts a delayed Open, which
 * changes the id and gives the whole and its parts fresh hits. Each way of hitting it asks IsOpen
 * first, so a closed one stays as it is.
 */
#include "board/blockers/core/CubeCollectorBlocker.h"

#include "board/blockers/core/AnchorRecord.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kVibrateCollect = 55;

const config::GenericObstacleData* RecordOf(const Tiled* anchor) {
  return FindRecord(Level().CurrentLevelScriptableData->GenericObstacleDataList, anchor);
}

}  // namespace

// StartRandomIndex serves as the number of cubes here; 0 makes OnCreated fall back on UsualCount,
// which is 3.
int CubeCollectorBlocker::CountInLevel() const {
  const auto* record = RecordOf(SelfTiled);
  return record ? record->StartRandomIndex : 0;
}

void CubeCollectorBlocker::OnShown() {
  CollectorBlocker::OnShown();
  if (IsOpen()) Mono()->ShowIcon(StageIcons() + CurHP);
  Mono()->ShowPart("Count", !IsOpen());
  Mono()->SetPartText("Count", std::to_string(NeedCollectCount()));
}

void CubeCollectorBlocker::OnCollected(int missing) {
  if (Mono()) Mono()->SetPartText("Count", std::to_string(missing));
  PlayCommonAnimation("cubes_collected");
  Level().Stage().Vibrate(kVibrateCollect);
}

void CubeCollectorBlocker::OnFull() {
  Later(OpensAfter(), [this] { Open(); });
}

void CubeCollectorBlocker::Open() {
  // Comes first, as the hits and the parts' table data below are read for the new id.
  Become(ParentId());
  CurHP = TableData().data.HP;
  for (MultiTiledComBlocker* part : SelfComList()) {
    part->RefreshSelfTableData(Id());
    part->CurHP = CurHP;
  }
  SetMarkMatch(false);
  ShowAnew();
  OnOpened();
  // Held since the first flight, so nothing falls during the pause before opening either.
  m_hold.Release();
}

// --- hits ---

void CubeCollectorBlocker::DecrHP() {
  if (IsOpen()) CollectorBlocker::DecrHP();
}

Blocker* CubeCollectorBlocker::DestroyCom(MultiTiledComBlocker& part) {
  if (!IsOpen()) return &part;
  PlayCrushParticle(true);
  if (CurHP < 1) {
    OnBroken();
  } else {
    SetMarkMatch(false);  // the same move may hit it again
    ShowAnew();
    OnHit();
  }
  return &part;
}

Blocker* CubeCollectorBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  // With 3 hits left they all go at once, and DestroyCom takes the way to OnBroken.
  if (IsOpen()) CurHP = 0;
  return DestroyCom(part);
}

}  // namespace board
