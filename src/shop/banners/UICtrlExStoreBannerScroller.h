#pragma once
// Shows them, one at a time.
#include "home/banners/BannerPages.h"
#include "shop/banners/PurchaseBanners.h"
#include "ui/core/UICtrlBase.h"

namespace shop {

struct StoreBanners {
  std::vector<PurchaseBanner> banners;
  std::function<void(const std::string&)> bought;
};

class UICtrlExStoreBannerScroller
    : public ui::UICtrlBase<UICtrlExStoreBannerScroller, home::UIViewBuffBanner, ui::Shows<StoreBanners>> {
  void InitCtrl() override;
  void Tick() override;
  bool TakesTaps() const override { return true; }
  void ReportTurn(int page) const;

  home::BannerPages m_pages;
  float m_hasStood = 1;  // seconds since the last turn
  std::vector<PurchaseBanner> m_shown;
};

}  // namespace shop
