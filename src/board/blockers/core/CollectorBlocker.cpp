#include "board/blockers/core/CollectorBlocker.h"

#include <algorithm>

#include "board/LevelContext.h"
#include "board/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr float kSpeed = 14, kLeastTime = 0.85f;  // of a piece on its way: units a second, seconds

}  // namespace

void CollectorBlocker::OnCreated(const config::LevelBlockData* saved) {
  MultiTiledBlocker::OnCreated(saved);
  m_alreadyCollectCount = m_flying = 0;
  m_collectCount = saved ? saved->CurHp : UsualCount();
  for (const auto& split : Level().CurrentLevelScriptableData->SplitList) {
    if (saved || split.BlockId != Id() || split.SplitNum < 1) continue;
    m_collectCount = split.SplitNum;
    break;
  }
  if (Mono()) OnShown();
  Level().Map().AddCollector(*this, Rank());
}

config::LevelBlockData CollectorBlocker::GetRecordBlockerData() const {
  return {.id = Id(), .CurHp = NeedCollectCount()};
}

void CollectorBlocker::OnDestroyObj(bool isQuit) {
  m_hold.Release();
  MultiTiledBlocker::OnDestroyObj(isQuit);
}

bool CollectorBlocker::TryCollect(Blocker& piece) {
  const bool isPiece = piece.IsBaseBlocker() || IsChameleon(piece.Id());
  if (!isPiece || piece.Color() != Color() || NeedCollectCount() < 1 || !SelfTiled ||
      SelfTiled->TopTopBlocker())
    return false;
  const Blocker* first = SelfTiled->MatchBlocker();
  if (!first || &const_cast<Blocker*>(first)->Entity() != this) return false;

  ++m_alreadyCollectCount;
  if (!Level().IsTriggerImmediateEffect()) return true;
  if (!m_hold) m_hold = FallingHold::Take();
  ++m_flying;
  const float time = std::max(engine::Distance(piece.LocalPosition(), LocalPosition()) / kSpeed, kLeastTime);
  After(time, [this, guid = Guid()] {
    if (guid != Guid()) return;
    OnCollected(NeedCollectCount() + --m_flying);
    if (m_flying > 0) return;
    if (NeedCollectCount() < 1) return OnFull();
    m_hold.Release();
  });
  TiledMapMono* view = Level().Map().Mono();
  if (view && piece.Mono()) {
    view->Fly(piece.Mono()->Picture(), {.StartPos = piece.Position(),
                                        .EndPos = Position(),
                                        .CBTime = time,
                                        .MaxScale = 0,
                                        .FinalScale = 0.7f,
                                        .SortLayer = 1,
                                        .CurveType = CollectCurveType::enObstacleCollectElement});
  }
  return true;
}

std::vector<Tiled*> CollectorBlocker::PiecesToCollect() const {
  std::vector<Tiled*> tileds = Level().Map().GetTiledsByBaseID(Color(), false);
  std::erase_if(tileds, [](const Tiled* tiled) { return tiled->IsSquareTarget(); });
  return tileds;
}

}  // namespace board
