#pragma once
// An event's remote settings have arrived: it may run by other rows from now on.
#include "core/EventDispatcher.h"

namespace activities::event {

inline constexpr core::Event<int> MistrelPoster_RemoteValueGet{"MistrelPoster_RemoteValueGet"};  // its id
inline constexpr core::Event<int> MistrelPoster_RemoteValueGetRefreshTimeId{
    "MistrelPoster_RemoteValueGetRefreshTimeId"};  // only in place of rows that don't exist

}  // namespace activities::event
