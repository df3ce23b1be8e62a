#include "shop/banners/PurchaseBanners.h"

#include <algorithm>

#include "analytics/Report.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "level/windows/WindowPanel.h"
#include "shop/banners/UICtrlExStoreBannerScroller.h"
#include "shop/strategy/PurchasePriceTestManager.h"

namespace shop {

std::vector<PurchaseBanner> PurchaseBanners::Choose(PurchasePositionType position) {
  constexpr int kPlaces = 4;
  static const PurchaseBanners all = [] {
    PurchaseBanners banners;
    core::Registration<PurchaseBanners>::FillAll(banners);
    return banners;
  }();
  using Row = PurchaseBannerShowTableData;
  const bool isForMoves = position == PurchasePositionType::AddFiveActivity;
  const auto place = isForMoves ? &Row::AddFivePos : &Row::AddLifePos;
  const auto priority = isForMoves ? &Row::AddFivePriority : &Row::AddLifePriority;
  std::vector<const Row*> rows;
  for (const Row& row : config::GameTable::PurchaseBannerShowTableAsset.Rows()) rows.push_back(&row);
  std::stable_sort(rows.begin(), rows.end(),
                   [=](const Row* a, const Row* b) { return a->*priority < b->*priority; });

  std::vector<PurchaseBanner> chosen;
  for (int i = 1; i <= kPlaces; ++i) {
    const auto isShown = [&](const PurchaseBanner& banner, const Row& row) {
      return int(banner.type) == row.Type && banner.position == position && banner.isOn();
    };
    const auto findAt = [&]() -> const PurchaseBanner* {
      for (const Row* row : rows) {
        if (row->*place != i) continue;
        for (const PurchaseBanner& banner : all.m_banners) {
          if (isShown(banner, *row)) return &banner;
        }
      }
      return nullptr;
    };
    if (const PurchaseBanner* banner = findAt()) chosen.push_back(*banner);
  }
  return chosen;
}

static const ShopTableData* WareBehind(const PurchaseBanner& banner) {
  return PurchasePriceTestManager::Instance().GetShopTableDataById(banner.WareId());
}

std::string PurchaseBanners::NamesBesideMoves() {
  std::string names;
  for (const PurchaseBanner& banner : Choose(PurchasePositionType::AddFiveActivity)) {
    if (const ShopTableData* ware = WareBehind(banner)) names += (names.empty() ? "" : "|") + ware->Name;
  }
  return names;
}
std::string PurchaseBanners::PricesBesideMoves() {
  std::string prices;
  for (const PurchaseBanner& banner : Choose(PurchasePositionType::AddFiveActivity)) {
    if (const ShopTableData* ware = WareBehind(banner)) prices += engine::Format("{}|", ware->DollarPrice);
  }
  return prices;
}

level::EventPanelPtr PurchaseBanners::Attach(PurchasePositionType position, engine::Node& place,
                                             std::function<void(const std::string&)> bought) {
  std::vector<PurchaseBanner> banners = Choose(position);
  if (banners.empty()) return nullptr;
  return level::WindowPanel<UICtrlExStoreBannerScroller>::Open(place,
                                                               {std::move(banners), std::move(bought)});
}

// ---------------------------------------------------------------- the window

void UICtrlExStoreBannerScroller::InitCtrl() {
  for (const PurchaseBanner& banner : m_data.banners) {
    const bool isForMoves = banner.position == PurchasePositionType::AddFiveActivity;
    const PurchaseFrom from = isForMoves ? PurchaseFrom::AddstepsBanner : PurchaseFrom::AddLifeBanner;
    engine::Guarded("an offer's banner", [&] {
      if (banner.open(&uiview->BuffBannerRoot->GetNode(), {banner.WareId(), from, m_data.bought}))
        m_shown.push_back(banner);
    });
  }
  m_pages.OnTurnedByPlayer = [this](int page) { ReportTurn(page); };
  m_pages.Show(*uiview, int(m_shown.size()));
}

// Who taps on a price has read it: not one that has just come under the finger.
void UICtrlExStoreBannerScroller::Tick() {
  constexpr float kToRead = 0.5f;
  m_pages.Tick();
  m_hasStood = uiview->Scroller->IsMoving() ? 0 : m_hasStood + engine::Time::StepLength();
  uiview->BuffBannerRoot->GetNode().GetOrAdd<engine::CanvasGroup>()->blocksRaycasts = m_hasStood >= kToRead;
}

void UICtrlExStoreBannerScroller::ReportTurn(int page) const {
  const auto wareAt = [this](int index) {
    const size_t at = size_t(index);
    return at < m_shown.size() ? WareBehind(m_shown[at]) : nullptr;
  };
  const ShopTableData *ware = wareAt(page), *other = wareAt(page == 0 ? 1 : 0);
  if (!ware) return;
  analytics::Report("Add5steps_PurchaseShow_Sliding",
                    {{"Goods_Name", ware->Name},
                     {"goods_price", engine::Format("{}", ware->DollarPrice)},
                     {"goods_order", std::to_string(page + 1)},
                     {"goods_sametime", other ? other->Name : "NULL"}});
}

}  // namespace shop
