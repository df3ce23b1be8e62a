#include "board/blockers/core/ChainBlocker.h"

#include <algorithm>

#include "board/blockers/core/StageIcon.h"
#include "board/LevelContext.h"
#include "board/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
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

Direction ChainBlocker::RightOrDown(Direction way) {
  return way == Direction::Left ? Direction::Right : way == Direction::Up ? Direction::Down : way;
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
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect(StepEffect(), last.SelfTiled->LocalPosition());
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
      FreeCells({SelfComList().back()});
    }
    if (m_signalOpenTime < pace.step - 1e-6f) return true;
    Later(0, [this] { EndStep(); });
    return false;
  });
}

void ChainBlocker::EndStep() {
  if (--m_curCompTime > 0) return BeginStep();
  m_hold.Release();
  if (m_totalUsefulCompTime > 0) return OnRest();
  OnFinished();
  Leave();
}

void ChainBlocker::OnShown() {
  MultiTiledBlocker::OnShown();
  Mono()->SetPartIcon("Figure", StageIcon(TableData().data.IconId, 1));
  ShowLength(float(m_totalUsefulCompTime + 1));
}

// To the left it is mirrored, so that its light stays above.
void ChainBlocker::ShowLength(float cells) {
  if (!Mono() || m_direction == Direction::None) return;
  constexpr float kAngles[] = {0, -90, 90, 0, 0};
  const float angle = kAngles[int(m_direction)], side = m_direction == Direction::Left ? -1.0f : 1.0f;
  const float halfWay = (cells - 1) * Tiled::WIDTH / 2;
  Mono()->Icon->drawMode = engine::SpriteDrawMode::Sliced;
  Mono()->Icon->size = {cells * Tiled::WIDTH, Tiled::HEIGHT};
  engine::Node& node = Mono()->GetNode();
  node.SetLocalAngle(angle);
  node.SetLocalScale({side, 1, 1});
  SetLocalPosition(SelfTiled->LocalPosition() + engine::Quat::Turn(angle) * engine::Vec3(side * halfWay, 0));
  if (engine::Node* end = node.FindDeep("End")) {
    end->SetLocalPosition({halfWay, 0});
    end->SetLocalAngle(-angle);
  }
}

}  // namespace board
