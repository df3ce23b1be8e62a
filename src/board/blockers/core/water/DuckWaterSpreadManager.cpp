/*
 * Runs the flood as a loop of timed steps. Requests sort cells into wet sources and dry freed
 * cells, and Schedule starts the timer; StartWave turns one of these sets into a ring of moves and
 * puts the new water into the board at once; OnWaveArrived makes the flooded cells the next
 * sources and starts over. When neither set gives a move, Complete calls those who wait, after the
 * last splash. All steps share one timer, and whether it runs is what IsBusy reports.
 */
#include "board/blockers/core/water/DuckWaterSpreadManager.h"

#include <algorithm>
#include <utility>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/water/DuckWaterBlocker.h"
#include "board/blockers/core/water/IWaterSpreadInteractable.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "engine/base/Guard.h"

namespace board {
namespace {

// In the order of their guids.
constexpr Direction kWaysOfWater[] = {Direction::Up, Direction::Left, Direction::Right, Direction::Down};

// The parts of an obstacle over several cells go with it.
bool IsActive(const Blocker& blocker) {
  return !blocker.IsDestroy() &&
         !(blocker.IsMultiTiledCom() && const_cast<Blocker&>(blocker).Entity().IsGone());
}

bool HasActive(const Tiled& tiled, std::initializer_list<BlockLayer> layers) {
  return std::any_of(tiled.BlockerList.begin(), tiled.BlockerList.end(), [&](const Blocker* blocker) {
    return IsActive(*blocker) && std::find(layers.begin(), layers.end(), blocker->Layer()) != layers.end();
  });
}

IWaterSpreadInteractable* InteractableOf(const Tiled& tiled) {
  for (Blocker* blocker : tiled.BlockerList) {
    auto* interactable = dynamic_cast<IWaterSpreadInteractable*>(blocker);
    if (interactable && !blocker->IsDestroy()) return interactable;
  }
  return nullptr;
}

// Only covers hold water back in its cell; what lies in the bottom or middle layer doesn't.
bool CanSpreadFromSource(const Tiled* tiled) {
  return tiled && tiled->IsValidTiled() && GetWater(*tiled) &&
         !HasActive(*tiled, {BlockLayer::Top, BlockLayer::TopTop});
}

// Floor and covers refuse before an interactable is asked. Its answer then replaces the test of
// the middle layer, so a duck there doesn't count as an obstacle.
bool CanReceiveWater(const Tiled* tiled) {
  if (!tiled || !tiled->IsValidTiled() || GetWater(*tiled) ||
      HasActive(*tiled, {BlockLayer::Bottom, BlockLayer::Top, BlockLayer::TopTop})) {
    return false;
  }
  const IWaterSpreadInteractable* interactable = InteractableOf(*tiled);
  return interactable ? interactable->CanAcceptWaterSpread() : !HasActive(*tiled, {BlockLayer::Middle});
}

bool HasAdjacentSpreadSource(const Tiled& tiled) {
  return std::any_of(std::begin(kWaysOfWater), std::end(kWaysOfWater),
                     [&](Direction side) { return CanSpreadFromSource(tiled.Neighbor(side)); });
}

}  // namespace

DuckWaterSpreadManager& DuckWaterSpreadManager::Instance() {
  return Level().Shared<DuckWaterSpreadManager>();
}

// --- requests ---

void DuckWaterSpreadManager::RequestCheck(Tiled& tiled) {
  if (Level().GameState() != LevelPlayState::enPlay) return;
  // A wet cell goes on as a source. A dry one is kept only if a neighbour can flood it now;
  // otherwise it is dropped, since water that comes beside it later tries it anyway.
  if (CanSpreadFromSource(&tiled)) {
    Schedule(m_pendingWaveSources, tiled);
  } else if (!GetWater(tiled) && HasAdjacentSpreadSource(tiled)) {
    Schedule(m_dirtyTileds, tiled);
  }
}

void DuckWaterSpreadManager::RequestFullBoardCheck() {
  if (Level().GameState() != LevelPlayState::enPlay) return;
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (CanSpreadFromSource(tiled.get())) Schedule(m_pendingWaveSources, *tiled);
  }
}

// While a ring moves, what has come up waits for the next one.
void DuckWaterSpreadManager::Schedule(Cells& cells, Tiled& tiled) {
  cells.emplace(tiled.Guid(), &tiled);
  if (m_isMoving) return;
  // While the last ring splashes, m_isMoving is already false but the timer still runs, so a flood
  // that wakes then counts as the same one and plays no second sound.
  if (!IsBusy()) m_isSoundPlayed = false;
  m_timer.Start(0, [this] { StartWave(); });
}

void DuckWaterSpreadManager::WaitForIdle(std::function<void()> onIdle) {
  if (!IsBusy()) return onIdle();
  m_idleCallbacks.push_back(std::move(onIdle));
}

void DuckWaterSpreadManager::OnQuit() {
  m_timer.Stop();
  m_dirtyTileds.clear();
  m_pendingWaveSources.clear();
  m_idleCallbacks.clear();
  m_isMoving = false;
  m_tail = 0;
}

// --- waves ---

// The water that goes on comes before cells that have just been freed. A cell that several could flood takes
// it from the first of them, and is flooded once.
std::vector<DuckWaterSpreadManager::Move> DuckWaterSpreadManager::BuildWave() {
  std::map<int, Move> byDestination;
  if (!m_pendingWaveSources.empty()) {
    // The set is emptied as it is taken, and each cell is tested again, because a source may have
    // been covered since it was scheduled.
    for (auto [guid, source] : std::exchange(m_pendingWaveSources, {})) {
      if (!CanSpreadFromSource(source)) continue;
      for (Direction side : kWaysOfWater) {
        Tiled* beside = source->Neighbor(side);
        if (CanReceiveWater(beside)) byDestination.emplace(beside->Guid(), Move{source, beside});
      }
    }
  } else {
    for (auto [guid, freed] : std::exchange(m_dirtyTileds, {})) {
      if (!CanReceiveWater(freed)) continue;
      for (Direction side : kWaysOfWater) {
        // With water to the left and below, Up fails, Left is entered, and the emplace for Down
        // changes nothing.
        if (CanSpreadFromSource(freed->Neighbor(side)))
          byDestination.emplace(guid, Move{freed->Neighbor(side), freed});
      }
    }
  }
  std::vector<Move> wave;
  for (const auto& [guid, move] : byDestination) wave.push_back(move);
  return wave;
}

// The new water counts from now on; only its way there is still to be seen.
void DuckWaterSpreadManager::StartWave() {
  // A batch may give no move. With one source that has nowhere to go and one freed cell, the first
  // pass empties the sources and yields nothing, the second floods the freed cell. Each pass
  // empties one of the sets, so the loop ends.
  std::vector<Move> wave;
  while (wave.empty() && !(m_pendingWaveSources.empty() && m_dirtyTileds.empty())) wave = BuildWave();
  m_isMoving = !wave.empty();
  if (wave.empty()) return m_timer.Start(std::exchange(m_tail, 0.0f), [this] { Complete(); });
  std::vector<DuckWaterBlocker*> flood;
  for (const Move& move : wave) {
    Blocker* water = BlockerManager::Instance().Build(BlockerID::duck_water_id, move.destination);
    move.destination->AddBlocker(water);
    flood.push_back(static_cast<DuckWaterBlocker*>(water));
  }
  for (size_t i = 0; i < wave.size(); ++i) flood[i]->PlaySpreadMove(*wave[i].source);
  const BlockTableData& row = flood.front()->TableData().data;
  m_tail = std::max(0.0f, row.TimeInMill);
  if (!std::exchange(m_isSoundPlayed, true)) Level().Stage().PlayLimitSound(row.SoundId);
  m_timer.Start(DuckWaterBlocker::SpreadMoveDurationSeconds, [this, wave] { OnWaveArrived(wave); });
}

void DuckWaterSpreadManager::OnWaveArrived(const std::vector<Move>& wave) {
  for (const Move& move : wave) m_pendingWaveSources.emplace(move.destination->Guid(), move.destination);
  // m_isMoving is still true here, so a check that an interactable requests is only noted and
  // joins the ring that StartWave builds below, instead of restarting the timer.
  for (const Move& move : wave) {
    IWaterSpreadInteractable* interactable = InteractableOf(*move.destination);
    if (interactable) engine::Guarded("water arrives", [&] { interactable->OnWaterSpreadArrived(); });
  }
  StartWave();
}

void DuckWaterSpreadManager::Complete() {
  // The list is swapped out first: a callback that waits again goes into the new list, not into
  // the one being walked.
  for (const auto& onIdle : std::exchange(m_idleCallbacks, {})) engine::Guarded("water rests", onIdle);
}

}  // namespace board
