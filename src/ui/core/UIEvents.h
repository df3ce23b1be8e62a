#pragma once
// What windows tell the rest of the game.
#include <string>

#include "core/EventDispatcher.h"

namespace ui::event {

// The class of a window, and whether it came or went.
inline constexpr core::Event<std::string, bool> UIShowHide{"UIShowHide"};
// The same without saying which. A page's dots may be out of date: it draws them anew.
inline constexpr core::Event<> AnyUIShowHide{"AnyUIShowHide"};
// A window that covers the whole screen stands there, or goes: what lies behind need not be drawn.
inline constexpr core::Event<bool> FullPopWindowShowHide{"FullPopWindowShowHide"};

// What the interface wants to hear: the page has another size; an advert lies at the bottom, or no longer
// does.
inline constexpr core::Event<> OnScreenResolutionChanged{"OnScreenResolutionChanged"};

}  // namespace ui::event
