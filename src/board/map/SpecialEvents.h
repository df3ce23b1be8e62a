#pragma once
// Special pieces at work, for events of the game that count them. The numbers are those of EffectType.
#include "core/EventDispatcher.h"

namespace board {

class Tiled;

namespace event {
// One went off by itself, or two together. Those that a lollipop has made count with it.
inline constexpr core::Event<int, const Tiled*> SpecialWentOff{"SpecialWentOff"};
// The same, with all that lollipops have made: the guids of its cells; -1: no other.
inline constexpr core::Event<int, int, int> CombinationEffect{"CombinationEffect"};
// A lollipop turns the piece on this cell into a special one. Once it has made them all, before they go off:
// the cells of the lollipop and of its partner.
inline constexpr core::Event<int> SpecialMadeByLollipop{"SpecialMadeByLollipop"};
inline constexpr core::Event<int, int> UltimateSameColorComposeEnd{"UltimateSameColorComposeEnd"};
// A lollipop begins, reaches so many cells and hits so much there, and is done.
inline constexpr core::Event<int, const Tiled*> LollipopBegins{"LollipopBegins"};
inline constexpr core::Event<int, int, int> LollipopReaches{"LollipopReaches"};
inline constexpr core::Event<> LollipopEnds{"LollipopEnds"};
// After a win: a move that was left has turned the piece on this cell into a special one.
inline constexpr core::Event<const Tiled*> SpecialMadeByMoveLeft{"SpecialMadeByMoveLeft"};
// The player skips the end of a won level: what still stands there won't go off.
inline constexpr core::Event<> BonusSkipped{"BonusSkipped"};
}  // namespace event

}  // namespace board
