// Somebody installs the game again, and has already begun anew when the old game is found.
#include <set>

#include "account/returning/ReinstallABConfigTable.h"
#include "account/returning/UserProgressRestoreManager.h"
#include "account/ThirdPartyLoginManager.h"
#include "account/windows/UICtrlAccountDataLoading.h"
#include "config/GameTable.h"
#include "core/Encoding.h"
#include "net/QNRequestHelper.h"
#include "records/GoodsPurchase.pb.h"
#include "records/LevelConfig.pb.h"
#include "support/Phones.h"
#include "support/Purchases.h"
#include "support/Windows.h"
#include "trial/TrialSignIn.h"
#include "ui/core/GUIManager.h"

namespace {

using namespace account;
using config::GameTable::ReinstallABConfigTableAsset;

struct ProgressRestoreTest : tests::Windows, tests::Phones {
  std::string phone;  // its folder

  // The table, the sign-in channel and the local data outlive a test, so the destructor empties
  // all three for the next one.
  ProgressRestoreTest() { tests::LoadTables({"ReinstallABConfigTable"}); }
  ~ProgressRestoreTest() override {
    ReinstallABConfigTableAsset = {};
    app::SignInChannel::SetCurrent(nullptr);
    ReturnProtectLocalData::Instance().Clear();
  }
  static UserProgressRestoreManager& Restore() { return UserProgressRestoreManager::Instance(); }
  // Level, then coins, in the same form as the entries of InTheCloud, so that the two can be
  // compared as text.
  static std::string State() { return std::to_string(user().MaxLevel) + ", " + std::to_string(user().Gems); }

  // A game that was played a month ago, and one that has just begun.
  void Reinstall(int oldLevel) {
    ASSERT_TRUE(Phones::SignsIn());
    PlayUpTo(oldLevel, 900);
    // Has to be set before the upload, as the cloud's copy is what the new phone will find. A
    // failed ASSERT here leaves only this helper; the test itself goes on.
    user().DateOfExitTime = core::DateTime::Now().AddDays(-30);
    ASSERT_TRUE(Uploads());
    Take(phone = NewPhone());
    PlayUpTo(5, 100);
  }
  // The same folder again: what the phone has stored stays, whereas NewPhone brings an empty
  // start.
  void Restart() { Take(phone); }
  static void Take(const std::string& phone, const std::string& device = "one") {
    // Windows of the run before are closed first, so that none of their buttons can be taken for
    // one of the next run.
    ui::GUIManager::Instance().CloseAllUI();
    Wait(0.5f);
    TakePhone(phone, device);
  }

  // Taps one after another, each as soon as it is there.
  static bool Answer(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) {
      // Gives up at the first button that doesn't come, so a false may mean that some of the taps
      // before it were made.
      if (!Comes([&] { return IsShown(button); })) return false;
      Wait(0.5f), Click(button), Wait(0.5f);
    }
    return true;
  }
  // All games that the cloud has.
  std::set<std::string> InTheCloud() {
    const auto read = []<class Record>(Record record, const engine::Json& value) {
      EXPECT_TRUE(record.ParseFromString(core::Base64Decode(value.AsString())));
      return record;
    };
    // One entry for each uid that has both a level and coins; an account with only one of them
    // isn't seen. Equal games of two accounts fall together in the set.
    std::set<std::string> games;
    for (const auto& row :
         server.Rows("select a.value level, b.value coins from storage a join storage b using (uid) "
                     "where a.key='level_config' and b.key='user_goldcount'")) {
      games.insert(std::to_string(read(Game::Proto::ConfLevelConfigData(), row["level"]).maxlevel()) + ", " +
                   std::to_string(read(Game::Proto::ConfGemsData(), row["coins"]).goldcount()));
    }
    return games;
  }
  // What somebody finds who installs the game once more, and hasn't begun.
  std::string Reinstalled() {
    // The member phone isn't changed, so a Restart after this goes back to the phone from before.
    Take(NewPhone());
    // Either the phone gets in step without a question, or the choice appears and the old game is
    // taken. If neither comes, signing in decides between the state and "nothing".
    if (Comes([] { return IsInStep() || IsShown("there_btn"); }) && !IsInStep())
      Answer({"there_btn", "yes_btn"});
    return SignsIn() ? State() : "nothing";
  }
};

TEST_F(ProgressRestoreTest, ThePlayerChoosesAndIsAskedAgainBeforeTheOtherGameGoes) {
  Reinstall(12);
  // A no at the second question leads back to the choice, so he can still take the other game;
  // that one is confirmed, too.
  ASSERT_TRUE(Answer({"here_btn", "no_btn", "there_btn", "yes_btn"}));
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "12, 900");

  Take(phone = NewPhone());
  PlayUpTo(5, 100);
  ASSERT_TRUE(Comes([] { return IsShown("there_btn"); }));
  // The server forgets who was signed in, yet the phone shows its new game and asks the same
  // question again.
  server.Rows("delete from sessions");
  Restart();  // instead of an answer, and after a long time
  EXPECT_EQ(State(), "5, 100");
  ASSERT_TRUE(Answer({"here_btn", "yes_btn"}));
  ASSERT_TRUE(Phones::SignsIn() && Uploads());
  EXPECT_EQ(State(), "5, 100") << "and nothing of the old one";
  EXPECT_EQ(Reinstalled(), "5, 100");
}

TEST_F(ProgressRestoreTest, OnlyANewGameThatIsNotFarLeavesHimAWayBack) {
  constexpr int kOldWaits = 911238, kOldGoes = 24657;
  Reinstall(214);
  ASSERT_TRUE(Answer({"here_btn"}));
  EXPECT_EQ(TextOf("desc_txt"), config::GameTable::GetStr(kOldWaits));
  ASSERT_TRUE(Answer({"no_btn"}));
  // The new game goes on while the choice is open. The same button then leads to the other text,
  // so the text is chosen by how far the new game is at that moment: 5 at first, now 51.
  PlayUpTo(51, 100);
  ASSERT_TRUE(Answer({"here_btn"}));
  EXPECT_EQ(TextOf("desc_txt"), config::GameTable::GetStr(kOldGoes));
  ASSERT_TRUE(Answer({"no_btn", "there_btn", "yes_btn"}) && Phones::SignsIn());
}

TEST_F(ProgressRestoreTest, AnOldGameThatWasFarWaitsAtHomeAndComesBack) {
  Reinstall(214);
  ASSERT_TRUE(Answer({"here_btn", "yes_btn"}));
  ASSERT_TRUE(Phones::SignsIn() && Uploads());
  Restart();
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "5, 100");
  EXPECT_TRUE(Restore().IsRestoreEntryActive());

  constexpr int kThousandCoins = 101;
  tests::LoadTables({"ShopTable", "SalesSKUTable"});
  tests::PayFor(kThousandCoins);
  Restore().OpenRestorePopupFromEntry();
  ASSERT_TRUE(Answer({"there_btn", "yes_btn"}));
  ASSERT_TRUE(Comes([] { return IsShown("SingleYes_Btn"); }));
  // The loading screen stays behind the last message, and the old game is there only after the
  // restart.
  EXPECT_TRUE(UICtrlAccountDataLoading::UICtrl()) << "home has nobody to show";
  Restart();
  ASSERT_TRUE(Phones::SignsIn());
  // The old game's 900 and the 1,000 that were bought; the 100 of the new game stay behind.
  EXPECT_EQ(State(), "214, 1900") << "with what was bought in the new one";
  EXPECT_FALSE(Restore().IsRestoreEntryActive());
}

TEST_F(ProgressRestoreTest, BothGamesAreKeptWhileSomebodyElsePlaysOnThePhone) {
  ThirdPartyLoginManager& manager = ThirdPartyLoginManager::Instance();
  constexpr auto kService = LoginChannelType::facebook;
  app::TrialSignIn::Use("anna");
  // A second device gives "anna" a game of her own, which is linked to the service and uploaded
  // before the first device is used.
  Take(NewPhone(), "two");
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(60, 50);
  manager.SignIn(kService, LoginClickPage::SettingPage).Start();
  ASSERT_TRUE(Answer({"yes_btn"}) && Uploads());

  Take(phone = NewPhone());
  Reinstall(214);
  ASSERT_TRUE(Answer({"here_btn", "yes_btn"}) && Phones::SignsIn() && Uploads());
  // Signing in to the service changes to her game. The entry for the old game belongs to the
  // player who left, so it is gone here and back after the signing out.
  manager.SignIn(kService, LoginClickPage::SettingPage).Start();
  ASSERT_TRUE(Answer({"there_btn"}) && Comes([] { return IsShown("SingleYes_Btn"); }));
  Restart();
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "60, 50");
  EXPECT_FALSE(Restore().IsRestoreEntryActive());

  manager.SignOut(kService).Start();
  ASSERT_TRUE(Answer({"yes_btn", "there_btn"}) && Comes([] { return IsShown("SingleYes_Btn"); }));
  Restart();
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "5, 100");
  EXPECT_TRUE(Restore().IsRestoreEntryActive());
}

TEST_F(ProgressRestoreTest, TheNewGameTakesItsPlaceOnceItIsFarToo) {
  Reinstall(214);
  ASSERT_TRUE(Answer({"here_btn", "yes_btn"}));
  ASSERT_TRUE(Phones::SignsIn() && Uploads());
  PlayUpTo(50, 700);
  // Finishes level 50, which is why 51 is expected below.
  user().UpdateLevelData(50);
  const auto isSettled = [] {
    // The poll runs far faster than somebody plays, so the exit time is moved on by one second in
    // every hundredth step.
    if (engine::Time::Step() % 100 == 0)
      user().DateOfExitTime = core::DateTime(user().DateOfExitTime).AddSeconds(1);
    Restore().OnPullDataEnded();  // he leaves the game and comes back, all the time
    return ReturnProtectLocalData::Instance().restore_status == int(RestoreProgressStatus::UserRejected);
  };
  ASSERT_TRUE(Comes(isSettled));
  EXPECT_EQ(State(), "51, 700");
  EXPECT_FALSE(Restore().IsRestoreEntryActive());
  // The game at level 214 has left the cloud as well: once this is settled, there is no way back
  // to it.
  EXPECT_EQ(InTheCloud(), (std::set<std::string>{"51, 700"}));
  EXPECT_EQ(Reinstalled(), "51, 700");
}

// Wherever the game ends between two steps, and whatever the server refuses meanwhile: the old game is in the cloud until
// the new one is there, too, and the next start goes on.
TEST_F(ProgressRestoreTest, NothingIsLostHoweverItIsCutOff) {
  // Starts the game up to 100 times, each time with another fault and another moment of being cut
  // off, until the cloud holds exactly the wanted games. After each run the phone must still show
  // its own game, and the cloud must have the old one or the one played here.
  const auto restartUntil = [&](const std::set<std::string>& wanted, const std::string& here) {
    for (int run = 0; run < 100 && InTheCloud() != wanted; ++run) {
      constexpr const char* kFaults[] = {"", "fail", "lost", "cut"};
      server.Forget();
      // Every fourth run has no fault. Run 6, for example, loses up to six answers, as 6 % 4 is 2
      // and 6 % 7 is 6.
      if (run % 4 > 0) server.Next("/qn/*", kFaults[run % 4], {{"times", run % 7}});
      // Cut off after so many questions, or when no more come. A busy machine is given longer from round to round.
      const int round = 1 + run / 12, most = run % 12 * 30;
      net::QNRequestHelper::Timeout = 0.3f * float(round);
      Restart();
      int asked = 0;
      double since = engine::Time::Real();
      const auto isCutOff = [&] {
        for (const char* button : {"here_btn", "yes_btn"}) {
          if (IsShown(button)) Wait(0.3f), Click(button);
        }
        if (engine::Time::Step() % 10 > 0) return false;
        const int now = server.Asked();
        // Each new question starts the quiet time again, so a slow run isn't cut off while it
        // still gets on.
        if (std::exchange(asked, now) != now) since = engine::Time::Real();
        return asked >= most || engine::Time::Real() > since + round;
      };
      Comes(isCutOff);
      EXPECT_EQ(State(), here) << run;
      EXPECT_TRUE(InTheCloud().contains("214, 900") || InTheCloud().contains(here)) << run;
    }
    // Takes back a fault that wasn't used up, so that it can't hit what the test does next.
    server.Forget();
    EXPECT_EQ(InTheCloud(), wanted);
  };
  Reinstall(214);
  // Two stages: first the old game must end up waiting beside the new one, then the new one, now
  // at 51, must be the only one left.
  restartUntil({"5, 100", "214, 900"}, "5, 100");
  PlayUpTo(51, 700);
  restartUntil({"51, 700"}, "51, 700");
}

}  // namespace
