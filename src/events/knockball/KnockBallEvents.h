#pragma once
// What the knock ball game and its event announce.
#include "app/EventDispatcher.h"

namespace events::event {

inline constexpr app::Event<int> OnKnockBallRemainBallsChanged{
    "OnKnockBallRemainBallsChanged"};                                           // in the cannon
inline constexpr app::Event<int> OnKnockBallBallFired{"OnKnockBallBallFired"};  // so many are left in it
inline constexpr app::Event<> OnKnockBallFireNoBalls{"OnKnockBallFireNoBalls"};
inline constexpr app::Event<int> OnKnockBallLevelPassed{"OnKnockBallLevelPassed"};  // its id
inline constexpr app::Event<int> OnKnockBallBallCountChanged{
    "OnKnockBallBallCountChanged"};  // of the player's

}  // namespace events::event
