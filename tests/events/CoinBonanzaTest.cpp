// The ladder of coins: each rung that a buyer reaches is paid once, by a tap or at the end.
#include "events/coinbonanza/CoinBonanzaActivityManager.h"

#include "analytics/ReportListener.h"
#include "core/utils/Texts.h"
#include "events/coinbonanza/CoinBonanzaWindows.h"
#include "records/CoinBonanza.pb.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/core/GUIManager.h"

namespace {

using namespace events;

// Hears which rungs were taken, and why the page came.
struct LadderReports : analytics::ReportListener {
  // Each value is followed by a space, in the order of the reports, so "guide 1 " is a page that
  // came by itself and then a tap on rung 1. The last space belongs to the expected text.
  std::string told;
  void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
    for (const auto& [name, value] : parameters) {
      if ((event == "CoinBonanza_Click" && name == "rewards_level") ||
          (event == "CoinBonanza_Show" && name == "page_from"))
        told += value + " ";
    }
  }
};

// The listener is a base, so it is there before the constructor's body calls Begin, and what the
// first page reports is already in told.
struct CoinBonanzaTest : LadderReports, tests::TimedEvents, tests::Purchases {
  CoinBonanzaActivityManager& ladder = CoinBonanzaActivityManager::Instance();
  // Read before the constructor's body runs. Gained() is the difference from it, so a test needs
  // no fixed starting balance, but a second call also includes what the first one counted.
  const int first = user().Gems;

  CoinBonanzaTest() : TimedEvents({"CoinBonanzaTable"}) {
    // Level and clock are set before Begin, so the ladder opens at noon of that Monday. The tests
    // that jump three days ahead count from this moment.
    user().MaxLevel = 50;
    user().AppTime = core::DateTime(2026, 3, 16, 12);  // a Monday
    Begin();
    // The answer holds for later purchases until a test gives another, as the one with the
    // deferred payment does.
    Answer("paid");
  }
  void Win(int levels) {
    // One call for each level raises the real progress; the single SyncTempData after them lets
    // the shown progress catch up. RedPointCount follows the shown one, which is why a test may
    // call SyncRealData alone.
    for (int i = 0; i < levels; ++i) ladder.SyncRealData();
    ladder.SyncTempData();
  }
  // Purchases::Buy has to be qualified, because plain Buy would find this method again and never
  // end.
  void Buy() { Purchases::Buy(ladder.ShopIds()[0]), TimedEvents::Wait(1); }
  // The comma keeps the order: Land() runs first and the gems are read after it.
  int Gained() { return Land(), user().Gems - first; }
};

TEST_F(CoinBonanzaTest, WhoBuysTakesEachRungOnce) {
  ASSERT_TRUE(ladder.IsOpen());
  Win(3);
  ladder.SyncRealData();  // two rungs
  const auto rungs = ladder.GetItemListData();
  // An unpaid tap gives an empty list. It must not be reported either, or told would hold another
  // rung further down.
  EXPECT_TRUE(ladder.Claim(rungs[0]).empty()) << "it isn't bought yet";
  Buy();
  // Four levels are passed, but just three are shown. The fourth one brings the second rung, so
  // the count goes from 1 to 2 with the next SyncTempData.
  EXPECT_EQ(ladder.RedPointCount(), 1) << "the last coin still flies to the icon";
  ladder.SyncTempData();
  EXPECT_EQ(ladder.RedPointCount(), 2);
  EXPECT_EQ(ladder.Claim(rungs[0]).size(), 1);
  EXPECT_TRUE(ladder.Claim(rungs[0]).empty());
  EXPECT_TRUE(ladder.Claim(rungs[2]).empty()) << "it isn't reached";
  // Of four calls of Claim one has paid, so one rung number is told: "guide" for the page, "1" for
  // rungs[0].
  EXPECT_EQ(told, "guide 1 ");
  EXPECT_EQ(Gained(), rungs[0].coinNum);

  TimedEvents::Wait(1);
  Click("OKBtn_obj");  // "Thank you"
  TimedEvents::Wait(1);
  Click("CloseBtn");  // its page had come by itself
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  for (int i = 0; i < 4; ++i) Check();
  Click("NormalBtn");
  TimedEvents::Wait(4);
  // Still measured from the start of the test, so rungs[0], taken by the tap, is in the sum. The
  // end itself adds rungs[1] alone; paying the first again would show here.
  EXPECT_EQ(Gained(), rungs[0].coinNum + rungs[1].coinNum) << "the end pays what wasn't taken";
  EXPECT_FALSE(ladder.IsOpen());
}

// Its price step follows the last run; a server may choose another group of ladders.
TEST_F(CoinBonanzaTest, ALadderIsOfTheGroupThatTheServerChose) {
  auto& table = config::GameTable::CoinBonanzaTableAsset;
  // Each row is copied, changed and added, so the rows it was copied from stay as they are. Group
  // 2 then has price steps 1 and 2 and no higher one.
  for (const int step : {1, 2}) {
    CoinBonanzaTableData row = table.Rows()[size_t(step)];
    row.GroupID = 2;
    row.PriceLevel = step;
    table.Add(row);
  }
  const tests::Topics topics{R"({"poster-9c16ldzai": {"group_id": 2}})"};
  // A buyer at step 5 meets a group that ends at step 2, so his step has to be brought down to one
  // that exists there.
  user().IsPurchaseCoinBonanza = true;
  user().CoinBonanzaPriceLevel = 5;
  Click("CloseBtn");
  // The days add up: from Monday the 16th to the 19th, when the run is over, and then to Monday
  // the 30th, in a new one. The group is chosen for that new run.
  for (const int days : {3, 11}) {
    user().AppTime = user().AppTime.Get().AddDays(days);
    for (int i = 0; i < 4; ++i) Check();
  }
  ASSERT_TRUE(ladder.IsOpen());
  EXPECT_EQ(user().CoinBonanzaPriceLevel, 2) << "the highest there";
  EXPECT_EQ(ladder.GetTotalCoinNum(), 9300);
}

// What the server names is for all versions of the game.
TEST_F(CoinBonanzaTest, AGroupThatOnlyNewerVersionsHaveIsTheLastOneHere) {
  const tests::Topics topics{R"({"poster-9c16ldzai": {"group_id": 9}})"};
  Click("CloseBtn");
  for (const int days : {3, 11}) {
    user().AppTime = user().AppTime.Get().AddDays(days);
    for (int i = 0; i < 4; ++i) Check();
  }
  ASSERT_TRUE(ladder.IsOpen());
  // The server's number is kept as it came, though the rungs and the shop ids are taken from a
  // group that the table has.
  EXPECT_EQ(user().CoinBonanzaGroupID, 9);
  EXPECT_EQ(ladder.GetItemListData().size(), 8u);
  EXPECT_FALSE(ladder.ShopIds().empty());
}

TEST_F(CoinBonanzaTest, WhoCameFarMayStillBuyAtTheEnd) {
  const auto rungs = ladder.GetItemListData();
  Click("CloseBtn");
  TimedEvents::Wait(1);
  // Index 6 is the seventh rung. needLevel counts from the foot of the ladder, so this many wins
  // reach all seven, which the sum at the end of the test relies on.
  Win(rungs[6].needLevel);
  Check();
  TimedEvents::Wait(1);
  Click("CloseBtn");  // it has come with the sixth rung
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  for (int i = 0; i < 4; ++i) Check();
  ASSERT_TRUE(UICtrlCoinBonanza::UICtrl());
  const auto& page = *UICtrlCoinBonanza::UICtrl()->View();
  // Copied as a string now, because the page is closed before the text is compared.
  const std::string offered = page.TotalCoinNumText_simple->text;
  EXPECT_FALSE(page.Discount->IsActive()) << "it is that of the whole ladder";
  Click("CloseBtn");
  TimedEvents::Wait(1);
  Click("Yes_Btn");  // stays
  TimedEvents::Wait(1);
  Buy();
  TimedEvents::Wait(1);
  Click("OKBtn_obj");  // "Thank you"
  TimedEvents::Wait(1);
  Click("CloseBtn");
  TimedEvents::Wait(2);
  Click("NormalBtn");
  TimedEvents::Wait(4);
  int reached = 0;
  for (int i = 0; i < 7; ++i) reached += rungs[size_t(i)].coinNum;
  EXPECT_EQ(Gained(), reached);
  EXPECT_EQ(offered, core::Utility::Number2Thousand(reached));
  // No rung number is told, since nothing was tapped: the end paid all seven. The three words are
  // the three times the page came: at the start, on the way, and as the last offer.
  EXPECT_EQ(told, "guide Pop_3 finish ");
  Check();
  EXPECT_FALSE(ladder.IsOpen());
}

// He has looked around at home already: the last page waits for his next visit, or for his tap.
TEST_F(CoinBonanzaTest, TheLastPageAsksBeforeItClosesAlsoWhenHeHasOpenedIt) {
  const auto leavePage = [] {
    TimedEvents::Wait(1);
    Click("CloseBtn");
    TimedEvents::Wait(1);
  };
  leavePage();
  Win(ladder.GetItemListData()[6].needLevel);
  Check();
  leavePage();
  ladder.OpenPageOnTap("icon");
  leavePage();
  // Closing asks only on the last page. While the run goes on, the same tap on the icon opens a
  // page that closes at once.
  EXPECT_FALSE(IsShown("Yes_Btn")) << "its time isn't over";
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  for (int i = 0; i < 4; ++i) Check();
  ladder.OpenPageOnTap("icon");
  leavePage();
  EXPECT_TRUE(IsShown("Yes_Btn"));
}

TEST_F(CoinBonanzaTest, WhatIsPaidTooLateBringsTheWholeLadder) {
  Answer("deferred 3");
  Buy();
  // The run number is raised while the payment is still on its way, so the money arrives for a run
  // that is no longer the current one. No level was won, and still the total is due.
  user().CoinBonanzaLoopNum = user().CoinBonanzaLoopNum + 1;
  TimedEvents::Wait(6);
  Click("CloseBtn");
  TimedEvents::Wait(2);
  Click("OKBtn_obj");  // "Thank you"
  EXPECT_TRUE(Comes<rewards::UICtrlCommonRewardNew>());
  EXPECT_EQ(Gained(), ladder.GetTotalCoinNum());
  EXPECT_FALSE(user().IsPurchaseCoinBonanza) << "the new one is still to be bought";
}

TEST_F(CoinBonanzaTest, WhatIsPaidBetweenTwoRunsBringsTheWholeLadder) {
  // Taken while the ladder is open, as the purchase below is made when it is closed.
  const int shopId = ladder.ShopIds()[0];
  Click("CloseBtn");
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  for (int i = 0; i < 4; ++i) Check();
  ASSERT_FALSE(ladder.IsOpen());
  Purchases::Buy(shopId);
  TimedEvents::Wait(1);
  EXPECT_EQ(Gained(), ladder.GetTotalCoinNum());
}

TEST_F(CoinBonanzaTest, ALevelInWhichItsTimeEndsCountsToo) {
  const auto rungs = ladder.GetItemListData();
  Buy();
  ui::GUIManager::Instance().CloseAllUI();
  // One level short of the first rung. The clock then passes the end during play, and the Check
  // there must not close the run, or the win that follows would come too late to count.
  Win(rungs[0].needLevel - 1);
  GoTo(app::ENState::enGamePlay);
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  Check();
  Win(1);
  GoTo(app::ENState::enMain);
  for (int i = 0; i < 4; ++i) Check();
  Click("NormalBtn");
  TimedEvents::Wait(4);
  EXPECT_EQ(Gained(), rungs[0].coinNum);
}

// The phone on which it was bought is lost, and the run ends before the new one is there.
TEST_F(CoinBonanzaTest, TheEndPaysABuyerOnAnotherPhone) {
  Win(4);
  Buy();
  ui::GUIManager::Instance().CloseAllUI();
  Game::Proto::ConfCoinBonanzaActivityData record;
  // The record is filled before the user's fields are wiped, and taken back only after the clock
  // has passed the end. So the purchase and the four levels arrive when the run is already over.
  ladder.Fill(record);
  user().IsPurchaseCoinBonanza = false;
  user().CoinBonanzaPassedLevel = user().CoinBonanzaLoopNum = user().CoinBonanzaPriceLevel = 0;
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  ladder.Take(record);
  for (int i = 0; i < 4; ++i) Check();
  Click("NormalBtn");
  TimedEvents::Wait(4);
  const auto rungs = ladder.GetItemListData();
  EXPECT_EQ(Gained(), rungs[0].coinNum + rungs[1].coinNum);
}

}  // namespace
