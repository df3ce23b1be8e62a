// Which remote settings a player has: the same after a restart, an update, a flight and a crash, and other
// ones as soon as the server says so.
//
// MATCH3_KILLS=200 kills the game that often.
#include "experiments/VxSDK.h"

#include <filesystem>
#include <random>

#include "app/device/Platform.h"
#include "config/ContentSource.h"
#include "config/GlobalConfig.h"
#include "config/posters/PosterBase.h"
#include "core/ActionManager.h"
#include "core/SerialQueue.h"
#include "db/Sqlite.h"
#include "engine/content/Content.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "experiments/AesTool.h"
#include "experiments/ExperimentTopics.h"
#include "experiments/NewSdkInitializer.h"
#include "experiments/Records.h"
#include "experiments/VXEventMgr.h"
#include "player/UserPrefs.h"
#include "support/Comes.h"
#include "support/Consent.h"
#include "support/Content.h"
#include "support/KilledProcess.h"
#include "support/Player.h"
#include "support/Server.h"

namespace {

using app::Platform;
using engine::Files;
using engine::Json;
using experiments::VXEventMgr;
using experiments::VxSDK;
using tests::Answer;
using tests::Comes;
using tests::kAgreed;
using tests::kNotAsked;
using tests::kRefused;
namespace Start = experiments::NewSdkInitializer;

// Runs the experiments against a test server and content made here, on a player whose files stay
// in place between runs. Ship installs what comes with the game, Run sets what the server answers,
// and Begin and End enclose one run of the game, so End followed by Begin is a restart. Values are
// read through the posters, as the game does it. Work goes on in the background, so most checks
// wait with Comes until something holds.
constexpr char kFetch[] = "/v7/brenlo/remote/dispose", kEvents[] = "/kafka/msgs";

// The defaults differ from everything shipped: 5 or "plain" would mean that no content was found,
// 6 that the shipped value holds, and 9 in most tests that the server's case does.
struct Poster_Moves : config::PosterBase {
  Poster_Moves() : PosterBase("poster-moves", "moves") {}
  int Steps() const { return GetIntValue("steps", 5); }
  std::string Look() const { return GetStringValue("look", "plain"); }
} s_moves;
// It ships without variations of its own. Its Blank comes from the test set, which is drawn on the
// phone, and is 1 or 2 without any server.
struct Poster_Hints : config::PosterBase {
  Poster_Hints() : PosterBase("poster-hints", "hints") {}
} s_hints;

// Writes down each call in its order. The one instance outlives a test, so heard has to be cleared
// before use.
struct Poster_Told : config::PosterOf<Poster_Told, config::PosterBaseForRemoteListener> {
  Poster_Told() : PosterOf("poster-moves") {}
  void RemoteValueGet() override { heard += "fetched "; }
  void InitSuccessUseLocalValue() override { heard += "local "; }
  void InitSuccessWhileCannotGetTopic() override { heard += "none "; }
  std::string heard;
};

// As tools/pack writes it.
void Ship(const std::string& more = "", int steps = 6, const std::string& tested = "poster-hints") {
  // A template with places in capitals that are filled in below. The two cases of the test set
  // share all players, so every phone falls into one or the other.
  std::string config = R"({
    "app": {"vxId": 1, "appKey": "match", "jsonId": "JSON", "audienceSeconds": 0,
            "events": ["game_start", "game_end", "active", "main_app_close"],
            "properties": [{"name": "game_level", "type": "level"}, {"name": "user_type", "values": ["normal", "purchase"]},
                           {"name": "pay_user", "values": ["paid"]}]},
    "topics": [{"topicId": "poster-moves", "type": "lifeTime", "variations": [
                 {"name": "steps", "type": "double", "value": STEPS}, {"name": "look", "type": "string", "value": "red"}]},
               {"topicId": "poster-hints", "type": "localLifeTime", "variations": []} MORE],
    "testSets": {"TESTED": {"all": {"ratio": 100, "cases": [
      {"caseId": "one", "variations": [{"name": "blank", "type": "double", "value": 1}]},
      {"caseId": "two", "variations": [{"name": "blank", "type": "double", "value": 2}]}]}}},
    "testSetOrder": {"TESTED": ["all"]}})";
  // Replaces only the first hit, and std::string::replace throws if the place isn't there. TESTED
  // stands in the text twice and is therefore put twice.
  const auto put = [&](const std::string& place, const std::string& text) {
    config.replace(config.find(place), place.size(), text);
  };
  // The id changes with the content: 6 steps and nothing more give "60", 8 steps "80", and 8 steps
  // with 38 more characters "838". So a changed Ship looks like an update of the game.
  put("JSON", std::to_string(steps) + std::to_string(more.size())), put("STEPS", std::to_string(steps)),
      put("MORE", more), put("TESTED", tested), put("TESTED", tested);
  engine::Picture picture(48, 48, {100, 100, 100, 255});
  experiments::AesTool::HideIn(picture, "0123456789abcdef", "CBC_PKCS7", "fedcba9876543210");
  // Encrypted with what is read back from the same picture that is added below as the key. The two
  // belong together; replacing only one makes the content unreadable.
  engine::Content::AddBuiltIn("settings/localData",
                              experiments::AesTool::FromPicture(picture).EncryptToBytes(config));
  engine::Content::AddBuiltIn("settings/localKey", picture.ToPng());
}

void Begin() {
  Start::Init();
  // A failed ASSERT leaves only this function. The test that called it goes on and fails at its
  // own checks.
  ASSERT_TRUE(Comes(&Start::IsSettled));
}
void End() {
  Start::OnQuit();
  // Waits for the queued writing, so that a test may read or damage the files right after End.
  core::SerialQueue::Finish();
}

struct ExperimentsTest : tests::Player {
  tests::Server server;
  experiments::ExperimentTopics topics;

  ExperimentsTest() {
    config::RemoteTopics::SetCurrent(&topics);
    Platform::Instance().DeviceId = "tom";
    Answer(kAgreed);
    Ship();
  }
  // Ends the run while server and topics still exist, as members are destroyed after this body.
  // The global pointer to topics is then taken back, or it would dangle.
  ~ExperimentsTest() override {
    End();
    config::RemoteTopics::SetCurrent(nullptr);
  }
  // Replaces the topic's earlier cases, so each call stands alone. The player sees the change only
  // when the game asks again.
  void Run(const std::string& cases) {
    server.Rows("insert or replace into cases values('poster-moves', '" + cases + "')");
  }
  void RunNothing() { server.Rows("delete from cases"); }
  // A share of 100 puts every player into this case. Case("more", 9) gives {"more": {"share": 100,
  // "values": {"blank": 7, "steps": 9}}}.
  static std::string Case(const std::string& name, int steps) {
    return R"({")" + name + R"(": {"share": 100, "values": {"blank": 7, "steps": )" + std::to_string(steps) +
           "}}}";
  }
  bool HasSteps(int steps) {
    return Comes([&] { return s_moves.Steps() == steps; });
  }
  static std::string Path(const std::string& name) { return Files::PersistentFolder() + "/" + name; }
  // Only names beginning with "game", in the order they arrived, each followed by a space.
  // Whatever the SDK reports on its own doesn't disturb the comparison.
  std::string Events() {
    std::string names;
    for (const Json& row : server.Rows("select name from app_events where name like 'game%' order by rowid"))
      names += row["name"].AsString() + " ";
    return names;
  }
};

TEST_F(ExperimentsTest, TheServersCaseLiesOverTheShippedOneAndStays) {
  Run(Case("more", 9));
  Begin();
  EXPECT_TRUE(HasSteps(9));
  EXPECT_EQ(s_moves.Look(), "red") << "what the case doesn't name";
  EXPECT_TRUE(s_moves.IsRemoteValue());
  EXPECT_EQ(s_moves.Blank(), 7);
  const auto topic = VxSDK::Instance().GetTopic("poster-moves");
  EXPECT_EQ(topic->GetDouble("steps", 1), 9);
  // The value is there but is a number. Asked for as a string, it gives the default instead of a
  // conversion.
  EXPECT_EQ(topic->GetString("steps", "of another kind"), "of another kind");
  EXPECT_TRUE(topic->GetBoolean("unknown", true));
  EXPECT_EQ(server.Rows("select device, name from groups")[0]["device"], Json("tom"));

  // From here on no request is answered, so whatever the next runs show comes from the phone's own
  // files.
  server.Next("*", "silent", {{"times", 1000}});
  const int hints = s_hints.Blank();
  EXPECT_TRUE(hints == 1 || hints == 2) << hints;
  // Twenty restarts, online and offline in turn, with a changed shipment at runs 7 and 14. The
  // server's 9 must win over the newly shipped 8, and the phone's own group must not be drawn
  // again.
  for (int run = 0; run < 20; ++run) {
    if (run == 7) Ship("", 8);                                            // an update of the game
    if (run == 14) Ship(R"(, {"topicId": "new", "variations": []})", 8);  // and another one
    Platform::Instance().OnConnectivityChanged(run % 2 == 0);
    End(), Begin();
    ASSERT_EQ(s_moves.Steps(), 9) << run;
    ASSERT_EQ(s_hints.Blank(), hints) << run;
  }
  // Run 19 was the last one and odd, so it left the phone offline.
  Platform::Instance().OnConnectivityChanged(true);

  // Takes back the silence that was set for a thousand requests. Otherwise the game could never
  // learn that the case is gone.
  server.Forget();
  RunNothing();
  End(), Begin();
  // Telling the level makes the game ask the server again. Without the case the shipped 8 shows
  // through, the value of the last update and not the 6 of the first.
  VXEventMgr::Instance().Tell("game_level", 2);
  EXPECT_TRUE(HasSteps(8)) << "the experiment is over";
}

TEST_F(ExperimentsTest, ATestOfThePhoneEndsWithTheUpdateThatLacksIt) {
  server.Next("*", "silent", {{"times", 1000}});
  Begin();
  EXPECT_TRUE(s_hints.IsRemoteValue());
  // The new content tests another topic, so poster-hints loses its group although no server has
  // said anything.
  Ship("", 7, "another");
  End(), Begin();
  EXPECT_FALSE(s_hints.IsRemoteValue());
  EXPECT_EQ(s_moves.Steps(), 7);
}

TEST_F(ExperimentsTest, ATopicChangesWhileTheGameRuns) {
  Begin();
  // Waits for the first question to be over before a case exists. Otherwise that first answer
  // might already bring the 9.
  EXPECT_TRUE(Comes([&] { return server.Asked(kFetch) == 1; }));
  EXPECT_EQ(s_moves.Steps(), 6);
  EXPECT_FALSE(s_moves.IsRemoteValue());
  int heard = 0;
  // The second registration replaces the first, and it is called once: two changes follow, yet
  // heard ends at 1.
  for (int i = 0; i < 2; ++i) topics.WhenFetched("poster-moves", [&] { ++heard; });  // the last one counts
  Run(Case("more", 9));
  VXEventMgr::Instance().Tell("game_level", 2);  // a won level
  EXPECT_TRUE(HasSteps(9));
  Run(Case("more", 12));
  VXEventMgr::Instance().Tell("game_level", 3);
  EXPECT_TRUE(HasSteps(12)) << "the same case, with other values";
  EXPECT_EQ(heard, 1);
}

TEST_F(ExperimentsTest, NobodyWaitsForAServer) {
  Run(Case("more", 9));
  server.Next(kFetch, "silent");
  const double start = engine::Time::Real();
  Begin();
  // The first question stays without an answer, and Begin must settle all the same, with the
  // shipped values.
  EXPECT_LT(engine::Time::Real() - start, 5);
  EXPECT_EQ(s_moves.Steps(), 6);
  // Each round is a new run whose first question goes wrong in another way. Telling the level then
  // asks again, and after the last round that question gets the real answer.
  for (const char* what : {"fail", "cut", "lost"}) {
    server.Forget();
    End();
    server.Next(kFetch, what);
    Begin();
    EXPECT_TRUE(Comes([&] { return server.Asked(kFetch) > 0; })) << what;
    VXEventMgr::Instance().Tell("game_level", 2);
  }
  EXPECT_TRUE(HasSteps(9)) << "the next question is answered";
  server.Forget();
  // Valid JSON of the wrong shape: a number in place of a topic, a number as info, an object in
  // place of the list of variations.
  server.Next(
      kFetch, "",
      {{"answer", R"({"meta": {"code": 200}, "data": {"topics": [5, {"info": 3, "variations": {}}]}})"}});
  VXEventMgr::Instance().Tell("game_level", 3);
  EXPECT_TRUE(Comes([&] { return server.Asked(kFetch) > 0; }));
  // The condition never holds, so this just lets 0.2 seconds pass, in which a wrong change would
  // have time to appear.
  Comes([] { return false; }, 0.2);
  EXPECT_EQ(s_moves.Steps(), 9) << "nonsense changes nothing";
}

TEST_F(ExperimentsTest, AServerThatNeverAnswersIsAskedSeldom) {
  Begin();
  EXPECT_TRUE(Comes([&] { return server.Asked(kFetch) > 0; }));
  server.Next(kEvents, "fail", {{"times", 1000}});
  const auto add = [](int count) {
    for (int i = 0; i < count; ++i) VXEventMgr::Instance().AddEvent("game_start", i);
    Comes([] { return false; }, 0.2);
  };
  for (int i = 0; i < 4; ++i) add(20);
  EXPECT_GT(server.Asked(kEvents), 1);
  // Forget drops the planned failures as well as the count. The server would answer again now, so
  // a count of 0 shows that the phone itself holds back.
  server.Forget();
  add(4000);
  EXPECT_EQ(server.Asked(kEvents), 0) << "after two failures it has some peace";
}

// First nobody says which group he is in; then that is known, and nobody takes his events.
TEST_F(ExperimentsTest, APhoneThatReachesNoServerKeepsTheLastEventsOnly) {
  // In the first round every request fails, in the second only the events. The second starts with
  // what the first has left, and the same limit must hold for both together.
  for (const char* silent : {"*", kEvents}) {
    SCOPED_TRACE(silent);
    server.Forget();
    server.Next(silent, "fail", {{"times", 1000}});
    Begin();
    EXPECT_TRUE(Comes([&] { return server.Asked(kFetch) > 0; }));
    Comes([] { return false; }, 0.2);
    for (int i = 0; i < 4000; ++i) VXEventMgr::Instance().AddEvent("game_start", i);
    End();
    int64_t kept = 0;
    // Events lie in one table or the other, depending on whether the player's group is known yet,
    // so only the sum says how many are kept.
    for (const auto& [file, table] : {std::pair{"vx.db", "events"}, {"isolated_vx.db", "newUserEvents"}}) {
      db::SqliteConnection rows(Path(file), db::SqliteConnection::Alone);
      db::SqliteQuery count(rows, std::string("select count(*) from ") + table);
      if (count.Step()) kept += count.Int(0);
    }
    // Of 4000 events some 3000 remain and the rest is dropped. The margin of 200 allows for
    // clearing that isn't done after every single event.
    EXPECT_GE(kept, 3000);
    EXPECT_LE(kept, 3200);
  }
}

TEST_F(ExperimentsTest, ANewAdvertisingIdTakesThePlaceOfTheOldOne) {
  constexpr char kNone[] = "00000000-0000-0000-0000-000000000000";
  Begin();
  const struct {
    const char *told, *known;
  } steps[] = {{"", ""},       {kNone, ""},    {"old", "old"},    {"", "old"},
               {"new", "new"}, {kNone, kNone}, {"newer", "newer"}};
  // The rows build on each other, as each one starts from the id the row before has left. Their
  // order is part of the test.
  for (const auto& [told, known] : steps) {
    VxSDK::Instance().UserProperty()->SetGaid(told).Apply();
    // The settings are written in the queue, so the file is read only after it has been worked
    // off.
    core::SerialQueue::Finish();
    const Json settings = Json::Parse(Files::Read(Path("settings.json")).value_or("{}"));
    EXPECT_EQ(settings["advertisingId"].IsNull() ? "" : settings["advertisingId"].AsString(), known) << told;
  }
}

TEST_F(ExperimentsTest, WhoIsOfflineAtTheStartIsAskedLater) {
  Run(Case("more", 9));
  Platform::Instance().OnConnectivityChanged(false);
  Begin();
  VXEventMgr::Instance().AddEvent("game_start");
  Comes([] { return false; }, 0.2);
  // Not even an attempt is made while offline. The event is kept meanwhile and arrives after the
  // connection is back.
  EXPECT_EQ(server.Asked(kFetch), 0);
  Platform::Instance().OnConnectivityChanged(true);
  EXPECT_TRUE(HasSteps(9));
  EXPECT_TRUE(Comes([&] { return Events() == "game_start "; }));
}

// Goes through all that could send something, namely start, events, pause, return and restart,
// first with the question open and then with a refusal.
TEST_F(ExperimentsTest, RefusedMeansNotAByte) {
  Answer(kNotAsked);
  Begin();
  VXEventMgr::Instance().AddEvent("game_start", 1);
  Start::OnPause(true), Start::OnPause(false);
  Answer(kRefused);
  Start::OnConsentAnswered();
  VXEventMgr::Instance().AddEvent("game_end", 1);
  VXEventMgr::Instance().Tell("game_level", 2);
  Start::OnPause(true), Start::OnPause(false);
  End(), Begin();
  Comes([] { return false; }, 0.3);
  EXPECT_EQ(server.Tell(Json::Object())["seen"].Items().size(), 0u);
  EXPECT_EQ(s_moves.Steps(), 6) << "the shipped values hold";

  Answer(kAgreed);
  Start::OnConsentAnswered();
  VXEventMgr::Instance().AddEvent("game_start");
  // Only the event told after the consent arrives. The game_start and game_end from before would
  // show up as further names.
  EXPECT_TRUE(Comes([&] { return Events() == "game_start "; }))
      << Events() << ": what was before is forgotten";
}

TEST_F(ExperimentsTest, EventsArriveOnceWhateverTheServerDoes) {
  Begin();
  EXPECT_TRUE(Comes([&] { return server.Asked(kFetch) > 0; }));
  int sent = 0;
  const auto arrived = [&] {
    return int(server.Rows("select count(*) n from app_events where name='game_start'")[0]["n"].AsInt());
  };
  // The four ways differ in what the server has already taken when the phone tries again, so both
  // missing and doubled events would show. After each round the sum must be exact: 45, 90, 135,
  // 180.
  for (const char* what : {"fail", "cut", "lost", "twice"}) {
    server.Next(kEvents, what);
    for (int i = 0; i < 45; ++i) VXEventMgr::Instance().AddEvent("game_start", ++sent);
    Comes([&] { return server.Asked(kEvents) > 0; });
    server.Forget();
    Comes([] { return false; }, 0.1);
    // Leaving the game and coming back sends what is still waiting, so the test needn't wait for
    // the next regular time.
    Start::OnPause(true), Start::OnPause(false);
    EXPECT_TRUE(Comes([&] { return arrived() == sent; })) << what << " " << arrived() << " of " << sent;
  }
  // The name isn't in the content's list of events, so it is dropped on the phone and never
  // reaches the table.
  VXEventMgr::Instance().AddEvent("nobody declared this");
  VXEventMgr::Instance().Tell("game_level", 12);
  VXEventMgr::Instance().AddEvent("game_end", 0.5);
  Start::OnPause(true);
  EXPECT_TRUE(
      Comes([&] { return server.Rows("select value from app_events where name='game_end'").size() == 1; }));
  EXPECT_EQ(server.Rows("select count(*) n from app_events where name like 'nobody%'")[0]["n"], Json(0));
}

TEST_F(ExperimentsTest, EventsMayGoStraightToTheServerOfExperiments) {
  const std::string table = "tables/appconstconfig.json";
  std::string constants = tests::ReadContent(table);
  // Without a path for the events, they go to the experiments' own address instead. The changed
  // table has to be packed like real content and GlobalConfig read again before Begin.
  constants.replace(constants.find(kEvents), std::string_view(kEvents).size(), "");
  const auto packed = config::EncodeContent(table, constants);
  engine::Content::AddBuiltIn(packed.name, packed.bytes);
  config::GlobalConfig::Instance().Init();
  Begin();
  VXEventMgr::Instance().AddEvent("game_start", 2.5);
  EXPECT_TRUE(Comes([&] { return Events() == "game_start "; }));
  EXPECT_GT(server.Asked("/v7/brenlo/remote/marks"), 0);
}

TEST_F(ExperimentsTest, TheServerLearnsWhoThePlayerIs) {
  user().MaxLevel = 1;
  user().UserCampaign = "summer_IAP_1";
  Begin();
  VXEventMgr::Instance().MistrelInitSuccess();
  Start::TellLevel();
  // Not among the values the content declares for user_type, so "normal" must stay.
  VXEventMgr::Instance().Set("user_type", "somebody else");
  EXPECT_TRUE(user().ReportUserType && user().IsReportUserCampaign);
  End();
  const std::string told = Files::Read(Path("secluded_settings.json")).value_or("");
  const auto properties =
      experiments::CustomUserPropertiesFormat(Json::Parse(told)["customUserProperties"].AsString());
  // Level and user type. The campaign isn't declared and is left out, and pay_user is missing
  // because nothing was bought.
  ASSERT_EQ(properties.Properties.size(), 2u) << told << ": what the content declares";
  EXPECT_EQ(properties.Find("game_level")->Value, Json(1));
  EXPECT_EQ(properties.Find("user_type")->Value, Json("normal"));
}

// The tables were there before, and all posters had been told what holds.
TEST_F(ExperimentsTest, ALateStartTellsAllOfItAgain) {
  std::string& heard = Poster_Told::Instance().heard;
  heard.clear();
  // Called before Begin, so the posters first hear that there is no topic. Once the start has
  // succeeded they are told again, this time of the shipped value.
  Start::OnTablesLoaded();
  Begin();
  EXPECT_EQ(heard, "none local ");
  EXPECT_TRUE(user().ReportUserType);
  Run(Case("more", 9));
  VXEventMgr::Instance().Tell("game_level", 2);
  EXPECT_TRUE(Comes([&] { return heard == "none local fetched "; }));
}

// Also where it is another phone's game that arrives here.
TEST_F(ExperimentsTest, TheServerLearnsThatHePaysWithTheFirstPurchase) {
  Begin();
  VXEventMgr::Instance().MistrelInitSuccess();
  // Setting the flag is enough: nothing else here tells the SDK, yet both properties have to be in
  // the file after End.
  user().IsPurchaseGood = true;
  End();
  const std::string told = Files::Read(Path("secluded_settings.json")).value_or("");
  const auto properties =
      experiments::CustomUserPropertiesFormat(Json::Parse(told)["customUserProperties"].AsString());
  EXPECT_EQ(properties.Find("user_type")->Value, Json("purchase"));
  ASSERT_TRUE(properties.Find("pay_user"));
  EXPECT_EQ(properties.Find("pay_user")->Value, Json("paid"));
}

TEST_F(ExperimentsTest, DamagedFilesMakeNoNewPlayer) {
  Run(Case("more", 9));
  Begin();
  EXPECT_TRUE(HasSteps(9));
  const int hints = s_hints.Blank();
  End();
  const auto segment = [&] {
    return Json::Parse(Files::Read(Path("settings.json")).value_or(""))["vxSegment"];
  };
  const Json before = segment();
  // The server is silent from now on, so group and case can only come back from what the phone
  // still has.
  server.Next("*", "silent", {{"times", 1000}});

  // Cut off in the middle, like a file whose writing was interrupted. The other settings file is
  // left empty.
  Files::Write(Path("settings.json"), R"({"vxSegment": 1, "devi)");
  Files::Write(Path("secluded_settings.json"), "");
  {
    // In a block of its own, so that the connection is closed before Begin opens the same file.
    db::SqliteConnection rows(Path("isolated_vx.db"), db::SqliteConnection::Alone);
    rows.Execute("insert into remoteCases values('broken', '{\"ti\": '), ('empty', '{}')");
  }
  Begin();
  EXPECT_EQ(s_moves.Steps(), 9);
  EXPECT_EQ(s_hints.Blank(), hints);
  End();
  // The segment had stood in the damaged file, so it must have been restored and not drawn anew.
  EXPECT_EQ(segment(), before);

  Files::Write(Path("vx.db"), std::string(5000, 'x'));  // what came with the game comes again
  // SQLite keeps recent pages in this file. If it stayed, they could lie over the damage just
  // written.
  Files::Delete(Path("vx.db-wal"));
  Begin();
  EXPECT_TRUE(VxSDK::Instance().IsInit());
  EXPECT_EQ(s_hints.Blank(), hints);
}

TEST_F(ExperimentsTest, WithoutItsFilesTheShippedValuesHold) {
  EXPECT_FALSE(VxSDK::Instance().GetTopic("poster-moves"));
  // SQLite can't open a folder, so the start fails. The posters then take their values from
  // settings/RemoteTopics, here 8.
  std::filesystem::create_directories(Path("vx.db"));  // a folder in place of the database
  engine::Content::AddBuiltIn("settings/RemoteTopics", R"({"poster-moves": {"steps": 8}})");
  Begin();
  EXPECT_FALSE(VxSDK::Instance().IsInit());
  EXPECT_EQ(s_moves.Steps(), 8);
  std::filesystem::remove_all(Path("vx.db"));
  Start::OnPause(true), Start::OnPause(false);
  EXPECT_TRUE(Comes([] { return VxSDK::Instance().IsInit(); })) << "back in the game it is tried again";
}

// ---------------------------------------------------------------- killed

TEST(ExperimentsKillTest, DISABLED_Play) {
  // Started in any other way than by the test below, it returns at once. Its loop has no end and
  // counts on being killed.
  if (!tests::KilledProcess::Begin()) return;
  tests::StartPlayer();
  tests::Server::Use(Files::Read(Files::PersistentFolder() + "/server").value_or(""));
  experiments::ExperimentTopics topics;
  config::RemoteTopics::SetCurrent(&topics);
  Platform::Instance().DeviceId = "tom";
  Answer(kAgreed);
  // Drawn anew in each process, so that a start after a kill may also be an update of the game.
  Ship("", std::random_device{}() % 2 ? 6 : 8);
  Begin();
  for (int level = 2;; ++level) {
    // One line a round, the phone's group and then the server's, such as "1 2". The test below
    // splits it at the blank.
    tests::KilledProcess::Log(std::to_string(s_hints.Blank()) + " " + std::to_string(s_moves.Blank()));
    VXEventMgr::Instance().Tell("game_level", level);
    VXEventMgr::Instance().AddEvent("game_start");
    Comes([] { return false; }, 0.005);
  }
}

TEST(ExperimentsKillTest, GroupsStayWhateverEndsTheGame) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  const int kills = wanted ? std::atoi(wanted) : 12;
  // The same folder serves all rounds, so each process starts from what the killed one left
  // behind.
  tests::TemporaryFolder folder;
  tests::Server server;
  Files::Write(folder.Path() + "/server", server.Address());
  server.Rows(R"(insert into cases values('poster-moves', '{"A": {"share": 50, "values": {"blank": 1}},
                                                            "B": {"share": 50, "values": {"blank": 2}}}'))");
  // A fixed seed, so that the planned failures and times are the same in each run of the test.
  std::mt19937 random(7);
  std::string hints, moves;
  for (int i = 0; i < kills; ++i) {
    // In about a third of the rounds the first question fails, so a kill also meets a game that is
    // still waiting for its group.
    if (random() % 3 == 0) server.Next(kFetch, random() % 2 ? "lost" : "silent");
    // 0 to 99 milliseconds, counted from the first line of the log, so the kill falls after the
    // start has settled.
    const double seconds = 0.001 * double(random() % 100);
    const auto lines = tests::KilledProcess::Run("ExperimentsKillTest.DISABLED_Play", folder.Path(), seconds,
                                                 tests::KilledProcess::Since::FirstLine);
    for (const std::string& line : lines) {
      const size_t blank = line.find(' ');
      const std::string ofPhone = line.substr(0, blank), ofServer = line.substr(blank + 1);
      if (hints.empty()) hints = ofPhone;
      // 2048 is logged as long as the server's group isn't known. The first other value is the
      // group that must stay.
      if (moves.empty() && ofServer != "2048") moves = ofServer;
      ASSERT_EQ(ofPhone, hints) << i;
      // Once the group is known, 2048 isn't accepted any more either: a kill must not make the
      // phone forget it.
      ASSERT_TRUE(moves.empty() || ofServer == moves) << i << ": " << line;
    }
  }
  // At least one round must have got its group from the server, or the comparison above would have
  // proved nothing.
  EXPECT_FALSE(moves.empty());
}

}  // namespace
