#pragma once
// What the knock ball game and its event announce.
#include "core/EventDispatcher.h"

namespace events::event {

inline constexpr core::Event<int> OnKnockBallRemainBallsChanged{
    "OnKnockBallRemainBallsChanged"};                                            // in the cannon
inline constexpr core::Event<int> OnKnockBallBallFired{"OnKnockBallBallFired"};  // so many are left in it
inline constexpr core::Event<> OnKnockBallFireNoBalls{"OnKnockBallFireNoBalls"};
inline constexpr core::Event<int> OnKnockBallLevelPassed{"OnKnockBallLevelPassed"};  // its id; nobody listens
inline constexpr core::Event<int> OnKnockBallBallCountChanged{
    "OnKnockBallBallCountChanged"};  // of the player's

}  // namespace events::event
