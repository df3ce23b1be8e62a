#pragma once
// What becomes of a level that the player has begun: one task tells it from the last target, the last move or
// the wish to leave, to home. Events hear of it by OnLevelEnds (activities/IActivity.h).
//
//   EndOfLevel(inLevel.Token()).Start();      // as the first move may be made; cancelled when the level is left
#include "engine/loop/Task.h"

namespace level {

engine::Task<> EndOfLevel(engine::CancelToken inLevel);

// --- the fixed orders in which the game hears of it; whoever else arrives adds a line at its place ---
void SettleWin();                 // the bonus is still to come
void SettleBonus();               // and is over
void SettleLoss(bool isGivenUp);  // or no moves are left
void SettleStuckBoard();
void SettleClosedGame();  // a level that the game was closed in counts as lost; at home, after the start
// One that was cut off can't go on, and that isn't the player's doing: won on another phone, changed by an update, closed
// before its first move, or left as another phone's progress comes. Its life and its boosters come back, and
// the next try has the moves that it was given.
void SettleVoidLevel();

}  // namespace level
