#pragma once
// What happens to boosters in a level. Screens, guides and counts listen.
#include "boosters/BoostProductTable.h"
#include "core/EventDispatcher.h"

namespace boosters::event {

using core::Event;

// One that was chosen before the level stands on the board; one that was used in it has hit. Their row.
inline constexpr Event<int> OnPreBoostShown{"OnPreBoostShown"};  // nobody listens
inline constexpr Event<int> OnInerBoostUsed{"OnInerBoostUsed"};

inline constexpr Event<> OnHideBoostUIMask{"OnHideBoostUIMask"};          // it has its aim, and begins
inline constexpr Event<> OnCloseUseBoostInGame{"OnCloseUseBoostInGame"};  // it was put away, or is over

}  // namespace boosters::event
