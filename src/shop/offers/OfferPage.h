#pragma once
// The pages of offers: some wares, each with its price, and how long they are there. A page is a class line, and a
// template with a place for each ware; what is sold, its manager says:
//
//   class WeekPackageManager : public OfferOf<WeekPackageManager, WeekPackageActivityData> {
//     std::vector<int> ShopIds() const override;
//     void OnBought(const Purchase& purchase) override;      // marks it, in one go with the goods
//   };
//   class UICtrlWeekPackage : public OfferPageOf<UICtrlWeekPackage, WeekPackageManager> {};
//
// with a line in the folder's Register.cpp: kinds.Add(EnStoreWaresType::WeekPackage, OfferKind<WeekPackageManager>()).
// A ware's tile is that of its DisplayStyle, as on the shop's page. Once something is bought, the page closes.
#include "activities/BaseTimeActivityManager.h"
#include "activities/EventWindow.h"
#include "activities/UICtrlActivityIcon.h"
#include "analytics/Report.h"
#include "shop/page/UICtrlWares.h"
#include "shop/purchase/PurchaseKinds.h"

namespace shop {

class Offer {
 public:
  virtual ~Offer() = default;
  virtual std::vector<int> ShopIds() const = 0;  // for each place of its page
  // Which run of it is sold now. Its payment names it, however late it comes.
  virtual std::string Run() const { return {}; }
  virtual std::string RunOf(const StoreWaresInfo&) const { return Run(); }  // or which step or day of it
  virtual rewards::RewardList ContentsOf(const StoreWaresInfo& ware) const { return ware.Contents; }  // now
  virtual double SecondsOffered() const = 0;
  virtual void OnBought(const Purchase& purchase) = 0;

  struct Reports {
    const char *shown, *closed;        // "": that isn't told
    const char* from = "page_from";    // the parameter that tells how it was opened
    const char* iconTapped = nullptr;  // null: nor is that
  };
  virtual Reports ReportNames() const = 0;
  virtual void ReportShown(const std::string& from) const;
  virtual void OnPriceTapped(const StoreWaresInfo&, PurchaseFrom) const {}  // on whichever tile
  virtual void OnNotBought(const StoreWaresInfo&, PurchaseFrom, PurchaseFailureReason) const {}
};

// An offer that comes and goes by the timetable. Without stored data of its own its values are the player's.
template <class Self, class TData = void>
class OfferOf : public activities::BaseTimeActivityManager, public core::SingletonBase<Self>, public Offer {
 public:
  static constexpr bool kIsSold = true;
  storage::IStorageModule* StoredData() const override {
    if constexpr (!std::is_void_v<TData>) return &TData::Instance();
    return nullptr;
  }
  double SecondsOffered() const override { return RemainTime(); }

 protected:
  using BaseTimeActivityManager::BaseTimeActivityManager;
  static std::add_lvalue_reference_t<TData> Data() { return TData::Instance(); }
};

template <class TOffer>
PurchaseKind OfferKind() {
  return {.Deliver = [](const Purchase& purchase) { TOffer::Instance().OnBought(purchase); },
          .Run = [](const StoreWaresInfo& ware) { return TOffer::Instance().RunOf(ware); },
          .Contents = [](const StoreWaresInfo& ware) { return TOffer::Instance().ContentsOf(ware); },
          .Tapped = [](const StoreWaresInfo& ware,
                       PurchaseFrom from) { TOffer::Instance().OnPriceTapped(ware, from); },
          .Failed = [](const StoreWaresInfo& ware, PurchaseFrom from,
                       PurchaseFailureReason reason) { TOffer::Instance().OnNotBought(ware, from, reason); }};
}

struct UIViewOfferPage : activities::UIViewEventWindow {
  UIViewOfferPage() { MayLackParts(); }
  CLOSE_BUTTONS(BlackBackBtn);
  LIST_OF(engine::RectTransform, WaresRoots);  // a place for each ware
  NODES(RemoveADTag_obj);                      // "No more adverts"
};

class OfferPage : public activities::EventWindow, public ui::ICollectStandingTimeUI {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  std::string EventName() const override { return Sold().ReportNames().closed; }
  std::string PageFrom() const override;

 protected:
  virtual const Offer& Sold() const = 0;
  virtual std::string OpenedBy() const { return PageFrom(); }  // as it is reported when it is shown
  // And shown. A page without tiles, which draws its wares itself, hears of everything that is sold.
  virtual void OnSold() { Destroy(); }
  virtual void OnPricesKnown() {}  // a page that writes them itself writes them anew
  virtual PurchaseFrom BoughtFrom() const {
    return IsOpenedByTap() ? PurchaseFrom::IconClick : PurchaseFrom::ShowClick;
  }

 private:
  UIViewOfferPage& Parts() const { return static_cast<UIViewOfferPage&>(*View()); }
  double TimeOnClock() const override { return Sold().SecondsOffered(); }
  void ShowWhetherItEndsAdverts();
  void ShowWares();
  void OnWaresPurchaseOnStore(Ware ware, int gemsBefore);
  std::vector<engine::Ref<UICtrlWaresBase>> m_tiles;
};

template <class TCtrl, class TOffer, class TView = UIViewOfferPage, class TBase = OfferPage>
class OfferPageOf : public activities::EventWindowOf<TCtrl, TOffer, TView, TBase> {
  const Offer& Sold() const final { return TOffer::Instance(); }
};

// The icon of an offer at home.
template <class TIcon, class TOffer>
class OfferIconOf : public activities::UICtrlActivityIcon<TIcon, TOffer> {
  void OnClickBtn() override {
    if (const char* name = TOffer::Instance().ReportNames().iconTapped) analytics::Report(name);
    activities::UICtrlActivityIcon<TIcon, TOffer>::OnClickBtn();
  }
};

}  // namespace shop
