/*
 * Turns a paid order into goods on the player's account, and then into windows. Giving comes first
 * and leaves marks in the Payment as it goes (moves, given, isDelivered), so that a try which
 * stopped halfway can go on from there. Showing works from a Purchase: one that the player waits
 * for gets its "Thank you" at once, while late ones gather in a list that becomes one pop-up. What
 * a kind of ware does beyond its goods comes from PurchaseKinds, both in giving and in showing.
 */
#include "shop/purchase/PurchaseDelivery.h"

#include <algorithm>

#include "app/LoadingManager.h"
#include "app/UILoading.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "level/windows/end/AddMovesManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/purchase/PaidGoods.h"
#include "shop/purchase/windows/PurchaseProgressWindows.h"
#include "shop/ShopEvents.h"
#include "shop/wares/ShopManager.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace shop {

using core::EventDispatcher;
using level::AddMovesManager;
using player::GainFrom;
using player::User;

namespace {

constexpr char kWay[] = "shop";
constexpr int kHasComeText = 914804;

void CountPurchase(const StoreWaresInfo& ware) {
  constexpr float kShare = 0.7f;  // what the store leaves
  User& user = User::Instance();
  const float price = ware.DollarPrice;
  if (!user.IsPurchaseGood) user.IsPurchaseGood = true;
  // Only a 0 becomes 1; a number that is there already stays.
  if (user.User_Purchase_Day_N == 0) user.User_Purchase_Day_N = 1;
  user.AccumulateMoney(price);
  // A DollarPrice of 10 hands 10 to AccumulateMoney and adds 7 here.
  user.IAPRevenue += price * kShare;
  ShopManager::Instance().OnBuyGiftBag(ware.ID);
}

}  // namespace

// An id that the table has decides alone, and the sku isn't looked at. Otherwise the first row
// whose product has that sku wins, as a row once found ends the look-ups. Null when neither leads
// to a row.
Ware WareOf(int shopId, const std::string& sku) {
  using namespace config::GameTable;
  const ShopTableData* row = ShopTableAsset.Lookup(shopId);
  for (const ShopTableData& each : ShopTableAsset.Rows()) {
    const SalesSKUTableData* product = row ? nullptr : SalesSKUTableAsset.Lookup(each.SKUIndex);
    if (product && product->SKU == sku) row = &each;
  }
  if (!row) return nullptr;
  // A row that the manager doesn't list still yields a ware, made from the table, so that an order
  // for it can be given.
  const Ware listed = ShopManager::Instance().LookUpById(row->ID);
  return listed ? listed : std::make_shared<const StoreWaresInfo>(*row);
}

bool GiveContents(Payment& payment, const std::string& fromWay, const rewards::SendOptions& options) {
  return engine::Guarded("giving what was bought", [&] {
    while (payment.given < payment.contents.Count()) {
      // A reference, so that landing is written into the payment itself.
      PaidReward& next = payment.contents[payment.given];
      const rewards::RewardList one{{next.rewardId, next.rewardNum}};
      next.landing = rewards::RewardManager::Instance().SendReward(one, fromWay, options);
      // Moves on only after SendReward has returned. When the second of three rewards throws,
      // given stays 1 and the next call begins with index 1.
      ++payment.given;
    }
  });
}

// ---------------------------------------------------------------- moves

static bool IsGiftBag(const StoreWaresInfo& ware) {
  return ware.Type == EnStoreWaresType::FantasticPack || ware.Type == EnStoreWaresType::GiftBag;
}

void PromiseMoves(Payment& payment, const StoreWaresInfo& ware, PurchaseFrom from) {
  const bool isBeside = from == PurchaseFrom::AddstepsBanner;
  const bool isOnTheWay = from == PurchaseFrom::AddFive || from == PurchaseFrom::Addsteps_Coins_Plus;
  // From anywhere else, or for a ware on the way that is no gift bag, the payment stays as it is.
  if (!isBeside && !(isOnTheWay && IsGiftBag(ware))) return;
  const AddMovesManager::Try current = AddMovesManager::CurrentTry();
  payment.moves = isBeside ? AddMovesManager::Instance().GetCoinAddSteps() : AddMovesManager::BaseAddSteps;
  // Level and try are noted with the moves, as GiveMoves must later name the try they were bought
  // for.
  payment.level = current.level;
  payment.tryOfLevel = current.number;
}

// Once their try is over, the player has what they cost in its place.
static void GiveMoves(Payment& payment) {
  const int moves = payment.moves;
  if (moves < 1) return;
  // When that try no longer takes them, their price in coins is added at the end of the contents.
  // So this has to run before GiveContents walks the list.
  if (!AddMovesManager::GiveMoves({payment.level, payment.tryOfLevel}, moves)) {
    PaidReward& price = payment.contents.Add();
    price.rewardId = rewards::BoostProductId::Coin;
    price.rewardNum = AddMovesManager::Instance().GetOffer(1).Coin_Count;
  }
  // A repeated delivery then returns at the top, and neither gives the moves nor adds the coins
  // again.
  payment.moves = 0;
}

// ---------------------------------------------------------------- all of it

bool DeliverPurchase(Payment& payment, const Purchase& purchase) {
  const PurchaseKind* kind = PurchaseKinds::Find(purchase.ware->Type);
  // The chain ends at the first step that fails, and a kind that isn't registered gives nothing at
  // all. Moves go first because they may add to the contents, the offer's part last because
  // Deliver counts on the goods being given. In a second call, moves at 0 and the advanced given
  // skip what was done.
  const bool isGiven =
      kind && engine::Guarded("moves that were bought", [&] { GiveMoves(payment); }) &&
      GiveContents(payment, kWay, {.gainFrom = GainFrom::Purchase, .delay = purchase.isParked}) &&
      (!kind->Deliver ||
       engine::Guarded("an offer's own part of a purchase", [&] { kind->Deliver(purchase); }));
  if (!isGiven) {
    core::DebugView::Assert(engine::Format("a purchase can't be given yet, shop id:{0}, order:{1}",
                                           purchase.ware->ID, payment.order.Get()));
    return false;
  }
  payment.isDelivered = true;
  // The results of this block and of the coupon's are ignored: the goods are given by now, so a
  // failure in the counting must not turn the answer into false. Each has its own Guarded, so one
  // that fails doesn't keep the other from running.
  engine::Guarded("counting a purchase", [&] {
    CountPurchase(*purchase.ware);
    const int64_t time = GoodsPurchaseInfoManager::Instance().RecordGoodsPurchaseInfo(
        purchase.ware->ID, purchase.ware->DollarPrice, ShopManager::GetPurchaseFrom(purchase.from));
    // Needs the time that the history entry returned, so the entry is made first.
    PaidGoods::Instance().Keep(payment, time);
  });
  EventDispatcher::Notify(event::OnAnyPurchase);
  engine::Guarded("using a coupon", [&] {
    ShopCouponManager& coupons = ShopCouponManager::Instance();
    coupons.OnAnyPurchaseSuccess();
    if (payment.hasCoupon) coupons.OnPurchaseSuccess(*purchase.ware);
  });
  return true;
}

// Another phone's history doesn't come along where this one's game goes on.
static void KeepInHistory(const Payment& payment, const StoreWaresInfo& ware) {
  // The entry has the time of the payment, but the level that the player has reached now.
  User& user = User::Instance();
  user.AddGoodsPurchaseInfo(
      {.GoodsId = ware.ID,
       .GoodsPrice = ware.DollarPrice,
       .GoodsPurchaseFrom = ShopManager::GetPurchaseFrom(PurchaseFrom(int(payment.from))),
       .GoodsPurchaseTime = payment.paidAt,
       .GoodPurchaseArchiveLevel = user.MaxLevel});
}

// Sends the contents as one list and leaves no mark in the payment, which is const. The caller
// must see to it that this runs once for a progress; a second call would send everything again.
void GiveAgain(const Payment& payment) {
  engine::Guarded("what was bought on another phone", [&] {
    const rewards::RewardList contents = payment.Contents();
    rewards::RewardManager::Instance().SendReward(contents, kWay, {.gainFrom = GainFrom::Purchase});
    const Ware ware = WareOf(payment.shopId);
    // The goods are sent by now. Without a ware only the history, the counting and the offer's own
    // part are left out.
    if (!ware) return;
    KeepInHistory(payment, *ware);
    CountPurchase(*ware);
    EventDispatcher::Notify(event::OnAnyPurchase);
    const PurchaseKind* kind = PurchaseKinds::Find(ware->Type);
    if (!kind || !kind->Deliver) return;
    // The order and the receipt stay empty here, so a Deliver can't rely on them.
    kind->Deliver({.ware = ware,
                   .from = PurchaseFrom(int(payment.from)),
                   .offer = payment.offer,
                   .contents = contents,
                   .gemsBefore = User::Instance().Gems,
                   .isLate = true,
                   .isParked = false});
  });
}

// ---------------------------------------------------------------- what there is to see

// "Thank you", with what was bought; where no window can open, it goes on at once.
static ui::IUICtrlBase* ThankPlayer(const rewards::RewardList& goods, const Ware& ware,
                                    std::function<void()> then) {
  // OpenUI gets a copy, as the callback is still needed below when there is no window.
  ui::IUICtrlBase* window = UICtrlPurchaseSuccess::OpenUI({goods, ware}, then);
  if (!window) then();
  return window;
}

// They fly to the counters; then the shop's page closes.
static void ShowGoods(const rewards::RewardList& goods, std::function<void()> then) {
  // With nothing to fly the callback still has to run, as ShowPurchase sends its closing events
  // from there.
  if (goods.empty()) return then();
  rewards::UICtrlCommonHarvestNew::OpenUI({.RewardDataList = goods}, std::move(then));
}

// True means that the kind has shown the purchase its own way, and the caller leaves out the
// flying goods.
static bool ShowByKind(const Purchase& purchase) {
  const PurchaseKind* kind = PurchaseKinds::Find(purchase.ware->Type);
  if (!kind || !kind->Show) return false;
  kind->Show(purchase);
  return true;
}

namespace {

// Several may have come by the time home tells of them: they are one "Thank you".
class LateSuccess {
 public:
  // Empty, because OpenUI reads the list when its turn comes; what was added after the pop-up was
  // queued is then part of it.
  struct Data {};
  static LateSuccess& Instance() {
    static LateSuccess late;
    return late;
  }
  void Add(const Purchase& purchase) {
    m_purchases.push_back(purchase);
    Queue();
  }
  static ui::IUICtrlBase* OpenUI(Data) {
    const std::vector<Purchase>& purchases = Instance().m_purchases;
    if (purchases.empty()) return nullptr;  // home was built anew while he was thanked
    rewards::RewardList goods;
    for (const Purchase& purchase : purchases)
      goods.insert(goods.end(), purchase.contents.begin(), purchase.contents.end());
    // The list is emptied in ShowAll and not here, so until then Queue can ask for the pop-up
    // again.
    return ThankPlayer(goods, purchases.back().ware, &ShowAll);
  }

 private:
  // Home forgets its pop-ups as another phone's progress comes, and is built anew.
  LateSuccess() {
    EventDispatcher::AddListener(level::event::OnApplyDataEnd, engine::On<&LateSuccess::Queue>(this));
  }
  void Queue() {
    if (!m_purchases.empty())
      ui::AutoPopUIManager::Instance().OpenUI<LateSuccess>(ui::UIPopDefinitionEnum::PURCHASE_SUCCESS);
  }
  static void ShowAll() {
    rewards::RewardList goods;
    // Taken out of the list before anything is shown, so a purchase that arrives meanwhile begins
    // a new one.
    for (const Purchase& purchase : std::exchange(Instance().m_purchases, {})) {
      // Each kind gets its Show, parked or not. Of the rest only parked goods fly, as the player
      // has the others already.
      if (ShowByKind(purchase) || !purchase.isParked) continue;
      goods.insert(goods.end(), purchase.contents.begin(), purchase.contents.end());
    }
    ShowGoods(goods, [] {});
  }
  std::vector<Purchase> m_purchases;
};

}  // namespace

// Not behind a curtain.
static engine::Task<> SayItHasCome() {
  co_await engine::Until(
      [] { return !app::UILoading::IsStarting() && !app::LoadingManager::Instance().IsInterluding(); });
  ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kHasComeText));
}

void ShowPurchase(const Purchase& purchase) {
  // A wait that timed out may have put up the failure page before this payment came; it has to go
  // before the thanks.
  EventDispatcher::Notify(event::OnColsePurchaseFail);
  ShopManager::Instance().ReportPurchaseSuccess(purchase);
  // A late one waits for its turn among the pop-ups, and OnLatePurchase goes out in place of the
  // two store events below.
  if (purchase.isLate) {
    if (!purchase.isParked) SayItHasCome().Start();  // home is still to thank for it
    EventDispatcher::Notify(event::OnLatePurchase, purchase.ware, purchase.gemsBefore);
    return LateSuccess::Instance().Add(purchase);
  }
  // The callbacks may run long after this function has returned, so they hold copies of the
  // purchase and not the reference.
  ThankPlayer(purchase.contents, purchase.ware, [purchase] {
    if (ShowByKind(purchase)) return;
    ShowGoods(purchase.contents, [purchase] {
      if (IsGiftBag(*purchase.ware))
        EventDispatcher::Notify(event::OnGiftBagPurchaseOnStore, true, purchase.ware, purchase.gemsBefore,
                                PurchaseFailureReason::Unknown);
      EventDispatcher::Notify(event::OnWaresPurchaseOnStore, purchase.ware, purchase.gemsBefore);
    });
  });
}

// Without a ware, or for a kind that isn't registered, there is no report and no event, but the
// page still opens. A duplicate transaction is the reverse: reported, but without a page.
void ShowPurchaseFailed(const Ware& ware, PurchaseFrom from, PurchaseFailureReason reason) {
  const PurchaseKind* kind = ware ? PurchaseKinds::Find(ware->Type) : nullptr;
  if (kind) {
    ShopManager::Instance().ReportPurchaseFail(*ware, from, reason);
    if (kind->Failed) kind->Failed(*ware, from, reason);
    EventDispatcher::Notify(event::OnWaresPurchaseOnStoreFail, ware, reason);
  }
  if (reason != PurchaseFailureReason::DuplicateTransaction)
    UICtrlPurchaseFailed::OpenUI({.reason = reason, .from = "others"});
}

}  // namespace shop
