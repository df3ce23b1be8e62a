// How effects destroy what they hit.
#include <algorithm>

#include "board/TiledMap.h"

namespace board {

// Goes through the cell that holds the blocker; a null blocker, or one that is in no cell, is
// passed over.
void TiledMap::DestroyBlocker(Blocker* blocker, bool destroyMiddle) {
  if (blocker && blocker->SelfTiled) blocker->SelfTiled->DestroyBlocker(blocker->Id(), true, destroyMiddle);
}

// The effect decides how a hit works: as plain destruction, as a line's trigger or by the default
// below. The vector must hold no null, since most branches call the blocker directly.
void TiledMap::DestroyBlockers(std::vector<Blocker*>& blockers, EffectType type) {
  switch (type) {
    case EffectType::SquareCrush:
    case EffectType::SquareLineCompose:
    case EffectType::SquareAreaCompose:
    case EffectType::SquareAndSquare:
    case EffectType::Magician:
    case EffectType::JellyfishCrush:
    case EffectType::HammerMallet:
    case EffectType::BoostTNT:
      for (Blocker* blocker : blockers) {
        if (!blocker->IsNoColor()) {
          DestroyBlocker(blocker, true);
        } else {
          // Blockers without a colour aren't destroyed here but react in their own way.
          blocker->OnTriggerEffect();
        }
      }
      break;
    case EffectType::LineCrush:
    case EffectType::BoostCrossLine:
    case EffectType::DirLine:
    case EffectType::VacuumCrush:
    case EffectType::SpringGuardCrush:
      for (Blocker* blocker : blockers) blocker->OnLineCrushTrigger();
      break;
    default:
      // Returns at once because that method resets the list itself.
      return DelayDestroyBlockers(blockers, true);
  }
  ResetDestroyedTiledList();
}

void TiledMap::DelayDestroyBlockers(std::vector<Blocker*>& blockers, bool destroyMiddle) {
  for (Blocker* blocker : blockers) DestroyBlocker(blocker, destroyMiddle);
  // With destroyMiddle false, resetting the list is left to the caller.
  if (destroyMiddle) ResetDestroyedTiledList();
}

void TiledMap::DestroyTopAndMiddleBlockers(std::vector<Blocker*>& blockers) {
  // Blockers whose cell reports success leave the caller's vector; the others, also those without
  // a cell, stay in it.
  std::erase_if(blockers, [](Blocker* blocker) {
    Tiled* tiled = blocker->SelfTiled;
    return tiled && tiled->DestroyTopAndMiddleBlockers(blocker->Id(), true);
  });
  ResetDestroyedTiledList();
}

void TiledMap::AddDestroyedTiled(const Tiled& tiled) {
  if (tiled.IsValidTiled()) m_destroyedTiledList.push_back(tiled.Guid());
}

// An invalid cell counts as destroyed already, though AddDestroyedTiled never notes it.
bool TiledMap::FindDestroyedTiled(const Tiled& tiled) const {
  return !tiled.IsValidTiled() || std::find(m_destroyedTiledList.begin(), m_destroyedTiledList.end(),
                                            tiled.Guid()) != m_destroyedTiledList.end();
}

}  // namespace board
