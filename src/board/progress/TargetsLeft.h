#pragma once

namespace board {

// Obstacles lay less than they could where there is no room. So no target asks for more than lies on the settled
// board and is still to come.
void LowerTargetsToWhatIsLeft();

}  // namespace board
