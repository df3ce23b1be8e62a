// How effects destroy what they hit.
#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

// Asks Entity() and not the blocker itself, so a part of a large obstacle gets the same answer as
// the whole.
bool IsCleanupTarget(Blocker& blocker) {
  const Blocker& whole = blocker.Entity();
  const int id = whole.Id();
  return whole.GetBlockType() != BlockType::BaseBlock && whole.GetBlockType() != BlockType::SpecialBlock &&
         !IsDuck(id) && !IsDuckWater(id) && !IsDuckSand(id);
}

// What lies there, from above.
std::vector<Blocker*> LayersOf(const Tiled& tiled) {
  std::vector<Blocker*> layers;
  for (Blocker* blocker : {tiled.TopTopBlocker(), tiled.TopBlocker(), tiled.CanMoveBlocker,
                           tiled.MiddleBlocker(), tiled.BottomBlocker(), tiled.BelowBottomBlocker()}) {
    // Empty layers are dropped here, so callers can dereference what they get without a null
    // check.
    if (blocker) layers.push_back(blocker);
  }
  return layers;
}

}  // namespace

// A null blocker, or one without a cell, is skipped silently; the cell does the work and finds the
// blocker by its id.
void TiledMap::DestroyBlocker(Blocker* blocker, bool destroyMiddle) {
  if (blocker && blocker->SelfTiled) blocker->SelfTiled->DestroyBlocker(blocker->Id(), true, destroyMiddle);
}

// The effect type picks one of three ways: destroy or trigger by colour, the blocker's own
// reaction to a line, or the plain route through DelayDestroyBlockers. The first two dereference
// the entries, so the list must hold no null.
void TiledMap::DestroyBlockers(const std::vector<Blocker*>& blockers, EffectType type) {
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
      // Returns past the reset below, because DelayDestroyBlockers does its own when destroyMiddle
      // is true.
      return DelayDestroyBlockers(blockers, true);
  }
  ResetDestroyedTiledList();
}

// With destroyMiddle false the list of destroyed cells is left as it is, so it lasts until a later
// call resets it.
void TiledMap::DelayDestroyBlockers(const std::vector<Blocker*>& blockers, bool destroyMiddle) {
  for (Blocker* blocker : blockers) DestroyBlocker(blocker, destroyMiddle);
  if (destroyMiddle) ResetDestroyedTiledList();
}

void TiledMap::DestroyTopAndMiddleBlockers(std::vector<Blocker*>& blockers) {
  // The predicate does the destroying as well as the sorting out: blockers whose cell answers true
  // leave the caller's vector, and those that remain had no cell or were refused.
  std::erase_if(blockers, [](Blocker* blocker) {
    Tiled* tiled = blocker->SelfTiled;
    return tiled && tiled->DestroyTopAndMiddleBlockers(blocker->Id(), true);
  });
  ResetDestroyedTiledList();
}

// Applies the kind test alone, without the checks for gone or unhittable layers in
// TryApplyFullBoardDamage, so true here doesn't promise that a hit will land.
bool TiledMap::HasPreScrollCleanupTargets() const {
  return std::any_of(m_tiledArray.begin(), m_tiledArray.end(), [](const auto& tiled) {
    const std::vector<Blocker*> layers = LayersOf(*tiled);
    return std::any_of(layers.begin(), layers.end(), [](Blocker* layer) { return IsCleanupTarget(*layer); });
  });
}

// Obstacles that can't be hit but collect are given the pieces that they still want.
bool TiledMap::TryApplyFullBoardDamage() {
  std::vector<Blocker*> wanted;
  for (Blocker* blocker : AllBlockers()) {
    const auto* collector = dynamic_cast<const MultiTiledBlocker*>(blocker);
    if (!collector || !collector->CollectsPieces()) continue;
    // Plain pieces fail IsCleanupTarget, so this list is what lets them through below. A null from
    // an empty cell matches nothing, as LayersOf yields no nulls.
    for (Tiled* tiled : collector->PiecesToCollect()) wanted.push_back(tiled->CanMoveBlocker);
  }
  bool isHit = false;
  for (const auto& tiled : m_tiledArray) {
    // LayersOf returns a separate vector, so erasing from BlockerList below doesn't disturb this
    // loop.
    for (Blocker* layer : LayersOf(*tiled)) {
      const bool isWanted = std::find(wanted.begin(), wanted.end(), layer) != wanted.end();
      if ((!isWanted && !IsCleanupTarget(*layer)) || layer->Entity().IsGone() || !layer->CanMatch() ||
          !layer->CanReceiveGameplayDamage() || HasTrait(layer->Id(), KindTrait::NeverDestroyed)) {
        continue;
      }
      layer->SetMatchEffectType(EffectType::FlamethrowerExplore);
      if (!layer->OnRealDestroy(tiled.get())) std::erase(tiled->BlockerList, layer);
      isHit = true;
    }
  }
  return isHit;
}

void TiledMap::AddDestroyedTiled(const Tiled& tiled) {
  if (tiled.IsValidTiled()) m_destroyedTiledList.push_back(tiled.Guid());
}

// An invalid cell, which AddDestroyedTiled refuses to record, is reported as already destroyed.
bool TiledMap::FindDestroyedTiled(const Tiled& tiled) const {
  return !tiled.IsValidTiled() || std::find(m_destroyedTiledList.begin(), m_destroyedTiledList.end(),
                                            tiled.Guid()) != m_destroyedTiledList.end();
}

}  // namespace board
