// One player on many phones: signing in outside the game, and who plays then.
#include "account/ChannelLogin.h"
#include "account/gamecenter/GameCenterManager.h"
#include "account/LinkedAccountsData.h"
#include "account/QNLoginManager.h"
#include "account/ThirdPartyLoginManager.h"
#include "account/windows/PlayerQuestions.h"
#include "app/device/Platform.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/QNRequestHelper.h"
#include "rewards/BackpackManager.h"
#include "rewards/RewardManager.h"
#include "support/Phones.h"
#include "support/ProbeState.h"
#include "support/Windows.h"
#include "trial/TrialGames.h"
#include "trial/TrialSignIn.h"
#include "ui/core/GUIManager.h"

namespace {

using namespace account;
using engine::Json;

struct AccountTest : tests::Windows, tests::Phones {
  const std::string first = engine::Files::PersistentFolder(), second = NewPhone();
  ThirdPartyLoginManager& manager = ThirdPartyLoginManager::Instance();

  AccountTest() {
    ThirdPartyLoginManager::LongestWait = 0.2f;
    rewards::BackpackManager::Instance().Init();
  }
  ~AccountTest() override {
    ui::GUIManager::Instance().CloseAllUI();
    app::SignInChannel::SetCurrent(nullptr);
  }

  static void TakePhone(const std::string& folder, const std::string& device) {
    ui::GUIManager::Instance().CloseAllUI();
    Phones::TakePhone(folder, device);
    rewards::BackpackManager::Instance().Init();
  }
  // Somebody signs in, and answers all that he is asked in this way.
  SignInEnd SignIn(const std::string& who, const char* choice = "here_btn") {
    app::TrialSignIn::Use(who);
    return Ends(manager.SignIn(LoginChannelType::facebook, LoginClickPage::SettingPage), choice);
  }
  SignInEnd RestoreProgress(const std::string& who, const char* choice) {
    app::TrialSignIn::Use(who);
    return Ends(manager.RestoreProgress(LoginChannelType::facebook), choice);
  }
  SignInEnd Ends(engine::Task<SignInEnd> task, const char* choice) {
    EXPECT_TRUE(Comes([&] {
      for (const char* button : {"yes_btn", choice}) {
        if (!task.IsDone() && IsShown(button)) Wait(0.5f), Click(button), Wait(0.5f);
      }
      return task.IsDone();
    }));
    return task.IsDone() ? task.await_resume() : SignInEnd::Busy;
  }
  // On a phone whose games service knows her.
  static bool SignsInWithGames() {
    GameCenterManager::Instance().OnStart();
    return Phones::SignsIn();
  }
  bool HasPlayedWithGames() {
    app::TrialGames::Use("gina");
    if (!SignsInWithGames()) return false;
    PlayUpTo(214, 3120);
    return Ends(manager.LinkGamesPlayer(), "") == SignInEnd::Linked && Uploads();
  }
  // What this phone has of its player is what she has on the other platform.
  void HasPlayedElsewhere(const std::string& who) {
    using net::RequestDbMethod;
    const auto login = Now(QNLoginManager::Instance().ExecuteLoginRequestAsync(
        Now(GetChannelLoginQuenmarkBodyData(LoginChannelType::facebook, {.uid = who})),
        AccountServer::OtherPlatform));
    for (const auto& [key, text] : net::DbServerManager::Instance().GetFirstPrioritySerializedData()) {
      const Json item = Json::Object{{"category", 1}, {"content_key", key}, {"content_value", text}};
      const auto send = [&](RequestDbMethod method, const std::string& at) {
        return Now(QNLoginManager::RequestAs(login.Data.user.session.session_token,
                                             AccountServer::OtherPlatform, method, item.Dump(), at));
      };
      if (!send(RequestDbMethod::UpdateStorage, key).IsDone()) send(RequestDbMethod::CreateStorage, {});
    }
  }
  template <class T>
  static T Now(engine::Task<T> task) {
    EXPECT_TRUE(Comes([&] { return task.IsDone(); }));
    return task.await_resume();
  }
  static std::string Player() { return user().QNServer_UserID; }
  static std::string State() { return std::to_string(user().MaxLevel) + ", " + std::to_string(user().Gems); }
};

TEST_F(AccountTest, ThePlayerIsTheSameOnASecondPhoneAndTheOneBeforeStaysSafe) {
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(214, 3120);
  EXPECT_EQ(SignIn("anna"), SignInEnd::Linked);
  EXPECT_TRUE(manager.IsFacebookLoggedIn());
  const std::string anna = Player();
  ASSERT_TRUE(Uploads());

  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  const std::string before = Player();
  PlayUpTo(12, 900);
  EXPECT_EQ(SignIn("anna", "here_btn"), SignInEnd::Kept);
  EXPECT_FALSE(manager.IsFacebookLoggedIn());
  EXPECT_EQ(State(), "12, 900");
  EXPECT_EQ(SignIn("anna", "there_btn"), SignInEnd::Switched);
  TakePhone(second, "two");
  EXPECT_EQ(Player(), anna);
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "214, 3120");
  EXPECT_TRUE(manager.IsFacebookLoggedIn());

  // What had never been sent before is safe, too.
  TakePhone(NewPhone(), "two");
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(Player(), before);
  EXPECT_EQ(State(), "12, 900");
}

// He opens the settings on a first start, and the connection is slow.
TEST_F(AccountTest, WhoSignsInBeforeHisPhoneWaitsForIt) {
  net::QNRequestHelper::Timeout = 5;
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(214, 3120);
  ASSERT_EQ(SignIn("anna"), SignInEnd::Linked);
  server.Next("/qn/user/login", "", {{"wait", 1}});
  TakePhone(second, "two");
  EXPECT_EQ(SignIn("anna", "there_btn"), SignInEnd::Switched);
}

TEST_F(AccountTest, WhatHasntLandedOnTheCountersIsSavedToo) {
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(SignIn("anna"), SignInEnd::Linked);
  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(12, 900);
  rewards::RewardManager::Instance().SendRewardByNum(rewards::BoostProductId::Coin, 500, "shop",
                                                     {.delay = true});
  ASSERT_EQ(SignIn("anna", "there_btn"), SignInEnd::Switched);
  TakePhone(NewPhone(), "two");
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "12, 1400");
}

// He has accepted the offer at home, and left the service's page: the next sign-in that works brings it.
TEST_F(AccountTest, ThePromisedSignInIsRewardedOnce) {
  ASSERT_TRUE(Phones::SignsIn());
  // She has looked for her progress before: that alone makes a player, whom nobody plays.
  Now(QNLoginManager::Instance().ExecuteLoginRequestAsync(
      Now(GetChannelLoginQuenmarkBodyData(LoginChannelType::facebook, {.uid = "anna"}))));
  const int before = user().Gems;
  EXPECT_EQ(SignIn("anna"), SignInEnd::Linked);
  TakePhone(first, "one");
  EXPECT_EQ(user().Gems, before) << "nothing was promised";

  app::TrialSignIn::Use("cancelled");
  EXPECT_EQ(Ends(manager.SignIn(LoginChannelType::facebook, LoginClickPage::GuidePage), ""),
            SignInEnd::NotSignedIn);
  EXPECT_EQ(SignIn("anna"), SignInEnd::Linked);
  TakePhone(first, "one");  // killed before it was shown
  const int gift = user().Gems - before;
  EXPECT_GT(gift, 0);
  EXPECT_EQ(SignIn("anna"), SignInEnd::Linked);
  TakePhone(first, "one");
  EXPECT_EQ(user().Gems, before + gift);
}

// He has chosen a player of his own on another's phone, and plays there without a connection.
TEST_F(AccountTest, WhoHasJustBegunIsNotTakenForNobody) {
  ASSERT_TRUE(Phones::SignsIn());
  ASSERT_EQ(SignIn("anna"), SignInEnd::Linked);
  ASSERT_EQ(SignIn("ben", "there_btn"), SignInEnd::Switched);
  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(12, 900);
  EXPECT_EQ(SignIn("ben", "here_btn"), SignInEnd::Kept);

  TakePhone(first, "one");
  ASSERT_TRUE(Phones::SignsIn());
  const std::string ben = Player();
  PlayUpTo(30, 700);
  ASSERT_TRUE(Uploads());
  TakePhone(NewPhone(), "three");
  ASSERT_TRUE(Phones::SignsIn());
  ASSERT_EQ(SignIn("ben", "there_btn"), SignInEnd::Switched);
  TakePhone(engine::Files::PersistentFolder(), "three");
  EXPECT_EQ(Player(), ben);
}

// Signing out leads back to the phone's own player, and never leaves one behind whom nothing leads to.
TEST_F(AccountTest, WhoSignsOutOnAnotherPhoneLeavesIt) {
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(214, 3120);
  ASSERT_EQ(SignIn("anna"), SignInEnd::Linked);
  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(12, 900);
  ASSERT_EQ(SignIn("anna", "there_btn"), SignInEnd::Switched);
  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(215, 3140);
  EXPECT_EQ(Ends(manager.SignOut(LoginChannelType::facebook), "here_btn"), SignInEnd::Kept);
  EXPECT_TRUE(manager.IsFacebookLoggedIn());
  EXPECT_EQ(Ends(manager.SignOut(LoginChannelType::facebook), "there_btn"), SignInEnd::Switched);
  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "12, 900");
  EXPECT_FALSE(manager.IsFacebookLoggedIn());

  // On his own he only signs out. What he did elsewhere is there.
  TakePhone(first, "one");
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "215, 3140");
  EXPECT_EQ(Ends(manager.SignOut(LoginChannelType::facebook), ""), SignInEnd::NotSignedIn);
  EXPECT_FALSE(manager.IsFacebookLoggedIn());
  EXPECT_EQ(State(), "215, 3140");
}

// The servers were silent, and she has gone on with the games service's copy of her game.
TEST_F(AccountTest, WhatWasWonOnACopyComesAlongWithoutAQuestion) {
  const auto comesHome = [this](const char* choice) { return Ends(manager.LinkGamesPlayer(), choice); };
  app::TrialGames::Use("gina");
  ASSERT_TRUE(SignsInWithGames());
  PlayUpTo(214, 3120);
  rewards::BackpackManager::Instance().Init();  // brings a gift with each booster that is open now
  const auto copy = net::DbServerManager::Instance().GetLevelEndSerializedData();
  ASSERT_EQ(comesHome(""), SignInEnd::Linked);
  ASSERT_TRUE(Uploads());
  const std::string gina = Player();
  const auto hammers = [] {
    return rewards::BackpackManager::Instance().GetBackpackItemCount(rewards::BoostProductId::HammerMallet);
  };
  int coins = 3120, held = hammers();
  for (const int days : {0, 3}) {
    SCOPED_TRACE(days);
    server.Next("/qn/*", "fail", {{"times", 100'000}});
    TakePhone(NewPhone(), "of day " + std::to_string(days));
    GameCenterManager::Instance().OnStart();
    ASSERT_TRUE(net::QNDataSyncManager::Instance().ApplySavedGame(copy, "gina"));
    PlayUpTo(220, 3120 + 500);
    rewards::RewardManager::Instance().SendRewardByNum(rewards::BoostProductId::HammerMallet, 1, "test");
    server.Forget();
    ASSERT_TRUE(Phones::SignsIn());
    const core::StoppedClock later(core::DateTime::UtcNow().AddDays(days));
    EXPECT_EQ(comesHome(""), SignInEnd::Linked);
    ASSERT_TRUE(Phones::SignsIn());
    EXPECT_EQ(Player(), gina);
    EXPECT_EQ(State(), "220, " + std::to_string(coins += 500));
    EXPECT_EQ(hammers(), ++held);
    ASSERT_TRUE(Uploads());
  }
}

// The phone has signed her in to its games service. She hears of it only where she has to choose, and once.
TEST_F(AccountTest, WhomTheGamesServiceKnowsIsLinkedWithoutAWord) {
  const auto comesHome = [this](const char* choice) { return Ends(manager.LinkGamesPlayer(), choice); };
  app::TrialGames::Use("gina");
  GameCenterManager::Instance().OnStart();
  EXPECT_EQ(comesHome(""), SignInEnd::Busy) << "what the cloud has isn't known yet";
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(214, 3120);
  EXPECT_EQ(comesHome(""), SignInEnd::Linked);

  TakePhone(second, "two");
  ASSERT_TRUE(SignsInWithGames());
  EXPECT_EQ(comesHome("close_btn"), SignInEnd::PutOff);
  EXPECT_EQ(comesHome("there_btn"), SignInEnd::PutOff) << "she isn't asked each time that she comes home";
  manager.Start();
  EXPECT_EQ(comesHome("here_btn"), SignInEnd::Kept);
  manager.Start();
  EXPECT_EQ(comesHome("here_btn"), SignInEnd::NotSignedIn);
  user().GpgBindingDismissedUid = "";
  EXPECT_EQ(comesHome("there_btn"), SignInEnd::Switched);
  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(State(), "214, 3120");
}

TEST_F(AccountTest, AQuestionThatComesAgainKnowsHowFarSheHasComeThereSince) {
  ASSERT_TRUE(HasPlayedWithGames());
  server.Rows("create table earlier as select * from storage");
  PlayUpTo(230, 3120);
  ASSERT_TRUE(Uploads());
  server.Rows("create table later as select * from storage");
  server.Rows("delete from storage"), server.Rows("insert into storage select * from earlier");

  TakePhone(second, "two");
  ASSERT_TRUE(SignsInWithGames());
  auto task = manager.LinkGamesPlayer();
  const auto asks = [](const char* level) {
    const auto* question = UICtrlSwitchAccount::UICtrl();
    return question && question->View()->There->level_txt->text == level;
  };
  EXPECT_TRUE(Comes([&] { return asks("Level 214"); }));
  server.Rows("insert or replace into storage select * from later");
  ui::GUIManager::Instance().CloseAllUI();  // home is built anew
  EXPECT_TRUE(Comes([&] { return asks("Level 230"); }));
  EXPECT_EQ(Ends(std::move(task), "here_btn"), SignInEnd::Kept);
}

// The question comes as the curtain closes before a level, and she signs in by that level's settings.
TEST_F(AccountTest, AQuestionThatALevelTakesAwayHoldsNobodyUpAndComesAfterIt) {
  ASSERT_TRUE(HasPlayedWithGames());

  TakePhone(second, "two");
  ASSERT_TRUE(SignsInWithGames());
  auto byItself = manager.LinkGamesPlayer();
  const auto isAsked = [] { return bool(UICtrlSwitchAccount::UICtrl()); };
  ASSERT_TRUE(Comes(isAsked));
  ui::GUIManager::Instance().CloseAllUI();
  tests::ProbeState::Put(app::ENState::enGamePlay, heard);
  app::AppStateManager::Instance().SwitchState(app::ENState::enGamePlay);
  EXPECT_EQ(SignIn("anna"), SignInEnd::Linked);
  EXPECT_TRUE(byItself.IsDone());
  app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
  EXPECT_EQ(Ends(manager.LinkGamesPlayer(), "there_btn"), SignInEnd::Switched);
}

// He is reached by another account of his: the one at the games service is his as well.
TEST_F(AccountTest, WhoIsReachedByOneAccountHasTheGamesServicesToo) {
  const auto comesHome = [this](const char* choice) { return Ends(manager.LinkGamesPlayer(), choice); };
  app::TrialGames::Use("gina");
  ASSERT_TRUE(SignsInWithGames());
  PlayUpTo(214, 3120);
  ASSERT_EQ(SignIn("anna"), SignInEnd::Linked);
  ASSERT_EQ(comesHome(""), SignInEnd::Linked);

  TakePhone(second, "two");
  ASSERT_TRUE(SignsInWithGames());
  ASSERT_EQ(SignIn("anna", "there_btn"), SignInEnd::Switched);
  TakePhone(second, "two");
  ASSERT_TRUE(SignsInWithGames());
  EXPECT_EQ(comesHome(""), SignInEnd::Linked) << "without a question";
  EXPECT_TRUE(GameCenterManager::Instance().IsLoginSuccess());
}

// Home is there, and the game sees to the games service by itself.
TEST_F(AccountTest, WhatSheAsksForComesAfterWhatTheGameDoesByItself) {
  app::TrialGames::Use("gina");
  ASSERT_TRUE(SignsInWithGames());
  server.Next("/qn/user/me", "", {{"wait", 0.1}});
  auto byItself = manager.LinkGamesPlayer();
  EXPECT_FALSE(byItself.IsDone());
  EXPECT_EQ(SignIn("anna"), SignInEnd::Linked);
  EXPECT_EQ(byItself.await_resume(), SignInEnd::Linked);
}

// An ended session is renewed for the one who plays, not for the phone's own player.
TEST_F(AccountTest, AnEndedSessionMixesNobodyUp) {
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(214, 3120);
  ASSERT_EQ(SignIn("anna"), SignInEnd::Linked);
  const std::string anna = Player();
  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  ASSERT_EQ(SignIn("anna", "there_btn"), SignInEnd::Switched);
  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  server.Rows("delete from sessions");
  user().MaxLevel = 215;
  Uploads();
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(Player() + " " + State(), anna + " 215, 3120");

  // Also by the second of her accounts, once she is signed out at the first one.
  app::TrialGames::Use("mia");
  GameCenterManager::Instance().OnStart();
  ASSERT_EQ(Ends(manager.LinkGamesPlayer(), ""), SignInEnd::Linked);
  SignOutAt(LoginChannelType::facebook);
  server.Rows("delete from sessions");
  Uploads();
  ASSERT_TRUE(Phones::SignsIn());
  EXPECT_EQ(Player(), anna);
}

// The other kind of phone has a server of its own, with another player of the same person.
TEST_F(AccountTest, ProgressComesAlongFromTheOtherKindOfPhone) {
  const struct {
    const char* what;
    int level, coins;  // on the other platform
    const char* choice;
    const char* fault;
    SignInEnd end;
    const char* state;  // after a restart
  } cases[] = {
      {"she has never played there", 0, 0, "", "", SignInEnd::Linked, "12, 900"},
      {"she stays", 214, 3120, "close_btn", "", SignInEnd::Kept, "12, 900"},
      {"nothing can be written", 214, 3120, "there_btn", "cut", SignInEnd::Failed, "12, 900"},
      {"no answer comes", 214, 3120, "there_btn", "lost", SignInEnd::Failed, "12, 900"},
      {"she goes on", 214, 3120, "there_btn", "", SignInEnd::Switched, "214, 3120"},
  };
  int number = 0;
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    const std::string phone = NewPhone(), who = "p" + std::to_string(++number);
    TakePhone(phone, who);
    ASSERT_TRUE(Phones::SignsIn());
    if (each.level > 0) {
      PlayUpTo(each.level, each.coins);
      HasPlayedElsewhere(who);
    }
    PlayUpTo(12, 900);
    ASSERT_TRUE(Uploads());
    if (*each.fault) server.Next("/qn/user/me/text_storage/bulk", each.fault, {{"times", 1000}});
    EXPECT_EQ(RestoreProgress(who, each.choice), each.end);
    server.Forget();
    TakePhone(phone, who);
    ASSERT_TRUE(Phones::SignsIn());
    EXPECT_EQ(State(), each.state);
  }
}

// However it fails: no window stays, nobody is signed in, and the player has what he had.
TEST_F(AccountTest, ASignInThatFailsChangesNothing) {
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(214, 3120);
  ASSERT_EQ(SignIn("anna"), SignInEnd::Linked);
  ASSERT_TRUE(Uploads());
  TakePhone(second, "two");
  ASSERT_TRUE(Phones::SignsIn());
  PlayUpTo(12, 900);
  const std::string before = Player();

  const struct {
    const char *who, *where, *what;
    SignInEnd end;
  } cases[] = {
      {"cancelled", "", "", SignInEnd::NotSignedIn},
      {"silent", "", "", SignInEnd::NotSignedIn},
      {"anna expired", "", "", SignInEnd::Failed},
      {"anna", "/qn/user/me", "silent", SignInEnd::Failed},
      {"anna", "/qn/user/me/socialaccount", "fail", SignInEnd::Failed},
      {"anna", "/qn/user/login", "cut", SignInEnd::Failed},
      {"anna", "/qn/user/me/storage/level_config", "fail", SignInEnd::Failed},  // no level is guessed
      {"anna", "/qn/user/me/text_storage/bulk", "fail", SignInEnd::Failed},     // what is here can't be saved
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(each.who) + " " + each.where);
    if (*each.where) server.Next(each.where, each.what, {{"times", 1000}});
    EXPECT_EQ(SignIn(each.who, "there_btn"), each.end);
    server.Forget();
    Wait(0.5f);
    EXPECT_FALSE(manager.IsBusy() || manager.IsFacebookLoggedIn());
    EXPECT_EQ(ui::GUIManager::Instance().GetTopUIName(), "");
    EXPECT_EQ(Player() + " " + State(), before + " 12, 900");
  }
  app::Platform::Instance().OnConnectivityChanged(false);
  EXPECT_EQ(SignIn("anna"), SignInEnd::NotSignedIn);
  Wait(0.5f), Click("OKBtn_btn");  // it says why
  app::Platform::Instance().OnConnectivityChanged(true);
  EXPECT_EQ(SignIn("anna", "there_btn"), SignInEnd::Switched) << "it goes when nothing is in the way";
}

}  // namespace
