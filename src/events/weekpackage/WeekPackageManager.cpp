/*
 * Runs a timed offer of packs at prices that follow what the player last paid. OnOpen resets the
 * stored state for a new run and fixes the price step, from which ShopIds looks up the packs.
 * Level starts move a counter in the same state until the page opens by itself, and a purchase
 * that belongs to the run ends it.
 */
#include "events/weekpackage/WeekPackageManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "home/icons/HomePageIconManager.h"
#include "player/User.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"

namespace events {

using config::GameTable::WeekPackageConfigTableAsset;

constexpr int kLevelsBeforePage = 3;
// Above kLevelsBeforePage, so once the page was seen the count neither goes on nor makes the page
// due again.
constexpr int kPageSeen = 4;

WeekPackageManager::WeekPackageManager()
    : OfferOf({.ActivityID = 49,
               .ActivityName = "week_package",
               .IconType = home::enIconType::enWeekPackage,
               .HotfixGroups = {"weekpackage"},
               .Page = PageOf<UICtrlWeekPackage>(ui::UIPopDefinitionEnum::MAIN_WEEK_PACKAGE)}) {}

std::string WeekPackageManager::GetEventTimeIds() const {
  return shop::SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig().week_package;
}

static bool IsOffered(home::enIconType type) {
  const home::HomepageIconInfo* info = home::HomePageIconManager::Instance().InfoOf(type);
  return info && home::HomePageIconManager::IconShouldShow(*info);
}

// New players have offers of their own first.
bool WeekPackageManager::IsOpen() {
  return !Data().isPurchased && BaseTimeActivityManager::IsOpen() &&
         !IsOffered(home::enIconType::enIceBreak) && !IsOffered(home::enIconType::enNewFriendGift);
}

void WeekPackageManager::OnOpen() {
  Data().loopNum = Schedule().GetLoopNumByTime(player::User::Instance().AppTime);
  Data().eventTimeID = std::string("49");
  Data().isPurchased = false;
  Data().passLevelCount = 0;
  // Stored, so that a purchase elsewhere during the run doesn't change the packs on sale.
  Data().eventLevel = CalculateEventLevel();
}

// Takes the lowest tier whose last pack costs more than the spend. With last packs at 10, 20 and
// 50, a spend of 20 gives the third tier, as 20 is not above 20; a spend of 60 gives the highest.
int WeekPackageManager::CalculateEventLevel() {
  constexpr int N_TIMES = 5;  // purchases
  const float spend =
      shop::GoodsPurchaseInfoManager::Instance().GetLastNTimesTotalConsumeMoney(N_TIMES, false);
  std::vector<WeekPackageConfigTableData> tiers = WeekPackageConfigTableAsset.Rows();
  if (spend <= 0 || tiers.empty()) return 1;
  std::ranges::sort(tiers, {}, &WeekPackageConfigTableData::Tier);
  for (const WeekPackageConfigTableData& tier : tiers) {
    // back() needs a filled list, so a tier without packs ends the search at 1.
    if (tier.ShopIds.empty()) return 1;
    if (shop::PriceSteps::PriceOf(tier.ShopIds.back()) > spend) return tier.Tier;
  }
  return tiers.back().Tier;
}

// ---------------------------------------------------------------- it comes by itself once, after some levels

void WeekPackageManager::OnLevelBegins() {
  if (!IsOpen() || Data().passLevelCount >= kLevelsBeforePage) return;
  ++Data().passLevelCount;
  if (IsPageDue()) OpenPage();
}

bool WeekPackageManager::IsPageDue() {
  return !ShopIds().empty() && Data().passLevelCount == kLevelsBeforePage;
}

void WeekPackageManager::OnPageShown() { Data().passLevelCount = kPageSeen; }

// ---------------------------------------------------------------- it is bought

std::vector<int> WeekPackageManager::ShopIds() const {
  const auto* row = WeekPackageConfigTableAsset.Lookup(Data().eventLevel);
  // A tier that the table lacks gives no packs, and IsPageDue then stays false.
  return row ? row->ShopIds : std::vector<int>();
}

// What is paid in a later run leaves that as it is.
void WeekPackageManager::OnBought(const shop::Purchase& purchase) {
  if (purchase.offer != Run()) return;
  Data().isPurchased = true;
  End();
}

}  // namespace events
