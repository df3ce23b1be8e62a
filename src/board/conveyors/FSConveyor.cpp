/*
 * Starts the two belt steps: each raises its own flag in FSM and passes itself to a manager, the
 * first for the ride, the second for the fall that follows the crush.
 */
#include "board/conveyors/FSConveyor.h"

#include "board/conveyors/ConveyerManager.h"
#include "board/falling/FallingManager.h"
#include "board/map/LevelContext.h"
#include "board/moves/FSM.h"

namespace board {
namespace {

constexpr int kSoundConveyor = 404;

}  // namespace

void FSConveyor::OnStart() {
  FSM::Instance().IsConveyorMove = true;
  Level().Stage().PlayLimitSound(kSoundConveyor);
  ConveyerManager::Instance().StartConveyerAnimation(*this);
}

void FSConveryorMatch::OnStart() {
  FSM::Instance().IsConveyorMatch = true;
  ConveyerManager::Instance().StartMatchCrush();
  FallingManager::Instance().StartFalling(*this);
}

void FSConveryorMatch::OnFinish() {
  // The base class ends the step only if OnFinishCheck returns false.
  if (!FSM::Instance().OnFinishCheck(*this)) FSBase::OnFinish();
}

}  // namespace board
