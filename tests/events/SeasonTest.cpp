// The season: every prize once, whatever the order of wins, claims, purchases and restarts.
#include "analytics/ReportListener.h"
#include "config/level/LevelSource.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/loop/Time.h"
#include "events/season/SeasonWindows.h"
#include "home/GameEntryManager.h"
#include "home/icons/HomePageIconManager.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/end/UICtrlAddFive.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/UICtrlLife.h"
#include "shop/page/UICtrlStore.h"
#include "shop/purchase/PurchaseKinds.h"
#include "shop/Shop.h"
#include "shop/wares/StoreWaresInfo.h"
#include "social/teams/TeamHelp.h"
#include "support/MissingPictures.h"
#include "support/Purchases.h"
#include "support/TeamEvents.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/core/OpeningPop.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Plays a season from its first win through claims, tickets and restarts to its end and the start
// of the next one, with the clock set by hand. Win() tells the manager of won levels, Buy() hands
// it a purchase as already paid, and Check() lets the events react to a new time. Progress is kept
// in user(), which is why a restart or a change of phone can stand between two steps. A purchase
// names the run it was offered in, so a test can pay for a season that is long over. A second
// fixture at the end looks at what a team's server hears of the ticket.
struct SeasonTest : tests::TimedEvents {
  SeasonActivityManager& season = SeasonActivityManager::Instance();

  SeasonTest() : TimedEvents({"SeasonActivityTable", "SeasonThemeTable", "GlobalConfigTable", "ShopTable"}) {
    user().MaxLevel = 30;
    user().FixAppTime(DateTime(2026, 3, 2, 12));
    // Set, this flag would hold the season back until a level is won.
    user().SeasonActivityIsWaitPassLevelForNextLoop = false;
    Begin();
  }
  // Whatever home shows, this event's and others'.
  static void TakeAndClose() {
    Wait(3);
    // The order matters: a prize is claimed before a window is closed. One call clicks one button
    // at most, so callers repeat it until the settlement is through.
    for (const char* button : {"Claim_btn", "OpenBtn", "NormalBtn", "okBtn", "CloseBtn", "closeBtn"}) {
      if (IsShown(button)) return Click(button);
    }
  }
  void Win(int levels) {
    // The player is still in the level afterwards; a test that needs home has to go there itself.
    GoTo(ENState::enGamePlay);
    for (int i = 0; i < levels; ++i) {
      season.OnLevelEnds(LevelEnd::Won);
      season.SyncRealData();
    }
  }
  // Goes past the shop and the store, straight to the manager. Ware 1 is the golden ticket, 2 the
  // royal one and 3 the upgrade from golden to royal.
  shop::Purchase Buy(const std::string& run, int ware = 1) {
    shop::Purchase purchase{
        .ware = std::make_shared<shop::StoreWaresInfo>(*config::GameTable::ShopTableAsset.Lookup(ware)),
        .offer = run};
    season.OnBought(purchase);
    return purchase;
  }
  // The wins that lead from nothing to the given level, as one win is one point. Level 0 needs
  // none.
  int ToLevel(int level) const {
    int wins = 0;
    for (int i = 1; i <= level; ++i) wins += season.GetLevelIntegralCount(i);
    return wins;
  }
};

TEST_F(SeasonTest, ItsTicketIsOfferedBesideLivesButNotInALevel) {
  struct : analytics::ReportListener {
    void OnReport(std::string_view event, const analytics::Parameters&) override {
      // Keeps just the names with "life_" in them, in the order in which they come.
      if (event.find("life_") != event.npos) told += std::string(event) + " ";
    }
    std::string told;
  } reports;
  tests::LoadTables({"PurchaseBannerShowTable"});
  ASSERT_TRUE(season.IsTicketOffered());
  user().Lives = 1;
  for (const ENState place : {ENState::enMain, ENState::enGamePlay}) {
    GoTo(place);
    rewards::UICtrlLife::OpenUI();
    Wait(1);
    EXPECT_EQ(IsShown("UICtrlAddLifeSeasonTicket"), place == ENState::enMain);
    rewards::UICtrlLife::CloseUI();
    Wait(1);
    EXPECT_FALSE(IsShown("UICtrlAddLifeSeasonTicket")) << "it goes with the window";
  }
  // One report for each opening: the first from home, the second from the level.
  EXPECT_EQ(reports.told, "Add2life_Show add1life_show ");
}

TEST_F(SeasonTest, NoTicketIsOfferedInALevelThatOutlastsTheSeason) {
  GoTo(ENState::enGamePlay);
  ASSERT_TRUE(season.IsTicketOffered());
  // The end passes while he is still in the level. The offer stops, yet the run keeps its name,
  // and a purchase made under it is honoured.
  user().FixAppTime(DateTime(2026, 5, 2, 12));
  Check();
  EXPECT_FALSE(season.IsTicketOffered());
  Buy(season.Run());
  EXPECT_TRUE(SeasonActivityManager::HasTicket()) << "he had begun to pay in time";
}

TEST_F(SeasonTest, WonLevelsLeadToPrizesThatAreClaimedOnce) {
  ASSERT_TRUE(season.IsOpen());
  EXPECT_EQ(season.GetRemainRewardCount(), 1) << "the one at the start";
  // One win more than level 2 takes, so one point is left in the bar while the total counts them
  // all.
  Win(ToLevel(2) + 1);
  EXPECT_EQ(season.CurrentLevel(), 2);
  EXPECT_EQ(user().SeasonActivityIntegralCount, 1);
  EXPECT_EQ(season.GetTotalIntegral(), ToLevel(2) + 1);
  EXPECT_TRUE(season.Claim(3, SeasonTrack::Free).empty()) << "not reached";
  EXPECT_TRUE(season.Claim(1, SeasonTrack::Golden).empty()) << "without the ticket";
  EXPECT_FALSE(season.Claim(1, SeasonTrack::Free).empty());
  EXPECT_TRUE(season.Claim(1, SeasonTrack::Free).empty()) << "once";
  StartAnew();
  EXPECT_EQ(season.CurrentLevel(), 2);
  // Three free prizes were reached, those of the start and of levels 1 and 2, and one of them is
  // claimed. The restart must not bring it back.
  EXPECT_EQ(season.GetRemainRewardCount(), 2);
  Buy(season.Run());
  EXPECT_EQ(user().CapOfLife(), 8);
  EXPECT_EQ(season.GetRemainRewardCount(), 4) << "the golden ones of levels 1 and 2, too";
  EXPECT_FALSE(season.ClaimAll().empty());
  EXPECT_TRUE(season.ClaimAll().empty());
}

TEST_F(SeasonTest, WhatWasWonOnAnotherPhoneWasSeenThere) {
  Win(ToLevel(3) + 1);
  user().SeasonBonusBankCurrentSavedCoins = 300;
  ChangePhone();
  // What was shown last is brought level with what he has, for the points and the coins in the
  // bank as well, so nothing is left to be played again here.
  EXPECT_EQ(user().SeasonActivityOldRewardLevel, 3);
  EXPECT_EQ(user().SeasonActivityTabSeasonRewardLastPoint, 1);
  EXPECT_EQ(user().SeasonBonusBankOldSavedCoins, 300);
}

// On a new phone, or a full one.
TEST_F(SeasonTest, WithoutItsPicturesWinsAndATicketCountAllTheSame) {
  tests::MissingPictures pictures{{"season"}};
  StartAnew();
  EXPECT_FALSE(season.IsOpen());
  EXPECT_FALSE(season.IsTicketOffered());
  home::GameEntryManager::Instance().LastGameType = config::LevelGroupType::enDefaultLevel;
  tests::LoadTables({"HomePageIconTable"});
  home::HomePageIconManager::Instance().RegisterAll();
  const int points = season.GetTotalIntegral();
  // This win comes by way of the icons at home and not through OnLevelEnds(), to see that it
  // counts while the season itself can't be shown.
  home::HomePageIconManager::Instance().OnGameSuccess();
  EXPECT_EQ(season.GetTotalIntegral(), points + 1);
  home::HomePageIconManager::Instance().RegisterAll({});
  // Buy() has put the ticket through before Show() is called, so it counts whether or not there is
  // anything to show.
  shop::PurchaseKinds::Find(shop::EnStoreWaresType::SeasonActivity)->Show(Buy(season.Run()));
  EXPECT_TRUE(season.HasTicket());
  EXPECT_EQ(user().Lives, 8);
  GoTo(ENState::enMain);
  const auto areThanksDue = [] {
    return ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::MAIN_SEASON_REWARD);
  };
  EXPECT_FALSE(areThanksDue());
  user().SeasonActivityIsOpenBeginUI = false;
  pictures.canCome = true;
  season.IsOpen();  // whoever asks begins the download anew
  EXPECT_TRUE(areThanksDue()) << "they have waited for them";
}

TEST_F(SeasonTest, ASlipInItsSettingsIsTheFirstTheme) {
  // One bad part spoils the whole order: "2,1-2" begins with a good 2 and still gives theme 1, as
  // "x" and nothing at all do.
  for (const auto& [order, theme] : {std::pair{"1,2", 1}, {"2,1-2", 1}, {"2", 2}, {"x", 1}, {"", 1}}) {
    // Doubled braces come out as single ones; the lone pair takes the order.
    const tests::Topics topics(engine::Format(R"({{"poster-7xb691oc7": {{"season_order": "{}"}}}})", order));
    user().FixAppTime(user().AppTime.Get().AddDays(60));
    // A count above 0 shows that a new season has begun. The limit of 30 keeps a case in which
    // none begins from running for ever.
    user().SeasonActivityCount = 0;
    for (int i = 0; i < 30 && user().SeasonActivityCount == 0; ++i) {
      user().SeasonCommonRewardSettleOver = true;  // all of it was taken
      user().SeasonActivityIsWaitPassLevelForNextLoop = false;
      Check();
    }
    EXPECT_EQ(user().SeasonActivityCurTheme(), theme) << order;
  }
}

TEST_F(SeasonTest, APrizeIsThePlayersAsItIsClaimed) {
  const int coins = user().Gems;
  EXPECT_FALSE(season.Claim(0, SeasonTrack::Free).empty());
  EXPECT_EQ(user().Gems, coins + 50);
  // The coins went straight to him and don't wait in the box for a later moment.
  EXPECT_TRUE(rewards::DelayRewardManager::Instance().Box().empty());
}

// One for the next season shows nothing more.
TEST_F(SeasonTest, ATicketIsSeenAfterTheThanksForIt) {
  GoTo(ENState::enGamePlay);
  user().SeasonGuideStep = 1;
  UICtrlTabSeasonReward::OpenUI();
  Wait(4);  // it shows the whole list once
  // Both purchases name the same run. The first gives this season its ticket; the second finds one
  // there and is kept for the next.
  for (const bool isForThisOne : {true, false}) {
    const shop::Purchase ticket = Buy(season.Run());
    Wait(2);
    // Buying alone opens nothing; the thanks come with Show().
    EXPECT_FALSE(UICtrlSeasonReward::UICtrl());
    shop::PurchaseKinds::Find(ticket.ware->Type)->Show(ticket);
    Wait(2);
    EXPECT_EQ(UICtrlSeasonReward::UICtrl() != nullptr, isForThisOne);
    // The ticket counts already, but the page keeps its locks until the thanks are claimed.
    EXPECT_EQ(IsShown("Lock"), isForThisOne) << "they open before the player's eyes";
    if (isForThisOne) Click("Claim_btn");
    Wait(4);
    EXPECT_FALSE(IsShown("Lock"));
  }
}

TEST_F(SeasonTest, ARoyalTicketLiftsThePlayerBeforeHisEyes) {
  constexpr int kRoyal = 2;
  const tests::Topics topics(R"({"poster-a0g7rotet": {"svip_pass_switch": true}})");
  GoTo(ENState::enGamePlay);
  user().SeasonGuideStep = 1;
  UICtrlTabSeasonReward::OpenUI();
  Wait(4);
  const shop::Purchase ticket = Buy(season.Run(), kRoyal);
  shop::PurchaseKinds::Find(ticket.ware->Type)->Show(ticket);
  Wait(2);
  // The page climbs from this old level to the new one, so it must stay at 0 until the claim;
  // moved earlier, there would be no climb to see.
  EXPECT_EQ(user().SeasonActivityOldRewardLevel, 0);
  Click("Claim_btn");
  Wait(8);
  EXPECT_GT(season.CurrentLevel(), 0);
  EXPECT_EQ(user().SeasonActivityOldRewardLevel, season.CurrentLevel());
}

TEST_F(SeasonTest, ARoyalTicketIsOfferedOnceThePrizeWasSeen) {
  constexpr int kStep = 4;
  const tests::Topics topics(R"({"poster-a0g7rotet": {"svip_pass_switch": true}})");
  Win(ToLevel(kStep));
  user().SeasonGuideStep = 1;
  user().SeasonActivityIsPlayViewAnim = false;
  // The climb to this level counts as seen, so the page has nothing to play before the click.
  user().SeasonActivityOldRewardLevel = kStep;
  const auto* page = UICtrlTabSeasonReward::OpenUI();
  Wait(2);
  auto* row = static_cast<UICtrlSeasonRewardGroup*>(page->View()->slider->GetItemByDataIndex(kStep));
  // Gives this one place a name that Click() can't confuse with that of another row.
  row->ClaimPlace(SeasonTrack::Free).SetName("TheFourth");
  Click("TheFourth");
  Wait(0.5f);
  EXPECT_TRUE(season.IsClaimed(kStep, SeasonTrack::Free));
  // The prize is his at once, while the offer waits until he has seen it.
  EXPECT_FALSE(UICtrlSeasonGoldenTicket::UICtrl());
  EXPECT_TRUE(Comes<UICtrlSeasonGoldenTicket>());
}

TEST_F(SeasonTest, WhoDidntAskForTheTicketIsAskedBeforeItGoes) {
  GoTo(ENState::enGamePlay);
  {
    // Marks what is opened while it lives as having come by itself. It has to enclose OpenUI() and
    // is gone before the first press of back.
    const ui::OpeningPop byItself(ui::UIPopDefinitionEnum::MAIN_SEASON_REWARD_POPUP);
    UICtrlSeasonGoldenTicket::OpenUI();
  }
  Wait(2);
  // Back brings the question both times. After "Yes_Btn" the window must still stand, which the
  // next round asserts; after "No_Btn" it is gone.
  for (const char* answer : {"Yes_Btn", "No_Btn"}) {
    ASSERT_TRUE(UICtrlSeasonGoldenTicket::UICtrl()) << answer;
    PressBack();
    Wait(1);
    Click(answer);
    Wait(1);
  }
  EXPECT_FALSE(UICtrlSeasonGoldenTicket::UICtrl());
}

// Also before the timetable has looked.
TEST_F(SeasonTest, ATicketThatIsOverLeavesWithoutAQuestion) {
  // Leaves the season a tenth of a second.
  user().FixAppTime(user().AppTime.Get().AddSeconds(season.RemainTime() - 0.1));
  ASSERT_TRUE(season.IsTicketOffered());
  {
    const ui::OpeningPop byItself(ui::UIPopDefinitionEnum::MAIN_SEASON_REWARD_POPUP);
    UICtrlSeasonGoldenTicket::OpenUI();
  }
  // Only steps from here on and no Check(), so the manager isn't made to notice the end.
  const double until = engine::Time::Real() + 0.15;  // by which its clock goes
  while (engine::Time::Real() < until) Step();
  Wait(2);
  // The manager still offers the ticket, which proves that the window closed by its own clock.
  ASSERT_TRUE(season.IsTicketOffered());
  EXPECT_FALSE(UICtrlSeasonGoldenTicket::UICtrl());
  EXPECT_FALSE(ui::UICtrlCommonConfirmTip::UICtrl());
}

TEST_F(SeasonTest, AShopThatWasLeftOpenSellsNoTicketThatIsOver) {
  const tests::Topics topics(R"({"poster-a0g7rotet": {"svip_pass_switch": true}})");
  tests::Purchases store;
  // The store would say yes, so a ticket that isn't there afterwards was held back before it.
  store.Answer("paid");
  ASSERT_TRUE(shop::Shop::Open(shop::PurchaseFrom::NormalWayToShop));
  Wait(3);
  engine::Node* tile = Find("UICtrlWaresSeasonTicket");
  ASSERT_TRUE(tile);
  // Tiles may share the names of their buttons; this one gets its own for Click().
  tile->FindDeep("PurchaseBtn")->SetName("TheTicket");
  // The tile was made while the ticket was on sale, and the season ends beneath it.
  user().FixAppTime(DateTime(2026, 5, 2, 12));
  Check();
  ASSERT_FALSE(season.IsTicketOffered());
  Click("TheTicket");
  Wait(3);
  EXPECT_FALSE(SeasonActivityManager::HasTicket());
  EXPECT_FALSE(IsShown("UICtrlWaresSeasonTicket"));
  EXPECT_TRUE(shop::UICtrlStore::UICtrl()) << "it has made its tiles anew";
}

// Else he would pay twice.
TEST_F(SeasonTest, ARoyalTicketFromTheShopIsntSoldBesideMoreMovesAgain) {
  const tests::Topics topics(R"({"poster-a0g7rotet": {"svip_pass_switch": true}})");
  tests::LoadTables({"PurchaseBannerShowTable", "AddMovesTable", "SaveDialogTable"});
  tests::Purchases store;
  store.Answer("paid");
  GoTo(ENState::enGamePlay);
  level::LevelManager::Instance().SetLevel(
      level::MakeLevel(config::ParseLevel("moves 9\ntarget red 3\nboard\nr g b\ng b r\n"), 30));
  // Too few for more moves, so the button leads to the shop.
  user().Gems = 10;
  ui::GUIManager::Instance().CloseAllUI();
  level::UICtrlAddFive::OpenUI();
  Wait(2);
  ASSERT_TRUE(IsShown("UICtrlAddFiveSeasonTicket"));
  Click("NormalBtn");  // coins are missing
  Wait(3);
  engine::Node* tile = Find("UICtrlWaresSeasonTicket");
  ASSERT_TRUE(tile);
  tile->FindDeep("PurchaseBtn")->SetName("TheTicket");
  Click("TheTicket");
  Wait(5);
  ASSERT_TRUE(season.HasSvip());
  // Leaves the shop one window at a time, until the one for more moves is in front again.
  for (int i = 0; i < 5 && !IsShown("NormalBtn"); ++i) PressBack(), Wait(2);
  ASSERT_TRUE(IsShown("NormalBtn"));
  EXPECT_FALSE(IsShown("UICtrlAddFiveSeasonTicket"));
}

TEST_F(SeasonTest, PastTheLastLevelTheBankFillsForHoldersOfTheTicket) {
  // A full bar is 10 points, so 25 make two bars and 5 over. The two brought 200 coins, 100 each.
  // The bank counts them before any ticket is bought.
  Win(ToLevel(season.MaxRewardLevel()) + 25);
  EXPECT_EQ(season.CurrentLevel(), season.MaxRewardLevel());
  EXPECT_EQ(user().SeasonBonusBankCurrentSavedCoins, 200);
  EXPECT_EQ(user().SeasonActivityIntegralCount, 5);
  Win(1000);
  EXPECT_EQ(user().SeasonBonusBankCurrentSavedCoins, season.BonusBankCoinLimit());
  EXPECT_EQ(user().SeasonActivityIntegralCount, 10) << "a full bar";
}

TEST_F(SeasonTest, AtItsEndComesWhatWasntClaimedAndANewOneBeginsWithAWin) {
  const int first = user().SeasonActivityCount;
  Win(ToLevel(season.MaxRewardLevel()) + 25);
  Buy(season.Run());
  season.ClaimAll();
  season.SyncRealData();
  GoTo(ENState::enMain);
  // Read after everything was claimed, so what comes on top can only be the bank.
  const int coins = user().Gems;
  user().FixAppTime(DateTime(2026, 5, 2, 12));
  Check();
  for (int i = 0; i < 30 && season.IsSettling(); ++i) {
    EXPECT_FALSE(UICtrlSeasonEndPop::UICtrl()) << "the goodbye comes last";
    TakeAndClose();
  }
  Check();
  EXPECT_EQ(user().Gems, coins + 200) << "the bank";
  EXPECT_FALSE(season.IsOpen());
  EXPECT_FALSE(SeasonActivityManager::HasTicket());
  Check();
  EXPECT_FALSE(season.IsOpen()) << "until a level is won";
  // The run it names is over and the next hasn't begun. The ticket is kept, and shows when the win
  // below starts a new season.
  Buy(std::to_string(first));  // the store was slow
  season.OnLevelEnds(LevelEnd::Won);
  Check();
  EXPECT_TRUE(season.IsOpen());
  EXPECT_EQ(user().SeasonActivityCount, first + 1);
  EXPECT_TRUE(SeasonActivityManager::HasTicket()) << "it counts for this one";
  EXPECT_EQ(season.CurrentLevel(), 0);
}

// Somebody had to agree first.
TEST_F(SeasonTest, ATicketThatIsPaidLateCountsForTheSeasonThatRuns) {
  const std::string last = season.Run();
  user().FixAppTime(DateTime(2026, 5, 2, 12));
  Check();
  for (int i = 0; i < 30 && season.IsSettling(); ++i) TakeAndClose();
  Check();
  season.OnLevelEnds(LevelEnd::Won);
  Check();
  // Without a new run, the purchase below would be an ordinary one and prove nothing.
  ASSERT_NE(season.Run(), last);
  Buy(last);
  EXPECT_TRUE(SeasonActivityManager::HasTicket());
  EXPECT_FALSE(SeasonData::Instance().isNextTicketPaid);
  // Paid a second time for the same old run, it isn't lost but kept for the season to come.
  Buy(last);
  EXPECT_TRUE(SeasonData::Instance().isNextTicketPaid) << "he had this one's already";
}

TEST_F(SeasonTest, ARoyalTicketIsSoldOnceItIsTurnedOn) {
  constexpr int kGolden = 1, kRoyal = 2, kUpgrade = 3;
  // What is sold depends on what he has: the golden ticket at first, then only the upgrade, and
  // after that nothing.
  EXPECT_EQ(season.ShopIds(), std::vector{kGolden});
  Buy(season.Run());
  const tests::Topics topics(R"({"poster-a0g7rotet": {"svip_pass_switch": true}})");
  EXPECT_EQ(season.ShopIds(), std::vector{kUpgrade});
  // The switch was turned on after he had paid, so it doesn't raise his limit; the upgrade does.
  EXPECT_EQ(season.BonusBankCoinLimit(), 5000) << "as it was when he paid";
  Buy(season.Run(), kUpgrade);
  EXPECT_TRUE(season.ShopIds().empty());
  // No level was won in this test: all 15 points come with the royal ticket.
  EXPECT_EQ(season.GetTotalIntegral(), 15);
  EXPECT_EQ(season.BonusBankCoinLimit(), 8000);
  EXPECT_EQ(user().UserHeadFrameId, season.SvipAvatarFrameId());

  // He has the royal one already, so this one waits for the next season, where it gives both
  // tickets.
  Buy(season.Run(), kRoyal);  // on another phone, at the same time
  user().FixAppTime(DateTime(2026, 5, 2, 12));
  Check();
  for (int i = 0; i < 30 && season.IsSettling(); ++i) TakeAndClose();
  Check();
  EXPECT_FALSE(season.HasSvip());
  season.OnLevelEnds(LevelEnd::Won);
  Check();
  EXPECT_TRUE(season.HasTicket() && season.HasSvip()) << "it counts for the next one";
}

// ---------------------------------------------------------------- its ticket and the team

struct SeasonTicketTest : tests::TeamEvents {
  // The same date and the same cleared flag as above, but with a team server to ask.
  SeasonTicketTest() : TeamEvents({"SeasonActivityTable", "SeasonThemeTable", "ShopTable"}) {
    user().SeasonActivityIsWaitPassLevelForNextLoop = false;
    Begin(DateTime(2026, 3, 2, 12));
  }
};

TEST_F(SeasonTicketTest, WhoBuysItWithoutATeamMayAskTheNextOneForMoreLives) {
  SeasonActivityManager& season = SeasonActivityManager::Instance();
  // No team, so there is nobody to tell when the ticket is bought.
  JoinTeam("");
  season.OnBought(
      {.ware = std::make_shared<shop::StoreWaresInfo>(*config::GameTable::ShopTableAsset.Lookup(1)),
       .offer = season.Run()});
  Settle();
  JoinTeam("T1");
  ASSERT_TRUE(social::TeamHelp::Instance().RequestLives());
  Settle();
  // Reads the row in the server's own table and not what the player's side believes. The request
  // has to carry the higher cap, although the ticket is older than his place in the team.
  const auto asked =
      server.Rows("select json_extract(more, '$.max_num') lives from chat where uid='P1' and kind='help'");
  ASSERT_EQ(asked.size(), 1u);
  EXPECT_EQ(asked[0]["lives"].AsInt(), 8);
}

}  // namespace
