/*
 * Takes the board's content down at its end, and keeps the queues of planned pieces, the exits and
 * the calls to the view. Once OnQuit has set m_isDestroyed, questions about the level's data
 * answer false and Tick does nothing. The view may be absent: calls to it are skipped then, while
 * the board's own state still changes.
 */
#include "board/map/TiledMap.h"

#include <algorithm>

#include "board/blockers/core/water/DuckWaterSpreadManager.h"
#include "board/falling/FallingManager.h"
#include "board/map/BoardShaken.h"
#include "board/map/LevelContext.h"
#include "board/moves/MatchTipsManager.h"
#include "board/view/HintLineEffectDrawer.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"
#include "core/EventDispatcher.h"

namespace board {

TiledMap::TiledMap()
    : m_spawner(*this),
      m_tips(std::make_unique<MatchTipsManager>(*this)),
      m_remindHintLine(std::make_unique<HintLineEffectDrawer>()) {}
TiledMap::~TiledMap() { OnQuit(); }

void TiledMap::OnQuit() {
  // A second call does nothing, so the destructor may follow an explicit quit. The flag also
  // starts as true, before anything is built.
  if (std::exchange(m_isDestroyed, true)) return;
  m_regenTimer.Stop();
  DuckWaterSpreadManager::Instance().OnQuit();
  m_tips->Stop();
  ResetTargetRemind();
  m_isPlayTargetsRemind = true;
  m_isFallbackRemind = m_isDefaultMatch = false;
  for (auto& tiled : m_tiledArray) tiled->OnQuit();
  for (EntryTiled* entry : m_entryTiledList) entry->OnQuit();
  // These are plain pointers; m_enterTiledArray owns the entries, so they outlive the list.
  m_entryTiledList.clear();
  m_destroyedTiledList.clear();
  m_recycleMap.clear();
  m_spawner.Clear();
  m_preSpawnQueues.clear();
  m_collectors.clear();
  if (m_mono) m_mono->Clear();
}

bool TiledMap::IsMoveDirection() const {
  // The flag comes first, as the level's data may be null when no board stands.
  return !m_isDestroyed && !Level().CurrentLevelScriptableData->moveDirectionList.empty();
}
bool TiledMap::HasConveyor() const {
  return !m_isDestroyed && !Level().CurrentLevelScriptableData->conveyerList.empty();
}

void TiledMap::SetAdaptedYOffset(float y) {
  m_position.y = y;
  if (m_mono) m_mono->SetPosition(m_position);
}

void TiledMap::PlayShake(bool isBig) {
  if (m_mono) m_mono->PlayShake(isBig);
  // Sent with or without a view.
  core::EventDispatcher::Notify(event::BoardShaken, isBig);
}
void TiledMap::ShowStepStar(const Tiled& tiled) {
  if (m_mono) m_mono->ShowStepStar(tiled.Position());
}

void TiledMap::PlayMoveDirectionTipsAnimation() {
  if (m_mono) m_mono->PlayMoveDirectionTips(*this);
}

void TiledMap::EnqueuePreSpawn(int col, const config::LevelBlockData& piece) {
  // Makes the nine queues at first use and after a quit; otherwise it changes nothing. The column
  // must be 0 to 8.
  m_preSpawnQueues.resize(MAX_COL);
  m_preSpawnQueues[size_t(col)].push_back(piece);
}

std::optional<config::LevelBlockData> TiledMap::TryDequeuePreSpawn(int col) {
  // A negative column turns into a huge size_t and is refused here too, as is any column before
  // the first enqueue.
  if (size_t(col) >= m_preSpawnQueues.size() || m_preSpawnQueues[size_t(col)].empty()) return {};
  auto& queue = m_preSpawnQueues[size_t(col)];
  // Copied, since erasing the front would invalidate a reference to it.
  const config::LevelBlockData next = queue.front();
  queue.erase(queue.begin());
  return next;
}

// --- exits ---

void TiledMap::AddRecycleTiled(int id, int guid) {
  auto& cells = m_recycleMap[id];
  if (std::find(cells.begin(), cells.end(), guid) == cells.end()) cells.push_back(guid);
}

bool TiledMap::CheckRecycleBlocker(const Tiled& tiled) const {
  const Blocker* piece = tiled.CanMoveBlocker;
  if (!piece || !piece->CanRecycle()) return false;
  // Looked up with find, so that asking adds no empty entry for an id without exits.
  auto cells = m_recycleMap.find(piece->Id());
  return cells != m_recycleMap.end() &&
         std::find(cells->second.begin(), cells->second.end(), tiled.Guid()) != cells->second.end();
}

void TiledMap::OnGameLimitChanged() {
  for (EntryTiled* entry : m_entryTiledList) entry->CurDropCount = 0;
}

void TiledMap::Tick(float seconds) {
  if (!m_isDestroyed) CheckTargetsRemind(seconds);
}

}  // namespace board
