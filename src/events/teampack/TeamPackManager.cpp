/*
 * Runs the offer of three bags and draws its page, its shop tiles and its icon. Two numbers in
 * User carry the state: TeamPack_UIPopState says when the page comes by itself, and
 * TeamPack_BuyState holds a decimal digit for each bag. OnOpen resets them for a new run, won
 * levels push the first one on, and OnBought adds to the second. The page compares the bags with
 * those bought before it was shown, to let the new gifts fly.
 */
#include "events/teampack/TeamPackManager.h"

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "home/UICtrlTab.h"
#include "player/User.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/RewardManager.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"
#include "shop/wares/ShopManager.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamIcons.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using player::User;
using social::M3UnionInfo;
using social::TeamShareRewardType;

namespace {

// How far the page's coming by itself is. What is between counts won levels.
constexpr int kBegun = 1, kDue = 4, kSeen = 5;
// Bags 0 and 2 bought make 1 + 100 = 101. The digits are kept in the player's record, so their
// order mustn't change.
constexpr int kDigit[] = {1, 10, 100};  // of each bag, in what is kept
constexpr const char* kNames[] = {"support", "trust", "dymanic"};

// 163 gives 0 and 165 gives 2. Other wares fall outside 0 to 2, so callers that may meet them
// check the range.
int BagOf(int wareId) { return wareId - TeamPackManager::kFirstWare; }

}  // namespace

TeamPackManager::TeamPackManager()
    : OfferOf({.ActivityID = 25,
               .ActivityName = "teampack",
               .IconType = home::enIconType::enTeamPack,
               .HotfixGroups = {"teampack"},
               .Page = PageOf<UICtrlTeamPack>(ui::UIPopDefinitionEnum::MAIN_TEAM_PACK)}) {}

std::string TeamPackManager::GetEventTimeIds() const {
  return shop::SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig().TeamPack;
}

bool TeamPackManager::IsOpen() {
  // Selling the last bag closes the offer even while its time still runs.
  return M3UnionInfo::Instance().HasUnion() && !IsSoldOut() && BaseTimeActivityManager::IsOpen();
}

void TeamPackManager::OnOpen() {
  User& user = User::Instance();
  // A state of 0 is left alone, since it makes the page due at once. A player who is past that
  // starts at 1 and has to win three levels in the new run: 2, 3, 4.
  if (user.TeamPack_UIPopState > 0) user.TeamPack_UIPopState = kBegun;
  user.TeamPack_BuyState = 0;
}

// ---------------------------------------------------------------- it comes by itself: at first, then after some levels

void TeamPackManager::OnLevelEnds(LevelEnd end) {
  User& user = User::Instance();
  // From kDue on nothing is counted, so neither a waiting page nor one already seen is opened
  // again by further wins.
  if (end != LevelEnd::Won || !IsOpen() || user.TeamPack_UIPopState >= kDue) return;
  if (++user.TeamPack_UIPopState == kDue) OpenPage();
}
bool TeamPackManager::IsPageDue() {
  // A state that has reached kDue stays due until OnPageShown moves it to kSeen.
  const int state = User::Instance().TeamPack_UIPopState;
  return state == 0 || state == kDue;
}
void TeamPackManager::OnPageShown() { User::Instance().TeamPack_UIPopState = kSeen; }

// ---------------------------------------------------------------- bags

bool TeamPackManager::GetTeamPackBuyState(int wareId) {
  const int bag = BagOf(wareId);
  // The range is checked before kDigit is read, so any ware id may be passed. With 101, ware 164
  // gives 101 / 10 % 10 = 0, not bought, and ware 165 gives 1.
  return bag >= 0 && bag < kBags && User::Instance().TeamPack_BuyState / kDigit[bag] % 10 > 0;
}

std::string TeamPackManager::GetTeamPackBuyStateString() {
  std::string names;
  for (int bag = 0; bag < kBags; ++bag) {
    // A state of 101 becomes "support|dymanic".
    if (GetTeamPackBuyState(kFirstWare + bag)) names += (names.empty() ? "" : "|") + std::string(kNames[bag]);
  }
  return names.empty() ? "unpaid" : names;
}

bool TeamPackManager::IsSoldOut() {
  for (int bag = 0; bag < kBags; ++bag) {
    if (!GetTeamPackBuyState(kFirstWare + bag)) return false;
  }
  return true;
}

int TeamPackManager::GiftOf(int wareId) {
  constexpr int kFirstGift = 845;
  // Ware 165 brings bundle 847. The range isn't checked here, so the id has to be one of the three
  // bags.
  return kFirstGift + BagOf(wareId);
}

std::vector<int> TeamPackManager::ShopIds() const { return {kFirstWare, kFirstWare + 1, kFirstWare + 2}; }

std::string TeamPackManager::Run() const {
  // The number of the loop at the player's current time. Purchases and cloud records are compared
  // with it to tell whether they belong to this run.
  return std::to_string(Schedule().GetLoopNumByTime(User::Instance().AppTime));
}

static void ReportBag(const char* event, const shop::StoreWaresInfo& ware, shop::PurchaseFrom from) {
  analytics::Report(event, {{"Goods_Name", ware.Name},
                            {"goods_price", engine::Format("{}", ware.DollarPrice)},
                            {"purchase_from", shop::ShopManager::GetPurchaseFrom(from)},
                            {"teampack_state", TeamPackManager::GetTeamPackBuyStateString()}});
}

// The others get theirs in any case. One that is paid in a later run is still sold there.
void TeamPackManager::OnBought(const shop::Purchase& purchase) {
  const int ware = purchase.ware->ID, bag = BagOf(ware);
  if (bag < 0 || bag >= kBags) return;
  // Relies on the three share types following one another in the order of the bags.
  social::TeamShares::Instance().OnBuyTeamSharRewardSuccess(
      TeamShareRewardType(int(TeamShareRewardType::enTeamPack1) + bag), 0);
  constexpr int kTeamGetsText = 918506;
  // With the page open there is no toast, as OnSold lets the gift fly there instead.
  if (!UICtrlTeamPack::UICtrl()) ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kTeamGetsText));
  // Guards the sum below: adding a digit again for the same bag could in the end carry over into
  // the next bag's place.
  if (purchase.offer != Run() || GetTeamPackBuyState(ware)) return;
  User::Instance().TeamPack_BuyState += kDigit[bag];
  // Comes after the digit is added, so the reported state already names this bag. The report of a
  // tap on the price has the state before the purchase.
  ReportBag("TeamPack_Purchase_Success", *purchase.ware, purchase.from);
  if (IsSoldOut()) End();
}

void TeamPackManager::OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from) const {
  ReportBag("TeamPack_Purchase_Click", ware, from);
}

// ---------------------------------------------------------------- what is seen

void UICtrlTeamPack::OnShow() {
  OfferPage::OnShow();
  for (int bag = 0; bag < TeamPackManager::kBags; ++bag) {
    const int ware = TeamPackManager::kFirstWare + bag;
    uiview->Gifts[size_t(bag)]->Show(TeamPackManager::GiftOf(ware));
    // Kept so that OnSold can tell a bag bought on this page from one owned before.
    m_wasBought[size_t(bag)] = TeamPackManager::GetTeamPackBuyState(ware);
  }
}

void UICtrlWaresTeamPack::RegisterEvent() {
  constexpr int kWhereText = 918507;
  UICtrlWaresBase::RegisterEvent();
  AddUIClickEvent(uiview->TipsBtn, [this] {
    ui::UICtrlCommonTips::ShowDescriptionTips(kWhereText,
                                              engine::RectTransform::Of(uiview->TipsBtn->GetNode()));
  });
}

void UICtrlWaresTeamPack::OnShow() {
  constexpr int kFirstGiftText = 21336;
  UICtrlWaresBase::OnShow();
  ShowWhetherBought(TeamPackManager::GetTeamPackBuyState(Info()->ID));
  social::ShowTeamBadge(uiview->TeamIcon_img, M3UnionInfo::Instance().team->icon);
  uiview->TeamReward_txt_simple->SetString(kFirstGiftText + BagOf(Info()->ID));
  const bool isInShop = !UICtrlTeamPack::UICtrl();  // the offer's page has a clock for all three
  if (isInShop)
    InitCommonClock(uiview->ClockRoot.Get(), TeamPackManager::Instance().RemainTime(), "CommonActivityClock");
}

// The others' gift flies to where they will find it.
void UICtrlTeamPack::OnSold() {
  const home::UICtrlTab* tabs = home::UICtrlTab::UICtrl();
  // Without the tabs there is nowhere to fly to, so the loop is skipped and the page just closes.
  for (int bag = 0; tabs && bag < TeamPackManager::kBags; ++bag) {
    const int ware = TeamPackManager::kFirstWare + bag;
    // Needs OnBought to have marked the bag first. If bag 0 was owned at opening and bag 1 is
    // bought now, the gift of bag 1 alone flies.
    if (!TeamPackManager::GetTeamPackBuyState(ware) || m_wasBought[size_t(bag)]) continue;
    for (const rewards::RewardData& gift :
         rewards::RewardManager::Instance().GetRewardBundle(TeamPackManager::GiftOf(ware)))
      rewards::RewardMoveManager::Instance().StartMove(
          {.ItemId = gift.rewardId,
           .ItemNum = gift.rewardNum,
           .OriPos = uiview->Gifts[size_t(bag)]->GetNode().Position(),
           .TarPos = tabs->TabPosition(home::EnTabTag::enTeam)});
  }
  Destroy();
}

void UICtrlIconTeamPack::Refresh() {
  const std::string& sign = M3UnionInfo::Instance().team->icon;
  // Stores the new sign and compares the old one in a single step, so the badge is drawn again
  // just when the team's sign has changed.
  if (std::exchange(m_sign, sign) != sign) social::ShowTeamBadge(IconView().ExchangeImg, sign);
}

}  // namespace events
