// Pop-ups that come by themselves: when, and how often.
#include <gtest/gtest.h>

#include "player/User.h"
#include "support/Player.h"
#include "ui/popups/AutoPopManager.h"

namespace {

using namespace ui;
using enum UIPopDefinitionEnum;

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
  int Opened(PopScene scene) {
    opened = 0;
    registry.CheckAutoPopCondition(scene);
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
  EXPECT_EQ(Opened(PopScene::AfterLogin), 2);
  EXPECT_EQ(Opened(PopScene::AfterLogin), 0);  // twice a day, and once for ever
  user.UserBaseDB::OnNewDayResetData();
  EXPECT_EQ(Opened(PopScene::AfterLogin), 1);
}

}  // namespace
