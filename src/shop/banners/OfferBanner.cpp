#include "shop/banners/OfferBanner.h"

#include "shop/page/StoreWares.h"
#include "shop/ShopEvents.h"
#include "shop/wares/ShopManager.h"

namespace shop {

void OfferBanner::RegisterEvent() {
  AddEvent(event::OnWaresPurchaseOnStore, engine::On<&OfferBanner::OnWaresPurchaseOnStore>(this));
}

void OfferBanner::OnShow() {
  if (m_tile) m_tile->DestroyImmediately();
  const Ware ware = ShopManager::Instance().LookUpById(WareId());
  auto& place = static_cast<UIViewOfferBanner&>(*View()).WaresRoot;
  if (ware)
    m_tile = StoreWares::Open(&place->GetNode(), {.info = ware, .from = PurchaseFrom::AddstepsBanner});
}

void OfferBanner::OnWaresPurchaseOnStore(Ware ware, int) {
  if (m_tile && ware->ID == m_tile->Info()->ID && m_data.bought) m_data.bought(ware->Name);
}

}  // namespace shop
