// What the server gives the player for an outage: once, whatever happens on the way.
#include "rewards/CompensationManager.h"

#include "net/cloud/CloudRecords.h"
#include "net/cloud/QNDataSyncManager.h"
#include "rewards/BackpackManager.h"
#include "rewards/ServerGifts.h"
#include "rewards/ui/RareRewardWindows.h"
#include "support/Comes.h"
#include "support/TeamEvents.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace {

using rewards::CompensationManager;
using rewards::UICtrlCompensationReward;
using ui::AutoPopUIManager;
using ui::UICtrlCommonConfirmTip;
using enum ui::UIPopDefinitionEnum;

// The cloud sync begun here is ended in the destructor, so each test starts its own. The clock is
// set before the sync starts.
struct CompensationTest : tests::TeamEvents {
  CompensationTest() {
    CompensationManager::Instance();
    Begin(core::DateTime(2026, 3, 10, 12));
    net::QNDataSyncManager::Instance().OnStartSyncData(net::ObtainDbDataType::NewDeviceLogin);
  }
  ~CompensationTest() override { net::QNDataSyncManager::Instance().OnAppQuit(); }
  void Give(const std::string& content) {
    // The JSON is pasted between single quotes of the SQL text, so it must hold no single quote
    // itself.
    server.Rows("insert into compensations(uid, content) values('P1', '" + content + "')");
  }
  // The server names them with its next answer.
  static bool Comes(const std::function<bool()>& condition, double seconds = 20) {
    // This runs between two looks at the condition: Settle at step 0, 60, 120 and so on, the
    // manager's update at every step. The inner condition is false when first asked and true from
    // then on, so that the fixture's own wait doesn't end at its first look.
    const auto askNowAndThen = [step = 0]() mutable {
      if (step++ % 60 == 0) Settle();
      CompensationManager::Instance().OnFixedUpdate();
      TeamEvents::Comes([once = false]() mutable { return std::exchange(once, true); });
    };
    return tests::Comes(condition, askNowAndThen, seconds);
  }
  template <class TWindow>
  static bool Opens() {
    return Comes([] { return TWindow::UICtrl() && TWindow::UICtrl()->IsActive(); });
  }
  // And the game ends before it was seen.
  void IsGivenUnseen() {
    // ASSERT_TRUE leaves just this helper when it fails: Kill is skipped, but the calling test
    // goes on.
    ASSERT_TRUE(Comes([] { return AutoPopUIManager::Instance().HasPop(MAIN_COMPENSATION); }));
    Kill();
  }
  static void Take(const char* button) {
    Wait(2);
    Click(button);
    Wait(5);
  }
};

TEST_F(CompensationTest, EachIsGivenOnceAndNonsenseIsLeftOut) {
  const int coins = user().Gems;
  // Of the four entries the first counts. An id that is no number, an unknown id and a negative
  // count add nothing, so the balance rises by 500 and not by 500 - 300 = 200.
  Give(R"([{"item_id": "11", "num": 500}, {"item_id": "coins", "num": 5}, {"item_id": "4711", "num": 1},
           {"item_id": "11", "num": -300}])");
  Give("[]");
  ASSERT_TRUE(Opens<UICtrlCompensationReward>());
  Take("NormalBtn");
  EXPECT_EQ(user().Gems, coins + 500);
  ASSERT_TRUE(Opens<UICtrlCommonConfirmTip>()) << "an apology without a gift";
  Take("SingleYes_Btn");

  Kill();
  Give(R"([{"item_id": "11", "num": 70}])");
  IsGivenUnseen();
  EXPECT_EQ(user().Gems, coins + 570);
  EXPECT_EQ(server.Asked("10089"), 3) << "the server still names those before";
}

TEST_F(CompensationTest, AGreatOneIsGivenWholeAndASlipOfThePenCutDown) {
  constexpr int kHammer = 5, kMostHammers = 9999;
  const int coins = user().Gems, diamonds = user().MiniBuildCurrencyCount;
  // The 2000000000 hammers would fit a 32-bit int, so it is a limit and no overflow that brings
  // them down to 9999. The coins pass that number and still come whole.
  Give(R"([{"item_id": "11", "num": 150000}, {"item_id": "93", "num": 250},
           {"item_id": "5", "num": 2000000000}])");
  IsGivenUnseen();
  EXPECT_EQ(user().Gems, coins + 150000);
  EXPECT_EQ(user().MiniBuildCurrencyCount, diamonds + 250);
  EXPECT_EQ(rewards::BackpackManager::Instance().GetBackpackItemCount(kHammer), kMostHammers);
}

TEST_F(CompensationTest, OneThatFailsMakesRoomForTheNext) {
  const int coins = user().Gems;
  for (const char* num : {"10", "200", "3000"})
    Give(R"([{"item_id": "11", "num": )" + std::string(num) + "}]");
  server.Next("10089", "fail");
  // This answer has code 0 but no list of gifts. Nothing is paid for it, and the window that opens
  // holds the 3000 of the third.
  server.Next("10089", "answer",
              {{"answer", R"({"code": 0, "data": {"compensation": {"compensation_id": "9"}}})"}});
  ASSERT_TRUE(Opens<UICtrlCompensationReward>());
  Take("NormalBtn");
  EXPECT_EQ(user().Gems, coins + 3000);

  server.Next("10089", "lost");  // the server counts it as claimed, and the game never heard of it
  Kill();
  // The 10 and the 200 are still owed, hence two rounds. 3000 + 200 + 10 = 3210 shows that none
  // was lost or paid twice.
  for (int i = 0; i < 2; ++i) IsGivenUnseen();
  EXPECT_EQ(user().Gems, coins + 3210);
}

TEST_F(CompensationTest, OneWhoseAnswerWasLostIsStillThereTheNextDay) {
  const int coins = user().Gems;
  Give(R"([{"item_id": "11", "num": 500}])");
  server.Next("10089", "lost");
  ASSERT_TRUE(Comes([this] { return server.Asked("10089") == 1; }));
  Pass(24);
  Kill();
  IsGivenUnseen();
  EXPECT_EQ(user().Gems, coins + 500);
}

// Home may be built anew by then, and would forget the page.
TEST_F(CompensationTest, OneWaitsUntilTheCloudHasAnswered) {
  net::QNDataSyncManager& cloud = net::QNDataSyncManager::Instance();
  server.Next("/qn/user/me/storage/*", "", {{"wait", 6}});
  cloud.OnStartSyncData(net::ObtainDbDataType::RestartApp);
  Give(R"([{"item_id": "11", "num": 500}])");
  // The condition holds if the gift is asked for while the account isn't ready. The 2 seconds
  // watched lie within the 6 that the storage answer is held back, and Opens then waits long
  // enough for it to arrive.
  EXPECT_FALSE(Comes([&] { return server.Asked("10089") > 0 && !cloud.IsAccountReady(); }, 2));
  EXPECT_TRUE(Opens<UICtrlCompensationReward>());
}

TEST_F(CompensationTest, ASecondPhoneKnowsWhatTheFirstWasGiven) {
  Give(R"([{"item_id": "11", "num": 500}])");
  IsGivenUnseen();
  const int coins = user().Gems;
  const net::CsDataBase* record = net::CloudRecords::All().Find(storage::UserDataType::compensation);
  ASSERT_TRUE(record);
  const std::string kept = record->GetUploadData();
  // With the list emptied this device knows as little as a new one. What ApplyData brings back
  // from the record is then all that keeps the 500 from being paid again.
  rewards::ServerGifts::Instance().gifts.Edit()->clear();
  record->ApplyData(kept);
  Kill();  // the server names it anew
  EXPECT_FALSE(Comes([] { return AutoPopUIManager::Instance().HasPop(MAIN_COMPENSATION); }));
  EXPECT_EQ(user().Gems, coins);

  std::string namesAlone;  // as an earlier version of the game kept them
  storage::Put(namesAlone, 1, std::string("9"));
  EXPECT_NO_THROW(record->ApplyData(namesAlone));
}

}  // namespace
