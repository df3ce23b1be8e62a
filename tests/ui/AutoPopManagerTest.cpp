// Pop-ups that come by themselves: when, and how often.
#include <gtest/gtest.h>

#include "app/device/Platform.h"
#include "config/ContentSource.h"
#include "config/RemoteConfig.h"
#include "engine/content/Content.h"
#include "home/help/UICtrlUserSurvey.h"
#include "home/updates/UpdateInvitationManger.h"
#include "player/User.h"
#include "shop/strategy/PurchasePopManager.h"
#include "support/Server.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace ui;
using enum UIPopDefinitionEnum;

// Has a registry of its own instead of the game's. Both pop-ups share one set of callbacks, so the
// counters tell how many came, not which.
struct AutoPopManagerTest : tests::Player {
  struct Registry : BasePopManager {
  } registry;
  int opened = 0, refused = 0;
  bool isDue = true;
  AutoPopManagerTest() {
    for (UIPopDefinitionEnum id : {LOGIN_BREAKICE_ONE, MAIN_FACEBOOK_LOGIN}) {
      registry.Register({.ID = id,
                         .OpenMethod = [this] { ++opened; },
                         .ExtraCondition = [this] { return isDue; },
                         .OnExtraConditionFailed = [this] { ++refused; }});
    }
  }
  // Runs one check and returns how many it opened. Only OnOpened counts towards a pop-up's limit,
  // so isSeen = false stands for windows that were never shown. A single one is taken to be
  // LOGIN_BREAKICE_ONE.
  int Opened(PopScene scene, bool isSeen = true) {
    opened = 0;
    registry.CheckAutoPopCondition(scene);
    if (isSeen && opened > 0) registry.OnOpened(LOGIN_BREAKICE_ONE);
    if (isSeen && opened > 1) registry.OnOpened(MAIN_FACEBOOK_LOGIN);
    return opened;
  }
};

TEST_F(AutoPopManagerTest, ComeAtTheirMomentAndNoMoreThanTheyMay) {
  player::User& user = player::User::Instance();
  user.Day_n = 1;  // one of them waits for the second day
  EXPECT_EQ(Opened(PopScene::AfterLevelSuccess), 0);
  EXPECT_EQ(Opened(PopScene::AfterLogin), 1);
  isDue = false;
  EXPECT_EQ(Opened(PopScene::AfterLogin), 0);
  EXPECT_EQ(refused, 2);  // asked although one of them isn't due yet
  isDue = true;
  user.Day_n = 2;
  // Nothing is reported as opened, so the next check brings both again.
  EXPECT_EQ(Opened(PopScene::AfterLogin, false), 2) << "but the game is closed before it is their turn";
  EXPECT_EQ(Opened(PopScene::AfterLogin), 2);
  EXPECT_EQ(Opened(PopScene::AfterLogin), 0);  // twice a day, and once for ever
  // Only the daily limit starts afresh: the one that comes once for ever stays away, and one is
  // left.
  user.UserBaseDB::OnNewDayResetData();
  EXPECT_EQ(Opened(PopScene::AfterLogin), 1);
}

// The version is remembered before the constructor's body replaces it, and put back at the end,
// because Platform is shared with other tests. "1.6.2" has to agree with version_name in the
// topics below.
struct PutOffTest : tests::TimedEvents {
  const tests::SilentServer server;
  const std::string installed = app::Platform::Instance().VersionName;
  PutOffTest() : TimedEvents({"PurchasePopTable"}) {
    app::Platform::Instance().OnConnectivityChanged(true);
    app::Platform::Instance().VersionName = "1.6.2";
    home::UpdateInvitationManger::Instance().RegisterPops();
    shop::PurchasePopManager::Instance().RegisterAll();
  }
  ~PutOffTest() override { app::Platform::Instance().VersionName = installed; }
  static bool IsOpen(UIPopDefinitionEnum id) {
    // Entries of the list may be null, and a window counts only while it is active.
    return std::ranges::any_of(GUIManager::Instance().UIList(), [id](const auto& window) {
      return window && window->IsActive() && window->AutoPopId() == int(id);
    });
  }
  // He has asked for something else: greetings wait for the next visit.
  static void EndVisit() {
    AutoPopConfig tapped;
    tapped.Id = 1 << 29;
    tapped.IsClickPoped = true;
    AutoPopUIManager::Instance().OpenUI(tapped);
  }
};

TEST_F(PutOffTest, WhatThePlayerHasntSeenComesAfterANewStart) {
  const tests::Topics topics(R"({
      "poster-8bx1fz4ax": {"switch": true, "version_name": "1.6.2", "popup_closed": true},
      "poster-9hmy15rmy": {"filter_user": "{\"default\": {\"pre_rating_switch\": true}}"}})");
  engine::Content::AddBuiltIn("tables/remoteconfig",
                              config::RemoteConfig::Encode(R"({"UserSurveyUrl": "http://127.0.0.1:1",
                                                               "UserSurveyOpenLevel": 19, "UserSurveyOpenRate": 100})"));
  struct Case {
    UIPopDefinitionEnum id;
    // Plain function pointers, which lambdas without captures convert to. The survey is asked for
    // by another function after a start than before it.
    void (*ask)(), (*askAfterStart)();
  };
  const auto login = [] { AutoPopManager::Instance().CheckAutoPopCondition(PopScene::AfterLogin); };
  const auto rate = [] { player::User::Instance().CheckPopPraiseWindow(); };
  for (const Case& c :
       {Case{MAIN_UPDATE_INVITATION, login, login}, Case{MAIN_PRAISE, rate, rate},
        Case{MAIN_SURVEY, &home::UICtrlUserSurvey::TryShowSurvey, &home::UICtrlUserSurvey::ShowDueSurvey}}) {
    SCOPED_TRACE(int(c.id));
    // Above the 19 in UserSurveyOpenLevel; with a rate of 100 chance plays no part.
    user().MaxLevel = 20;
    user().StreakNumAfterSpecifiedLevel = 5;
    Begin();
    // Must come before the asking: the pop-up is then queued but held back, which is what the two
    // checks after it show.
    EndVisit();
    c.ask();
    Wait(1);
    ASSERT_TRUE(AutoPopUIManager::Instance().HasPop(c.id));
    EXPECT_FALSE(IsOpen(c.id));
    // The window has to come back although the queue of the last run is gone. The second StartAnew
    // clears the way for the next case.
    StartAnew();
    c.askAfterStart();
    Wait(1);
    EXPECT_TRUE(IsOpen(c.id));
    StartAnew();
  }
}

}  // namespace
