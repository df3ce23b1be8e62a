/*
 * Keeps the current LevelServices and hands out a default one while none is set.
 */
#include "level/windows/LevelServices.h"

namespace level {
namespace {
// Not owned: whoever sets it must keep it alive or set null first.
LevelServices* s_current = nullptr;
}

LevelServices& LevelServices::Current() {
  static LevelServices none;
  return s_current ? *s_current : none;
}

void LevelServices::SetCurrent(LevelServices* services) { s_current = services; }

}  // namespace level
