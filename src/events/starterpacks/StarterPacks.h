#pragma once
// Packs for players who have never bought. A new friend finds a large one with three parts of it beside it, for two
// days; then a smaller one, and some days later the smallest, which comes back. Where the server says so, two others
// take their place, of which the second returns to buyers who haven't bought for long.
//
// When each was open, and how often, GiftBagManager knows; a pack is offered while its bag has time left.
#include "activities/families/StartAtZoneForPeriodActivityManagerBase.h"
#include "activities/UICtrlActivityIcon.h"
#include "config/posters/PosterBase.h"
#include "shop/offers/OfferPage.h"
#include "shop/strategy/GiftBagManager.h"

namespace events {

using shop::ENGiftBagType;

class StarterPack : public StartAtZoneForPeriodActivityManagerBase, public shop::Offer {
 public:
  static StarterPack& Offered();  // of those that have a page together, the one for this player now

  virtual bool IsActive() const = 0;     // offered now
  virtual bool ExtraSwitch() const = 0;  // the server wants it offered at all
  bool IsOpen() override { return CheckIconActive(); }
  bool CheckIconActive() override { return IsActive() && ExtraSwitch(); }
  double SecondsOffered() const override;
  // For its icon. Who asks ActivityManagerBase hears how long the event runs: there it isn't virtual.
  double RemainTime() const { return SecondsOffered(); }

  // Its page, when its turn comes among home's pop-ups.
  void PopPage(ui::UIPopDefinitionEnum place, std::function<void()> onOpened = {});

  std::vector<int> ShopIds() const override { return {int(Type)}; }
  void ReportShown(const std::string& from) const override;
  void OnBought(const shop::Purchase& purchase) override;
  const ENGiftBagType Type;

 protected:
  StarterPack(int activityId, ENGiftBagType type, ActivityDef def);
  bool ExtraOpenCondition() override { return Row() != nullptr; }
  void OnClose() override { SetStillOpen(false); }

  // --- its bag ---
  const shop::GiftBagUnlockTableData* Row() const;
  bool HasBegun() const;
  int DaysSinceBegin() const;
  bool IsStillOpen() const;
  void SetStillOpen(bool isOpen);
  void OpenBag();         // and its icon comes
  bool IsForNew() const;  // the player hasn't bought, and this pack has never begun
};

template <class Self>
class StarterPackOf : public StarterPack, public core::SingletonBase<Self> {
 public:
  static constexpr bool kIsSold = true;

 protected:
  using StarterPack::StarterPack;
};

class NewFriendGiftBagManager : public StarterPackOf<NewFriendGiftBagManager> {
 public:
  NewFriendGiftBagManager();
  bool IsActive() const override;
  bool ExtraSwitch() const override;
  std::vector<int> ShopIds() const override;  // its parts, and the whole
  Reports ReportNames() const override {
    return {"newfriend_package_show", "newfriend_package_close", "page_from",
            "NewFriendBenefits_Pack_Icon_Click"};
  }

 private:
  void OnOpen() override;
  bool IsPageDue() override;
  void OnPageShown() override;
};

// The server has said which packs it wants for new friends: their icons come or go.
class Poster_NewFriend : public config::PosterOf<Poster_NewFriend, config::PosterBaseForRemoteListener> {
 public:
  Poster_NewFriend() : PosterOf("poster-9pq0gtute") {}
  void RemoteValueGet() override;
  void InitSuccessUseLocalValue() override { RemoteValueGet(); }
};

class NewFriendGiftBag199Mgr : public StarterPackOf<NewFriendGiftBag199Mgr> {
 public:
  NewFriendGiftBag199Mgr();
  bool IsActive() const override;
  bool ExtraSwitch() const override;
  Reports ReportNames() const override {
    return {"NewFriendBenefits_Pack_Show", "minifriend_package_close", "newfriendbenefits_pack_page_from"};
  }

 private:
  bool IsIntervalValid() const;
  bool IsHeldBack() const;
  void OnOpen() override;
};

class NewFriendGiftBag099Mgr : public StarterPackOf<NewFriendGiftBag099Mgr> {
 public:
  NewFriendGiftBag099Mgr();
  bool IsActive() const override;
  bool ExtraSwitch() const override;
  Reports ReportNames() const override {
    return {"NewFriendBenefits_Pack_Show", "StarterBargain_Pack_Close", "newfriendbenefits_pack_page_from"};
  }

 private:
  bool IsHeldBack() const;
  void OnNewDay();
};

class FrontIceBreakGiftBagManager : public StarterPackOf<FrontIceBreakGiftBagManager> {
 public:
  FrontIceBreakGiftBagManager();
  // The first time it comes after a won level, later with the logins.
  bool CheckPopFrontIceBreakMainWindow() const { return m_needPop && ExtraSwitch(); }
  void ShowFrontIceBreakWindow();
  bool IsActive() const override;
  bool ExtraSwitch() const override;
  Reports ReportNames() const override {
    return {"NewFriendBenefits_Pack_Show", "StarterBargain_Pack_Close", "newfriendbenefits_pack_page_from",
            "NewFriendBenefits_Pack_Icon_Click"};
  }

 private:
  void OnOpen() override;
  void OnClose() override;
  bool m_needPop = false;
};

class IceBreakManager : public StarterPackOf<IceBreakManager> {
 public:
  IceBreakManager();
  bool IsActive() const override;
  bool ExtraSwitch() const override;
  Reports ReportNames() const override {
    return {"StarterBargain_Pack_Show", "StarterBargain_Pack_Close", "starterbargain_pack_page_from",
            "StarterBargain_Pack_Icon_Click"};
  }

 private:
  void OnAnyPurchase();  // it needn't come back
  bool ExtraOpenCondition() override;
  bool IsIntervalValid() const;
  bool IsHeldBack() const;
  int DaysToReturn() const;
  void OnOpen() override;
  void OnNewDay();
  void BeginForNewPlayers();
  void ReturnForBuyers();
};

// ---------------------------------------------------------------- what the player sees

class UICtrlNewFriendGift : public shop::OfferPageOf<UICtrlNewFriendGift, NewFriendGiftBagManager> {};

// In the shop, with the time that is left.
struct UIViewWaresBreakIceTwo : shop::UIViewWares {
  NODES(ClockRoot);
};
class UICtrlWaresBreakIceTwo
    : public ui::UICtrlBase<UICtrlWaresBreakIceTwo, UIViewWaresBreakIceTwo, shop::UICtrlWaresBase> {
  void OnShow() override;
};

// One page for the others.
struct PackShown {
  const StarterPack* pack = &StarterPack::Offered();
};
class UICtrlBreakIce
    : public ui::UICtrlBase<UICtrlBreakIce, shop::UIViewOfferPage, ui::Shows<PackShown, shop::OfferPage>> {
 public:
  std::string OpenedBy() const override;

 private:
  const shop::Offer& Sold() const override { return *m_data.pack; }
};

class UICtrlIconNewFriend : public shop::OfferIconOf<UICtrlIconNewFriend, NewFriendGiftBagManager> {};
class UICtrlIconNewFriend199 : public shop::OfferIconOf<UICtrlIconNewFriend199, NewFriendGiftBag199Mgr> {};
class UICtrlIconNewFriend099 : public shop::OfferIconOf<UICtrlIconNewFriend099, NewFriendGiftBag099Mgr> {};
class UICtrlIconFrontBreakIce
    : public shop::OfferIconOf<UICtrlIconFrontBreakIce, FrontIceBreakGiftBagManager> {};
class UICtrlIconBreakIce : public shop::OfferIconOf<UICtrlIconBreakIce, IceBreakManager> {};

}  // namespace events
