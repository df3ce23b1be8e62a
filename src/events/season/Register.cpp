/*
 * Hooks the season into the lists that the game works from: tables and their checks, windows,
 * activities, shop, popups, level panels and the cloud record. The lambdas keep no state of their
 * own; where they need the season's state they ask the manager's single instance at the moment
 * they are called. Fill and Take are the two halves of the cloud copy: Fill writes the player's
 * progress into a record, Take puts a record back into the same fields. A value added to one has
 * to be added to the other, or it is lost on the way.
 */
#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/season/SeasonWindows.h"
#include "level/windows/EventPanels.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "player/UserAvatarData.h"
#include "records/ServerSeason.pb.h"
#include "shop/page/StoreWares.h"
#include "shop/ShopEvents.h"
#include "shop/strategy/PurchasePopManager.h"
#include "ui/core/WindowList.h"

namespace events {

using Game::Proto::ConfServerSeasonData;
using player::User;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("SeasonActivityTable", config::GameTable::SeasonActivityTableAsset);
  tables.Add("SeasonThemeTable", config::GameTable::SeasonThemeTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  // GlobalConfigTable is named as well because the check also reads the bank's points and coins,
  // which lie there and not with the levels.
  checks.Add({"SeasonActivityTable", "GlobalConfigTable"}, &FindSeasonMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAddFiveSeasonTicket>();
  windows.Add<UICtrlAddLifeSeasonTicket>();
  windows.Add<UICtrlIconSeason>();
  windows.Add<UICtrlSeasonBegin>();
  windows.Add<UICtrlSeasonEndPop>();
  windows.Add<UICtrlSeasonFinalReward>();
  windows.Add<UICtrlSeasonGoldenTicket>();
  windows.Add<UICtrlSeasonInstruction>();
  windows.Add<UICtrlSeasonReward>();
  windows.Add<UICtrlSeasonRewardGroup>();
  windows.Add<UICtrlSeasonTeamGiftFly>();
  windows.Add<UICtrlTabSeasonReward>();
  windows.Add<UICtrlWaresSeasonTicket>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<SeasonActivityManager, UICtrlIconSeason>();
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("season_score_state", [] { return std::string("1"); });
});

// Both loops below run over this list, so a pass added here gets its purchase handling and its
// shop rule together.
constexpr shop::EnStoreWaresType kPasses[] = {shop::EnStoreWaresType::SeasonActivity,
                                              shop::EnStoreWaresType::SeasonActivitySvip};

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  shop::PurchaseKind kind = shop::OfferKind<SeasonActivityManager>();
  kind.Show = [](const shop::Purchase& purchase) {
    // A late purchase skips the store's event. ShowPurchase is still called and returns at once
    // unless a ticket was granted and not shown yet.
    if (!purchase.isLate)
      core::EventDispatcher::Notify(shop::event::OnWaresPurchaseOnStore, purchase.ware, purchase.gemsBefore);
    SeasonActivityManager::Instance().ShowPurchase();
  };
  for (const auto type : kPasses) kinds.Add(type, kind);
});

const core::Registration<shop::StoreWares> s_wares([](shop::StoreWares& wares) {
  for (const auto type : kPasses) {
    wares.Add(type, [](const shop::StoreWaresInfo& ware) {
      SeasonActivityManager& season = SeasonActivityManager::Instance();
      // Only the main ware is listed, which is the last of ShopIds. With golden 1 and royal 2 on
      // sale the shop shows 2; a golden holder sees the upgrade 3; with nothing left to sell
      // MainWare is 0 and IsTicketOffered is already false.
      return season.IsTicketOffered() && season.MainWare() == ware.ID;
    });
  }
  wares.AddTile<UICtrlWaresSeasonTicket>(shop::EnStoreWaresDisplayStyle::enSeason);
});

const core::Registration<shop::PurchaseBanners> s_banners([](shop::PurchaseBanners& banners) {
  constexpr auto kTicket = shop::ENGiftBagType::season;
  // Shared by both banners: they appear only in the first theme, the same limit that
  // CheckSeasonRewardPopupWindow sets for the popup.
  const auto isOn = [] {
    SeasonActivityManager& season = SeasonActivityManager::Instance();
    return season.IsTicketOffered() && season.Theme().SeasonId == SeasonActivityManager::FIRST_THEME;
  };
  const auto ticket = [] { return SeasonActivityManager::Instance().MainWare(); };
  banners.Add<UICtrlAddFiveSeasonTicket>(kTicket, shop::PurchasePositionType::AddFiveActivity, isOn, ticket);
  banners.Add<UICtrlAddLifeSeasonTicket>(kTicket, shop::PurchasePositionType::AddLifeActivity, isOn, ticket);
});

const core::Registration<shop::PurchasePops> s_pops([](shop::PurchasePops& pops) {
  // Opening only queues the window. The popup is counted in the window's own open callback, so
  // isDue stays true until it has really opened.
  pops.Add({.id = ui::UIPopDefinitionEnum::MAIN_SEASON_REWARD_POPUP,
            .kind = shop::PurchasePopEnum::SeasonRewardPopup,
            .open = [] { SeasonActivityManager::Instance().OpenSeasonRewardPopupUI(); },
            .isDue = [] { return SeasonActivityManager::Instance().CheckSeasonRewardPopupWindow(); }});
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  using enum level::SaveDialogTypeEnum;
  // The box row shows only if this win would reach a level with a special prize, the last level or
  // a bank saving; the reward row needs no more than points to lose.
  panels.AddStake(SeasonUnlockBox, [] { return SeasonActivityManager::Instance().AtStake(true); });
  panels.AddStake(SeasonUnlockReward, [] { return SeasonActivityManager::Instance().AtStake(false); });
});

static void Fill(ConfServerSeasonData& record) {
  const User& user = User::Instance();
  record.set_goldenstate(user.SeasonActivityGoldenState);
  record.set_svipstate(user.SeasonActivitySvipState);
  record.set_currentlevel(user.SeasonActivityRewardLevel);
  record.set_currentintegralcount(user.SeasonActivityIntegralCount);
  // Words are appended in order, so the record has to arrive with an empty list. Take accepts the
  // list only if it has as many words as the local one.
  for (const uint32_t word : user.SeasonActivityRewardClaimState.Get().Words())
    record.add_rewardclaimstate(word);
  record.set_closedate(user.SeasonActivityCloseDate);
  record.set_count(user.SeasonActivityCount);
  record.set_curtheme(user.SeasonActivityCurTheme());
  record.set_bonusbankcurrentsavedcoins(user.SeasonBonusBankCurrentSavedCoins);
  record.set_posterrewardsconfigid(user.SeasonPosterRewardsConfigID);
  record.set_posterfinalrewardsconfigid(user.SeasonPosterFinalRewardsConfigID);
  record.set_seasoncommonrewardsettleover(user.SeasonCommonRewardSettleOver);
  record.set_seasongrandprizesettleover(user.SeasonGrandPrizeSettleOver);
  // Set even when false: Take looks at the presence of this field, not at its value, to learn
  // whether the fields from here on were written.
  record.set_nextgoldenstate(SeasonData::Instance().isNextTicketPaid);
  record.set_nextsvipstate(SeasonData::Instance().isNextSvipPaid);
  record.set_hashigherpass(user.SeasonSvipPassSwitchCache);
  record.set_hashigherpasscount(user.SeasonSvipPassSwitchCacheSeasonCount);
  record.set_haslegacybanklimit(user.SeasonSvipPassUseLegacyVipBankLimit);
}

static void Take(const ConfServerSeasonData& record) {
  User& user = User::Instance();
  // A reference, while the copy below is a plain int. The two ticket states have to be assigned
  // between that copy and the write-back, since assigning them can change the style.
  auto& nameStyle = player::UserAvatarData::Instance().curNameStyle;
  const int chosen = nameStyle;  // else he gets that of a new ticket
  user.SeasonActivityGoldenState = record.goldenstate();
  user.SeasonActivitySvipState = record.svipstate();
  nameStyle = chosen;
  user.SeasonActivityRewardLevel = record.currentlevel();
  user.SeasonActivityIntegralCount = record.currentintegralcount();
  // With another number of words the local claims stay as they are, rather than being replaced by
  // bits of a different layout.
  if (record.rewardclaimstate_size() == int(user.SeasonActivityRewardClaimState.Get().Words().size()))
    user.SeasonActivityRewardClaimState = core::BitsArray(
        std::vector<uint32_t>(record.rewardclaimstate().begin(), record.rewardclaimstate().end()));
  user.SeasonActivityCloseDate = record.closedate();
  user.SeasonActivityCount = record.count();
  user.SetSeasonActivityCurTheme(record.curtheme());
  user.SeasonBonusBankCurrentSavedCoins = record.bonusbankcurrentsavedcoins();
  // All of it was won before his eyes, on the other phone.
  user.SeasonActivityOldRewardLevel = record.currentlevel();
  user.SeasonActivityTabSeasonRewardLastPoint = record.currentintegralcount();
  user.SeasonBonusBankOldSavedCoins = record.bonusbankcurrentsavedcoins();
  user.SeasonPosterRewardsConfigID = record.posterrewardsconfigid();
  user.SeasonPosterFinalRewardsConfigID = record.posterfinalrewardsconfigid();
  user.SeasonCommonRewardSettleOver = record.seasoncommonrewardsettleover();
  user.SeasonGrandPrizeSettleOver = record.seasongrandprizesettleover();
  // At level 0 the guide and the greeting keep their local state, so a player who has only just
  // begun can still see them.
  if (record.currentlevel() > 0) {  // he has seen how it begins
    constexpr int kAllSeen = 999;
    user.SeasonGuideStep = kAllSeen;
    user.SeasonActivityIsOpenBeginUI = user.SeasonActivityIsPlayViewAnim = false;
  }
  // Absent fields would read as false or 0, and copying them would wipe a ticket already paid for
  // the next season. New optional fields belong behind a presence test, too.
  if (!record.has_nextgoldenstate()) return;  // of an earlier version
  SeasonData::Instance().isNextTicketPaid = record.nextgoldenstate();
  SeasonData::Instance().isNextSvipPaid = record.nextsvipstate();
  user.SeasonSvipPassSwitchCache = record.hashigherpass();
  // Belongs to the switch above: IsSvipOn decides anew when this count differs from
  // SeasonActivityCount, so one must not be restored without the other.
  user.SeasonSvipPassSwitchCacheSeasonCount = record.hashigherpasscount();
  user.SeasonSvipPassUseLegacyVipBankLimit = record.haslegacybanklimit();
}

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<ConfServerSeasonData>(storage::UserDataType::seasion_datas, &Fill, &Take);
});

}  // namespace events
