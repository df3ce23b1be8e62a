// Newer versions of the game: who is asked, how often, and what he gets for it.
#include "app/device/Phone.h"
#include "app/device/Platform.h"
#include "home/updates/UpdateInvitationManger.h"
#include "home/updates/UpdateRewardManger.h"
#include "home/updates/UpdateWindows.h"
#include "rewards/ui/RewardWindows.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace home;
using core::DateTime;

// Takes the phone's place for as long as it lives, and counts the visits to the store instead of
// opening its page.
struct Store : app::Desktop {
  int opened = 0;
  Store() { SetCurrent(this); }
  ~Store() override { SetCurrent(nullptr); }
  void OpenPage(const std::string&) override { ++opened; }
};

struct UpdatesTest : tests::TimedEvents {
  Store store;
  UpdateInvitationManger& invitation = UpdateInvitationManger::Instance();
  UpdateRewardManger& gift = UpdateRewardManger::Instance();
  // The platform is shared and outlives the test, so its version is kept here and put back by the
  // destructor.
  const std::string installed = app::Platform::Instance().VersionName;

  UpdatesTest() : TimedEvents({"RewardTable"}) {
    user().IsFirstLogin = false;
    user().UserUpdateRewardCode = 0;
    app::Platform::Instance().OnConnectivityChanged(true);
    GoTo(app::ENState::enMain);
  }
  ~UpdatesTest() override {
    app::Platform::Instance().VersionName = installed;
    app::Platform::Instance().OnConnectivityChanged(true);
  }
  // The addition lands inside the topic's braces, so it has to begin with a comma. Left empty,
  // popup_closed is missing, and the invitation can't be put off.
  static std::string Setting(const char* more) {
    return R"({"poster-8bx1fz4ax": {"switch": true, "version_name": "1.6.2")" + std::string(more) + "}}";
  }
};

TEST_F(UpdatesTest, VersionsAreComparedPartByPart) {
  for (const auto& [one, other, order] : std::initializer_list<std::tuple<const char*, const char*, int>>{
           {"1.6.2", "1.6.2", 0},
           {"1.10", "1.9.9", 1},
           {"1.5.9", "1.6.2", -1},
           {"1.6.2", "1.6.2.5", 0},
           {"1.x", "1.1", -1},
           {"", "1.1", 0},
       }) {
    const int by = CompareSharedParts(one, other);
    // Just the sign matters, not how large the difference is.
    EXPECT_EQ((by > 0) - (by < 0), order) << one << " and " << other;
  }
}

TEST_F(UpdatesTest, WhoFollowsTheInvitationIsGivenSomethingOnce) {
  app::Platform::Instance().VersionName = "1.6.2";
  EXPECT_FALSE(invitation.CheckPopUpdateWindow()) << "unless the remote setting says so";
  const tests::Topics topics(Setting(R"(, "popup_closed": true)"));
  // The installed version is the very one in the setting, so having exactly that one still brings
  // the invitation.
  EXPECT_TRUE(invitation.CheckPopUpdateWindow());
  invitation.PopUpdateWindow();
  Wait(2);
  EXPECT_FALSE(invitation.CheckPopUpdateWindow()) << "once a day";
  Click("OKBtn_btn");
  EXPECT_EQ(store.opened, 1);
  // A visit to the store earns nothing as long as the installed version is the old one.
  EXPECT_FALSE(invitation.CheckPopUpdateReward());
  // As if he had updated: from here on his version is newer than the one he was invited with.
  app::Platform::Instance().VersionName = "1.7";
  ASSERT_TRUE(invitation.CheckPopUpdateReward());
  // Read before the reward is sent, so that the 250 below are measured against what he had.
  const int coins = user().Gems;
  invitation.PopUpdateSendReward();
  Wait(3);
  EXPECT_FALSE(invitation.CheckPopUpdateReward()) << "given with its mark, whatever becomes of the window";
  EXPECT_FALSE(gift.CheckPopUpdateWindow()) << "nor the other gift, too";
  Click("NormalBtn");
  Wait(4);
  EXPECT_EQ(user().Gems, coins + 250);
}

TEST_F(UpdatesTest, AnUpdateThatCantBePutOffLocksNobodyOut) {
  app::Platform::Instance().VersionName = "1.6.2";
  const tests::Topics topics(Setting(""));
  UICtrlUpdateInvitation::OpenUI();
  Wait(1);
  // Back does nothing to a window that can't be put off, and there is no button to close it.
  PressBack();
  EXPECT_FALSE(IsShown("CloseBtn_btn"));
  ASSERT_TRUE(UICtrlUpdateInvitation::UICtrl());
  // Offline, the store can't be reached, so the window gets its close button while it is open, and
  // no new invitation is due.
  app::Platform::Instance().OnConnectivityChanged(false);
  Wait(0.1f);
  EXPECT_FALSE(invitation.CheckPopUpdateWindow());
  Click("CloseBtn_btn");
  EXPECT_FALSE(UICtrlUpdateInvitation::UICtrl());

  app::Platform::Instance().OnConnectivityChanged(true);
  UICtrlUpdateInvitation::OpenUI();
  Wait(1);
  // Online the close button is missing, but following the invitation closes the window as well.
  Click("OKBtn_btn");
  EXPECT_FALSE(UICtrlUpdateInvitation::UICtrl()) << "there may be no newer one for his phone";
}

TEST_F(UpdatesTest, AnUpdateThatCantBePutOffComesOnEachVisitAndFirst) {
  app::Platform::Instance().VersionName = "1.6.2";
  const tests::Topics topics(Setting(""));
  auto& queue = ui::AutoPopUIManager::Instance();
  GoTo(app::ENState::enGamePlay);
  // Queued during a level, and before the invitation. Back at home the invitation must be the one
  // that opens, although it came second.
  queue.OpenUI<rewards::UICtrlCommonReward>(ui::UIPopDefinitionEnum::MAIN_BREAKICE);  // an offer
  invitation.PopUpdateWindow();
  GoTo(app::ENState::enMain);
  Wait(1);
  EXPECT_TRUE(UICtrlUpdateInvitation::UICtrl());
}

}  // namespace
