#pragma once
// For players who have seen pages with adverts and never bought: a pack, and with it, as with anything that is bought,
// no more such pages. It comes with the first of them, and on later days once there were some.
#include "activities/ForEvents.h"
#include "adverts/AdMediation.h"
#include "home/icons/UICtrlIconBase.h"
#include "shop/offers/OfferPage.h"

namespace events {

class RemoveAdsPackManager : public core::SingletonBase<RemoveAdsPackManager>,
                             public home::IIconManager,
                             public shop::Offer,
                             private adverts::AdMediationListener {
 public:
  RemoveAdsPackManager();
  void OnInterstitialADShowSucceed();
  bool CheckPurchasePopWindow();
  void PurchasePopWindow();  // into the queue of home

  home::enIconType IconType() const override { return home::enIconType::enRemoveAdsPack; }
  bool CheckIconActive() override;

  std::vector<int> ShopIds() const override;
  double SecondsOffered() const override { return -1; }
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"RemoveAds_Pack_Show", "RemoveAds_Pack_Close"}; }
  void ReportShown(const std::string& from) const override;

 private:
  void OnAdDisplayed(adverts::ADTypeEnum type, const adverts::MediationAdInfo&) override;
  void OnNewDay();
  void OnAnyPurchase();
  bool m_needPop = false;  // the first page with an advert was seen in this run of the game
  bool m_isFirst = false;  // and this is the first time that the pack is shown
};

class UICtrlRemoveADsPack : public shop::OfferPageOf<UICtrlRemoveADsPack, RemoveAdsPackManager> {};

class UICtrlIconRemoveADsPack
    : public ui::UICtrlBase<UICtrlIconRemoveADsPack, home::UIViewIcon, home::HomeIcon> {
  void OnInit() override { IconView().TimePill.SetActive(false); }  // it stays until something is bought
  void SpanTick() override;
  void OnClickBtn() override;
};

}  // namespace events
