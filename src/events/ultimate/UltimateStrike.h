#pragma once
// What one strike of the ultimate race hits on its cell. Each of them has lost a hit; destroying them is left:
//
//   std::vector<board::Blocker*> hit = OnCheckMatchBlockers(tiled);
//   Level().Map().DestroyBlockers(hit, EffectType::SquareCrush);
#include <vector>

namespace board {
class Blocker;
class Tiled;
}  // namespace board

namespace events {

std::vector<board::Blocker*> OnCheckMatchBlockers(board::Tiled& tiled);

}  // namespace events
