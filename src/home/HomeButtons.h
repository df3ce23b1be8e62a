#pragma once
// The buttons at the foot of home make way while the card of a level lies over them: there is one Play at a time.

namespace home {

void ShowHomeButtons(bool areShown);

}  // namespace home
