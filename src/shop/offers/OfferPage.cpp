#include "shop/offers/OfferPage.h"

#include <algorithm>

#include "analytics/Report.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "shop/page/StoreWares.h"
#include "shop/ShopEvents.h"
#include "shop/wares/ShopManager.h"

namespace shop {

void Offer::ReportShown(const std::string& from) const {
  const Reports names = ReportNames();
  analytics::Report(names.shown, {{names.from, from}});
}

void OfferPage::RegisterEvent() {
  AddEvent(event::OnWaresPurchaseOnStore, engine::On<&OfferPage::OnWaresPurchaseOnStore>(this));
  AddEvent(event::OnLatePurchase, engine::On<&OfferPage::OnWaresPurchaseOnStore>(this));
  AddEvent(event::RefreshStorePrices, engine::On<&OfferPage::OnPricesKnown>(this));
  AddEvent(player::event::OnIsPurchaseGoodsChange, engine::On<&OfferPage::ShowWhetherItEndsAdverts>(this));
}

void OfferPage::ShowWhetherItEndsAdverts() {
  const player::User& user = player::User::Instance();
  Parts().RemoveADTag_obj.SetActive(!user.IsPurchaseGood && !user.IsPurchaseMode());
}

void OfferPage::OnShow() {
  ShowClock(Sold().SecondsOffered());
  ShowWhetherItEndsAdverts();
  ShowWares();
  Sold().ReportShown(OpenedBy());
}

void OfferPage::ShowWares() {
  for (const auto& tile : std::exchange(m_tiles, {})) {
    if (tile) tile->DestroyImmediately();
  }
  const std::vector<int> ids = Sold().ShopIds();
  const auto& places = Parts().WaresRoots;
  for (size_t i = 0; i < std::min(ids.size(), places.size()); ++i) {
    const Ware ware = ShopManager::Instance().LookUpById(ids[i]);
    if (!ware) continue;
    const PurchaseFrom from = BoughtFrom();
    const auto onTap = [this, from](const StoreWaresInfo& info) {
      ShopManager::Instance().OnAddShopClickGoodsEvent(info, from, int(GetStandingSeconds()));
    };
    if (auto* tile =
            StoreWares::Open(&places[i]->GetNode(), {.info = ware, .from = from, .clickCall = onTap}))
      m_tiles.push_back(tile);
  }
}

std::string OfferPage::PageFrom() const { return IsOpenedByTap() ? CameFrom() : "pop"; }

void OfferPage::OnWaresPurchaseOnStore(Ware ware, int) {
  const auto isSold = [&](const auto& tile) { return tile && tile->Info()->ID == ware->ID; };
  if (m_tiles.empty() || std::ranges::any_of(m_tiles, isSold)) OnSold();
}

}  // namespace shop
