// Cups: each win counts once, each point is paid once, and no run takes anything from the next.

#include "activities/achievements/AchievementManager.h"
#include "core/time/TimeUtils.h"
#include "engine/loop/Loop.h"
#include "level/windows/LevelWindowEvents.h"
#include "net/GameServer.h"
#include "net/GameServerManager.h"
#include "player/UserAvatarData.h"
#include "rewards/RewardManager.h"
#include "support/Comes.h"
#include "support/Content.h"
#include "support/Server.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace activities;
using core::DateTime;
using net::GameServer;
using enum AchievementType;

struct AchievementTest : tests::TimedEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics/achievements.json")};
  AchievementManager& cups = AchievementManager::Instance();
  AchievementTest()
      : TimedEvents({"AchievementTable", "AchievementPointRewardTable", "TimeActivityExtendTable",
                     "HeadIconChooseTable"}) {
    user().MaxLevel = 40;
  }
  void Win(AchievementType type, int times = 1) {
    while (times-- > 0) cups.TryAddProgress(type);
  }
  int Points() {
    cups.GrantPointOnPageOpen();
    return cups.GetCurrentAchievementPoint();
  }
};

TEST_F(AchievementTest, CupsGetFinerAndAreWorthPointsOnce) {
  Begin();
  Win(ChampionsLeague);  // levels at 1, 2, 4 and 6 wins
  EXPECT_EQ(cups.GetCup(ChampionsLeague).level, 1);
  Win(ChampionsLeague, 2);
  const AchievementCup cup = cups.GetCup(ChampionsLeague);
  EXPECT_EQ(cup.level, 2);
  EXPECT_EQ(cup.progress, 1);
  EXPECT_EQ(cup.needed, 2);
  EXPECT_EQ(Points(), 15);
  EXPECT_EQ(Points(), 15);
  StartAnew();
  EXPECT_EQ(Points(), 15);
  EXPECT_EQ(cups.GetTotalProgress(ChampionsLeague), 3);

  Win(ChampionsLeague, 100);
  Win(ChampionsClash, 2);  // twice a run is all that there is
  Win(OceanTreasure);      // has no cup
  EXPECT_TRUE(cups.GetCup(ChampionsLeague).IsFull());
  EXPECT_EQ(cups.GetCupSprite(ChampionsClash, 1), "ui_achievement_cup_9_2");
  EXPECT_EQ(cups.GetCupSprite(ChampionsClash, 2), "ui_achievement_cup_9_4");
  EXPECT_EQ(Points(), 100);
}

TEST_F(AchievementTest, ALargeGiftComesAtOnceASmallOneAsThePlayerLooks) {
  Begin();
  const int coins = user().Gems;
  Win(ChampionsLeague);
  EXPECT_EQ(user().Gems, coins);
  Points();
  EXPECT_EQ(user().Gems, coins + 100);
  Win(ChampionsLeague, 5);
  Win(TennisDuel, 8);
  const auto& frames = player::UserAvatarData::Instance().achievementUnlockFrameList;
  EXPECT_TRUE(frames.Contains(cups.GetCurHeadIcon()));
  const int withGifts = user().Gems;
  EXPECT_GT(withGifts, coins + 100);
  EXPECT_EQ(Points(), 100);
  StartAnew();
  EXPECT_EQ(Points(), 100);
  EXPECT_EQ(user().Gems, withGifts);
}

TEST_F(AchievementTest, TheNextRunBeginsAnewWithAnotherFrame) {
  Begin();
  Win(ChampionsLeague, 6);
  Win(TennisDuel, 8);
  const int frame = cups.GetCurHeadIcon();
  Points();
  user().FixAppTime(user().AppTime.Get().AddDays(31));
  for (int i = 0; i < 20 && cups.GetTotalProgress(TennisDuel) > 0; ++i) {
    Check();
    ui::GUIManager::Instance().CloseAllUI();
  }
  EXPECT_EQ(cups.State(), ActivityState::ON);
  EXPECT_EQ(cups.GetTotalProgress(TennisDuel), 0);
  EXPECT_EQ(Points(), 0);
  const int next = cups.GetCurHeadIcon();
  EXPECT_NE(next, frame);
  auto& data = AchievementDiffcultyData::Instance();
  data.CurRewardID = data.CurHeadIcon = 0;  // as another phone had it, which hadn't begun the run
  Check();
  EXPECT_EQ(cups.GetCurHeadIcon(), next);
  EXPECT_TRUE(player::UserAvatarData::Instance().achievementUnlockFrameList.Contains(frame));
}

TEST_F(AchievementTest, ItsGreetingWaitsForTheNextRunWhereThisOneIsNearlyOver) {
  const auto greets = [] {
    for (int i = 0; i < 5; ++i) Check();
    return ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::ACHIEVEMENT_OPEN);
  };
  user().AppTime = DateTime(2026, 12, 29);
  Begin();
  ASSERT_EQ(cups.State(), ActivityState::ON);
  EXPECT_FALSE(greets());
  Win(TennisDuel);
  End();
  user().FixAppTime(DateTime(2027, 1, 2));
  Begin();
  ASSERT_EQ(cups.State(), ActivityState::SETTLE);
  EXPECT_FALSE(greets()) << "first comes the end of the last one";
  for (int i = 0; i < 20 && cups.State() != ActivityState::ON; ++i) {
    ui::GUIManager::Instance().CloseAllUI();
    Check();
  }
  EXPECT_TRUE(greets());
}

TEST_F(AchievementTest, CupsBelongToTheirRunOnEachPhone) {
  Begin();
  Win(TennisDuel, 4);
  const int points = Points();
  ChangePhone();
  EXPECT_EQ(cups.GetTotalProgress(TennisDuel), 4);
  EXPECT_EQ(Points(), points);
  user().FixAppTime(user().AppTime.Get().AddDays(31));
  for (int i = 0; i < 20 && cups.GetTotalProgress(TennisDuel) > 0; ++i) {
    Check();
    ui::GUIManager::Instance().CloseAllUI();
  }
  ChangePhone();
  EXPECT_EQ(cups.GetTotalProgress(TennisDuel), 0);
  EXPECT_EQ(Points(), 0);
}

TEST_F(AchievementTest, ALastPageDoesntEndTheNextRunThatHasBegunOnAnotherPhone) {
  Begin();
  Win(ChampionsLeague);
  user().FixAppTime(user().AppTime.Get().AddDays(31));
  Check();
  ASSERT_EQ(cups.State(), ActivityState::SETTLE);
  const auto goOn = [] { Check(), ui::GUIManager::Instance().CloseAllUI(); };
  ChangePhone();
  for (int i = 0; i < 20 && cups.State() != ActivityState::ON; ++i) goOn();
  ASSERT_EQ(cups.State(), ActivityState::ON);
  ChangePhone(true);
  for (int i = 0; i < 5; ++i) goOn();
  EXPECT_EQ(cups.State(), ActivityState::ON);
}

TEST_F(AchievementTest, WithoutSettingsThereIsNothingToWin) {
  const tests::Topics none("{}");
  Begin();
  EXPECT_FALSE(cups.ActivityIsOpen());
  Win(TennisDuel);
  EXPECT_EQ(Points(), 0);
}

// ---------------------------------------------------------------- with a server

struct AchievementServerTest : AchievementTest {
  tests::Server server;
  AchievementServerTest() {
    net::GameServerManager::Instance();
    server.Rows("insert into sessions values('one', 'P1')");
    server.Rows("insert into players(uid, name, level) values('P1', 'Ann', 40)");
    user().QNServer_UserID = "P1";
    user().Token = "one";
    server.SetTime(DateTime(2026, 3, 10, 12));
    Begin();
  }
  ~AchievementServerTest() override { GameServer::Instance().OnAppQuit(); }
  template <class Condition>
  static bool Comes(Condition condition) {
    return tests::Comes(condition, [] { GameServer::Instance().OnUpdate(); });
  }
  void Connect() {
    ASSERT_TRUE(Comes(&GameServer::IsConnected));
    core::EventDispatcher::Notify(net::event::OnConnectedGameServer);
  }
  int OnServer(const char* kind) {
    const auto rows =
        server.Rows(std::string("select total from achievements where uid='P1' and kind='") + kind + "'");
    return rows.empty() ? -1 : int(rows[0]["total"].AsInt());
  }
};

TEST_F(AchievementServerTest, AWinBeforeTheServerAnswersCountsOnce) {
  const int64_t end = int64_t(cups.RemainTime()) + core::TimeUtils::DateTimeToTimestamp(user().AppTime);
  server.Rows("insert into achievements values('P1', 'tennis_duel', 2, 1, " + std::to_string(end) + ")");
  Win(TennisDuel);
  EXPECT_EQ(cups.GetTotalProgress(TennisDuel), 0);
  Connect();
  ASSERT_TRUE(Comes([&] { return OnServer("tennis_duel") == 3; }));
  EXPECT_EQ(cups.GetTotalProgress(TennisDuel), 3);
}

// There the connection comes before the cloud has said that a run is on.
TEST_F(AchievementServerTest, OnANewPhoneTheWallStandsWithoutAnotherConnection) {
  const core::DateTime now = user().AppTime;
  user().FixAppTime(now.AddDays(-60));
  Connect();
  user().FixAppTime(now);
  EXPECT_FALSE(cups.SelfDataInit());
  core::EventDispatcher::Notify(level::event::OnApplyDataEnd);
  EXPECT_TRUE(Comes([&] { return cups.SelfDataInit(); }));
}

TEST_F(AchievementServerTest, TheLastCupsArePaidWithoutAnAnswer) {
  Win(TennisDuel);
  user().FixAppTime(user().AppTime.Get().AddSeconds(cups.RemainTime() + 60));
  Check();
  EXPECT_EQ(cups.State(), ActivityState::SETTLE);
  EXPECT_EQ(cups.GetTotalProgress(TennisDuel), 1);
  EXPECT_GT(Points(), 0);
}

TEST_F(AchievementServerTest, WhatCouldNotBeReportedIsReportedLater) {
  Connect();
  ASSERT_TRUE(Comes([&] { return OnServer("water_race") == 0; }));
  server.Next("10077", "fail", {{"times", 1}});
  Win(WaterRace, 2);
  ASSERT_TRUE(Comes([&] { return server.Asked("10077") >= 2; }));
  EXPECT_EQ(OnServer("water_race"), 0);
  Connect();
  ASSERT_TRUE(Comes([&] { return OnServer("water_race") == 2; }));
  EXPECT_EQ(cups.GetTotalProgress(WaterRace), 2);
}

}  // namespace
