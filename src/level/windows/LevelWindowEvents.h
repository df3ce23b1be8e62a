#pragma once
// What the windows of a level announce, and what they are told.
#include <string>

#include "app/EventDispatcher.h"

namespace level::event {

using app::Event;

// --- the level's screen ---
inline constexpr Event<> OnGameDropDownAnimComplete{"OnGameDropDownAnimComplete"};  // its panels stand
inline constexpr Event<> OnTargetTipsHasDone{
    "OnTargetTipsHasDone"};  // the targets were shown: the level begins
inline constexpr Event<> OnTargetAllCollectOver{"OnTargetAllCollectOver"};
inline constexpr Event<> OnHidePanel{"OnHidePanel"};  // both panels leave
inline constexpr Event<> OnHideGameTopPanel{"OnHideGameTopPanel"};
inline constexpr Event<> OnHideGameBottomPanel{"OnHideGameBottomPanel"};
inline constexpr Event<> OnShowGameBottomPanel{"OnShowGameBottomPanel"};
inline constexpr Event<> OnHideLevelPassPanel{"OnHideLevelPassPanel"};

// --- more moves ---
inline constexpr Event<int, bool> OnGettedAddFiveRevard{
    "OnGettedAddFiveRevard"};                                         // how many; while it is played
inline constexpr Event<bool> OnAddFiveCallback{"OnAddFiveCallback"};  // they have arrived, or were declined

// --- the end ---
inline constexpr Event<> GameComplete{"GameComplete"};  // won, and its bonus is over
inline constexpr Event<> OnOpenGameComplete{"OnOpenGameComplete"};
inline constexpr Event<> GameRetry{"GameRetry"};
inline constexpr Event<> GameRestart{"GameRestart"};  // anew, after a board that was stuck
inline constexpr Event<> OnCloseGameSetting{"OnCloseGameSetting"};

}  // namespace level::event
