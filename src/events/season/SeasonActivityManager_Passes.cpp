// The golden ticket and the royal one: what is sold, what each brings, and when they offer themselves.
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "events/season/SeasonWindows.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemCommonHead.h"
#include "rewards/lives/LifeManager.h"
#include "shop/wares/ShopManager.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamShares.h"
#include "ui/core/OpeningPop.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using player::User;
using enum ui::UIPopDefinitionEnum;

// ---------------------------------------------------------------- what is sold

// Decided once for a season: it may still be turned on in its midst, but never off.
bool SeasonActivityManager::IsSvipOn() const {
  User& user = User::Instance();
  const bool isWanted = Poster_SeasonSvip::Instance().SvipPassSwitch();
  if (user.SeasonSvipPassSwitchCacheSeasonCount != user.SeasonActivityCount) {
    user.SeasonSvipPassSwitchCacheSeasonCount = user.SeasonActivityCount.Get();
    user.SeasonSvipPassSwitchCache = isWanted;
    user.SeasonSvipPassUseLegacyVipBankLimit = false;
  } else if (isWanted && !user.SeasonSvipPassSwitchCache) {
    user.SeasonSvipPassSwitchCache = true;
    user.SeasonSvipPassUseLegacyVipBankLimit = HasTicket();
  }
  return user.SeasonSvipPassSwitchCache;
}

int SeasonActivityManager::SvipInitialPoints() {
  return config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::SeasonSvipInitialPoints, 15);
}
int SeasonActivityManager::SvipAvatarFrameId() {
  return config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::SeasonSvipAvatarFrameId, 10050);
}

// Not in a level that outlasts the season, either: what it brings would be over at home.
bool SeasonActivityManager::IsTicketOffered() { return IsRunning() && MainWare() > 0; }

// Both; or what leads from the golden to the royal one.
std::vector<int> SeasonActivityManager::ShopIds() const {
  constexpr int kGolden = 1, kRoyal = 2, kUpgrade = 3;
  if (!IsSvipOn()) return HasTicket() ? std::vector<int>() : std::vector{kGolden};
  if (HasSvip()) return {};
  return HasTicket() ? std::vector{kUpgrade} : std::vector{kGolden, kRoyal};
}

int SeasonActivityManager::MainWare() const {
  const std::vector<int> ids = ShopIds();
  return ids.empty() ? 0 : ids.back();
}

std::string SeasonActivityManager::Run() const {
  return std::to_string(User::Instance().SeasonActivityCount);
}

// On its own page; or as for any ware on the shop's page or a banner.
static std::string SeasonFrom(shop::PurchaseFrom from) {
  if (from == shop::PurchaseFrom::IconClick) return "interface_activate";
  if (from == shop::PurchaseFrom::ShowClick) return "golden_ticket_pop";
  return shop::ShopManager::GetPurchaseFrom(from);
}

// Paid late, it counts for the season that runs by then; between two, or twice, for the next one.
void SeasonActivityManager::OnBought(const shop::Purchase& purchase) {
  const bool isSvip = purchase.ware->Type == shop::EnStoreWaresType::SeasonActivitySvip;
  const bool isRunning = IsActivityOpenByTime() && !IsSettling();
  if (!isRunning || (isSvip ? HasSvip() : HasTicket())) {
    (isSvip ? Data().isNextSvipPaid : Data().isNextTicketPaid) = true;
    return;
  }
  if (isSvip) {
    GrantSvip(HasTicket());
  } else {
    GrantTicket();
  }
  rewards::LifeManager::Instance().LivesToFull(core::CommonSourceAlias::Gold_Ticket);
  Report("Season_GoldenCard_PurchaseSuccess",
         {{"season_from", SeasonFrom(purchase.from)},
          {"season_price", engine::Format("{}", purchase.ware->DollarPrice)},
          {"season_theme", isSvip ? "SVIP" : "VIP"}});
  Poster_Season::Instance().ReportEvent("season_purchase_success");
  TellOthers(isSvip);
  m_isTicketNew = true;
}

// Also without a team: a later one sends him more lives.
void SeasonActivityManager::TellOthers(bool isSvip) const {
  using enum social::TeamShareRewardType;
  const int64_t end = social::TeamNow() + int64_t(std::max(0.0, RemainTime()));
  social::TeamShares::Instance().OnBuyTeamSharRewardSuccess(isSvip ? enSeasonSvip : enSeason, end);
}

void SeasonActivityManager::OnNotBought(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from,
                                        shop::PurchaseFailureReason reason) const {
  Report("Season_GoldenCard_PurchaseFail", {{"season_from", SeasonFrom(from)},
                                            {"error_code", core::NameOf(reason)},
                                            {"season_price", engine::Format("{}", ware.DollarPrice)}});
}

// His head wears it, unless it wears something that he has won.
void SeasonActivityManager::GrantTicket() {
  User::Instance().SeasonActivityGoldenState = true;
  social::TeamManager& looks = social::TeamManager::Instance();
  const auto* worn = home::GameTable::HeadIconChooseTableAsset.LookupByIcon(looks.GetFrameId());
  if (HasSvip() || (worn && worn->Type != home::HeadIconType::defaultFrame)) return;
  looks.SetHead(looks.GetHeadId(), home::UIItemCommonHead::DefaultVipFrameId);
}

// Its points lift the player at once, and his head wears it.
void SeasonActivityManager::GrantSvip(bool isUpgrade) {
  User& user = User::Instance();
  if (isUpgrade && IsBonusBankFull()) user.SeasonActivityIntegralCount = 0;
  user.SeasonActivityGoldenState = true;
  user.SeasonActivitySvipState = true;
  user.SeasonActivityIntegralCount += SvipInitialPoints();
  Advance();
  social::TeamManager& looks = social::TeamManager::Instance();
  looks.SetHead(looks.GetHeadId(), SvipAvatarFrameId());
  user.AddNewNameStyleAndEquip(User::SEASON_SVIP_NAME_STYLE_ID);
}

// Then the page shows what is open now, and the gift for the team flies to its tab. Of a ticket for the next season
// there is nothing to see yet; of this one's, once its pictures are there.
void SeasonActivityManager::ShowPurchase() {
  if (!IsOpen() || !std::exchange(m_isTicketNew, false)) return;
  const auto goOn = [this] {
    if (auto* page = UICtrlTabSeasonReward::UICtrl()) {
      page->OpenLocks();
    } else {
      OpenPage(nullptr, [] {});
    }
    if (social::M3UnionInfo::Instance().HasUnion())
      ui::AutoPopUIManager::Instance().OpenUI<UICtrlSeasonTeamGiftFly>(SEASON_TEAM_GIFT_FLY);
  };
  if (UICtrlTabSeasonReward::UICtrl()) {
    UICtrlSeasonReward::OpenUI({}, goOn);
    return;
  }
  auto thanks = ui::AutoPopUIManager::CreateConfig<UICtrlSeasonReward>(MAIN_SEASON_REWARD);
  thanks.CompleteCallback = goOn;
  ui::AutoPopUIManager::Instance().OpenUI(std::move(thanks));
}

shop::Offer::Reports SeasonActivityManager::ReportNames() const {
  return {"Season_GoldenCard_Show", "Season_GoldenCard_Close", "season_from"};
}
void SeasonActivityManager::ReportShown(const std::string& from) const {
  Report(ReportNames().shown,
         {{ReportNames().from, from == "icon" ? "interface_activate" : "golden_ticket_pop"},
          {"season_theme", IsSvipOn() ? "SVIP" : "VIP"}});
}
void SeasonActivityManager::OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from) const {
  Report("Season_GoldenCard_PurchaseClick",
         {{"season_from", SeasonFrom(from)}, {"season_price", engine::Format("{}", ware.DollarPrice)}});
  Poster_Season::Instance().ReportEvent("season_purchase_click");
}

// Once at each of these levels, with the royal one at more of them; and again every few days at the last one.
std::optional<int> SeasonActivityManager::PopupDue(int level) const {
  using enum player::SeasonRewardPops;
  constexpr int kLevels[] = {11, 21, 31}, kFirst = 4, kBetween = 6;
  const User& user = User::Instance();
  const auto isNew = [&](int pop) { return !user.SeasonRewardPop.get(pop); };
  const bool isLast = level >= MaxRewardLevel();
  const auto bankFull = isLast && isNew(Popup_BonusBankFull) && IsBonusBankFull()
                            ? std::optional<int>(Popup_BonusBankFull)
                            : std::nullopt;
  if (IsSvipOn()) {
    const int pop = Popup_6n4_Base + (level - kFirst) / kBetween;
    const bool isAtOne = level >= kFirst && (level - kFirst) % kBetween == 0;
    return isAtOne && isNew(pop) ? pop : bankFull;
  }
  for (int i = 0; i < int(std::size(kLevels)); ++i) {
    if (level == kLevels[i] && isNew(Popup_11 + i)) return Popup_11 + i;
  }
  if (!isLast) return {};
  if (isNew(Popup_35)) return Popup_35;
  if (bankFull) return bankFull;
  return user.Day_n > user.SeasonRewardPopDayn ? std::optional<int>(Popup_35_After) : std::nullopt;
}

bool SeasonActivityManager::CheckSeasonRewardPopupWindow() {
  return IsTicketOffered() && Theme().SeasonId == FIRST_THEME && PopupDue(CurrentLevel());
}

void SeasonActivityManager::OpenSeasonRewardPopupUI() {
  auto ticket = ui::AutoPopUIManager::CreateConfig<UICtrlSeasonGoldenTicket>(MAIN_SEASON_REWARD_POPUP);
  ticket.Condition = [this] { return IsTicketOffered(); };
  ticket.OpenCallback = [this] { CountPopup(CurrentLevel()); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(ticket));
}

void SeasonActivityManager::OnPrizeTaken(int level) {
  if (m_isTicketShown || !IsSvipOn() || !IsTicketOffered() || !PopupDue(level)) return;
  m_isTicketShown = true;
  CountPopup(level);
  const ui::OpeningPop opening(MAIN_SEASON_REWARD_POPUP);
  UICtrlSeasonGoldenTicket::OpenUI();
}

void SeasonActivityManager::CountPopup(int level) {
  constexpr int kDaysBetween = 3;
  User& user = User::Instance();
  const std::optional<int> due = PopupDue(level);
  if (due == player::Popup_35_After) {
    user.SeasonRewardPopDayn = user.Day_n + kDaysBetween;
  } else if (due) {
    user.SeasonRewardPop.Set(true, *due);
  }
  ++user.SeasonRewardPopTimes;
  Report("Season_GoldenCard_Pop", {{"pop_times", std::to_string(user.SeasonRewardPopTimes)},
                                   {"season_theme", HasSvip() ? "SVIP" : "VIP"}});
}

}  // namespace events
