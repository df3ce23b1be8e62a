/*
 * Declares the call that gives a BlockerManager its blocker classes.
 */
#pragma once

namespace board {

class BlockerManager;
void RegisterBlockers(BlockerManager& blockers);

}  // namespace board
