// How players come to save their progress: from the settings, and by a guide at home.
#include "account/SaveProgress.h"
#include "account/ThirdPartyLoginManager.h"
#include "home/settings/UICtrlTabSetting.h"
#include "level/windows/screen/UICtrlSettings.h"
#include "support/Phones.h"
#include "support/Windows.h"
#include "trial/TrialSignIn.h"
#include "ui/popups/AutoPopManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using ui::AutoPopUIManager;

struct SaveProgressTest : tests::Windows, tests::Phones {
  SaveProgressTest() { app::TrialSignIn::Use("anna"); }
  ~SaveProgressTest() override {
    core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
    core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
    app::SignInChannel::SetCurrent(nullptr);
  }
  static void TapOnceThere(const char* button) {
    ASSERT_TRUE(Comes([=] { return IsShown(button); })) << button;
    Wait(0.5f);
    Click(button);
    Wait(0.5f);
  }
  void AgreesToAll() {
    EXPECT_TRUE(Comes([this] {
      if (logins.IsBusy() && IsShown("yes_btn")) Wait(0.5f), Click("yes_btn"), Wait(0.5f);
      return !logins.IsBusy();
    }));
  }
  account::ThirdPartyLoginManager& logins = account::ThirdPartyLoginManager::Instance();
};

TEST_F(SaveProgressTest, TheSettingsLeadToItAndBack) {
  ASSERT_TRUE(Phones::SignsIn());
  for (const bool isIn : {false, true}) {
    home::UICtrlTabSetting::OpenUI();
    TapOnceThere(isIn ? "ConnectedBtn" : "SaveProgressBtn");
    TapOnceThere(isIn ? "signOut_btn" : "signIn_btn");
    AgreesToAll();
    EXPECT_NE(logins.IsFacebookLoggedIn(), isIn);
  }
}

TEST_F(SaveProgressTest, WhoHasPlayedElsewhereFindsItInHisFirstLevelHere) {
  ASSERT_TRUE(Phones::SignsIn());
  account::LinkedAccountsData::Instance().SetChannelAccount(app::LoginChannelType::google_play_games,
                                                            {.uid = "anna"}, true, "");  // by itself
  level::UICtrlSettings::OpenUI();
  TapOnceThere("PlayedBeforeBtn");
  TapOnceThere("signIn_btn");
  AgreesToAll();
  EXPECT_TRUE(logins.IsFacebookLoggedIn());
  level::UICtrlSettings::OpenUI();
  Wait(1);
  EXPECT_TRUE(IsShown("MusicGroup_obj"));
  EXPECT_FALSE(IsShown("PlayedBeforeBtn")) << "he is known";
  level::UICtrlSettings::CloseUI();
}

TEST_F(SaveProgressTest, TheGuideAtHomeLeadsToItAndComesOnce) {
  ASSERT_TRUE(Phones::SignsIn());
  account::SaveProgress::RegisterPops();
  user().Day_n = 5;
  const auto comes = [] {
    ui::AutoPopManager::Instance().CheckAutoPopCondition(ui::PopScene::AfterLogin);
    return ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::MAIN_FACEBOOK_LOGIN);
  };
  ASSERT_TRUE(comes());
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  TapOnceThere("yes_btn");
  AgreesToAll();
  EXPECT_TRUE(logins.IsFacebookLoggedIn());
  user().LoginGuideUILastOpenDate = core::DateTime(2026, 3, 1);
  EXPECT_FALSE(comes());
}

}  // namespace
