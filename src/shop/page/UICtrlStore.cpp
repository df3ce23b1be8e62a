/*
 * Runs the shop's page: it makes tiles for the listed wares, shows them one after another, and
 * remakes them when the wares or the coupon change. MakeTiles fills m_listed, m_others and
 * m_tiles; ShowTiles then decides which tiles are seen, places the coupon banner and sets the
 * timers, so it has to follow MakeTiles. Folding only hides tiles, and unfolding calls ShowTiles
 * alone. Changes that can wait set m_areTilesOld, which Tick acts on once the page is the top
 * window. A successful purchase closes the page, while a late one marks its tile as sold if the
 * ware is no longer listed.
 */
#include "shop/page/UICtrlStore.h"

#include <algorithm>

#include "adverts/PurchaseTestManager.h"
#include "app/device/AudiosManager.h"
#include "engine/base/Format.h"
#include "experiments/VXEventMgr.h"
#include "level/windows/LevelReport.h"
#include "player/User.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/coupons/ShopCouponWindows.h"
#include "shop/strategy/GiftBagManager.h"
#include "shop/wares/ShopManager.h"

namespace shop {

using engine::On;
using player::User;

namespace {

constexpr float ITEM_WAIT_TIMER = 0.07f;  // between two that pop in
constexpr float kFirstAfter = 0.1f;
constexpr int kOpenAudio = 914800, kPopAudio = 914801;

}  // namespace

void UICtrlStore::RegisterEvent() {
  AddUIClickEvent(uiview->ExtendBtn, [this] { OnClickOpenMoreStore(); });
  AddEvent(event::OnWaresPurchaseOnStore, On<&UICtrlStore::OnWaresPurchased>(this));
  AddEvent(event::OnGiftBagPurchaseOnStore, On<&UICtrlStore::OnGiftBagPurchased>(this));
  AddEvent(event::OnLatePurchase, On<&UICtrlStore::OnLatePurchase>(this));
  AddEvent(event::OnWaresRefreshSuccess, On<&UICtrlStore::OnWaresRefreshed>(this));
  AddEvent(event::OnShopCouponStateChanged, On<&UICtrlStore::OnCouponChanged>(this));
}

void UICtrlStore::OnShow() {
  ShopManager& shop = ShopManager::Instance();
  m_isFold = m_data.isFoldOpen;
  m_normalGiftBagRank = shop.GetFoldGoodsRank();
  uiview->ScrollRect_rect->SetOffsetMin({});
  // Has to come before AddShopOpenEvent below, which reports the m_others counted here.
  MakeTiles();
  // All of it is made in one frame, which takes longer than others: what moves begins after it.
  uiview->canvasGroup->alpha = 0;
  DelayFrameRegisterTimer(0, [this] { ShowTiles(); }).Start();
  shop.AddShopOpenEvent(m_data.Ways, m_isFold, m_others.count, m_others.names, m_normalGiftBagRank);
  level::ReportLevel("Shop_Open_Success", {});
  core::EventDispatcher::Notify(event::ShopOpen);
  app::AudiosManager::Instance().PlayOneShot(kOpenAudio);
}

void UICtrlStore::OnEnd() {
  ShopManager::Instance().OnShopClosed();
  core::EventDispatcher::Notify(event::ShopClose);
}

// ---------------------------------------------------------------- the wares

static bool IsListed(const StoreWaresInfo& ware) {
  // By ID, not by pointer: the list is fetched anew, and the match holds even if the shop has made
  // new objects since.
  const auto isIt = [&ware](const Ware& each) { return each->ID == ware.ID; };
  return std::ranges::any_of(StoreWares::Listed(), isIt);
}

void UICtrlStore::MakeTiles() {
  m_areTilesOld = false;
  for (const auto& tile : std::exchange(m_tiles, {})) {
    if (tile) tile->DestroyImmediately();
  }
  m_hasCoupon = ShopCouponManager::Instance().HasValidCoupon();
  m_listed = StoreWares::Listed();
  m_others = CountOtherOffers(m_listed);
  for (const Ware& ware : m_listed) {
    m_tiles.push_back(UICtrlWaresTemplate::OpenChildUI(
        uiview->TemplateFather_rect.Get(),
        {.info = ware,
         .from = m_data.Ways,
         .isOnSale =
             [this](const StoreWaresInfo& info) {
               const bool isListed = IsListed(info);
               // The tap is refused, and the flag makes Tick rebuild the page; |= keeps a mark
               // that was set earlier.
               m_areTilesOld |= !isListed;
               return isListed;
             },
         .clickCall = [this](const StoreWaresInfo& info) { WaresClickCall(info); }}));
  }
  // Tiles that failed to open or have nothing in them go, so m_tiles can be shorter than m_listed.
  // The loops in ShowTiles rely on this and don't ask for null.
  std::erase_if(m_tiles, [](const auto& tile) { return !tile || tile->IsEmpty(); });
  uiview->ADTagPlace->SetAsFirstSibling();
  uiview->ExtendPlace->SetAsLastSibling();
}

// Each keeps its room from the start, so that nothing moves while the others come.
void UICtrlStore::ShowTiles(bool popIn) {
  // Drops what an earlier call still has waiting; otherwise its tiles would pop in a second time.
  RecycleTimer();
  m_popsIn = popIn;
  // Zero as OnShow left it, so the page's own opening animation plays at the first call and not at
  // later ones.
  if (uiview->canvasGroup->alpha == 0) {
    uiview->canvasGroup->alpha = 1;
    PlayRootAnimation("ui_anim_store_shown");
  }
  const std::vector<Ware> selected =
      m_isFold ? SelectForFold(m_listed, m_normalGiftBagRank, ShopManager::Instance().GetNormalMaxRank())
               : m_listed;
  for (const auto& tile : m_tiles) {
    // Compared by pointer, which works because the tiles were given the same Ware objects that
    // m_listed holds.
    tile->SetActive(std::find(selected.begin(), selected.end(), tile->Info()) != selected.end());
  }
  uiview->ExtendPlace.SetActive(m_isFold);
  uiview->ExtendBtn.SetActive(false);
  const bool hasTag = adverts::PurchaseTestManager::Instance().GetADTagSwitch();
  uiview->ADTagPlace.SetActive(hasTag);
  uiview->ADTag_obj.SetActive(false);
  PlaceCouponBanner();
  engine::Layout::Settle();
  // After Settle, as the position is relative to the laid out content. Skipped without popIn, so
  // that the player keeps his place.
  if (popIn) uiview->ScrollRect->SetNormalizedPosition({0, 1});

  float delay = kFirstAfter;
  if (hasTag) PopIn(delay, [this] { ShowOpening(*uiview->ADTag_obj); });
  // The banner takes its turn just before the first available tile below it. With the advert tag,
  // a banner above all tiles and popIn, the tag comes at 0.1 s, the banner at 0.17 and the first
  // tile at 0.24.
  bool isBannerDue = bool(m_couponBanner);
  for (const auto& tile : m_tiles) {
    if (!tile->IsAvailable()) continue;
    if (isBannerDue &&
        m_couponBanner->View()->GetNode().SiblingIndex() < tile->View()->GetNode().SiblingIndex()) {
      isBannerDue = false;
      PopIn(delay, [banner = m_couponBanner] {
        if (banner) banner->PlayOpenAnimation();
      });
    }
    PopIn(delay, [tile] {
      if (tile) tile->ShowOpen();
    });
  }
  if (m_isFold) PopIn(delay, [this] { ShowOpening(uiview->ExtendBtn->GetNode()); });
  if (popIn) return;
  // Without popIn, ShowOpen has already run for the tiles above; their opening clips are stopped
  // so that a quiet rebuild doesn't look like a new opening.
  for (auto* tile : uiview->TemplateFather_rect->AllInChildren<engine::Animation>())
    tile->Stop(UICtrlWaresBase::OPEN_CLIP_NAME);
}

void UICtrlStore::ShowOpening(engine::Node& node) {
  node.SetActive(true);
  node.Get<engine::Animation>()->Play(UICtrlWaresBase::OPEN_CLIP_NAME);
}

void UICtrlStore::PopIn(float& delay, std::function<void()> show) {
  // Shown at once and without the sound; delay stays as it is.
  if (!m_popsIn) return show();
  RegisterTimer(delay, [show = std::move(show)] {
    show();
    app::AudiosManager::Instance().PlayOneShot(kPopAudio);
  });
  delay += ITEM_WAIT_TIMER;
}

void UICtrlStore::OnClickOpenMoreStore() {
  // A second tap finds m_isFold false already and does nothing, so unfolding is reported once.
  if (!std::exchange(m_isFold, false)) return;
  ShopManager::Instance().OnShopUnfolded();
  ShowTiles();
  level::ReportLevel("Shop_ShowMore_Button_Click",
                     {"purchase_from", "shop_recommend", "shop_show_offer", "elseoffer"},
                     {{"purchase_from", ShopManager::GetPurchaseFrom(m_data.Ways)},
                      {"shop_recommend", std::to_string(m_normalGiftBagRank)},
                      {"shop_show_offer", ShopManager::GetShopFoldShowType(m_others.count)},
                      {"elseoffer", m_others.names}});
}

void UICtrlStore::WaresClickCall(const StoreWaresInfo& info) {
  using enum EnStoreWaresType;
  const auto type = info.Type;
  const bool isShopOffer = type == Normal || type == Coin || type == FantasticPack || type == SweetPack;
  experiments::VXEventMgr::Instance().AddEvent("purchase_click", info.DollarPrice);
  level::ReportLevel(
      "Shop_Click_Goods",
      {"Goods_Name", "Shop_Status", "goods_price", "purchase_from", "shop_recommend", "shop_show_offer",
       "elseoffer", "isshop_offer", "lifetime_appear_times", "game_completionrate", "game_attempt_time"},
      {{"Goods_Name", info.Name},
       {"Shop_Status", m_isFold ? "fold" : "unfold"},
       {"goods_price", engine::Format("{}", info.DollarPrice)},
       {"purchase_from", ShopManager::GetPurchaseFrom(m_data.Ways)},
       {"shop_recommend", std::to_string(m_normalGiftBagRank)},
       {"shop_show_offer", m_isFold ? ShopManager::GetShopFoldShowType(m_others.count) : "all"},
       {"elseoffer", m_others.names},
       {"isshop_offer", isShopOffer ? "1" : "0"},
       {"lifetime_appear_times",
        std::to_string(GiftBagManager::Instance().GetCycleGiftBagsOpenTimes(info))}});
  User& user = User::Instance();
  if (user.IsForecastUser) ++user.ClickWareCount;
}

// ---------------------------------------------------------------- what changes while it stands

void UICtrlStore::OnWaresPurchased(Ware, int) {
  if (IsActive()) Destroy();
}

void UICtrlStore::OnGiftBagPurchased(bool isSuccess, Ware bag, int gemsBefore, PurchaseFailureReason) {
  if (!isSuccess) return;
  // Written before the page is destroyed, so that whoever shares the string finds the name when
  // the page closes.
  if (m_data.boughtBag) *m_data.boughtBag = bag->Name;
  OnWaresPurchased(bag, gemsBefore);
}

// The page stays: nobody was waiting. What was sold once isn't sold again.
void UICtrlStore::OnLatePurchase(Ware ware, int) {
  // Still listed means that it can be bought again, so its tile stays as it is.
  if (IsListed(*ware)) return;
  for (const auto& tile : m_tiles) {
    if (tile && tile->Info()->ID == ware->ID) tile->ShowSold();
  }
}

void UICtrlStore::OnWaresRefreshed() {
  if (!IsActive()) return;
  MakeTiles();
  ShowTiles();
}

// Tiles say what they hold, so they are made anew. Settings that come again change nothing: the player keeps his place.
// That of a coupon which a purchase has taken is seen when he is back from its thanks, if the page is still there.
void UICtrlStore::OnCouponChanged() {
  ShopCouponManager& coupons = ShopCouponManager::Instance();
  if (coupons.HasValidCoupon() == m_hasCoupon) return;
  // A coupon that was there and has no time left remakes the page at once, with popping in. Any
  // other change, such as a coupon newly received or used up, waits for Tick.
  const bool hasRunOut = m_hasCoupon && coupons.GetCouponRemainSeconds() <= 0;
  hasRunOut ? OnWaresRefreshed() : void(m_areTilesOld = true);
}

void UICtrlStore::Tick() {
  // While another window is on top the flag just stays set. MakeTiles clears it, so one rebuild
  // follows however many changes came before.
  if (!m_areTilesOld || ui::GUIManager::Instance().GetTopUIName() != ClassName()) return;
  MakeTiles();
  ShowTiles(false);
}

// Above the first ware that it doubles.
void UICtrlStore::PlaceCouponBanner() {
  if (m_couponBanner) m_couponBanner->DestroyImmediately();
  m_couponBanner = nullptr;
  ShopCouponManager& coupons = ShopCouponManager::Instance();
  coupons.CheckCouponExpiry();
  if (!coupons.HasValidCoupon()) return;
  const auto first = std::find_if(m_tiles.begin(), m_tiles.end(), [&](const auto& tile) {
    return tile->IsAvailable() && coupons.IsItemCouponEligible(*tile->Info());
  });
  if (first == m_tiles.end()) return;
  m_couponBanner = UICtrlShopCouponBanner::OpenChildUI(uiview->TemplateFather_rect.Get());
  if (!m_couponBanner) return;
  // Taking the index of that tile puts the banner before it and moves the tile one further;
  // ShowTiles compares these indexes to time the banner.
  m_couponBanner->View()->GetNode().SetSiblingIndex((*first)->View()->GetNode().SiblingIndex());
  m_couponBanner->PrepareOpenAnimation();
}

}  // namespace shop
