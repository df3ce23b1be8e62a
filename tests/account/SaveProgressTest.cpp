// How players come to save their progress: from the settings, and by a guide at home.
#include "account/SaveProgress.h"
#include "account/ThirdPartyLoginManager.h"
#include "app/device/TrialSignIn.h"
#include "db/UserPrefs.h"
#include "home/settings/UICtrlTabSetting.h"
#include "support/Phones.h"
#include "support/Windows.h"
#include "ui/popups/AutoPopManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using ui::AutoPopUIManager;

struct SaveProgressTest : tests::Windows, tests::Phones {
  SaveProgressTest() { app::TrialSignIn::Use("anna"); }
  ~SaveProgressTest() override { app::SignInChannel::SetCurrent(nullptr); }
  static void TapOnceThere(const char* button) {
    ASSERT_TRUE(Comes([=] { return IsShown(button); })) << button;
    Wait(0.5f);
    Click(button);
  }
};

TEST_F(SaveProgressTest, TheSettingsLeadToIt) {
  ASSERT_TRUE(Phones::SignsIn());
  home::UICtrlTabSetting::OpenUI();
  for (const char* button : {"SaveProgressBtn", "signIn_btn", "yes_btn"}) TapOnceThere(button);
  ASSERT_TRUE(Comes([] { return !account::ThirdPartyLoginManager::Instance().IsBusy(); }));
  home::UICtrlTabSetting::OpenUI();
  EXPECT_FALSE(IsShown("SaveProgressBtn"));
  for (const char* button : {"ConnectedBtn", "signOut_btn"}) TapOnceThere(button);
  TapOnceThere("yes_btn");
  EXPECT_TRUE(Comes([] { return !account::ThirdPartyLoginManager::Instance().IsFacebookLoggedIn(); }));
}

TEST_F(SaveProgressTest, TheGuideComesOnceADayUntilItWasSeen) {
  account::SaveProgress::RegisterPops();
  user().Day_n = 5;
  constexpr auto kGuide = ui::UIPopDefinitionEnum::MAIN_FACEBOOK_LOGIN;
  const auto comes = [&] {
    ui::AutoPopManager::Instance().CheckAutoPopCondition(ui::PopScene::AfterLogin);
    const bool isThere = AutoPopUIManager::Instance().HasPop(kGuide);
    AutoPopUIManager::Instance().CancelUI(kGuide);
    return isThere;
  };
  EXPECT_TRUE(comes());
  EXPECT_FALSE(comes());
  user().LoginGuideUILastOpenDate = core::DateTime(2026, 3, 1);
  db::UserPrefs::Instance().LoginGuideCount = 1;
  EXPECT_FALSE(comes());
}

}  // namespace
