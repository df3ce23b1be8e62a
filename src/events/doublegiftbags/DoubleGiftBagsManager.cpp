/*
 * Runs an offer of two bags, a normal and a plus one, at a price level picked for the player.
 * OnOpen stores that level as a rank, Row finds the wares by it, and OnBought marks them as sold
 * and ends the offer when both are gone. The look is worked out apart from this, from the time of
 * the week and the festival skin, and is shared by page, wares and icon. The state lies in the
 * User, so the manager itself keeps none of it.
 */
#include "events/doublegiftbags/DoubleGiftBagsManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "activities/festivals/FestivalSkinManager.h"
#include "analytics/Report.h"
#include "assets/AssetManager.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/strategy/GiftBagManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/strategy/PurchasePopManager.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"

namespace events {

using activities::FestivalSkinManager;
using activities::FestivalSkinFeatureId::DoubleGift;
using config::GameTable::DoubleGiftBagsTableAsset;
using player::User;

static constexpr auto kPurchasePop = shop::PurchasePopEnum::FestivalPack;  // among the offers of a day

DoubleGiftBagsManager::DoubleGiftBagsManager()
    : OfferOf({.ActivityID = 17,
               .ActivityName = "doublegiftbags",
               .IconType = home::enIconType::enDoubleGiftBags,
               .HotfixGroups = {"doublegiftbags"},
               .Page = PageOf<UICtrlDoubleGiftBags>(ui::UIPopDefinitionEnum::DoubleGiftBags_ForcePop)}) {
  core::EventDispatcher::AddListener(player::event::OnNewDay,
                                     engine::On<&DoubleGiftBagsManager::OnNewDay>(this));
}

std::string DoubleGiftBagsManager::GetEventTimeIds() const {
  return shop::SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig().WeeklyPack;
}

int DoubleGiftBagsManager::LoopNum() const { return Schedule().GetLoopNumByTime(User::Instance().AppTime); }
// OnBought compares this with the offer that a purchase was made under, to tell one run from
// another.
std::string DoubleGiftBagsManager::Run() const { return std::to_string(LoopNum()); }

void DoubleGiftBagsManager::OnOpen() {
  if (shop::GiftBags::IsOn(shop::ENGiftBagType::iceBag_099)) return End();  // a beginners' pack comes first
  User& user = User::Instance();
  user.AddGiftBagOpenTimes(int(shop::ENGiftBagType::doubleGiftBags));
  user.DoubleGiftBags_Normal_SoldOut = false;
  user.DoubleGiftBags_Plus_SoldOut = false;
  // Picked once for the whole run. Worked out anew each time, it could change with the first
  // purchase and swap the second bag for another.
  user.DoubleGiftBagsRank = RecommendLevel();
}

// ---------------------------------------------------------------- which two

const DoubleGiftBagsTableData* DoubleGiftBagsManager::Row() const {
  // Searched by rank, as Lookup goes by ID. When no row has the stored rank, there are no shop ids
  // and everything counts as sold out.
  const auto& rows = DoubleGiftBagsTableAsset.Rows();
  const auto row =
      std::ranges::find(rows, User::Instance().DoubleGiftBagsRank.Get(), &DoubleGiftBagsTableData::Rank);
  return row == rows.end() ? nullptr : &*row;
}

std::vector<int> DoubleGiftBagsManager::ShopIds() const {
  return Row() ? std::vector{Row()->Normal_ShopID, Row()->Plus_ShopID} : std::vector<int>();
}

bool DoubleGiftBagsManager::IsSoldOut(int shopId) const {
  const User& user = User::Instance();
  if (!Row()) return true;
  // Any id other than the normal one is taken for the plus bag, so only ids from ShopIds belong
  // here.
  return shopId == Row()->Normal_ShopID ? user.DoubleGiftBags_Normal_SoldOut
                                        : user.DoubleGiftBags_Plus_SoldOut;
}
bool DoubleGiftBagsManager::HasUnsold() const {
  return std::ranges::any_of(ShopIds(), [this](int id) { return !IsSoldOut(id); });
}

// One step above what was paid lately; each long pause since the last step takes one back.
int DoubleGiftBagsManager::RecommendLevel() {
  constexpr int kFirst = 101, kPurchases = 5, kPauseDays = 14;
  const int order = shop::GiftOrderChooseManger::Instance().GetGiftOrder(shop::GiftType::WeeklyPackGift);
  // An order set for this kind of gift goes before all that follows, and is used as the rank
  // itself.
  if (order > 0) return order;
  const auto& history = shop::GoodsPurchaseInfoManager::Instance();
  const float paid = history.GetLastNTimesHighestConsumeMoney(kPurchases, true);
  const auto& rows = DoubleGiftBagsTableAsset.Rows();
  // Without a good purchase there is nothing to compare with, so the first level is offered.
  if (!User::Instance().IsPurchaseGood || paid <= 0 || rows.empty()) return kFirst;
  int choice = 0;
  for (const DoubleGiftBagsTableData& row : rows) {
    // The last row that fits wins, so the rows have to rise in price. The price compared is that
    // of the plus bag times the row's coefficient.
    if (paid >= row.ComparePriceCoefficient * shop::PriceSteps::PriceOf(row.Plus_ShopID)) choice = row.ID;
  }
  // Uses the ID as a place counted from 1, so the IDs have to run without gaps. Of eight rows, 3
  // becomes 4 and 8 stays 8; when no row was reached, 0 becomes 1.
  choice = std::min(choice + 1, int(rows.size()));
  const int days = history.GetLastDoubleGiftBagUpgradeIntervalDays();
  // A pause of 15 to 28 days takes one step back, 29 days take two: (29 - 1) / 14 = 2. It never
  // goes below the first row.
  if (days > kPauseDays) choice = std::max(1, choice - (days - 1) / kPauseDays);
  const auto* row = DoubleGiftBagsTableAsset.Lookup(choice);
  return row ? row->Rank : kFirst;
}

// ---------------------------------------------------------------- it comes by itself, twice a day at most

void DoubleGiftBagsManager::OnNewDay() { User::Instance().DoubleGiftBagsDailyPopCount = 0; }
// Who has bought one knows where the other is.
bool DoubleGiftBagsManager::IsPageDue() {
  const std::vector<int> both = ShopIds();
  // The check for empty is needed, because none_of holds for an empty list and the page would come
  // up with nothing to sell.
  return !both.empty() && std::ranges::none_of(both, [this](int id) { return IsSoldOut(id); }) &&
         User::Instance().DoubleGiftBagsDailyPopCount < 2;
}
void DoubleGiftBagsManager::OnPageShown() {
  const auto* page = UICtrlDoubleGiftBags::UICtrl();
  // A page that the player opened himself doesn't use up one of the two showings of the day.
  if (!page || page->IsOpenedByTap()) return;
  ++User::Instance().DoubleGiftBagsDailyPopCount;
  shop::PurchasePopManager::AddPurchasePopTimes(kPurchasePop);
}

// ---------------------------------------------------------------- it is bought

// What is paid in a later run leaves the bags there as they are.
void DoubleGiftBagsManager::OnBought(const shop::Purchase& purchase) {
  User& user = User::Instance();
  // Reported before the run is compared, so that a payment for another run is told as well.
  ReportWithLook("Cycle_Pack_Purchase_Success",
                 {"goods_price", engine::Format("{}", purchase.ware->DollarPrice)});
  if (purchase.offer != Run() || !Row()) return;
  if (purchase.ware->ID == Row()->Normal_ShopID) user.DoubleGiftBags_Normal_SoldOut = true;
  if (purchase.ware->ID == Row()->Plus_ShopID) user.DoubleGiftBags_Plus_SoldOut = true;
  // The offer stays open while one of the two is still to be had.
  if (!HasUnsold()) End();
}

// ---------------------------------------------------------------- what is told of it

void DoubleGiftBagsManager::ReportShown(const std::string& from) const {
  ReportWithLook(ReportNames().shown, {ReportNames().from, from});
}

void DoubleGiftBagsManager::ReportWithLook(const char* name,
                                           std::pair<std::string, std::string> parameter) const {
  const int rank = User::Instance().DoubleGiftBagsRank;
  const int skin = IsWeekend() ? FestivalSkinManager::Instance().GetSkinId(DoubleGift) : 0;
  // The rank holds two numbers, hundreds and rest: 203 is reported as "2-3". The skin is 0 outside
  // the weekend.
  analytics::Report(name,
                    {std::move(parameter),
                     {"cycle_pack_level", std::to_string(rank / 100) + "-" + std::to_string(rank % 100)},
                     {"cycle_number", IsWeekend() ? "1" : "0"},
                     {"current_theme", std::to_string(skin)}});
}

// ---------------------------------------------------------------- its look

bool DoubleGiftBagsManager::IsWeekend() const {
  constexpr int kSunday = 0, kMonday = 1, kFriday = 5, kSaturday = 6, kTurn = 8;  // o'clock
  const core::DateTime now = User::Instance().AppTime;
  // Days count from Sunday as 0. The weekend runs from Friday 8:00 to Monday 8:00: Friday 7:59 is
  // still a weekday, Monday 7:59 still the weekend.
  const int day = now.DayOfWeek();
  return day == kSaturday || day == kSunday || (day == kFriday && now.Hour() >= kTurn) ||
         (day == kMonday && now.Hour() < kTurn);
}

int DoubleGiftBagsManager::GetTitleId() const {
  constexpr int kWeekday = 23320, kWeekend = 20792, kOtherWeekend = 23924;
  if (!IsWeekend()) return kWeekday;
  // Without a festival the two weekend titles take turns: run 7 gets the other one, run 8 the
  // usual one. A festival skin always goes with the usual one.
  return LoopNum() % 2 == 1 && FestivalSkin().empty() ? kOtherWeekend : kWeekend;
}

std::string DoubleGiftBagsManager::FestivalSkin() const {
  const std::string skin = FestivalSkinManager::Instance().GetSkinName(DoubleGift);
  // Empty stands for no festival look, either because it is a weekday or because the default skin
  // is set. The DressUp functions and the title rely on that.
  return IsWeekend() && skin != DEFAULT_SKIN ? skin : "";
}

static const DoubleGiftBagsManager& Bags() { return DoubleGiftBagsManager::Instance(); }

static void DressUp(const ui::Part<ui::HotfixController>& festival, const std::string& skin) {
  festival.SetActive(!skin.empty());
  festival->SetTheme(skin);
}
static void DressUp(const ui::Part<engine::Image>& ground, const std::string& name, const std::string& skin) {
  // Null takes the override away, so that the image's own sprite is seen again.
  ground->overrideSprite = skin.empty() ? nullptr : assets::AssetManager::LoadSprite(name + skin);
}

void UICtrlDoubleGiftBags::RegisterEvent() {
  OfferPage::RegisterEvent();
  // The skin may change while the page is open, so it is dressed anew then and not only when
  // shown.
  AddEvent(activities::event::OnFestivalSkinChanged, engine::On<&UICtrlDoubleGiftBags::RefreshUITheme>(this));
}
void UICtrlDoubleGiftBags::OnShow() {
  OfferPage::OnShow();
  RefreshUITheme();
}
std::string UICtrlDoubleGiftBags::OpenedBy() const {
  if (IsOpenedByTap()) return "icon";
  return User::Instance().GetPurchasePopFirst(int(kPurchasePop)) == 0 ? "iconguide" : "popup_daily";
}
void UICtrlDoubleGiftBags::RefreshUITheme() {
  const std::string skin = Bags().FestivalSkin();
  uiview->Title_txt->SetString(Bags().GetTitleId());
  // The plain weekend decoration gives way to a festival, so the two are never seen together.
  uiview->Weekend.SetActive(Bags().IsWeekend() && skin.empty());
  DressUp(uiview->Festival, skin);
  DressUp(uiview->MainBg_img, "ui_doublegiftbags_bg_weekend_", skin);
}

void UICtrlWaresDoubleGiftBags::RegisterEvent() {
  UICtrlWaresBase::RegisterEvent();
  AddEvent(activities::event::OnFestivalSkinChanged,
           engine::On<&UICtrlWaresDoubleGiftBags::RefreshUITheme>(this));
}
void UICtrlWaresDoubleGiftBags::OnShow() {
  UICtrlWaresBase::OnShow();
  ShowWhetherBought(Bags().IsSoldOut(Info()->ID));
  RefreshUITheme();
}
void UICtrlWaresDoubleGiftBags::RefreshUITheme() {
  const std::string skin = Bags().FestivalSkin();
  DressUp(uiview->Festival, skin);
  DressUp(uiview->Board_img, "ui_doublegiftbags_store_bg_weekend_", skin);
}

void UICtrlIconDoubleGiftBags::Refresh() {
  const std::string skin = Bags().FestivalSkin();
  // The exchange stores the new skin and hands back the old one, so a refresh that changes nothing
  // doesn't set the theme again.
  if (skin != std::exchange(m_skin, skin)) DressUp(uiview->HotfixController, skin);
}

}  // namespace events
