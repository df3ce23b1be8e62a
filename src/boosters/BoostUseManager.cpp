/*
 * Holds at most one booster in use during a level. Taking one up pops its animation object from
 * the resource pool and hands it the product row; a chosen cell or a wish to put it away is then
 * passed on to that object, which does the work. Destroying it recycles the object and tells the
 * listeners, and only then can another be taken up.
 */
#include "boosters/BoostUseManager.h"

#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "boosters/BoosterEvents.h"
#include "core/DebugView.h"
#include "level/LevelManager.h"

namespace boosters {

using assets::ResourcePool;
using level::LevelManager;

// The names don't follow the enum: CrossLine is shown by HammerBooster, while HammerMallet has
// content of its own.
static std::string_view ContentOf(ItemType type) {
  switch (type) {
    case ItemType::HammerMallet:
      return "HammerMalletBooster";
    case ItemType::Winnower:
      return "WinnowerBooster";
    case ItemType::CrossLine:
      return "HammerBooster";
    case ItemType::TNT:
      return "TNTBooster";
    default:
      return "";
  }
}

bool BoostUseManager::ShowBoostObject(const BoostProductTableData& product, engine::Vec3 from) {
  if (IsUseBoost()) return false;
  board::TiledMapMono* view = LevelManager::Instance().Map().Mono();
  m_currentBoostObject = ResourcePool::Instance().Pop<BoostAnimationBase>(ContentOf(product.ItemType),
                                                                          view ? &view->GetNode() : nullptr);
  if (!m_currentBoostObject) {
    core::DebugView::Assert("there is no booster " + std::string(ContentOf(product.ItemType)));
    return false;
  }
  m_currentBoostObject->SetActive(true);
  m_currentBoostObject->TakeUp(product, from);
  return true;
}

void BoostUseManager::UseAt(board::Tiled* tiled) {
  if (IsUseBoost()) m_currentBoostObject->UseAt(tiled);
}

void BoostUseManager::PutAway() {
  if (IsUseBoost()) m_currentBoostObject->PutAway();
}

void BoostUseManager::DestroyBoostObject() {
  // The member is emptied first, so IsUseBoost() is already false for listeners, and a nested call
  // finds nothing left to recycle.
  engine::Ref<BoostAnimationBase> booster = std::exchange(m_currentBoostObject, {});
  if (!booster) return;
  booster->Recycle();
  core::EventDispatcher::Notify(event::OnCloseUseBoostInGame);
}

}  // namespace boosters
