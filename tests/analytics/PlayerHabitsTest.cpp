// How long, how often and how smoothly somebody plays.
#include "analytics/play/FPSAnalyzer.h"
#include "analytics/play/UserTimeManager.h"
#include "analytics/ReportListener.h"
#include "core/utils/Screen.h"
#include "engine/loop/Time.h"
#include "level/statistics/LevelPassedData.h"
#include "level/statistics/UserDailyActiveEsManager.h"
#include "player/UserPrefs.h"
#include "support/Player.h"

namespace {

using analytics::FPSAnalyzer;
using analytics::UserTimeManager;
using level::LevelPassedData;
using player::User;
using Habits = level::UserDailyActiveEsManager;

// Hears the names of all reports.
struct PlayerHabitsTest : tests::Player, analytics::ReportListener {
  std::string told;
  void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
    told += event;
    for (const auto& [name, value] : parameters) {
      if (name == "medianFps" || name == "below30Percent") told += " " + value;
    }
    told += "; ";
  }

  static void Play(double minutes) {
    auto& clock = UserTimeManager::Instance();
    const auto steps = int(minutes * 60 / core::Utils::GetFixedUnscaledDeltaTime());
    // One step more than counted, so that rounding in the division cannot leave the time short.
    for (int i = 0; i <= steps; ++i) clock.OnFixedUpdate();
  }
};

TEST_F(PlayerHabitsTest, EverySecondCountsOnce) {
  UserTimeManager& clock = UserTimeManager::Instance();
  clock.Init();
  Play(4);
  for (int i = 0; i < 3; ++i) clock.OnAppForeground();  // in the background meanwhile, for a night perhaps
  EXPECT_NEAR(user().TodayPlayerActiveTime, 240, 1);
  Play(7);
  EXPECT_EQ(told, "user_engagement; ");
  // 4 and 7 minutes are 660 seconds, yet this value stands at 600: it lags behind, while
  // UserCurrentDayPlayTime has them all after SetLocalizationTime. last7dailyPlayTime counts in
  // hours, hence 11 / 60.
  EXPECT_NEAR(user().TodayPlayerActiveTime, 600, 1);
  clock.SetLocalizationTime();
  EXPECT_NEAR(user().UserCurrentDayPlayTime, 660, 2);
  EXPECT_NEAR(LevelPassedData::Instance().last7dailyPlayTime.Get(LevelPassedData::Today()), 11 / 60.0, 0.01);
}

TEST_F(PlayerHabitsTest, LongDaysAreMarkedInTheirOrder) {
  const auto isMarked = [&](int event) { return user().HighQualityUserEventSwitchs.get(event); };
  UserTimeManager::Instance().Init();
  Play(16);
  EXPECT_TRUE(isMarked(User::currentDay_15_complete));
  EXPECT_FALSE(isMarked(User::currentDay_30_complete));
  user().UserCurrentDayPlayTime = 50 * 60;  // much at once
  UserTimeManager::Instance().Init();
  Play(1);
  // 50 minutes are past the mark of 45, but the mark of 30 is still missing, and marks are set
  // only in their order.
  EXPECT_FALSE(isMarked(User::currentDay_45_complete));
}

TEST_F(PlayerHabitsTest, OfTheLastWeek) {
  LevelPassedData& data = LevelPassedData::Instance();
  const int today = LevelPassedData::Today();
  user().Day_n = 4;
  user().AppTimeIsValid = true;
  EXPECT_EQ(Habits::GetAvg7DailyLevels(), -1);
  EXPECT_EQ(Habits::GetLikePlay(), -1);
  data.last7dayPassedLevel.Set(today - 3, 10);
  data.last7dayPassedLevel.Set(today - 1, 5);
  data.last7dayPassedLevel.Set(today, 100);      // not over yet
  data.last7dayPassedLevel.Set(today - 8, 100);  // too long ago
  data.last7dailyPlayTime.Set(today - 1, 3.6f);
  // 10 and 5 make 15: 5 for each of the three days before today, 7.5 for each of the two with
  // levels. The 100 of today and the 100 of eight days ago are left out.
  EXPECT_EQ(Habits::GetAvg7DailyLevels(), 5) << "on each of three days";
  EXPECT_EQ(Habits::GetAvg7ActivityDailyLevels(), 7.5f) << "on each of two";
  // 3.6 hours out of the 72 that three days have.
  EXPECT_EQ(Habits::GetLikePlay(), 0.05f);
  user().AppTimeIsValid = false;
  EXPECT_EQ(Habits::GetAvg7DailyLevels(), -2);
  EXPECT_EQ(Habits::GetLikePlay(), 0.05f) << "as it was known last";

  for (int i = 0; i < 10; ++i) {
    data.OnLevelEntered();
    // Only the first offer of a level counts, and 84 is not close enough. That leaves nine levels,
    // of which those with i from 1 to 3 carry a true.
    data.OnMovesOffered(i == 0 ? 84 : 90, 1, i < 4);
    data.OnMovesOffered(90, 1, true);  // the second one of the level
  }
  EXPECT_EQ(Habits::GetCostWill(), -1) << "nine were close to a win";
  data.OnLevelEntered();
  data.OnMovesOffered(85, 0, true);
  // The level at 85 is the tenth that is close, which is enough for a value: 4 of 10 give 0.4.
  EXPECT_EQ(Habits::GetCostWill(), 0.4f);
}

TEST_F(PlayerHabitsTest, ASlowLevelIsReportedOnce) {
  FPSAnalyzer& frames = FPSAnalyzer::Instance();
  const auto play = [&](std::initializer_list<int> rates) {
    frames.StartRecording();
    for (const int rate : rates) {
      // Slightly more than two seconds at each rate: 41 frames at 20 a second, for instance.
      for (int i = 0; i <= 2 * rate; ++i) frames.AddFrame(1.0f / float(rate));
      // A frame of ten minutes must be left out, or it would spoil the rates.
      frames.AddFrame(600);  // he was away
    }
    frames.StopRecording();
    return std::exchange(told, {});
  };
  EXPECT_EQ(play({}), "");
  EXPECT_EQ(play({60, 25, 25}), "");
  const std::string slow = play({20, 22, 24, 40});
  EXPECT_TRUE(slow.starts_with("GameEnd_FPS_Info 2")) << slow;
  // 20, 22 and 24 lie below 30 and 40 does not: three of four are 75 percent.
  EXPECT_NE(slow.find(" 75;"), std::string::npos) << slow;
  // Slower still, but the one report has already been made.
  EXPECT_EQ(play({10, 10}), "");
}

}  // namespace
