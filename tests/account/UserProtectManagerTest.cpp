// The first levels after a long time away.
#include <gtest/gtest.h>

#include "account/returning/ReinstallABConfigTable.h"
#include "account/returning/ReturnProtectLocalData.h"
#include "account/returning/UserProtectManager.h"
#include "player/Visit.h"
#include "support/Player.h"

namespace {

using namespace account;
using config::GameTable::ReinstallABConfigTableAsset;

struct UserProtectManagerTest : tests::Player {
  static UserProtectManager& Protect() { return UserProtectManager::Instance(); }

  UserProtectManagerTest() { tests::LoadTables({"ReinstallABConfigTable"}); }
  ~UserProtectManagerTest() override {
    ReinstallABConfigTableAsset = {};
    ReturnProtectLocalData::Instance().Clear();
  }

  // What each of so many levels has more, all won at the first try.
  static std::vector<int> MovesOf(int levels) {
    std::vector<int> moves;
    for (int i = 0; i < levels; ++i) {
      moves.push_back(Protect().GetExtraSteps());
      Protect().OnLevelPassed();
    }
    return moves;
  }
  static void ComeBackAfter(int days) {
    player::User::Instance().IsFirstLogin = false;
    player::User::Instance().DateOfExitTime = core::DateTime::Now().AddDays(-days);
    player::Visit::Instance().OnLogin();
  }
  static void SetExtraMoves(int levels, std::string moves) {
    ReinstallABConfigData row = ReinstallABConfigTableAsset.Rows().front();
    row.ProtectLevelCount = levels, row.ProtectExtraMoves = std::move(moves);
    ReinstallABConfigTableAsset = {};
    ReinstallABConfigTableAsset.Add(row);
  }
};

TEST_F(UserProtectManagerTest, TwoWeeksAwayMakeFiveLevelsEasier) {
  ComeBackAfter(13);
  EXPECT_EQ(Protect().GetExtraSteps(), 0);

  ComeBackAfter(14);
  EXPECT_EQ(MovesOf(2), (std::vector{5, 4}));
  Restart();
  ComeBackAfter(20);
  EXPECT_EQ(MovesOf(4), (std::vector{3, 2, 1, 0})) << "goes on, and doesn't begin anew";
}

TEST_F(UserProtectManagerTest, AReinstallHasTheMovesOfItsTableOnceInTwoWeeks) {
  ComeBackAfter(0);
  struct {
    int days, level;
    std::vector<int> moves;
  } const cases[] = {{7, 100, {0}}, {3651, 100, {0}}, {8, 1, {0}}, {8, 2, {3, 2, 1, 0}}, {8, 2, {0}}};
  for (const auto& each : cases) {
    Protect().CheckProtectOnReinstall(each.days, each.level);
    EXPECT_EQ(MovesOf(int(each.moves.size())), each.moves) << each.days << " days, level " << each.level;
  }
  ReturnProtectLocalData::Instance().trigger_time = core::DateTime::Now().AddDays(-14).Ticks();
  Protect().CheckProtectOnReinstall(8, 2);
  EXPECT_EQ(Protect().GetExtraSteps(), 3);
}

TEST_F(UserProtectManagerTest, TheShorterOfCountAndMovesHolds) {
  struct {
    int levels;
    const char* moves;
    std::vector<int> expected;
  } const cases[] = {{3, "4, 2", {4, 2, 0}}, {2, "4,2,1", {4, 2, 0}}, {2, "4,,2", {0}}, {2, "4;2", {0}}};
  for (const auto& each : cases) {
    ReturnProtectLocalData::Instance().trigger_time = 0;
    SetExtraMoves(each.levels, each.moves);
    Protect().CheckProtectOnReinstall(8, 2);
    EXPECT_EQ(MovesOf(int(each.expected.size())), each.expected) << each.moves;
  }
}

}  // namespace
