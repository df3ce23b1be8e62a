#pragma once
// What the application announces.
#include "core/EventDispatcher.h"

namespace app::event {

using core::Event;

inline constexpr Event<> EntryLevel{"EntryLevel"};  // the level's screen can be seen
inline constexpr Event<> LeaveLevel{"LeaveLevel"};  // a game within the game was left
inline constexpr Event<> OnLoadingFinishEnd{
    "OnLoadingFinishEnd"};  // the launch page has gone; nobody listens
inline constexpr Event<> OnApplicationOutGame{"OnApplicationOutGame"};        // into the background
inline constexpr Event<> OnApplicationBackToGame{"OnApplicationBackToGame"};  // and back
inline constexpr Event<bool> OnApplicationFocus{"OnApplicationFocus"};        // focused
inline constexpr Event<> AppUpdateDataMigration{"AppUpdateDataMigration"};    // the game itself was updated
inline constexpr Event<bool> OnConnectivityChanged{"OnConnectivityChanged"};  // online
inline constexpr Event<> OnApplicationQuit{"OnApplicationQuit"};

}  // namespace app::event
