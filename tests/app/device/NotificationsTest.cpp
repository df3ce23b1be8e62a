// What the phone reminds players of, and who decides whether it may.
#include "app/AppEvents.h"
#include "app/AppFacade.h"
#include "app/device/Phone.h"
#include "app/notifications/OrvixNotificationManager.h"
#include "app/notifications/PushNotificationTable.h"
#include "config/GameTable.h"
#include "home/permissions/ATTAndNotificationGuideManager.h"
#include "home/permissions/UICtrlNotificationGuide.h"
#include "home/settings/UICtrlTabSetting.h"
#include "support/Player.h"
#include "support/TimedEvents.h"
#include "support/WholeGame.h"
#include "support/Windows.h"

namespace {

using app::OrvixNotificationManager;
using core::DateTime;

// In a time zone where local time is the device's own.
DateTime At(int day, int hour, int minute) {  // of March 2026, whose 1st was a Sunday
  // The day and hour are taken as local and then converted, so the cases below can be read as the
  // time on the phone's own clock.
  return DateTime(2026, 3, day, hour, minute, 0, core::DateTimeKind::Local).ToUniversalTime();
}

// Makes itself the current device when built and withdraws when destroyed, so a fixture that holds
// one has it for just its own lifetime. It is its own notification service too: what is sent is
// kept as text, each Data followed by a space in the order of sending, and CancelAll empties it.
// Tests compare that text, so the trailing space counts.
struct NotifyingPhone : app::Desktop, app::PhoneNotifications {
  NotifyingPhone() { SetCurrent(this); }
  ~NotifyingPhone() override { SetCurrent(nullptr); }
  app::PhoneNotifications* Notifications() override { return this; }
  bool IsAllowed() override { return isAllowed; }
  void OpenSettings() override { ++timesInSettings; }
  void Register(const app::NotificationChannel&) override {}
  void Send(const app::PhoneNotification& each) override { planned += each.Data + " "; }
  void CancelAll() override { planned.clear(); }
  std::optional<Tapped> LastTapped() override { return {}; }
  bool isAllowed = true;
  int timesInSettings = 0;
  std::string planned;
};

// The phone is a member, so it is already the current device when the constructor's body sends its
// first focus event.
struct NotificationsTest : tests::Windows, tests::PlayerData {
  NotificationsTest() {
    app::PushNotificationTable table;
    table.Add({.ID = 1, .HourOfDay = 9, .ESName = "all"});
    // Both rows fire at the same hour and differ in the level, so a plan shows by its text whether
    // the limit of 20 was kept.
    table.Add({.ID = 1, .HourOfDay = 9, .AchieveLevel = 20, .ESName = "far"});
    config::GameTable::PushNotificationTableAsset = std::move(table);
    user().PushSystemSwitch = true;
    // Starts with the player present, so that the first loss of focus in a test counts as leaving.
    Focus(true);
  }
  // The table is shared by the whole program, and would otherwise reach the tests that run later.
  ~NotificationsTest() override { config::GameTable::PushNotificationTableAsset = {}; }
  static void Focus(bool isFocused) {
    // Called only so that the manager exists before the event goes out; what it returns isn't
    // needed.
    OrvixNotificationManager::Instance();
    core::EventDispatcher::Notify(app::event::OnApplicationFocus, isFocused);
  }
  NotifyingPhone phone;
};

TEST(PushNotificationTableTest, ARowFiresAtTheNextOfItsHours) {
  const core::StoppedClock clock(At(11, 10, 30));  // a Wednesday
  const struct {
    // Weekdays count from Sunday as 0. It is Wednesday the 11th, 10:30: hour 10 of weekday 3 has
    // passed by half an hour and moves to the 18th, hour 11 is still to come today, and Monday at
    // 9 is the 16th.
    int weekday, hour, firesOn;
  } cases[] = {{3, 10, 18}, {3, 11, 11}, {3, 9, 18}, {1, 9, 16}, {4, 0, 12}, {0, 23, 15}};
  for (const auto& each : cases) {
    const app::PushNotificationTableData row{.HourOfDay = each.hour, .DayOfWeek = each.weekday};
    EXPECT_EQ(row.GetFireTime(), DateTime(2026, 3, each.firesOn, each.hour))
        << each.weekday << " " << each.hour;
  }
}

TEST_F(NotificationsTest, ArePlannedWhileThePlayerIsAway) {
  user().MaxLevel = 19;
  Focus(false);
  EXPECT_EQ(phone.planned, "all ");
  // A mark in place of the plan: a second loss of focus may neither cancel it nor add to it.
  phone.planned = "shown";
  Focus(false);
  EXPECT_EQ(phone.planned, "shown") << "once for each time away";
  Focus(true);
  EXPECT_EQ(phone.planned, "");
  // One level more than before reaches the limit of the second row.
  user().MaxLevel = 20;
  Focus(false);
  EXPECT_EQ(phone.planned, "all far ");
  Focus(true);

  // The player's own switch is tried first, with the remote one still on; further down it is the
  // other way round, so each is seen to forbid alone.
  OrvixNotificationManager::Instance().SetNotificationState(false);
  Focus(false);
  EXPECT_EQ(phone.planned, "");
  Focus(true);

  OrvixNotificationManager::Instance().SetNotificationState(true);
  user().PushSystemSwitch = false;
  Focus(false);
  EXPECT_EQ(phone.planned, "") << "the remote settings have the last word";
}

TEST_F(NotificationsTest, WhoLeavesWhileTheGameLoadsKeepsThoseOfBefore) {
  // An empty table stands for a game that hasn't loaded its tables yet. Planning from it would
  // cancel the old reminders and put nothing in their place.
  config::GameTable::PushNotificationTableAsset = {};
  phone.planned = "before";
  Focus(false);
  Focus(true);
  EXPECT_EQ(phone.planned, "before");
}

TEST_F(NotificationsTest, TheSwitchLeadsToThePhonesSettingsWhereTheyForbidThem) {
  phone.isAllowed = false;
  // The manager hears of the changed permission through the focus event, so this comes before the
  // window opens.
  Focus(true);
  home::UICtrlTabSetting::OpenUI();
  Wait(0.6f);
  // Looks the switch up anew at each call, so no pointer is held while windows open and close.
  const auto isOn = [] { return Find("NotificationSwitch")->Get<ui::TabSliderSwitch>()->MainState(); };
  EXPECT_EQ(isOn(), ui::TabSliderSwitch::State::Off);

  Click("NotificationSwitch");
  Wait(1);
  PressBack();  // nothing has changed, and the switch says so
  Wait(1);
  EXPECT_EQ(isOn(), ui::TabSliderSwitch::State::Off);

  // The same question comes again. The count of one below also proves that leaving it with Back
  // opened no settings.
  Click("NotificationSwitch");
  Wait(1);
  Click("SingleYes_Btn");
  EXPECT_EQ(phone.timesInSettings, 1);
  // As if the player had allowed it in the phone's settings: coming back to the game is enough to
  // turn the switch, without another tap.
  phone.isAllowed = true;
  Focus(true);
  Wait(1);
  EXPECT_EQ(isOn(), ui::TabSliderSwitch::State::On);
}

struct NotificationsGameTest : tests::WholeGame {
  NotifyingPhone phone;
};

// Many phones never tell that the window has lost the focus, or do so when the game stands still already.
TEST_F(NotificationsGameTest, ArePlannedAsThePhonePutsTheGameAway) {
  player::User::Instance().PushSystemSwitch = true;
  // No focus event is sent here, so the plan can come from the pause alone.
  app::AppFacade::Instance().OnPause(true);
  EXPECT_NE(phone.planned, "");
  app::AppFacade::Instance().OnPause(false);
  EXPECT_EQ(phone.planned, "");
}

struct NotificationGuideTest : tests::TimedEvents {
  NotifyingPhone phone;
  NotificationGuideTest() {
    user().PushSystemSwitch = true;
    GoTo(app::ENState::enMain);
  }
  // A change of permission counts only once the game has the focus again, so the two go together.
  void Allow(bool isAllowed) {
    phone.isAllowed = isAllowed;
    NotificationsTest::Focus(true);
  }
};

TEST_F(NotificationGuideTest, WhoForbidsMessagesIsToldTwiceWhatHeMisses) {
  Allow(false);
  // Returns home as after a level and looks whether the guide has opened. A guide that came stays
  // open, so the test has to close it before it asks again, or the next answer would be about the
  // old window.
  const auto comes = [] {
    GoTo(app::ENState::enMain);
    home::ATTAndNotificationGuideManager::Instance().OnBackToMainAfterHomepageLoad();
    Wait(2);
    return home::UICtrlNotificationGuide::UICtrl() != nullptr;
  };
  const auto playFor = [this](int levels) {
    for (int i = 0; i < levels; ++i) user().OnPassLevel();
  };
  // Ten levels passed aren't enough at 79; the next question differs from this one only in
  // MaxLevel.
  user().MaxLevel = 79;
  playFor(10);
  EXPECT_FALSE(comes());
  user().MaxLevel = 80;
  ASSERT_TRUE(comes());
  Click("PlayBtn_btn");
  EXPECT_EQ(phone.timesInSettings, 1);
  ++user().Day_n;
  EXPECT_FALSE(comes()) << "the next day is too early";
  // Moves the last closing back by 72 hours, in seconds, so that the wait is over without a clock
  // being moved.
  user().NotificationGuideLastClosedTime = user().NotificationGuideLastClosedTime - 72 * 3600;
  // With the wait over, the permission alone keeps the guide away. That doesn't use up its second
  // visit, which comes as soon as messages are forbidden again.
  Allow(true);
  EXPECT_FALSE(comes());
  Allow(false);
  ASSERT_TRUE(comes());
  Click("CloseBtn_btn");
  ++user().Day_n;
  // Puts the last closing as far back as it goes, so that only the number of visits can still hold
  // the guide back.
  user().NotificationGuideLastClosedTime = 0;
  EXPECT_FALSE(comes()) << "twice at most";
}

}  // namespace
