// Reports on their way: from the game over the disk to the server, whatever comes between.
//
// MATCH3_KILLS=500 kills the game that often.
#include "analytics/reports/BuryingPointMgr.h"

#include <random>
#include <thread>

#include "analytics/reports/ESTableData.h"
#include "analytics/reports/EventUpload.h"
#include "app/device/Platform.h"
#include "core/SerialQueue.h"
#include "db/Table.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "player/UserPrefs.h"
#include "support/Comes.h"
#include "support/Consent.h"
#include "support/FullDisk.h"
#include "support/KilledProcess.h"
#include "support/Player.h"
#include "support/Server.h"

namespace {

using analytics::BuryingPointMgr;
using analytics::ESTableData;
using analytics::EventUpload;
using analytics::Report;
using core::SerialQueue;
using engine::Json;
using tests::Answer;
using tests::Comes;
using tests::kAgreed;
using tests::kNotAsked;
using tests::kRefused;

// The base is built before the server and torn down after it, so reports begin only once both are
// there, and the destructor's body ends them while both still live.
struct ReportsTest : tests::Player {
  tests::Server server;

  ReportsTest() {
    analytics::Outbox::Pause = 0.02;
    Answer(kAgreed);
    Begin();
  }
  ~ReportsTest() override { End(), analytics::Outbox::Pause = 1; }
  // Static, as ReportsKillTest calls it without a fixture. End() and then Begin() stand for
  // closing the game and starting it again within one process.
  static void Begin() {
    BuryingPointMgr::Instance().Start();
    BuryingPointMgr::Instance().StartReadEvents();
  }
  static void End() {
    BuryingPointMgr::Instance().OnDestroy();
    SerialQueue::Finish();
  }

  // Time for the game to see what the player has answered, however busy the machine is.
  static void LookAround() {
    for (int i = 0; i < 10; ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(25));  // longer than the outbox rests
      engine::Loop::RunSteps(1);
    }
  }
  int Arrived() {
    // Rows are counted, not names, so a report that was stored twice makes the count too high, and
    // a test that waits for equality fails.
    return int(server.Rows("select count(*) n from reports where name<>'first_open'")[0]["n"].AsInt());
  }
  std::string Names() {
    std::string names;
    for (const Json& row : server.Rows("select name from reports where name<>'first_open' order by rowid"))
      names += row["name"].AsString() + " ";
    return names;
  }
  Json Body(const std::string& name) {
    EXPECT_TRUE(Comes([&] { return Names().find(name) != std::string::npos; }));
    return Json::Parse(
        server.Rows("select body from reports where name='" + name + "'").at(0)["body"].AsString());
  }
};

TEST_F(ReportsTest, TellWhatHappenedAndToWhom) {
  user().MaxLevel = 17, user().Gems = 900;
  Report("game_start", {{"game_current_level", "12"},
                        {"ratio", "0.5"},
                        {"mode", "hard, and harder"},
                        {"area_name", "Café 🐧"},
                        {"hold_coins", "of another kind"},
                        {"last", ""}});
  // Changed after the report but before it is looked at: hold_coins must still be the 900 of the
  // moment of reporting, not 5.
  user().Gems = 5;
  const Json body = Body("game_start");
  // Parameters are given as text and arrive as numbers where they read as one: "12" becomes 12 and
  // "0.5" becomes 0.5, while "" stays text.
  EXPECT_EQ(body["game_current_level"], Json(12));
  EXPECT_EQ(body["ratio"], Json(0.5));
  EXPECT_EQ(body["mode"], Json("hard, and harder"));
  EXPECT_EQ(body["area_name"], Json("Café 🐧"));
  EXPECT_EQ(body["last"], Json(""));
  EXPECT_EQ(body["hold_coins"], Json(900)) << "what the player had then, and no parameter of that name";
  EXPECT_EQ(body["achieve_level"], Json(17));
  EXPECT_EQ(body["event_date"], Json("2026-03-10"));
  EXPECT_EQ(body["weekday"], Json(2));
  EXPECT_EQ(body["user_pseudo_id"], Json(user().PseudoID()));
  EXPECT_GE(body.Members().size(), 126u);
}

TEST_F(ReportsTest, ArriveOnceWhateverTheServerDoes) {
  int sent = 0;
  for (const char* what : {"fail", "cut", "lost", "twice"}) {
    server.Next("/datalog", what, {{"times", 2}});
    for (int i = 0; i < 30; ++i) Report("coins_gain", {{"count", std::to_string(++sent)}});
    // The count runs on through all four faults, so 30, 60, 90 and 120 rows are expected; a copy
    // left over from an earlier fault would spoil each later comparison.
    EXPECT_TRUE(Comes([&] { return Arrived() == sent; })) << what << " " << Arrived();
  }
  // Those that the server will never take are no longer sent.
  server.Forget();
  server.Next("/datalog", "fail", {{"status", 403}});
  Report("refused");
  EXPECT_TRUE(Comes([&] { return server.Asked("/datalog") > 0; }));
  // A condition that never holds makes this a plain wait: 0.2 seconds are ten pauses of the
  // outbox, time for a second attempt with the refused report if there were one.
  Comes([] { return false; }, 0.2);
  Report("taken");
  EXPECT_TRUE(Comes([&] { return Names().ends_with("taken "); }));
  EXPECT_EQ(Names().find("refused"), std::string::npos);
}

TEST_F(ReportsTest, WaitUntilThePlayerWasAsked) {
  Answer(kNotAsked);
  Report("app_launch");
  End(), Begin();
  EXPECT_FALSE(Comes([&] { return server.Asked("/datalog") > 0; }, 0.3));
  Answer(kAgreed);
  EXPECT_TRUE(Comes([&] { return Names() == "app_launch "; }));

  Answer(kNotAsked);
  Report("game_start");
  LookAround();
  Answer(kRefused);
  Report("game_end");
  // Each answer has to be seen before the next replaces it; otherwise the refusal could pass
  // unnoticed and game_start, still waiting, would be sent after all.
  LookAround();
  Answer(kAgreed);  // on second thoughts: what was refused is gone
  Report("app_quit");
  EXPECT_TRUE(Comes([&] { return Names() == "app_launch app_quit "; })) << Names();
}

TEST_F(ReportsTest, OfAWeekAgoAreGoneWhenNobodyHasAsked) {
  Answer(kNotAsked);
  Report("old");
  End();
  // Eight days after 10 March, the date on which the fixture's player reports. The game is ended
  // before the clock moves, so it is the new start that finds the old report.
  const core::StoppedClock later(core::DateTime(2026, 3, 18, 12, 0, 0, core::DateTimeKind::Utc));
  Begin();
  Report("new");
  Comes([] { return false; }, 0.1);
  Answer(kAgreed);
  EXPECT_TRUE(Comes([&] { return Names() == "new "; })) << Names();
}

TEST_F(ReportsTest, OfAPhoneThatIsNeverOnlineDontPileUp) {
  app::Platform::Instance().OnConnectivityChanged(false);
  Report("march");
  // From 10 March to 10 May are 61 days, and again 61 to 10 July. When the phone is online at
  // last, march is 122 days old and is dropped, while may with 61 is still sent.
  for (const auto& [month, name] : {std::pair{5, "may"}, {7, "july"}}) {
    End();
    const core::StoppedClock later(core::DateTime(2026, month, 10, 12, 0, 0, core::DateTimeKind::Utc));
    Begin();
    Report(name);
    Comes([] { return false; }, 0.1);
  }
  app::Platform::Instance().OnConnectivityChanged(true);
  EXPECT_TRUE(Comes([&] { return Names() == "may july "; })) << Names();
}

TEST_F(ReportsTest, OutliveAFullDisk) {
  {
    const tests::FullDisk disk;
    for (int i = 0; i < 100; ++i) Report("coins_gain");
    Comes([] { return false; }, 0.1);
  }
  EXPECT_TRUE(Comes([&] { return Arrived() == 100; }));
}

TEST_F(ReportsTest, OfEarlierVersionsAreReadAsTheyAre) {
  End();
  {
    db::SqliteConnection old(engine::Files::PersistentFolder() + "/gameevents.db");
    old.Execute(
        "drop table if exists estable;"
        "create table estable(EventId TEXT, EventName TEXT, ParamData TEXT, LogTime TEXT, TimeStamp TEXT,"
        " MaxLevel INTEGER, Day_N INTEGER, version INTEGER)");
    // These stand before the one that matters and have neither parameters nor times. None of the
    // 25 arrives, and game_end must get past them.
    for (int i = 0; i < 25; ++i)
      old.Execute("insert into estable values('b" + std::to_string(i) +
                  "', 'BannerAD_Show', null, '', '', 3, 1, 1)");
    // 23:30 at five hours behind UTC is 04:30 on 2 March, a Monday, though LogTime says the first.
    // The parameters lie in one text, name and value parted by a comma.
    old.Execute(
        "insert into estable values('a', 'game_end', 'status,complete', '2026-03-01',"
        " '2026-03-01T23:30:00.0000000-05:00', 3, 2, 1)");
  }
  user().Gems = 77;
  Begin();
  const Json body = Body("game_end");
  EXPECT_EQ(body["status"], Json("complete"));
  EXPECT_EQ(body["hold_coins"], Json(77));
  EXPECT_EQ(body["weekday"], Json(1)) << "Monday already, in UTC";
  EXPECT_EQ(body["app_time"], Json("1970-01-01T00:00:00.0000000"));
  EXPECT_EQ(Arrived(), 1) << "others hold nobody back";
}

TEST_F(ReportsTest, OldErrorsAreNotSent) {
  const Json facts = Json::Object{{"app_info_version_name", "2.0"}, {"app_info_version_code", "20"}};
  // An empty body stands for nothing to send. The second trace differs from the first just in its
  // version, the third just in its day: 129 days before 10 March instead of nine.
  const auto isSent = [&](const char* trace, const char* day) {
    return !EventUpload::Body({{.EventName = "app_exception", .ParamData = trace, .LogTime = day}}, facts)
                .empty();
  };
  EXPECT_TRUE(isSent("trace,at x version:2.0 versionCode:20", "2026-03-01"));
  EXPECT_FALSE(isSent("trace,at x version:1.9 versionCode:19", "2026-03-01"));
  EXPECT_FALSE(isSent("trace,at x version:2.0 versionCode:20", "2025-11-01"));
}

TEST_F(ReportsTest, SomeAreToldByAShareOfThePlayers) {
  // The rows show the borders: for Collection_Card_Claim segment 99 is told and 100 isn't, nor is
  // -5. Paying or being good lets others through at segments where they are otherwise kept back.
  const struct {
    const char* name;
    int segment;
    bool isPaying, isGood, isTold;
  } cases[] = {
      {"game_start", 9999, false, false, true},
      {"Collection_Card_Claim", 99, false, false, true},
      {"Collection_Card_Claim", 100, false, false, false},
      {"Collection_Card_Claim", -5, false, false, false},
      {"Replay_Upload_New", 500, true, false, true},
      {"Replay_Upload_New", 500, false, false, false},
      {"missionsystem_mission_finish", 500, false, false, false},
      {"missionsystem_mission_finish", 500, false, true, true},
      {"homepage_firstopen_show", 5000, true, false, true},
      {"homepage_firstopen_show", 0, false, false, false},
  };
  for (const auto& each : cases) {
    user().UserSegment = each.segment, user().PurchaseMode = each.isPaying ? 1 : 0;
    if (each.isGood) user().IsPurchaseGood = true;
    EXPECT_EQ(BuryingPointMgr::ShouldReportEvent(each.name), each.isTold) << each.name << " " << each.segment;
    // Taken back after the row, as the other rows don't set it.
    if (each.isGood) user().IsPurchaseGood = false;
  }
}

// ---------------------------------------------------------------- killed at any moment

// Reports every millisecond, and logs which are on the disk.
TEST(ReportsKillTest, DISABLED_Play) {
  // Runs only as the child that OutliveTheGame starts; the prefix DISABLED_ keeps it out of an
  // ordinary run. The loop below has no end but the kill.
  if (!tests::KilledProcess::Begin()) return;
  const std::string folder = engine::Files::PersistentFolder();
  tests::Server::Use(*engine::Files::Read(folder + "/server"));
  tests::StartPlayer();
  Answer(kAgreed);
  analytics::Outbox::Pause = 0.05;
  ReportsTest::Begin();
  for (int i = 0;; ++i) {
    // The process number tells the runs apart. The n put in front of it keeps the id text: 12.1
    // and 12.10 would otherwise be read as the same number.
    const std::string id = std::to_string(::getpid()) + "." + std::to_string(i);
    Report("coins_gain", {{"which", "n" + id}});
    // It is written within this time; if others were just being written, within this time after them.
    constexpr double kGather = 0.02;
    const auto log = [id] { tests::KilledProcess::Log("n" + id); };
    // Twice 0.02 seconds pass before the log. Too late costs only a check, but a line logged
    // before its report is on the disk would demand one that the kill has rightly lost.
    SerialQueue::Post([log] { SerialQueue::Post(log, kGather); }, kGather);
    engine::Loop::RunSteps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

TEST_F(ReportsTest, OutliveTheGame) {
  End();
  const char* asked = std::getenv("MATCH3_KILLS");
  const int kills = asked ? std::atoi(asked) : 3;
  const std::string folder = engine::Files::PersistentFolder() + "/killed";
  // The children play in this folder and the last Begin() opens it too, so what they left unsent
  // is sent from here.
  engine::Files::SetPersistentFolder(folder);
  engine::Files::Write(folder + "/server", server.Address());
  std::mt19937 random{7};
  std::vector<std::string> owed;
  for (int kill = 0; kill < kills; ++kill) {
    const double seconds = std::uniform_real_distribution(0.05, 0.6)(random);
    const auto log = tests::KilledProcess::Run("ReportsKillTest.DISABLED_Play", folder, seconds,
                                               tests::KilledProcess::Since::FirstLine);
    owed.insert(owed.end(), log.begin(), log.end());
  }
  tests::EndPlayer();
  tests::StartPlayer();
  Answer(kAgreed);
  Begin();
  int64_t missing = 0;
  const auto count = [&] {
    std::map<std::string, int> came;
    for (const Json& row : server.Rows("select json_extract(body, '$.which') which from reports"))
      ++came[row["which"].AsString()];
    // Lost and doubled reports both count as missing; an id that never came is put into the map
    // with 0.
    missing = std::ranges::count_if(owed, [&](const std::string& id) { return came[id] != 1; });
  };
  EXPECT_GE(int(owed.size()), kills);
  missing = int64_t(owed.size());
  // It starts one above so that the first round is run, and ends when a round has brought nothing
  // new. With 500 missing a round waits 6 seconds, from 1900 on the full 20.
  for (int64_t before = missing + 1; missing > 0 && missing < before; count()) {  // as long as more come
    before = missing;
    Comes([] { return false; }, std::min(20.0, 1 + 0.01 * double(missing)));  // asking holds them up
  }
  EXPECT_EQ(missing, 0) << "of " << owed.size();
}

}  // namespace
