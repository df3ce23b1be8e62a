/*
 * Plays the whole game against a server of the test's own and checks what goes up to the cloud,
 * when it goes, and which game stays if two copies differ. A test waits until QNDataSyncManager is
 * in step, changes something and waits until DbServerManager is at rest; then it reads the
 * server's storage table, or ends the game and starts it again. Failures and delays are set on the
 * server before the requests they are meant for. The waits matter: an upload still under way would
 * mix with what is measured next.
 */
#include <map>

#include "account/LinkedAccountsData.h"
#include "activities/Activities.h"
#include "activities/race/RaceHost.h"
#include "activities/TimeActivityControllerManager.h"
#include "analytics/ReportListener.h"
#include "app/AppFacade.h"
#include "app/AppStateManager.h"
#include "app/device/Platform.h"
#include "app/LevelEntry.h"
#include "board/moves/FSM.h"
#include "core/Encoding.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "exploration/FogExplorationActivityManager.h"
#include "level/LevelManager.h"
#include "level/windows/end/UICtrlGameFailed.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "records/LevelConfig.pb.h"
#include "storage/StorageManager.h"
#include "story/PlayEvent.h"
#include "support/CloudPlayer.h"
#include "support/OverHome.h"
#include "support/WholeGame.h"
#include "trial/TrialGames.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace {

using engine::Json;
using net::DbServerManager;
using net::QNDataSyncManager;
using storage::UserDataType;
using tests::SetHammers;

struct StandIn {
  tests::Server server;
  StandIn() { app::TrialGames::Use("anna"); }
  // The current service is shared by the process, so it is taken away for the tests that follow.
  ~StandIn() { app::GamesService::SetCurrent(nullptr); }
};
// The order of the bases counts. StandIn is built before WholeGame and destroyed after it, so the
// server and the games service are there before the game and outlast it.
struct CloudGameTest : StandIn, tests::WholeGame {};

TEST_F(CloudGameTest, AsLongAsNothingHappensNothingIsSent) {
  const auto pass = [](int seconds) {
    // Counts in steps of the loop: if a step were 0.02 seconds long, 120 seconds would be about
    // 6000 steps.
    engine::Loop::RunSteps(int(float(seconds) / engine::Time::StepLength()));
  };
  ASSERT_TRUE(Comes([] { return QNDataSyncManager::Instance().IsInStep(); }));
  // Two minutes for what the start still has to send. Only the minute after the snapshot is
  // measured.
  pass(120);
  ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }));
  const auto kept = [this] {
    std::map<std::string, std::string> texts;
    for (const Json& row : server.Rows("select * from storage"))
      texts[row["key"].AsString()] = row["value"].AsString();
    return texts;
  };
  const auto before = kept();
  pass(60);
  EXPECT_EQ(kept(), before);
}

TEST_F(CloudGameTest, WhatChangedGoesUpOnceAsHeLeaves) {
  ASSERT_TRUE(Comes([] { return QNDataSyncManager::Instance().IsInStep(); }));
  DbServerManager::Instance().UpdateAllDirtyData();  // a new player's first records take two requests
  ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }));
  // The server forgets what it was asked so far, so the count below holds just the requests of
  // this pause.
  server.Forget();
  player::User::Instance().Gems += 100;
  app::AppFacade::Instance().OnPause(true);
  ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }));
  EXPECT_EQ(server.Asked("/qn/user/me/text_storage/bulk"), 1);
  app::AppFacade::Instance().OnPause(false);

  // Some phones tell first that the window has lost the focus.
  engine::Loop::RunSteps(10);  // he is back, and the cloud is asked for news
  ASSERT_TRUE(Comes([] { return QNDataSyncManager::Instance().IsInStep(); }));
  ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }));
  const auto version = [] {
    return net::CloudSyncData::Instance().Find(UserDataType::user_goldcount)->version.Get();
  };
  const int64_t before = version();
  player::User::Instance().Gems += 100;
  engine::Loop::FocusChanged().Notify("focus", false);
  app::AppFacade::Instance().OnPause(true);
  ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }));
  // Losing the focus and pausing both come before the upload is at rest, yet the version of the
  // record may rise by one only. Two uploads of the same change would make it two.
  EXPECT_EQ(version(), before + 1);
  app::AppFacade::Instance().OnPause(false);
  engine::Loop::FocusChanged().Notify("focus", true);
}

TEST_F(CloudGameTest, WhoCantReachTheCloudGoesOnFromTheCopyAtTheGamesService) {
  const auto signIn = [] {
    account::LinkedAccountsData::Instance().SetChannelAccount(app::LoginChannelType::google_play_games,
                                                              {.uid = "anna"}, true, "");
  };
  const auto owned = [] {
    return DbServerManager::Instance().GetLevelEndSerializedData();
  };  // parked or landed
  ASSERT_TRUE(Comes([] { return QNDataSyncManager::Instance().IsInStep(); }));
  signIn();
  player::User::Instance().Gems = 2500, SetHammers(3);
  ASSERT_TRUE(EnterLevel(1));
  while (player::User::Instance().MaxLevel == 1) Move();
  // The level has to be quite over before its data is noted, as this is what the copy must give
  // back.
  ASSERT_TRUE(
      Comes([] { return level::LevelManager::Instance().GameState() == board::LevelPlayState::enQuit; }));
  const auto won = owned();
  // The cloud fails in two ways: its records can't be read, or the player can't even sign in. Both
  // have to lead to the copy.
  for (const char* fails : {"/qn/user/me/storage/*", "/qn/user/login"}) {
    End();
    // Makes the phone a new one, after End so that the running game can't write its records again:
    // each module is emptied, the storage is let go, and a new folder takes its place.
    for (storage::IStorageModule* module : storage::IStorageModule::All()) module->Clear();
    storage::StorageManager::Instance().Dispose();
    const tests::TemporaryFolder other;
    app::Platform::SetDeviceId(app::Platform::Instance().DeviceId);  // the same one, and nothing on it
    server.Forget();
    // So many times that no retry gets through while the test runs.
    server.Next(fails, "fail", {{"times", 100'000}});
    Start(true);
    EXPECT_TRUE(Comes([] { return player::User::Instance().MaxLevel == 2; })) << fails;
    EXPECT_EQ(owned(), won) << fails;
    // More than the 2500 he had before the level, so the prize of the win is in the copy too.
    EXPECT_GT(player::User::Instance().Gems, 2500) << fails;
  }
}

// Also when some of it comes late.
TEST_F(CloudGameTest, WhoHasAGameDoesntBeginAnewOnANewPhone) {
  ASSERT_TRUE(Comes([] { return QNDataSyncManager::Instance().IsInStep(); }));
  player::User::Instance().MaxLevel = 20;
  DbServerManager::Instance().UpdateAllDirtyData();
  ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }));
  End();
  for (storage::IStorageModule* module : storage::IStorageModule::All()) module->Clear();
  storage::StorageManager::Instance().Dispose();
  const tests::TemporaryFolder other;
  app::Platform::SetDeviceId(app::Platform::Instance().DeviceId);  // the same one, and nothing on it
  // One record fails four times before it comes, while the others arrive. The start must not take
  // the gap for a new player.
  server.Next("/qn/user/me/storage/savingpot", "fail", {{"times", 4}, {"wait", 1.3}});
  // Made before Start, so that it hears the first report of the level. One entry of 20 is
  // expected; a report of a beginner's level before it would make two.
  struct : analytics::ReportListener {
    void OnReportToTests(std::string_view event, double value) override {
      if (event == "game_level") levels.push_back(int(value));
    }
    std::vector<int> levels;
  } experiments;
  Start(false);
  EXPECT_TRUE(IsAtHome());
  EXPECT_EQ(player::User::Instance().MaxLevel, 20);
  EXPECT_EQ(experiments.levels, std::vector{20}) << "they never take him for a beginner";
}

// A tablet lies there with the game open. Each upload of it would close the pages that he has open on his phone.
struct RivalsTest : StandIn, tests::WholeGame {
  RivalsTest() : WholeGame(true, 200) {}
  // This filter is static and would otherwise hide pages from the tests that come after.
  ~RivalsTest() override { activities::TimeActivityControllerManager::OnlyPagesOf.clear(); }
  static void Pass(double seconds) {
    // Moves the game's clock on at once, then gives the game three seconds to notice.
    player::User::Instance().FixAppTime(player::User::Instance().AppTime.Get().AddSeconds(seconds));
    tests::Windows::Wait(3);
  }
};

TEST_F(RivalsTest, WhoPlayOnAtHomeSendNothing) {
  constexpr std::string_view kLand = "FogExploration";
  constexpr std::string_view kOthers[] = {"GemDash", "champions_clash", "weekly_contest_activity",
                                          "sorvane_ascent_activity", kLand};
  ASSERT_TRUE(Comes([] { return QNDataSyncManager::Instance().IsInStep(); }));
  int seen = 0;
  for (activities::ActivityManagerBase* event : activities::ActivityList::All().Everything()) {
    const std::string name = event->Def.ActivityName;
    // Races are known by their type, the others by name. The rest are passed over.
    if (!dynamic_cast<activities::RaceHost*>(event) && !std::ranges::count(kOthers, name)) continue;
    SCOPED_TRACE(name);
    activities::TimeActivityControllerManager::OnlyPagesOf = name;
    // Goes a minute past the opening: an event that opens in 100 seconds is reached by a jump of
    // 160, and one with nothing left to wait for by 60.
    Pass(std::max(0.0, event->GetSecondsToNextOpen()) + 60);
    if (!event->IsRunning()) continue;
    tests::TakePart(*event);
    if (name == kLand) exploration::Event().ChangeEnergyCount(-40);  // it grows again
    tests::LeaveAllWindows();
    // Taking part does send something. That has to land, with a minute for what follows it, before
    // the snapshot; the ten minutes after it must add nothing.
    Comes([] { return DbServerManager::Instance().IsAtRest(); });
    tests::Windows::Wait(60);
    Comes([] { return DbServerManager::Instance().IsAtRest(); });
    // Sorted by key in both snapshots, since the rows are compared by index.
    const auto before = server.Rows("select key, value from storage order by key");
    tests::Windows::Wait(600);
    Comes([] { return DbServerManager::Instance().IsAtRest(); });
    const auto after = server.Rows("select key, value from storage order by key");
    // Compared inside EXPECT_TRUE, so a failure prints the key and not two long encoded values.
    for (size_t i = 0; i < after.size(); ++i)
      EXPECT_TRUE(after[i]["value"].AsString() == before[i]["value"].AsString())
          << after[i]["key"].AsString();
    ++seen;
  }
  // Events that don't run are skipped, so without this the test could pass having looked at none.
  EXPECT_GE(seen, 5) << "which events are open goes by the calendar";
}

struct TwoPhonesTest : StandIn, tests::WholeGame {
  static constexpr int kLevel = 12, kOtherPhone = 77;
  TwoPhonesTest() : WholeGame(true, kLevel) {}
  static auto& user() { return player::User::Instance(); }
  bool hasGoneOn = false;  // here, too
  // He has made two moves here; then it is won on another phone, whose records come as late as that.
  void IsWonElsewhere(const char* late, double seconds) {
    ASSERT_TRUE(Comes([] { return QNDataSyncManager::Instance().IsInStep(); }));
    app::PlayLevel(kLevel);
    ASSERT_TRUE(LevelBegins(kLevel));
    for (int i = 0; i < 2; ++i) Move();
    ASSERT_TRUE(Comes([] { return board::FSM::Instance().IsFinished(); }));
    DbServerManager::Instance().UpdateAllDirtyData();
    ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }));
    if (hasGoneOn) {  // without a connection
      // The upload of the 50 gems fails, so they are known here alone and the two games differ.
      server.Next("/qn/user/me/text_storage/bulk", "fail", {{"times", 9}});
      user().Gems += 50;
    }
    net::CloudRecordState& levels = net::CloudSyncData::Instance().Edit(UserDataType::level_config);
    levels.otherPhone = kOtherPhone;
    // The game ends before the server's row is changed, so it can't send its own record over the
    // other phone's. The delay is set before Start, which is what asks for the records.
    End();
    Reaches(kLevel + 1);
    server.Next(late, "", {{"wait", seconds}});
    Start(false);
  }
  // On the other phone.
  void Reaches(int level) {
    Game::Proto::ConfLevelConfigData record;
    record.ParseFromString(core::Base64Decode(
        server.Rows("select value from storage where key='level_config'")[0]["value"].AsString()));
    record.set_maxlevel(level);
    std::string bytes = record.SerializeAsString();
    const net::CloudVersion here = net::CloudVersion::Of(bytes);
    // The new version names the other phone as the last writer and keeps the phone before it with
    // its number. If the row has number 5 from phone 3, it becomes 6 from 77, with 3 and 5 beside
    // it. A second call makes it 7 from 77 and leaves 3 and 5 as they are, because 77 wrote last.
    const bool isFirst = here.phone != kOtherPhone;
    net::CloudVersion{here.number + 1, kOtherPhone, isFirst ? here.phone : here.otherPhone,
                      isFirst ? here.number : here.otherNumber}
        .AddTo(bytes);
    server.Rows("update storage set value='" + core::Base64Encode(bytes) + "' where key='level_config'");
  }
};

TEST_F(TwoPhonesTest, ALevelThatIsWonElsewhereDoesntComeBack) {
  // The late record isn't the one with the level, so the win is known in time and the begun level
  // isn't opened again.
  IsWonElsewhere("/qn/user/me/storage/savingpot", 3);
  EXPECT_TRUE(IsAtHome());
  EXPECT_EQ(user().MaxLevel, kLevel + 1);
}

TEST_F(TwoPhonesTest, WhoHasGoneOnHereTooIsToldWhichGameStays) {
  hasGoneOn = true;
  // The same as in the test before, but for the gems won here meanwhile. The other game still
  // stays, and now he is told.
  IsWonElsewhere("/qn/user/me/storage/savingpot", 3);
  EXPECT_EQ(user().MaxLevel, kLevel + 1);
  EXPECT_TRUE(Comes([] { return ui::UICtrlCommonConfirmTip::UICtrl(); }));
}

TEST_F(TwoPhonesTest, WhoStandsInItIsLedHome) {
  const int lives = user().Lives;
  // Here the record of the level itself is late. The game starts from what the phone has, puts him
  // back into the level, and learns only then that it is won.
  IsWonElsewhere("/qn/user/me/storage/level_config", 5);
  EXPECT_TRUE(app::AppStateManager::Instance().IsGamePlayState());
  // A limit in real time, so that a record that never comes fails the test and doesn't hang it.
  const double end = engine::Time::Real() + 20;
  while (user().MaxLevel == kLevel && engine::Time::Real() < end) Comes([] { return IsAtHome(); });
  EXPECT_EQ(user().MaxLevel, kLevel + 1);
  // Being led out must not cost a life, as losing would.
  EXPECT_EQ(user().Lives, lives);
  EXPECT_TRUE(IsAtHome());
  EXPECT_TRUE(Comes([] { return ui::UICtrlCommonConfirmTip::UICtrl(); })) << "and told why";
}

TEST_F(TwoPhonesTest, WhoLooksAtAPageOfHomeIsToldWhyItHasGone) {
  ASSERT_TRUE(Comes([] { return QNDataSyncManager::Instance().IsInStep(); }));
  // The server needs a row of the level for Reaches to change, and no upload may follow that would
  // undo the change.
  DbServerManager::Instance().UpdateAllDirtyData();
  ASSERT_TRUE(Comes([] { return DbServerManager::Instance().IsAtRest(); }));
  tests::LeaveAllWindows();
  ASSERT_TRUE(ui::GUIManager::Instance().OpenUI("UICtrlTabSetting"));
  net::CloudSyncData::Instance().Edit(UserDataType::level_config).otherPhone = kOtherPhone;
  Reaches(kLevel + 1);
  // The game keeps running here, so a connection that comes back is what makes it ask the cloud
  // again.
  QNDataSyncManager::Instance().OnConnectivityChange(true);
  ASSERT_TRUE(Comes([] { return user().MaxLevel == kLevel + 1; }));
  EXPECT_TRUE(Comes([] { return ui::UICtrlCommonConfirmTip::UICtrl(); }));
}

// He goes on with it, puts the phone away, and wins more on the other one.
TEST_F(TwoPhonesTest, WhatHasWaitedForHimIsAskedForAnew) {
  IsWonElsewhere("/qn/user/me/storage/level_config", 5);
  Move();
  // Two seconds more than the delay, so the late answer has come by then. He has made a move since
  // the start, and so he stays in the level.
  const double later = engine::Time::Real() + 7;
  Comes([later] { return IsAtHome() || engine::Time::Real() > later; });
  EXPECT_TRUE(app::AppStateManager::Instance().IsGamePlayState());
  app::AppFacade::Instance().OnPause(true);
  Reaches(kLevel + 6);
  app::AppFacade::Instance().OnPause(false);
  const double end = engine::Time::Real() + 20;
  while (user().MaxLevel == kLevel && engine::Time::Real() < end) Comes([] { return IsAtHome(); });
  // It has to be 18, from the new question, and not the 13 that was waiting.
  EXPECT_EQ(user().MaxLevel, kLevel + 6);
}

TEST_F(TwoPhonesTest, WhoHasEndedItSeesItsLastPage) {
  IsWonElsewhere("/qn/user/me/storage/level_config", 4);
  // Given up before the late record comes. Its arrival must not close the page that tells him he
  // has failed.
  level::LevelManager::Instance().State = board::CurLevelState::GiveUp;
  const double later = engine::Time::Real() + 6;
  Comes([later] { return IsAtHome() || engine::Time::Real() > later; });
  EXPECT_TRUE(level::UICtrlGameFailed::UICtrl());
}

struct QuitGameTest : CloudGameTest {};  // of a process of its own: the game is over

TEST_F(QuitGameTest, WhatChangedLastGoesUpBeforeTheEnd) {
  const auto items = [this] {
    return server.Rows("select value from storage where key='backpack'")[0]["value"].AsString();
  };
  ASSERT_TRUE(Comes([] { return QNDataSyncManager::Instance().IsInStep(); }));
  // The table must have rows before items() takes the first one it finds.
  ASSERT_TRUE(Comes([&] { return !server.Rows("select * from storage").empty(); }));
  const std::string before = items();
  SetHammers(7);
  app::AppFacade::Instance().OnAppQuit();
  // Read straight after OnAppQuit, without a wait: the upload has to be done when that call
  // returns, since no frame follows it.
  EXPECT_NE(items(), before);
}

}  // namespace
