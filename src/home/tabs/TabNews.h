#pragma once
// Something is new on a page of home. The tabs look again at what waits there (TabSigns.h), whether the player's rank
// has changed, and which guide is due (TabGuides.h). Whoever changes any of it tells so:
//
//   EventDispatcher::Notify(home::event::OnTabNews);
#include "core/EventDispatcher.h"

namespace home::event {
inline constexpr core::Event<> OnTabNews{"OnTabNews"};
}
