#pragma once
// Special pieces at work, for events of the game that count them. The numbers are those of EffectType.
#include "app/EventDispatcher.h"

namespace board {

class Tiled;

namespace event {
// One went off by itself, or two together. Those that a colour bomb has made count with the bomb.
inline constexpr app::Event<int, const Tiled*> SpecialWentOff{"SpecialWentOff"};
// The same, with all that colour bombs have made: the guids of its cells; -1: no other.
inline constexpr app::Event<int, int, int> CombinationEffect{"CombinationEffect"};
// A colour bomb turns the piece on this cell into a special one. Once it has made them all, before they go off:
// the cells of the bomb and of its partner.
inline constexpr app::Event<int> SpecialMadeByColorBomb{"SpecialMadeByColorBomb"};
inline constexpr app::Event<int, int> UltimateSameColorComposeEnd{"UltimateSameColorComposeEnd"};
// A colour bomb begins, reaches so many pieces, and is done.
inline constexpr app::Event<int, const Tiled*> ColorBombBegins{"ColorBombBegins"};
inline constexpr app::Event<int, int> ColorBombReaches{"ColorBombReaches"};
inline constexpr app::Event<> ColorBombEnds{"ColorBombEnds"};
// After a win: a move that was left has turned the piece on this cell into a special one.
inline constexpr app::Event<const Tiled*> SpecialMadeByMoveLeft{"SpecialMadeByMoveLeft"};
// The player skips the end of a won level: what still stands there won't go off.
inline constexpr app::Event<> BonusSkipped{"BonusSkipped"};
}  // namespace event

}  // namespace board
