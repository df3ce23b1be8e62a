/*
 * Hands out one current object; setting null brings back the plain one, so a caller finds one at
 * any time.
 */
#include "player/PlayerServices.h"

namespace player {
namespace {
PlayerServices s_plain;
PlayerServices* s_current = &s_plain;
}  // namespace

PlayerServices& PlayerServices::Current() { return *s_current; }
void PlayerServices::SetCurrent(PlayerServices* services) { s_current = services ? services : &s_plain; }

}  // namespace player
