#pragma once
// One move, from the swipe to the board at rest again. A run has one or more start chains (a swipe may join
// while pieces still fall) and, when all have ended, the finish steps in the order of the finish-state table:
// obstacles that act after a move, belts, then win, loss, shuffle or the next move.
#include <vector>

#include "board/moves/FinishStateTable.h"
#include "board/moves/FSBase.h"
#include "board/moves/FSStates.h"
#include "core/SingletonBase.h"

namespace board {

class FSM final : public FSBase, public core::SingletonBase<FSM> {
 public:
  static constexpr FinishState FIRST_STATE = FinishState::enSecondStageBlockers;

  // --- starts; refused quietly when not allowed ---
  void Start(int row, int col, Tiled* neighbor, Direction direction);  // a swipe
  void DoubleClickStart(int row, int col);
  bool BoostStart(const FSBoostData& boostData);
  void StartInitFalling();
  // Not moves: what lies ready goes off, and what can fall falls. False when the board is busy.
  bool StartDuckCollectionStabilization() {
    return StartStabilization(StartType::enDuckCollectionStabilization);
  }
  bool StartDuckScrollStabilization() { return StartStabilization(StartType::enDuckScrollStabilization); }
  void OfferMovesAgain();  // a level goes on that was cut off when none were left

  bool IsFinished() const { return m_isStop; }
  bool IsContinueMatch();
  bool CheckWin();
  FinishState LastState() const { return m_lastState; }

  void Reset() override;  // a level is prepared
  void Stop() {
    m_isStop = true;
    m_shuffle = nullptr;
  }

  // --- by its states ---
  void OnChainFinished(FSBase& head);
  void OnChainBack(FSBase& head);
  bool HasPlayed() const { return m_hasPlayed; }  // a start of this run has done something
  void OnFinish() override;                       // a finish step has ended
  // Starts a further finish step in front of `state` when obstacles registered meanwhile.
  bool OnFinishCheck(FSBase& state);

  // --- obstacles that pop once the board has settled ---
  void AddSecondStageBlockers(ISpoutBlocker* blocker);
  std::vector<ISpoutBlocker*>& SecondStageBlockers() { return m_secondStageBlockers; }

  bool IsConveyorMove = false, IsConveyorMatch = false;  // done in this run
  bool IsDestroyJam = false, IsJamForbidSplit = false;

  void OnShuffleEnd(bool isNeedCheckMatch);  // by the board
  void OnTapSkipComplete();                  // the player skips the end of a won level
  Tiled* NextSpecialToFire() const;          // once won: each special piece still there goes off
  void OnCheckSquareSelectEnd();             // the move has been counted and its effects are over
  void AddFired(int specialGuid) { m_fired.push_back(specialGuid); }

 private:
  friend class core::SingletonBase<FSM>;
  FSM();
  void OnStart() override {}
  FSPrepare& Begin(StartType type, FinishState first);
  void Launch(FSPrepare& prepare);
  bool StartStabilization(StartType type);
  void ResetData();
  void AdvanceTo(FinishState next);
  void SwitchTo(FinishState next);  // and handles it
  void OnSwitchFinishState();       // handles the finish step that is due
  void OnCheckFinishState(bool condition, FSStateType state);
  bool StartFinishStep(FSStateType type);
  bool HasConveyorTurn() const;
  void CheckJamSplit();  // FSM_Obstacles.cpp
  // FSM_Finish.cpp
  void OnCheckState();
  void OnBonusTimeState();
  void OnPopupStarState();
  void PopStar();
  void GameOverStarPop(Tiled& tiled);
  bool IsMovesRanOut() const;
  void OnSuccessState();
  void OnShuffleState();
  void OnAddFiveState();
  void OnAddFiveCallback(bool taken);
  void OnGameComplete();
  void OnEndState();
  void GameFailed();

  StartType m_startType = StartType::enNone;
  std::vector<FSBase*> m_startStates;
  FinishState m_finishState = FinishState::enNone, m_lastState = FinishState::enNone;
  std::vector<ISpoutBlocker*> m_secondStageBlockers;
  bool m_isCanMoving = true, m_hasPlayed = false, m_isNeedShuffleEndCheck = false, m_isGameWin = false,
       m_isCompleteWord = false;
  std::vector<Tiled*> m_starTargets;  // cells that may still get a star
  std::vector<int> m_fired;           // guids of special pieces that were set off after the win
  FSShuffle* m_shuffle = nullptr;     // while the run waits for a shuffle
  Delay m_timer;                      // to the next finish step
};

}  // namespace board
