/*
 * Runs gravity in two halves of each fixed step: Tick takes the cells that may be empty and starts
 * falls into them, then Settle moves the running animations and sees whether the board rests. A
 * cell that can't be served yet goes to m_cachedList and is queued again in the next step, which
 * also keeps the board from resting. m_waitList holds back cells and entries whose next piece must
 * keep its distance. Nothing runs until TriggerFalling or StartFalling has set m_isStart, and
 * Settle clears it again at rest.
 */
#include "board/falling/FallingManager.h"

#include <algorithm>

#include "board/falling/FallingAnimation.h"
#include "board/falling/FallingHold.h"
#include "board/falling/FallingSpeed.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSStates.h"

namespace board {

bool IsMovableMulti(const Blocker* piece) { return piece && piece->IsMovableMultiTiledBlk(); }

FallingHold FallingHold::Take() {
  FallingManager& falling = FallingManager::Instance();
  ++falling.m_delayCount;
  FallingHold hold;
  // Sessions start at 1 and only go up, so 0 is free to mean that nothing is held.
  hold.m_level = falling.m_session;
  return hold;
}

void FallingHold::Release() {
  int level = std::exchange(m_level, 0);
  if (!level) return;
  FallingManager& falling = FallingManager::Instance();
  // OnQuit has already zeroed the count. A hold from session 1 released in session 2 would
  // otherwise cancel out one that the new level has taken.
  if (level == falling.m_session) --falling.m_delayCount;
}

// Defined here because the vectors of unique_ptr need the complete FallingAnimation, which the
// header only declares.
FallingManager::FallingManager() = default;
FallingManager::~FallingManager() = default;

void FallingManager::TriggerFalling(Tiled* tiled) {
  m_isStart = true;
  PushEmptyTiled(tiled);
}

void FallingManager::StartFalling(FSBase& state) {
  m_isStart = true;
  if (m_lastState) {
    state.OnFinish();
  } else {
    m_lastState = &state;
  }
}

void FallingManager::RemoveAdapter(FSBase* state) { std::erase(m_adapters, state); }

void FallingManager::PushEmptyTiled(Tiled* tiled) {
  // Only what is still ahead counts as a duplicate; a cell already taken out in this step may be
  // queued again.
  auto begin = m_emptyQueue.begin() + std::ptrdiff_t(m_queueHead);
  if (std::find(begin, m_emptyQueue.end(), tiled) == m_emptyQueue.end()) m_emptyQueue.push_back(tiled);
}

bool FallingManager::IsWaiting(const Tiled* tiled) const {
  return std::any_of(m_waitList.begin(), m_waitList.end(), [&](const Wait& w) { return w.tiled == tiled; });
}

void FallingManager::WaitAnew(Tiled* tiled) {
  std::erase_if(m_waitList, [&](const Wait& w) { return w.tiled == tiled; });
  m_waitList.push_back({tiled});
}

void FallingManager::OnFixedUpdate(float seconds) {
  if (m_pauses > 0 || !m_isStart) return;
  Tick(seconds);
  Settle(seconds);
}

void FallingManager::Tick(float seconds) {
  for (Tiled* tiled : m_cachedList) PushEmptyTiled(tiled);
  m_cachedList.clear();

  const float interval = FallingSpeed::Current().interval;
  // The tolerance absorbs rounding in the sum. With an interval of 0.1 and steps of 0.02, the
  // entry survives the fifth step and goes in the sixth.
  std::erase_if(m_waitList, [&](Wait& w) { return (w.time += seconds) > interval + 1e-6f; });

  // Examine queues the cells it empties, so one pass can work its way up a whole column.
  while (Tiled* empty = PopEmptyTiled()) {
    if (empty->CanGoIn() && !Examine(*empty)) m_cachedList.push_back(empty);
  }
  // IsStopFalling looks at the vector and not at the head, so entries already taken out would keep
  // the board from resting.
  m_emptyQueue.clear();
  m_queueHead = 0;
}

// The next cell that is really empty: for one that has been filled meanwhile, the first empty one above it.
Tiled* FallingManager::PopEmptyTiled() {
  const int longest = Level().Map().TiledCount();
  while (m_queueHead < m_emptyQueue.size()) {
    Tiled* cell = m_emptyQueue[m_queueHead++];
    if (cell->Marked()) continue;
    if (!cell->CanMoveBlocker && cell->IsValidTiled()) return cell;
    Tiled* above = cell;
    // The climb ends at an empty cell, at the top of the chain or back at the start; the count
    // bounds a circle that misses the start.
    for (int i = 0; i < longest && above->CanMoveBlocker && above->GetPrevTiled(); ++i) {
      above = above->GetPrevTiled();
      if (above == cell) break;
    }
    if (above->CanArrive(nullptr)) return above;
  }
  return nullptr;
}

bool FallingManager::Examine(Tiled& empty) {
  Tiled* source = FindPrevMoveBlockerTiled(empty);
  // The piece takes one leg from where it stands, which may be several cells above the empty one;
  // its animation carries it on from there.
  Tiled* below = source ? source->GetNextTiled() : nullptr;
  if (!below) {
    if (CheckValidEnterPoint(empty)) {
      SpawnInto(empty);
    } else if (!empty.PrevTiledCanFalling() && !empty.IsConnectedToEnterPoint() &&
               !IsMovableMulti(empty.CanMoveBlocker)) {
      Tiled* slant = empty.OnGetSlantTiled();
      if (slant && slant->CanMoveBlocker) {
        StartFall(*slant, empty);
        PushEmptyTiled(slant);
      }
    }
    return true;
  }
  // A false answer keeps the empty cell cached until the source is free to leave.
  if (source->GetSpecialID() > 0 || IsWaiting(source)) return false;

  Blocker* piece = source->CanMoveBlocker;
  if (piece->IsMovableMultiTiledBlk()) {
    // It stands in the movable slot of all its cells and falls as one, from its own.
    Tiled* above = source->GetNeighborTop();
    if (above && IsMovableMulti(above->CanMoveBlocker) && above->CanMoveBlocker->Guid() == piece->Guid()) {
      // Kept because StartFall moves SelfTiled on, while the queue needs the cell left behind.
      Tiled* anchor = piece->SelfTiled;
      piece->BeginFallRemoveBlock();
      if (Tiled* next = anchor->GetNextTiled()) StartFall(*anchor, *next);
      PushEmptyTiled(anchor);
    }
  } else {
    StartFall(*source, *below);
  }
  PushEmptyTiled(source);

  // Whoever follows it leaves a moment later.
  Tiled* previous = source->GetPrevTiled();
  // The source has just been queued, so this same Tick would send the previous piece after it at
  // once. The wait entry prevents that, and one already running isn't restarted.
  if (previous && previous->CanMove()) {
    bool free = !previous->CanMoveBlocker->IsMarked() && !previous->Marked();
    if (free && !IsWaiting(previous)) m_waitList.push_back({previous});
    return true;
  }
  // No piece follows, so the entry must keep the distance instead.
  if (CheckValidEnterPoint(*source)) WaitAnew(source->EnterPoint);
  return true;
}

void FallingManager::SpawnInto(Tiled& empty) {
  EntryTiled* entry = empty.EnterPoint;
  if (!entry || empty.CanMoveBlocker || empty.Marked()) return;
  if (!IsWaiting(entry)) {
    if (entry->RandomBlocker()) StartFall(*entry, empty);
    // The wait begins even when the entry gave nothing, so it isn't asked again before the
    // interval is over.
    WaitAnew(entry);
  }
  // Polled until the piece has left the cell that it feeds.
  m_cachedList.push_back(&empty);
}

// The nearest piece up the gravity chain that may come down to this cell.
Tiled* FallingManager::FindPrevMoveBlockerTiled(Tiled& empty) {
  TiledMap& map = Level().Map();
  Tiled* cell = &empty;
  for (int i = 0; i < map.TiledCount(); ++i) {
    Tiled* previous = cell->GetPrevTiled();
    if (!previous || !cell->CheckCanArriveFromLineTiled(previous, true) ||
        !(cell->FindPrevTiled() || previous->PrevTiledCanFalling() || previous->IsConnectedToEnterPoint())) {
      // Without a usable cell straight behind, only maps with move directions look around for
      // another.
      if (!map.IsMoveDirection()) return nullptr;
      previous = cell->OnGetPrevTiledAround();
      if (!previous || !cell->CheckCanArriveFromLineTiled(previous, true)) return nullptr;
    }
    if (Blocker* piece = previous->CanMoveBlocker) {
      // A falling or marked piece blocks the line, and nothing behind it is considered. A marked
      // one on a cell with a special id is still returned, so that Examine keeps trying instead of
      // dropping the empty cell.
      if (piece->Falling || (piece->IsMarked() && previous->GetSpecialID() < 1)) return nullptr;
      if (!piece->IsMovableMultiTiledBlk()) return previous;
      return piece->CheckCanFalling() ? previous : nullptr;
    }
    cell = previous;
  }
  return nullptr;  // the chain runs in a circle without a piece
}

// Whether new pieces come into this cell from its own entry now.
bool FallingManager::CheckValidEnterPoint(Tiled& tiled) {
  Tiled* previous = tiled.GetPrevTiled();
  // The first check comes first because it also updates ForbidFindEnterPoint, even on cells that
  // are no entry point.
  if (!CheckEmptyTiledCouldMakeSpawnerFall(tiled, previous) || !tiled.IsEnterPoint()) return false;
  if (previous && tiled.IsConnectedToEnterPoint()) return false;
  Blocker* middle = tiled.MiddleBlocker();
  if (tiled.TopTopBlocker() || (middle && middle->IsCatcher())) return false;
  return !previous || !IsMovableMulti(previous->CanMoveBlocker);
}

// An entry under an ordinary cell only works while a wall parts the two.
bool FallingManager::CheckEmptyTiledCouldMakeSpawnerFall(Tiled& tiled, Tiled* previous) {
  if (!previous || !previous->IsCanSwitchNoMatchBlocker() || previous->IsObstructionBlock ||
      previous->IsTeleportIn() || previous->IsTeleportOut()) {
    tiled.ForbidFindEnterPoint = false;
    return true;
  }
  bool walled = tiled.IsWalledFrom(*previous, tiled.FallingDir());
  tiled.ForbidFindEnterPoint = !walled;
  return walled;
}

void FallingManager::StartFall(Tiled& from, Tiled& to) {
  if (m_animPool.empty()) m_animPool.push_back(std::make_unique<FallingAnimation>());
  m_anims.push_back(std::move(m_animPool.back()));
  m_animPool.pop_back();
  // Init moves the piece to its new cell at once, so the rest of this Tick already sees the new
  // state.
  m_anims.back()->Init(from, to);
}

void FallingManager::OnFallingEnd(Tiled& tiled, Direction toDirection) {
  tiled.StopFalling(toDirection);
  tiled.CheckDestroyBlockers();
  // Tested because CheckDestroyBlockers comes before it and the slot may be empty by now.
  if (tiled.CanMoveBlocker) StartCheck(tiled);
}

bool FallingManager::IsStopFalling() const {
  if (Level().GameState() == LevelPlayState::enSkipComplete) return true;
  // m_waitList is left out: a running interval alone doesn't keep the board from resting.
  return m_anims.empty() && m_adapters.empty() && m_emptyQueue.empty() && m_cachedList.empty() &&
         m_delayCount <= 0;
}

void FallingManager::Settle(float seconds) {
  // Pieces that start to fall now take their first step with the next.
  const size_t running = m_anims.size();
  // Goes by index, since a step can start new falls and so make the vector reallocate.
  for (size_t i = 0; i < running; ++i) m_anims[i]->Step(seconds);
  for (auto& anim : m_anims) {
    if (anim->IsFinish()) m_animPool.push_back(std::move(anim));
  }
  std::erase(m_anims, nullptr);

  if (!IsStopFalling()) return;
  if (m_lastState && !m_lastState->IsOver()) return;
  m_waitList.clear();
  m_isStart = false;
  // Both the flag and the state are cleared before the call, so OnFinish can start the next fall
  // without having it wiped out.
  if (FSBase* state = std::exchange(m_lastState, nullptr)) state->OnFinish();
}

void FallingManager::OnQuit() {
  // Makes every hold still out there worthless before the count is reset.
  ++m_session;
  m_delayCount = m_pauses = 0;
  m_isStart = false;
  m_lastState = nullptr;
  m_emptyQueue.clear();
  m_cachedList.clear();
  m_queueHead = 0;
  m_waitList.clear();
  m_adapters.clear();
  for (auto& anim : m_anims) m_animPool.push_back(std::move(anim));
  m_anims.clear();
}

}  // namespace board
