#pragma once
// What building announces.
#include "core/EventDispatcher.h"

namespace areas::event {

using core::Event;

inline constexpr Event<> MiniBuildTaskFinish{"MiniBuildTaskFinish"};  // a task was paid
inline constexpr Event<> MiniBuildAllSeen{"MiniBuildAllSeen"};        // all that was paid stands there
inline constexpr Event<> MiniBuildAreasSendReward{
    "MiniBuildAreasSendReward"};  // the last gift is opened; nobody listens
inline constexpr Event<> MiniBuildLightEffectFinish{
    "MiniBuildLightEffectFinish"};  // it has reached the bar; nobody listens
inline constexpr Event<> MiniBuildAreasUnlock{"MiniBuildAreasUnlock"};  // the next area is open
inline constexpr Event<> MiniBuildAreasFinishAnimEnd{"MiniBuildAreasFinishAnimEnd"};
inline constexpr Event<> RefreshAreaListOnMaxLevelUpdated{"RefreshAreaListOnMaxLevelUpdated"};

}  // namespace areas::event
