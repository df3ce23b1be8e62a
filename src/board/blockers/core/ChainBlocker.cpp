#include "board/blockers/core/ChainBlocker.h"

#include <algorithm>

#include "board/LevelContext.h"
#include "board/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"
#include "engine/loop/Time.h"

namespace board {

void ChainBlocker::OnCreated(const config::LevelBlockData* saved) {
  MultiTiledBlocker::OnCreated(saved);
  const auto& records = Records();
  auto record = std::find_if(records.begin(), records.end(),
                             [&](const auto& r) { return r.Index == SelfTiled->Guid(); });
  m_curCompTime = 0;
  m_direction = record == records.end() ? Direction::None : WayOf(*record);
  if (!saved) CurHP = record == records.end() ? 0 : record->TotalCount - 1;
  m_totalUsefulCompTime = CurHP;
  if (Mono()) OnShown();
}

Direction ChainBlocker::WayOf(const config::SawmillAndRomanBlockData& record) const {
  return Direction(record.Direction);
}

void ChainBlocker::LayOver(Tiled& anchor) {
  Tiled* tiled = &anchor;
  for (int i = 0; tiled && i <= m_totalUsefulCompTime; ++i) {
    if (tiled->IsValidTiled()) AddCom<DynamicRemoveComBlocker>(*tiled);
    tiled = tiled->Neighbor(m_direction);
  }
}

Blocker* ChainBlocker::DestroyCom(MultiTiledComBlocker& part) {
  if (part.IsForbibCom) return &part;
  if (m_totalUsefulCompTime < 1) {
    if (m_curCompTime == 0) End();
    return &part;
  }
  CurHP = --m_totalUsefulCompTime;
  if (m_totalUsefulCompTime == 0) {
    for (MultiTiledComBlocker* left : SelfComList()) left->IsForbibCom = true;
  }
  SetMarkMatch(false);  // the same move may hit it again
  if (++m_curCompTime > 1) return &part;
  m_hold = FallingHold::Take();
  BeginStep();
  return &part;
}

void ChainBlocker::BeginStep() {
  MultiTiledComBlocker& last = *SelfComList().back();
  last.IsForbibCom = true;
  last.CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  PlayCrushParticle(true);
  OnStep(m_curCompTime);
  m_signalOpenTime = 0;
  const bool isLast = m_totalUsefulCompTime < 1 && m_curCompTime == 1;
  m_timer.StartEach([this, frees = !isLast || LastHitFreesCell(), isFreed = false]() mutable {
    const Pace pace = GetPace();
    m_signalOpenTime += engine::Time::StepLength();
    ShowLength(float(SelfComList().size()) + (isFreed ? 1 : 0) -
               std::min(1.0f, m_signalOpenTime / pace.step));
    if (frees && !isFreed && m_signalOpenTime >= pace.isFree - 1e-6f) {
      isFreed = true;
      FreeLast();
    }
    if (m_signalOpenTime < pace.step - 1e-6f) return true;
    Later(0, [this] { EndStep(); });
    return false;
  });
}

void ChainBlocker::FreeLast() {
  MultiTiledComBlocker& last = *SelfComList().back();
  Tiled* tiled = last.SelfTiled;
  ReleaseCom(last, false);
  if (!tiled) return;
  tiled->CheckTriggerFall(true);
  tiled->DelayCheckCanMove(0);
}

void ChainBlocker::EndStep() {
  if (--m_curCompTime > 0) return BeginStep();
  if (m_totalUsefulCompTime < 1) {
    OnFinished();
    End();
  } else {
    OnRest();
  }
  m_hold.Release();
}

void ChainBlocker::OnShown() {
  MultiTiledBlocker::OnShown();
  ShowLength(float(m_totalUsefulCompTime + 1));
}

// One picture, stretched between its own ends and turned the way it lies.
void ChainBlocker::ShowLength(float cells) {
  if (!Mono() || m_direction == Direction::None) return;
  constexpr float kAngles[] = {0, -90, 90, 180, 0};
  const float angle = kAngles[int(m_direction)];
  Mono()->Icon->drawMode = engine::SpriteDrawMode::Sliced;
  Mono()->Icon->size = {cells * Tiled::WIDTH, Tiled::HEIGHT};
  Mono()->GetNode().SetLocalAngle(angle);
  const engine::Vec3 way = engine::Quat::Turn(angle) * engine::Vec3(1, 0);
  SetLocalPosition(SelfTiled->LocalPosition() + way * ((cells - 1) * Tiled::WIDTH / 2));
  OnEndMoved(SelfTiled->LocalPosition() + way * ((cells - 1) * Tiled::WIDTH));
}

}  // namespace board
