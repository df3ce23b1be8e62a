// No move is left, or the player asks for it: the pieces change places.
#include <algorithm>

#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundShuffle = 36, kRandomAttempts = 11;
constexpr float kBeforeRegen = 0.5f, kFlight = 1;  // seconds

}  // namespace

// CanSwitch() is asked before the piece is dereferenced, so this order must stay.
bool TiledMap::CheckIsValidShuffleTiled(const Tiled& tiled) const {
  const Blocker* piece = tiled.CanMoveBlocker;
  return tiled.CanSwitch() && piece->ActiveMatch() && !piece->Occupy() && piece->CanShuffle();
}

// IsShuffing is raised before the delay and stays up until OnShuffleEnd or
// OnShuffleFailedGetLimitMax lowers it.
void TiledMap::OnStartRegen() {
  LevelContext& level = Level();
  core::EventDispatcher::Notify(event::NoMoreMatches);
  ++level.CurLevelShuffleTime;
  level.IsShuffing = true;
  m_regenTimer.Start(kBeforeRegen, [this] { Regen(false); });
}

// Special pieces stay where they are, unless the player asked for the shuffle.
bool TiledMap::Regen(bool isBoost) {
  Level().Stage().PlayOneShot(kSoundShuffle);
  m_canSwitchTiledList.clear();
  for (auto& tiled : m_tiledArray) {
    if (!CheckIsValidShuffleTiled(*tiled)) continue;
    if (!isBoost && tiled->CanMoveBlocker->GetBlockType() == BlockType::SpecialBlock) continue;
    m_canSwitchTiledList.push_back(tiled.get());
    // Noted before the first swap, because StartShuffleFlights needs the cell from which the piece
    // set out.
    tiled->CanMoveBlocker->ShuffledBeforeTiled = tiled.get();
  }
  // ArrangeShuffleTileds gets its turn only after the random attempts have failed; if it fails
  // too, the level is lost.
  if (!TryShuffles(isBoost) && !ArrangeShuffleTileds(false)) {
    OnShuffleFailedGetLimitMax(isBoost);
    return false;
  }
  // A boost skips the exchange, so m_isDefaultMatch stays set for the next shuffle without one.
  const bool isNeedCheckMatch = isBoost || std::exchange(m_isDefaultMatch, false);
  // A special piece can be a move with no piece left to shuffle; nothing flies then, and the end
  // is reported at once.
  if (m_canSwitchTiledList.empty()) {
    OnShuffleEnd(isNeedCheckMatch);
  } else {
    StartShuffleFlights(isNeedCheckMatch);
  }
  return true;
}

// Each attempt goes on from the order that the last one left. A boost may leave matches ready,
// while the other shuffle must have none; both need a possible move.
bool TiledMap::TryShuffles(bool isBoost) {
  for (int attempt = 0; attempt < kRandomAttempts; ++attempt) {
    ShuffleOnce();
    if (!isBoost) {
      BreakReadyRuns();
      if (IfHasThreeMatches(false)) continue;
    }
    if (IfHasPossibleSwitches()) return true;
  }
  return false;
}

void TiledMap::ShuffleOnce() {
  // Works from the end: with 4 cells, the last swaps with one of 0 to 3, the third with one of 0
  // to 2, and so on. The pieces change cells while the list keeps its order.
  for (size_t n = m_canSwitchTiledList.size(); n > 0; --n) {
    const size_t other = size_t(Level().RandomRange(0, int(n)));
    if (other != n - 1) m_canSwitchTiledList[n - 1]->SwitchCanMoveBlocker(*m_canSwitchTiledList[other], true);
  }
}

// A single pass that swaps a matching piece with the first one of another colour. The swap may
// make a new match elsewhere, so TryShuffles checks the board afterwards.
void TiledMap::BreakReadyRuns() {
  for (Tiled* tiled : m_canSwitchTiledList) {
    const int color = tiled->CanMoveBlocker->Color();
    if (GetMatchNumAround(tiled->Row(), tiled->Col(), color) < 2) continue;
    auto other = std::find_if(m_canSwitchTiledList.begin(), m_canSwitchTiledList.end(),
                              [&](const Tiled* cell) { return cell->CanMoveBlocker->Color() != color; });
    if (other != m_canSwitchTiledList.end()) tiled->SwitchCanMoveBlocker(**other, true);
  }
}

// Every piece flies by the middle of the board to its new cell.
void TiledMap::StartShuffleFlights(bool isNeedCheckMatch) {
  LevelContext& level = Level();
  // The middle of the used area, with y negative because rows count downwards: columns 1 to 8 give
  // 4.5 cell widths.
  const engine::Vec3 center{float(m_leftCol + m_rightCol) / 2 * Tiled::WIDTH,
                            -float(m_topRow + m_bottomRow) / 2 * Tiled::HEIGHT};
  for (Tiled* tiled : m_canSwitchTiledList) {
    // Drawn even when there is no view, so the level's random sequence advances equally with and
    // without one.
    const float x = level.RandomRange(-1.0f, 1.0f), y = level.RandomRange(-1.0f, 1.0f);
    const float turn = level.RandomRange(0, 2) == 1 ? -80.0f : 55.0f;
    Blocker& piece = *tiled->CanMoveBlocker;
    if (m_mono) {
      m_mono->ShowShuffleFlight(piece, piece.ShuffledBeforeTiled->LocalPosition(),
                                center + engine::Vec3(Tiled::WIDTH * x, Tiled::HEIGHT * y), turn);
    }
  }
  // The timer, not the flights, ends the shuffle, so it also ends on a board without a view.
  m_regenTimer.Start(kFlight, [this, isNeedCheckMatch] { OnShuffleEnd(isNeedCheckMatch); });
}

void TiledMap::OnShuffleEnd(bool isNeedCheckMatch) {
  // Lowered before the notices go out, so listeners find the shuffle finished.
  Level().IsShuffing = false;
  core::EventDispatcher::Notify(event::OnShuffleEnd, isNeedCheckMatch);
  FSM::Instance().OnShuffleEnd(isNeedCheckMatch);
}

// Nothing can be done with these pieces: the level is lost.
void TiledMap::OnShuffleFailedGetLimitMax(bool isBoost) {
  LevelContext& level = Level();
  level.IsShuffing = false;
  if (isBoost) core::EventDispatcher::Notify(event::OnUseBoostBreak);
  // The state and IsStuck are set before GameStuck is sent, so its listeners can read them.
  level.State = CurLevelState::Lose;
  level.IsStuck = true;
  FSM::Instance().Stop();
  core::EventDispatcher::Notify(event::GameStuck);
}

}  // namespace board
