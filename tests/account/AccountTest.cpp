// One player on many phones: signing in outside the game, and who plays then.
#include "account/LinkedAccountsData.h"
#include "account/QNLoginManager.h"
#include "account/ThirdPartyLoginManager.h"
#include "app/device/Platform.h"
#include "app/device/TrialSignIn.h"
#include "support/Phones.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace {

using namespace account;
using engine::Json;

struct AccountTest : tests::Windows, tests::Phones {
  const std::string first = engine::Files::PersistentFolder(), second = NewPhone();
  ThirdPartyLoginManager& manager = ThirdPartyLoginManager::Instance();

  AccountTest() { ThirdPartyLoginManager::LongestWait = 0.2f; }
  ~AccountTest() override { app::SignInChannel::SetCurrent(nullptr); }

  // Somebody signs in, and answers all that he is asked in this way.
  SignInEnd SignIn(const std::string& who, const char* choice = "here_btn") {
    app::TrialSignIn::Use(who);
    std::optional<SignInEnd> end;
    Hear(end).Start();
    EXPECT_TRUE(Comes([&] {
      for (const char* button : {choice, "yes_btn"}) {
        if (!end && IsShown(button)) Wait(0.5f), Click(button);
      }
      return end.has_value();
    }));
    return end.value_or(SignInEnd::Busy);
  }
  engine::Task<> Hear(std::optional<SignInEnd>& end) {
    end = co_await manager.SignIn(LoginChannelType::facebook, LoginClickPage::SettingPage);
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
