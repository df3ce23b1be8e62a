#pragma once
// Offers beside the place where a player lacks something: more moves, a life. The table gives each offer one of four
// places there; of those that share a place, the first that is on is shown. An offer hands its banner in in the
// Register.cpp of its folder:
//
//   const core::Registration<PurchaseBanners> s_banners([](PurchaseBanners& banners) {
//     banners.Add<UICtrlAddFiveGiftBagBreakIceOne>(ENGiftBagType::iceBag_299, PurchasePositionType::AddFiveActivity,
//                                                  [] { return IceBreakManager::Instance().IsActive(); });
//   });
//
// A banner is a window that is opened with BannerData; its button buys, and tells what was bought. The ware has the
// offer's number, unless the line also says which one it is now.
#include <functional>
#include <string>
#include <vector>

#include "config/Table.h"
#include "core/Registration.h"
#include "level/windows/EventPanels.h"
#include "shop/Shop.h"
#include "shop/strategy/GiftBagManager.h"

namespace ui {
class IUICtrlBase;
}

namespace shop {

enum class PurchasePositionType { None = -1, AddFiveActivity = 0, AddLifeActivity = 1 };

struct PurchaseBannerShowTableData {
  int Type = 0;                             // ENGiftBagType
  int AddFivePos = 0, AddFivePriority = 0;  // its place there, from 1 to 4, and the smaller number first
  int AddLifePos = 0, AddLifePriority = 0;
  FIELDS(Type, AddFivePos, AddFivePriority, AddLifePos, AddLifePriority)
};
using PurchaseBannerShowTable =
    config::Table<PurchaseBannerShowTableData, &PurchaseBannerShowTableData::Type>;

struct BannerData {
  int wareId = 0;
  PurchaseFrom from = PurchaseFrom::AddstepsBanner;
  std::function<void(const std::string& goods)> bought;
};

struct PurchaseBanner {
  ENGiftBagType type;
  PurchasePositionType position;
  bool (*isOn)();
  int (*wareNow)();  // null: the offer's number
  int WareId() const { return wareNow ? wareNow() : int(type); }
  ui::IUICtrlBase* (*open)(engine::Node* parent, BannerData data);
};

class PurchaseBanners {
 public:
  template <class Banner>
  void Add(ENGiftBagType type, PurchasePositionType position, bool (*isOn)(), int (*wareNow)() = nullptr) {
    m_banners.push_back(
        {type, position, isOn, wareNow, [](engine::Node* parent, BannerData data) -> ui::IUICtrlBase* {
           return Banner::OpenChildUI(parent, std::move(data));
         }});
  }
  static std::vector<PurchaseBanner> Choose(PurchasePositionType position);  // now, from the first place on
  // What those beside the offer of moves sell; for reports.
  static std::string NamesBesideMoves();   // "weekend|team"
  static std::string PricesBesideMoves();  // in dollars, "4.99|9.99|"
  // Null while there is nothing to offer.
  static level::EventPanelPtr Attach(PurchasePositionType position, engine::Node& place,
                                     std::function<void(const std::string&)> bought);

 private:
  std::vector<PurchaseBanner> m_banners;
};

}  // namespace shop

namespace config::GameTable {
inline shop::PurchaseBannerShowTable PurchaseBannerShowTableAsset;
}
