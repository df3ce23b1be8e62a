#include "shop/banners/OfferBanner.h"

#include "engine/loop/Time.h"
#include "shop/page/StoreWares.h"
#include "shop/ShopEvents.h"
#include "shop/wares/ShopManager.h"

namespace shop {

void OfferBanner::RegisterEvent() {
  AddEvent(event::OnWaresPurchaseOnStore, engine::On<&OfferBanner::OnWaresPurchaseOnStore>(this));
  AddEvent(event::OnLatePurchase, engine::On<&OfferBanner::OnLatePurchase>(this));
}

void OfferBanner::OnShow() {
  if (m_tile) m_tile->DestroyImmediately();
  const Ware ware = ShopManager::Instance().LookUpById(m_data.wareId);
  auto& view = static_cast<UIViewOfferBanner&>(*View());
  const bool bringsMoves = ware && m_data.from == PurchaseFrom::AddstepsBanner;
  view.Moves.SetActive(bringsMoves);
  if (bringsMoves) view.Moves->SetAddStep(level::AddMovesManager::Instance().GetCoinAddSteps());
  if (!ware) return;
  m_shownAt = engine::Time::Real();
  const auto onTap = [this](const StoreWaresInfo& info) {
    ShopManager::Instance().OnAddShopClickGoodsEvent(info, m_data.from,
                                                     int(engine::Time::Real() - m_shownAt));
  };
  m_tile =
      StoreWares::Open(&view.WaresRoot->GetNode(), {.info = ware, .from = m_data.from, .clickCall = onTap});
}

void OfferBanner::OnWaresPurchaseOnStore(Ware ware, int) {
  if (m_tile && ware->ID == m_tile->Info()->ID && m_data.bought) m_data.bought(ware->Name);
}

// It stays: nobody was waiting.
void OfferBanner::OnLatePurchase(Ware ware, int) {
  if (m_tile && ware->ID == m_tile->Info()->ID) m_tile->ShowSold();
}

}  // namespace shop
