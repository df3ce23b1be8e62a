/*
 * Turns a block id into a living blocker and takes dead ones back for reuse. Build goes through
 * CreateFactory, which settles the real id, Find, which picks the make function, and Take, which
 * draws from the pool kept under that function. PushBlocker closes the circle by returning an
 * object to the same pool. Apart from this, cells hit in a move are gathered first and their
 * shared borders tested afterwards.
 */
#include "board/blockers/core/BlockerManager.h"

#include <algorithm>
#include <stdexcept>

#include "board/blockers/core/ObstacleBlocker.h"
#include "board/blockers/Register.h"
#include "board/cells/Tiled.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "config/level/LevelTiledData.h"
#include "engine/base/Format.h"

namespace board {
namespace {

// One that has just been destroyed rests for a while: effects may still look at it.
constexpr size_t kLeastIdle = 32;

}  // namespace

BlockerManager::BlockerManager() { RegisterBlockers(*this); }
BlockerManager::~BlockerManager() = default;

// Ids registered singly win over class types, and for them no row is read. Otherwise the id must
// have a row, since it is dereferenced unchecked; CreateFactory tests that first. A type nobody
// registered falls back to the multi-layer or the base class, so both must be registered or at()
// throws.
BlockerManager::Make BlockerManager::Find(int id) const {
  if (auto at = m_byId.find(id); at != m_byId.end()) return at->second;
  const BlockScriptableData& row = *GetBlockData(id);
  if (auto at = m_byType.find(row.data.BlockerType); at != m_byType.end()) return at->second;
  const bool hasLayers = MultiLayerBlocker::IsMultiLayerBlocker(row);
  return m_byType.at(int(hasLayers ? BlockerClassType::MultiLayer : BlockerClassType::Base));
}

Blocker* BlockerManager::CreateFactory(int id, int parent) {
  if (id == BlockerID::multicolor) id = LollipopId();
  if (id == BlockerID::random_base_block_id) id = Level().Colors.RandomBaseBlockID();
  return GetBlockData(id) ? Take(Find(id), id, parent) : nullptr;
}

Blocker* BlockerManager::Take(Make make, int id, int parent) {
  std::deque<Blocker*>& idle = m_pools[make];
  if (m_reuse == Reuse::AtOnce && !idle.empty()) {
    // Brings the piece returned last to the front, where it is taken below.
    std::rotate(idle.begin(), idle.end() - 1, idle.end());
  } else if (m_reuse == Reuse::Never || idle.size() < kLeastIdle) {
    // A new object goes to the front and is taken at once, so the pool keeps its size. With 31
    // idle a new one is made; with 32 the longest idle is taken and 31 remain.
    m_all.push_back(make(id));
    m_all.back()->m_make = make;
    idle.push_front(m_all.back().get());
  }
  Blocker* blocker = idle.front();
  idle.pop_front();
  blocker->Reborn(id, parent);
  return blocker;
}

Blocker* BlockerManager::Build(int id, Tiled* self, int parent, BornEffect born,
                               const config::LevelBlockData* saved) {
  Blocker* blocker = CreateFactory(id, parent);
  if (!blocker)
    throw std::invalid_argument(engine::Format("the block {0} has no row in the block table", id));
  // Both are set before Blocker::Build runs, so that it can already read them.
  blocker->BornEffectType = born;
  blocker->SelfTiled = self;
  blocker->Build(saved);
  return blocker;
}

Blocker* BlockerManager::BuildAgain(const config::LevelBlockData& saved, Tiled* self) {
  const BlockScriptableData* row = GetBlockData(saved.id);
  const bool isWrapper = row && row->HasAction(FirstActionType::Sticky);
  // For a wrapper the saved colour is the piece inside, so it is passed as the parent.
  return Build(saved.id, self, isWrapper ? saved.color : -1, BornEffect::none, &saved);
}

void BlockerManager::PushBlocker(Blocker* blocker) {
  blocker->m_guid = 0;  // no BlockerRef finds it any more
  std::deque<Blocker*>& idle = m_pools[blocker->m_make];
  // A second push of an idle piece is ignored; listed twice, one object could be handed out as two
  // pieces.
  if (std::find(idle.begin(), idle.end(), blocker) == idle.end()) idle.push_back(blocker);
}

// Cells have taken theirs with them. What has left its own, and is still seen to jump or to burst, has nobody else.
void BlockerManager::OnQuit() {
  m_validDestroyTileds.clear();
  for (const auto& blocker : m_all) {
    // A guid of 0 marks a piece that is already back in its pool.
    if (blocker->Guid() != 0) blocker->OnDestroyObj(true);
  }
}

void BlockerManager::AddValidDestroyBlockers(Tiled* tiled) {
  if (std::find(m_validDestroyTileds.begin(), m_validDestroyTileds.end(), tiled) ==
      m_validDestroyTileds.end()) {
    m_validDestroyTileds.push_back(tiled);
  }
}

void BlockerManager::AddDestroyBorders() {
  auto hit = [&](const Tiled* tiled) {
    return std::find(m_validDestroyTileds.begin(), m_validDestroyTileds.end(), tiled) !=
           m_validDestroyTileds.end();
  };
  // Each cell looks only at its left and top borders, so a border between two hit cells is met
  // once, from the cell to its right or below it.
  for (Tiled* tiled : m_validDestroyTileds) {
    Blocker* left = tiled->GetEliminableBorder(BlockerID::left_candy);
    Blocker* top = tiled->GetEliminableBorder(BlockerID::top_candy);
    if (left && hit(tiled->GetNeighborLeft())) left->OnBothSidesHit();
    if (top && hit(tiled->GetNeighborTop())) top->OnBothSidesHit();
  }
}

}  // namespace board
