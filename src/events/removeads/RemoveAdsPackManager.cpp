/*
 * Counts the interstitials shown to a player who has not bought, and decides from them when the
 * pack pops up and whether its icon stays. A counted advert raises m_needPop or the player's pop
 * condition, CheckPurchasePopWindow reads these, and the page queued by PurchasePopWindow clears
 * them when it is created. Creating it also closes the day's counting until OnNewDay opens it
 * again. A purchase resets the count and takes the icon away.
 */
#include "events/removeads/RemoveAdsPackManager.h"

#include "analytics/Report.h"
#include "home/icons/HomePageIconManager.h"
#include "player/User.h"
#include "shop/ShopEvents.h"
#include "shop/strategy/GiftBagManager.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using player::User;

namespace {

constexpr int DayM = 14;  // of the player's: then it is over
constexpr int kPack = int(shop::ENGiftBagType::removeAdsPack);

bool IsOn() { return shop::SkuTimeIdCacheManager::Instance().GetNoncyclicalSkuSwitchConfig().removeads_pack; }

int CycleTimes() { return User::Instance().GetGiftBagOpenTimes(kPack); }

}  // namespace

RemoveAdsPackManager::RemoveAdsPackManager() {
  adverts::AdMediation::Listen(*this);
  core::EventDispatcher::AddListener(player::event::OnNewDay,
                                     engine::On<&RemoveAdsPackManager::OnNewDay>(this));
  core::EventDispatcher::AddListener(shop::event::OnAnyPurchase,
                                     engine::On<&RemoveAdsPackManager::OnAnyPurchase>(this));
}

// ---------------------------------------------------------------- pages with adverts

void RemoveAdsPackManager::OnAdDisplayed(adverts::ADTypeEnum type, const adverts::MediationAdInfo&) {
  if (type == adverts::ADTypeEnum::InterstitialAD) OnInterstitialADShowSucceed();
}

void RemoveAdsPackManager::OnInterstitialADShowSucceed() {
  constexpr int ADShowTimes = 3;
  User& user = User::Instance();
  // Day 14 still counts, day 15 no longer does.
  if (!IsOn() || user.IsPurchaseMode() || user.IsPurchaseGood || user.Day_n > DayM ||
      !user.RemoveADsPackNewDayTag)
    return;
  ++user.RemoveADPackADShowTimes;
  // The state goes from 0 to 1 with the first counted advert and OnAnyPurchase leaves it there, so
  // this immediate pop is raised once.
  if (user.RemoveADPackState == 0) {
    m_needPop = true;
    user.RemoveADPackState = 1;
  }
  // The count runs on across days. If the first advert brings the page at once, the second and
  // third on a later day raise the condition; after that page, a single advert on another day is
  // enough, as 4 >= 3.
  if (user.RemoveADPackADShowTimes >= ADShowTimes) user.RemoveADsPackPopCondition = true;
}

void RemoveAdsPackManager::OnNewDay() { User::Instance().RemoveADsPackNewDayTag = true; }

// ---------------------------------------------------------------- it comes

bool RemoveAdsPackManager::CheckPurchasePopWindow() {
  User& user = User::Instance();
  if (user.IsPurchaseGood) return false;
  // Comes before the checks of switch and day, so a pop already raised is still shown when either
  // has changed since.
  if (m_needPop) return true;
  if (user.RemoveADsPackPopCondition && (!IsOn() || user.Day_n > DayM))
    user.RemoveADsPackPopCondition = false;
  return user.RemoveADsPackPopCondition;
}

// Until the next day no more adverts are counted.
void RemoveAdsPackManager::PurchasePopWindow() {
  constexpr auto kPlace = ui::UIPopDefinitionEnum::REMOVE_ADS_PACK_FORCE_POP;
  auto page = ui::AutoPopUIManager::CreateConfig<UICtrlRemoveADsPack>(kPlace);
  page.Condition = [] { return !User::Instance().IsPurchaseGood; };
  // The flags are cleared when the page is created, not when it is queued: a page that is never
  // created leaves the pack due.
  page.CreateUI = [this, open = std::move(page.CreateUI)] {
    User& user = User::Instance();
    user.RemoveADsPackPopCondition = false;
    m_needPop = false;
    // Zero ticks mean that no first begin time is recorded. It is read before the pack's info is
    // set, and kept for ReportShown.
    m_isFirst = user.GetGiftBagFirstBeginTime(kPack).Ticks() == 0;
    shop::GiftBagManager::Instance().OnSetLimitlessPackInfo(shop::ENGiftBagType::removeAdsPack);
    user.RemoveADsPackNewDayTag = false;
    home::HomePageIconManager::Instance().OnDynamicConservativeCheck(CheckIconActive(), IconType());
    return open();
  };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

// Neither switch nor day counts here, so the icon may outlast day 14. It goes with a purchase,
// which also zeroes the count, or above level 100, which SpanTick notices.
bool RemoveAdsPackManager::CheckIconActive() {
  constexpr int kLastLevel = 100;
  const User& user = User::Instance();
  return user.RemoveADPackADShowTimes >= 1 && !user.IsPurchaseGood && user.MaxLevel <= kLastLevel;
}

void RemoveAdsPackManager::ReportShown(const std::string& from) const {
  analytics::Report(ReportNames().shown, {{"lifetime_appear_times", std::to_string(CycleTimes())},
                                          {"removeads_pack_from", from == "icon" ? "icon"
                                                                  : m_isFirst    ? "guide"
                                                                                 : "popup_daily"}});
}

// ---------------------------------------------------------------- it is bought

std::vector<int> RemoveAdsPackManager::ShopIds() const { return {kPack}; }

void RemoveAdsPackManager::OnBought(const shop::Purchase&) {
  analytics::Report("RemoveAds_Pack_Success", {{"lifetime_appear_times", std::to_string(CycleTimes())}});
}

// Whatever it was: there are no more such pages.
void RemoveAdsPackManager::OnAnyPurchase() {
  User& user = User::Instance();
  user.SetGiftBagBeginTime(kPack, {});
  user.RemoveADPackADShowTimes = 0;
  user.RemoveADsPackPopCondition = false;
  home::HomePageIconManager::Instance().OnDynamicConservativeCheck(false, IconType());
}

void UICtrlIconRemoveADsPack::SpanTick() {
  if (!RemoveAdsPackManager::Instance().CheckIconActive()) DynamicDestroy();
}

void UICtrlIconRemoveADsPack::OnClickBtn() {
  // Opened directly and not through PurchasePopWindow, so a tap neither clears a pending pop nor
  // stops the day's counting.
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlRemoveADsPack>(ui::UIPopDefinitionEnum::UNDEFINED);
}

}  // namespace events
