/*
 * Opens start chains and, once the last of them has ended, walks the run through its finish steps.
 * Begin lists the head of each chain in m_startStates, and OnChainFinished or OnChainBack takes it
 * off. From then on OnSwitchFinishState handles m_finishState: it starts a state from the factory,
 * whose OnFinish leads back here, or goes straight on to the next step. The successor is stored
 * before a step's state starts, so m_lastState then names the step at work. m_isStop is true
 * between runs and makes late calls return.
 */
#include "board/moves/FSM.h"

#include <algorithm>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/water/DuckWaterSpreadManager.h"
#include "board/falling/DropColors.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/MatchTipsManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace board {
namespace {

using config::GameTable::FinishStatePriorityTableAsset;

// The rows that may run again, the most urgent first.
std::vector<const FinishStatePriorityTableData*> PriorityList() {
  std::vector<const FinishStatePriorityTableData*> list;
  for (const auto& row : FinishStatePriorityTableAsset.Rows()) {
    // A row of Priority 0 or less is left out; equal ones keep the table's order.
    if (row.Priority > 0) list.push_back(&row);
  }
  std::stable_sort(list.begin(), list.end(),
                   [](const auto* a, const auto* b) { return a->Priority < b->Priority; });
  return list;
}

}  // namespace

FSM::FSM() : FSBase(FSStateType::enFSM) {
  core::EventDispatcher::AddListener(event::OnCheckDecrLevelLimitBlocker,
                                     engine::On<&FSM::OnCheckSquareSelectEnd>(this));
}

// --- starts ---

// Opens a start chain: of a new run, or beside those that still go on.
FSPrepare& FSM::Begin(StartType type, FinishState first) {
  LevelContext& level = Level();
  level.WaitTimes = 0;
  level.Map().Tips().Stop();
  // A swipe that joins keeps the run's start type and flags.
  const bool isNewRun = m_startStates.empty();
  m_isStop = false;
  m_finishState = first;
  m_lastState = FinishState::enNone;
  if (isNewRun) {
    m_startType = type;
    // Has to come before the next line, as it sets m_isCanMoving to true.
    ResetData();
    m_isCanMoving = type != StartType::enDuckScrollStabilization;  // the next board settles first
  }
  auto& prepare = StateFactory::Create<FSPrepare>();
  prepare.startType = type;
  // Listed before it starts, for a refused swipe ends within Launch and is taken off again there.
  m_startStates.push_back(&prepare);
  return prepare;
}

void FSM::Launch(FSPrepare& prepare) {
  // Read first: when the chain ends inside Start, prepare is already back in the pool.
  const bool isMove = IsMove(prepare.startType);
  if (isMove) Level().Map().OnOperationElement();
  prepare.Start(this);
  if (isMove) core::EventDispatcher::Notify(event::OnOperationElement);
}

void FSM::Start(int row, int col, Tiled* neighbor, Direction direction) {
  Tiled* tiled = Level().Map().GetTiled(row, col);
  if (!tiled || !IsContinueMatch()) return;
  FSPrepare& prepare = Begin(StartType::enNormal, FIRST_STATE);
  prepare.tiled = tiled;
  prepare.neighbor = neighbor;
  prepare.direction = direction;
  Launch(prepare);
}

void FSM::DoubleClickStart(int row, int col) {
  Tiled* tiled = Level().Map().GetTiled(row, col);
  if (!tiled || !IsContinueMatch()) return;
  FSPrepare& prepare = Begin(StartType::enDoubleClick, FIRST_STATE);
  prepare.tiled = tiled;
  Launch(prepare);
}

bool FSM::BoostStart(const FSBoostData& boostData) {
  if (!IsFinished() || Level().IsShuffing) return false;
  const bool isShuffle = boostData.crushType == FSBoostData::BoostCrushType::enWinnower;
  FSPrepare& prepare = Begin(StartType::enBoost, isShuffle ? FinishState::enShuffle : FIRST_STATE);
  // After Begin, whose ResetData clears it. OnShuffleState reads it to go on with
  // enDuckWaterSpread in place of enEnd.
  m_isNeedShuffleEndCheck = isShuffle;
  prepare.boostData = boostData;
  Launch(prepare);
  return true;
}

void FSM::StartInitFalling() {
  // With enEnd as the first step the level opens without a check for win or loss, unless obstacles
  // have registered.
  if (IsFinished()) Launch(Begin(StartType::enInit, FinishState::enEnd));
}

bool FSM::StartStabilization(StartType type) {
  if (!IsFinished() || Level().GameState() != LevelPlayState::enPlay) return false;
  Launch(Begin(type, FIRST_STATE));
  return true;
}

bool FSM::IsContinueMatch() {
  LevelContext& level = Level();
  if (level.IsShuffing || level.State != CurLevelState::None || CheckWin()) return false;
  // During a run all three must hold: the start chains are still going, as OnFinish clears
  // m_isCanMoving; no swap is being tried; and no obstacle waits. The list is asked as well
  // because a counted swap sets MovingCanMatch to true again.
  return IsFinished() || (m_isCanMoving && level.MovingCanMatch() && m_secondStageBlockers.empty());
}

// --- the end of a start chain ---

void FSM::OnChainFinished(FSBase& head) {
  // From now on a chain of this run that fails goes on to falling in FSPrepare::BackMove, not to
  // OnChainBack.
  m_hasPlayed = true;
  std::erase(m_startStates, &head);
  if (m_startStates.empty()) OnFinish();
}

// Nothing came of it: the board is as it was before.
void FSM::OnChainBack(FSBase& head) {
  std::erase(m_startStates, &head);
  if (!m_startStates.empty()) return;
  m_isStop = true;
  Level().Map().FindPossibleSwitchesOtherwiseRegen();
  if (!CheckWin()) return;
  // OnSwitchFinishState returns at once while m_isStop is true.
  m_isStop = false;
  OnFinish();
}

void FSM::OnFinish() {
  if (!m_startStates.empty()) return;
  m_isCanMoving = false;
  OnSwitchFinishState();
}

// --- finish steps ---

void FSM::SwitchTo(FinishState next) {
  AdvanceTo(next);
  OnSwitchFinishState();
}

void FSM::AdvanceTo(FinishState next) {
  m_lastState = m_finishState;
  m_finishState = next;
}

void FSM::OnSwitchFinishState() {
  if (m_isStop) return;  // the level was left or has begun anew meanwhile
  BlockerManager::Instance().ClearValidDestroyTileds();

  // Something was hit on the way to the end: it still pops in this move.
  if (m_finishState == FinishState::enEnd && m_lastState != FinishState::enSuccess &&
      Level().GameState() != LevelPlayState::enQuit && !m_secondStageBlockers.empty()) {
    // m_lastState is left alone, and without a row of positive Priority the run still ends here.
    if (auto rows = PriorityList(); !rows.empty()) m_finishState = FinishState(rows.front()->ID);
  }

  switch (m_finishState) {
    case FinishState::enSecondStageBlockers:
      if (m_lastState == FinishState::enEndPreMatch) return SwitchTo(FinishState::enCheck);
      return OnCheckFinishState(!m_secondStageBlockers.empty(), FSStateType::enSecondStageBlockers);
    case FinishState::enConveyorMove:
      // Once the flag is set, the run passes the belts by when the table leads here again.
      return OnCheckFinishState(HasConveyorTurn() && !IsConveyorMove, FSStateType::enConveryor);
    case FinishState::enConveyorMatch:
      return OnCheckFinishState(HasConveyorTurn() && !IsConveyorMatch, FSStateType::enConveryorMatch);
    case FinishState::enDuckWaterSpread:
      if (IsConveyorMove) DuckWaterSpreadManager::Instance().RequestFullBoardCheck();  // they carry sand away
      return OnCheckFinishState(DuckWaterSpreadManager::Instance().IsBusy(), FSStateType::enDuckWaterSpread);
    case FinishState::enCheck:
      return OnCheckState();
    case FinishState::enBonus:
      return OnBonusTimeState();
    case FinishState::enPopupStar:
      return OnPopupStarState();
    case FinishState::enEndPreMatch:
      AdvanceTo(FinishState::enSuccess);
      StartFinishStep(FSStateType::enEndPreMatch);
      return;
    case FinishState::enSuccess:
      return OnSuccessState();
    case FinishState::enShuffle:
      return OnShuffleState();
    case FinishState::enAddFive:
      return OnAddFiveState();
    case FinishState::enEnd:
      return OnEndState();
    case FinishState::enNone:
    case FinishState::enBeforeBonus:
      break;
  }
}

// m_startType is that of the start that opened the run, whatever has joined since.
bool FSM::HasConveyorTurn() const { return Level().Map().HasConveyor() && IsMove(m_startType); }

// On to the step that the table names next; without a row, to the check of win and loss.
void FSM::OnCheckFinishState(bool condition, FSStateType state) {
  const auto* row = FinishStatePriorityTableAsset.Lookup(int(m_finishState));
  if (!row) engine::LogWarning(engine::Format("finish step {} has no row in its table", int(m_finishState)));
  AdvanceTo(row ? FinishState(row->NextFinishStateId) : FinishState::enCheck);
  // A state that isn't needed, or that the factory doesn't know, is passed over within this call.
  if (!condition || !StartFinishStep(state)) OnSwitchFinishState();
}

bool FSM::StartFinishStep(FSStateType type) {
  FSBase* state = StateFactory::Create(type);
  if (state) state->Start(this);
  return state != nullptr;
}

bool FSM::OnFinishCheck(FSBase& state) {
  const auto* last = FinishStatePriorityTableAsset.Lookup(int(m_lastState));
  if (!last || m_secondStageBlockers.empty()) return false;
  for (const auto* row : PriorityList()) {
    // Rows at least as urgent as the step at work may run again: if it has Priority 2, rows of 1
    // and 2 qualify and one of 3 doesn't. MultiTimes must be set too.
    if (row->Priority > last->Priority || !row->MultiTimes) continue;
    if (FSBase* again = StateFactory::Create(FSStateType(row->FSState))) {
      // It reports to the caller's state, not to the FSM, so after true the caller has to wait for
      // it.
      again->Start(&state);
      return true;
    }
  }
  return false;
}

void FSM::AddSecondStageBlockers(ISpoutBlocker* blocker) {
  if (!blocker) return;
  // Set for a repeated blocker too; the list takes each one once, so that it pops once.
  Level().SetMovingCanMatch(false);
  auto& list = m_secondStageBlockers;
  if (std::find(list.begin(), list.end(), blocker) == list.end()) list.push_back(blocker);
}

// The run is over: the player may move again, unless the level is.
void FSM::OnEndState() {
  LevelContext& level = Level();
  level.UseBoostInGame = false;
  level.Colors.ClearDropSameColorInfo();
  // Type and last are copied before the events go out, since a listener may open a new run and
  // overwrite them.
  const StartType type = std::exchange(m_startType, StartType::enNone);
  const FinishState last = m_lastState;
  m_isStop = true;
  if (level.State == CurLevelState::None && level.GameState() != LevelPlayState::enQuit) {
    if (type != StartType::enInit && type != StartType::enDuckScrollStabilization) {
      level.Map().OneStepHasStabled();
      core::EventDispatcher::Notify(event::OneStepHasStabled);
      // Always: OnCheckState has come after it.
      if (last != FinishState::enAddFive) level.Map().Tips().Start();
    }
    level.OnSwitchPlayState(LevelPlayState::enBoostBorn);
    level.SaveLevelData();
  }
}

// --- resets ---

void FSM::ResetData() {
  m_secondStageBlockers.clear();
  m_isCanMoving = true;
  // A win is looked for anew in each run; within one, CheckWin sticks to it.
  m_hasPlayed = m_isNeedShuffleEndCheck = m_isGameWin = false;
  m_fired.clear();
  IsConveyorMove = IsConveyorMatch = IsDestroyJam = IsJamForbidSplit = false;
}

void FSM::Reset() {
  m_isStop = true;
  m_startType = StartType::enNone;
  m_finishState = m_lastState = FinishState::enNone;
  m_startStates.clear();
  m_starTargets.clear();
  m_timer.Stop();
  // A shuffle that ends later must not reach this state, which a new chain may hold by then.
  m_shuffle = nullptr;
  m_isCompleteWord = false;
  ResetData();
}

}  // namespace board
