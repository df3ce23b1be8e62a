#pragma once
// Special pieces at work, for events of the game that count them. The numbers are those of EffectType.
#include "core/EventDispatcher.h"

namespace board {

class Tiled;

namespace event {
// One went off by itself, or two together. Those that a colour bomb has made count with the bomb.
inline constexpr core::Event<int, const Tiled*> SpecialWentOff{"SpecialWentOff"};
// The same, with all that colour bombs have made: the guids of its cells; -1: no other.
inline constexpr core::Event<int, int, int> CombinationEffect{"CombinationEffect"};
// A colour bomb turns the piece on this cell into a special one. Once it has made them all, before they go off:
// the cells of the bomb and of its partner.
inline constexpr core::Event<int> SpecialMadeByColorBomb{"SpecialMadeByColorBomb"};
inline constexpr core::Event<int, int> UltimateSameColorComposeEnd{"UltimateSameColorComposeEnd"};
// A colour bomb begins, reaches so many pieces, and is done.
inline constexpr core::Event<int, const Tiled*> ColorBombBegins{"ColorBombBegins"};
inline constexpr core::Event<int, int> ColorBombReaches{"ColorBombReaches"};
inline constexpr core::Event<> ColorBombEnds{"ColorBombEnds"};
// After a win: a move that was left has turned the piece on this cell into a special one.
inline constexpr core::Event<const Tiled*> SpecialMadeByMoveLeft{"SpecialMadeByMoveLeft"};
// The player skips the end of a won level: what still stands there won't go off.
inline constexpr core::Event<> BonusSkipped{"BonusSkipped"};
}  // namespace event

}  // namespace board
