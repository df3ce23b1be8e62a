// Content that comes from a server while the game runs: whole files, or what the phone had before.
#include "assets/served/ServedContent.h"

#include <fstream>

#include "assets/AssetManager.h"
#include "config/CdnVersion.h"
#include "core/SerialQueue.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Log.h"
#include "engine/content/Package.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "pack/Served.h"
#include "support/Comes.h"
#include "support/FullDisk.h"
#include "support/KilledProcess.h"
#include "support/Server.h"
#include "support/TemporaryFolder.h"

namespace {

namespace fs = std::filesystem;
using assets::AssetManager;
using assets::ServedContent;
using engine::Content;
using engine::Files;
using engine::Loop;
using tests::Comes;

// Starts with a slash so that it serves both as the path asked of the server and as the end of a
// file path in the offered folder.
const std::string kVersionFile = "/" + assets::ServedName(config::CdnVersion(), "App2.version.ab");

// Writes what the server offers from now on, and the game that came with it.
void Publish(const std::string& folder, const std::map<std::string, std::string>& files) {
  // Packs everything into one file and lets WriteServed split it: tables go to the group First,
  // party pictures to party, and levels match neither pattern. The folder then also holds the
  // game.pack that a player would install with it.
  engine::PackageWriter writer;
  for (const auto& [name, bytes] : files) writer.Add(name, bytes);
  writer.Write(folder + "/whole.pack");
  pack::WriteServed(*engine::Package::Open(folder + "/whole.pack"),
                    {{"First", {"tables/*"}}, {"party", {"pictures/Party*"}}}, folder);
}

void StartGame(const std::string& pack) {
  // Work still queued by the previous start has to finish first, or it could touch files and
  // content that the next start is already using.
  core::SerialQueue::Finish();  // the game before has ended
  AssetManager::SetSupply(nullptr);
  Loop::Reset();
  Content::Reset();
  Content::Mount(pack);
  ServedContent::Begin([] { return true; });
}

void SpoilEnd(const fs::path& file) {
  // Changes one byte ten before the end and keeps the size, so comparing sizes can't find the
  // damage. Opening for both reading and writing keeps the rest of the file.
  std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(-10, std::ios::end).put('?');
}

// Returns a copy, because the content behind the view can be replaced by the next start or
// download.
std::string Read(std::string_view name) { return std::string(Content::Find(name).value_or("nothing")); }

struct ServedContentTest : testing::Test {
  ServedContentTest() {
    fs::create_directories(offered);
    Publish(
        offered,
        {{"tables/Prices", "old"}, {"levels/000001", "first"}, {"pictures/Party1", std::string(5000, 'p')}});
    fs::copy(offered + "/game.pack", game);
    // The installed game is a copy, so a later Publish changes only what the server offers. A test
    // that wants an updated game has to copy game.pack again.
    ServedContent::UseServer(server.Address());
  }
  ~ServedContentTest() override {
    AssetManager::SetSupply(nullptr);
    ServedContent::UseServer({});
    Loop::Reset();
    Content::Reset();
  }
  void Start() { StartGame(game); }
  // Asks for a group and runs the loop until one of the callbacks has come. The optional tells a
  // failed download from one that never answered, which fails the test on its own.
  static bool Brings(const std::string& group) {
    std::optional<bool> result;
    AssetManager::StartDownloadGroup(
        group, [&] { result = true; }, [&] { result = false; });
    EXPECT_TRUE(Comes([&] { return result.has_value(); })) << "whoever asks is told";
    return result.value_or(false);
  }
  // The address of a group's newest file.
  std::string OfferedFile(const std::string& group) const {
    // Follows the same chain as the game: the version file names the version, the version names
    // the manifest, and the manifest names the group's file. Each Publish can change that name, so
    // ask only after it.
    const std::string version = *Files::Read(offered + kVersionFile);
    const std::string manifest = *Files::Read(
        offered + "/" + assets::ServedName(config::CdnVersion(), "App2_" + version + ".bytes.ab"));
    return "/" + assets::ServedName(config::CdnVersion(),
                                    assets::ContentManifest::Read(manifest).groups.at(group).FileName());
  }
  static void TakeNewerLevels() {
    // Fetching and taking are separate steps: UpdateLevels only brings the files, and
    // TakeNewLevels makes them the ones that are read.
    ServedContent& content = *ServedContent::Current();
    content.UpdateLevels(0).Start();
    ASSERT_TRUE(Comes([&] { return content.HasNewLevels(); }));
    engine::Task<bool> taken = content.TakeNewLevels();
    ASSERT_TRUE(Comes([&] { return taken.IsDone(); }));
    EXPECT_FALSE(content.HasNewLevels());
  }
  // Of the package's files that the phone keeps, by their ends.
  int Kept(std::string_view end) const {
    int count = 0;
    std::error_code error;
    // With the error code a folder that doesn't exist yet gives an empty walk and a count of 0
    // instead of an exception.
    for (const auto& file : fs::directory_iterator(folder.Path() + "/assetpack/App2", error))
      count += file.path().string().ends_with(end);
    return count;
  }

  // The server is declared after the folder whose files it offers, so it is created later and
  // destroyed earlier. The folder itself goes last.
  tests::TemporaryFolder folder;
  const std::string offered = folder.Path() + "/offered", game = folder.Path() + "/game.pack";
  tests::Server server{":memory:", offered};
};

TEST_F(ServedContentTest, AGroupComesOnceAndStays) {
  Start();
  EXPECT_EQ(Read("tables/Prices"), "old");
  EXPECT_EQ(Read("pictures/Party1"), "nothing");
  EXPECT_TRUE(AssetManager::IsNeedDownload("Party1"));
  EXPECT_FALSE(AssetManager::IsGroupReady("party"));
  // A group that no package knows counts as ready, so nobody waits for something that can't come.
  EXPECT_TRUE(AssetManager::IsGroupReady("of no package"));

  int told = 0;
  // The second and third requests come while the first may still be running, and each of them has
  // to be told.
  for (int i = 0; i < 3; ++i) AssetManager::StartDownloadGroup("party", [&] { ++told; });
  ASSERT_TRUE(Comes([&] { return told == 3; }));
  EXPECT_EQ(Read("pictures/Party1"), std::string(5000, 'p'));
  EXPECT_FALSE(AssetManager::IsNeedDownload("Party1"));

  // From here on each request fails, so whatever the next start shows can only come from the
  // phone.
  server.Next("*", "fail", {{"times", 100}});
  Start();
  EXPECT_EQ(Read("pictures/Party1"), std::string(5000, 'p')) << "it lies on the phone";
  AssetManager::TryCleanGroupAssets("party");
  EXPECT_EQ(Read("pictures/Party1"), "nothing");
  EXPECT_EQ(Kept(".ab"), 0);
}

TEST_F(ServedContentTest, AfterAnUpdateOldPicturesStayUntilTheNewOnesAreHere) {
  Start();
  ASSERT_TRUE(Brings("party"));
  Publish(offered, {{"tables/Prices", "new"}, {"levels/000001", "first"}, {"pictures/Party1", "repainted"}});
  fs::copy(offered + "/game.pack", game, fs::copy_options::overwrite_existing);
  server.Next("*", "fail", {{"times", 100}});
  // Two starts, because the old pictures have to survive not only the update itself but also later
  // starts without a server.
  for (int start = 0; start < 2; ++start) {
    Start();
    EXPECT_EQ(Read("tables/Prices"), "new");
    EXPECT_EQ(Read("pictures/Party1"), std::string(5000, 'p'));
  }

  server.Forget();
  Start();
  ServedContent::BringFirst("party");
  // The old and the new file lie side by side: the new one is here, but the old one may still be
  // in use until BeforeScreen switches over.
  ASSERT_TRUE(Comes([&] { return Kept(".ab") == 2; }));
  engine::Task<> screen = ServedContent::BeforeScreen("party");
  ASSERT_TRUE(Comes([&] { return screen.IsDone(); }));
  EXPECT_EQ(Read("pictures/Party1"), "repainted");
  Start();
  // The start after the switch clears away the file that is no longer used.
  EXPECT_EQ(Kept(".ab"), 1);
}

// An update of the game repaints a picture of the group, and adds one.
TEST_F(ServedContentTest, AfterAnUpdateAnEventWaitsForItsNewPicturesAndHisPlaceDoesNot) {
  const auto update = [this](const std::string& version) {
    Publish(offered, {{"tables/Prices", version},
                      {"levels/000001", "first"},
                      {"pictures/Party1", version},
                      {"pictures/Party2", version}});
    fs::copy(offered + "/game.pack", game, fs::copy_options::overwrite_existing);
    Start();
    // The old Party1 is still on the phone, but the group now lacks its newest files and Party2,
    // so an event has to ask for it again.
    EXPECT_FALSE(AssetManager::IsGroupReady("party"));
    EXPECT_TRUE(AssetManager::IsNeedDownload("Party2"));
  };
  Start();
  ASSERT_TRUE(Brings("party"));
  update("second");
  ASSERT_TRUE(Brings("party"));
  EXPECT_EQ(Read("pictures/Party1") + Read("pictures/Party2"), "secondsecond");
  EXPECT_TRUE(AssetManager::IsGroupReady("party"));

  server.Next("*", "fail", {{"times", 100}});
  update("third");
  // With the server failing, the older files are accepted as the answer. The group then counts as
  // ready for the rest of this start.
  EXPECT_TRUE(Brings("party")) << "nothing newer can be had";
  EXPECT_TRUE(AssetManager::IsGroupReady("party"));
  EXPECT_EQ(Read("pictures/Party1"), "second");
  server.Forget();
  EXPECT_TRUE(Brings("party"));
  // The server answers again, but the old pictures have already been handed out in this start, so
  // a repeated request must not swap them.
  EXPECT_EQ(Read("pictures/Party1"), "second") << "nothing changes while it is seen";

  update("fourth");
  engine::Task<> place = ServedContent::BeforeScreen("party");
  // Done without a single step of the loop: the pictures of the second version are good enough for
  // his place, and the fourth aren't waited for.
  EXPECT_TRUE(place.IsDone());
  EXPECT_TRUE(AssetManager::IsGroupReady("party"));
  EXPECT_EQ(Read("pictures/Party1"), "second");
}

TEST_F(ServedContentTest, NewerTablesComeBeforeTheyAreReadOrWithTheNextStart) {
  const auto publish = [&](const std::string& prices) {
    Publish(offered, {{"tables/Prices", prices}, {"levels/000001", "first"}, {"pictures/Party1", "p"}});
  };
  // Only the server gets the new prices; the installed game.pack still says "old".
  publish("new");
  Start();
  ASSERT_TRUE(Comes([&] { return Kept(".ab") == 1; }));
  EXPECT_EQ(Read("tables/Prices"), "old") << "nobody has waited, and now they have been read";
  Start();
  EXPECT_EQ(Read("tables/Prices"), "new");

  publish("newest");
  const std::string file = OfferedFile("First");
  // The file is held back for 0.3 seconds, so the wait below begins while the download is still
  // running and has to see it through to its end.
  server.Next(file, "", {{"wait", 0.3}});
  Start();
  ASSERT_TRUE(Comes([&] { return server.Asked(file) == 1; }));
  engine::Task<> wait = ServedContent::BeforeTables();
  ASSERT_TRUE(Comes([&] { return wait.IsDone(); }));
  EXPECT_EQ(Read("tables/Prices"), "newest");
  Start();
  EXPECT_EQ(Read("tables/Prices"), "newest");
  EXPECT_EQ(Kept(".ab"), 1) << "the older ones have gone";
}

TEST_F(ServedContentTest, LevelsAreTakenWhenHomeSaysSo) {
  Start();
  Publish(offered, {{"tables/Prices", "old"},
                    {"levels/000001", "first, mended"},
                    {"levels/000002", "second"},
                    {"pictures/Party1", "p"}});
  ServedContent& content = *ServedContent::Current();
  content.UpdateLevels(0).Start();
  ASSERT_TRUE(Comes([&] { return content.HasNewLevels(); }));
  // The new levels are on the phone already, but what is read stays the same until TakeNewLevels.
  EXPECT_EQ(Read("levels/000001"), "first");
  engine::Task<bool> taken = content.TakeNewLevels();
  ASSERT_TRUE(Comes([&] { return taken.IsDone(); }));
  EXPECT_EQ(Read("levels/000001"), "first, mended");
  EXPECT_EQ(Read("levels/000002"), "second");
  EXPECT_FALSE(content.HasNewLevels());
  // Goes back to the levels of the game and reports that there was something to drop. A second
  // call finds nothing and returns false.
  EXPECT_TRUE(content.DropLevels()) << "the game can't read one of them";
  EXPECT_EQ(Read("levels/000001"), "first");
  EXPECT_FALSE(content.HasNewLevels());
  EXPECT_FALSE(content.DropLevels());

  Start();
  ServedContent::Current()->UpdateLevels(0).Start();
  // The condition never holds, so this just runs the loop for 0.3 seconds, time enough for an
  // unwanted download to show.
  Comes([] { return false; }, 0.3);
  EXPECT_FALSE(ServedContent::Current()->HasNewLevels())
      << "what was refused isn't fetched by the next start either";

  // The list is read in pairs of key and version, and empty parts are skipped: "3,A,,7,B" gives 3
  // with A and 7 with B. In "3,7,8,B" the 7 is the version for 3 and no key, and in "3,A,7" it has
  // no partner.
  EXPECT_EQ(ServedContent::DecodeRemoteLevelVersion("3,A,,7,B", "7"), "B");
  for (const char* list : {"3,A,7", "7", "", "3,7,8,B"})
    EXPECT_EQ(ServedContent::DecodeRemoteLevelVersion(list, "7"), "") << list;
}

TEST_F(ServedContentTest, LevelsThatTheServerTakesBackGiveWayToThoseOfTheGame) {
  const auto take = [this](const std::string& first) {
    Publish(
        offered,
        {{"tables/Prices", "old"}, {"levels/000001", first}, {"pictures/Party1", std::string(5000, 'p')}});
    Start();
    TakeNewerLevels();
    EXPECT_EQ(Read("levels/000001"), first);
  };
  take("first, with a fault");
  // The server now offers just what the installed game has. That still counts as new, because the
  // phone holds the faulty levels, which would otherwise stay.
  take("first");
  Start();
  EXPECT_EQ(Read("levels/000001"), "first");
}

TEST_F(ServedContentTest, LevelsThatHaveSufferedOnThePhoneComeAgain) {
  Start();
  Publish(offered, {{"tables/Prices", "old"}, {"levels/000001", "mended"}, {"pictures/Party1", "p"}});
  TakeNewerLevels();
  for (const auto& file : fs::directory_iterator(folder.Path() + "/assetpack/LevelPackage")) {
    if (file.path().extension() == ".ab") SpoilEnd(file.path());
  }
  // Dropping levels because their file is damaged must not mark that version as refused, as it
  // does for whole files in the test of refused levels. Otherwise the same version could never be
  // fetched again.
  EXPECT_TRUE(ServedContent::Current()->DropLevels());
  Start();
  TakeNewerLevels();
  EXPECT_EQ(Read("levels/000001"), "mended");
}

TEST_F(ServedContentTest, OnlyWholeFilesAreUsed) {
  const struct {
    const char* what;
    std::function<void(std::string& bytes)> damage;
  } cases[] = {{"a byte is flipped", [](std::string& bytes) { bytes[bytes.size() / 2] ^= 1; }},
               {"the end is missing", [](std::string& bytes) { bytes.resize(bytes.size() / 2); }},
               {"there is more", [](std::string& bytes) { bytes += std::string(100'000, 'x'); }}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    // Keeps the offered files as they were, so that each kind of damage starts from whole ones.
    std::map<std::string, std::string> whole;
    for (const auto& file : fs::directory_iterator(offered)) {
      std::string bytes = *Files::Read(file.path().string());
      whole[file.path().string()] = bytes;
      // Only the files with content are damaged. Those with App2 in their path are left whole, so
      // the game still learns what to fetch and stumbles over the content itself.
      if (file.path().extension() != ".ab" || file.path().string().find("App2") != std::string::npos)
        continue;
      each.damage(bytes);
      Files::Write(file.path().string(), bytes);
    }
    Start();
    EXPECT_FALSE(Brings("party"));
    EXPECT_EQ(Read("pictures/Party1"), "nothing");
    // Neither the refused file nor a partial download may stay behind, where a later start could
    // pick it up.
    EXPECT_EQ(Kept(".ab") + Kept(".part"), 0);
    for (const auto& [path, bytes] : whole) Files::Write(path, bytes);
  }

  // A file that has suffered on the phone is fetched again.
  Start();
  ASSERT_TRUE(Brings("party"));
  for (const auto& file : fs::directory_iterator(folder.Path() + "/assetpack/App2")) {
    if (file.path().extension() == ".ab") SpoilEnd(file.path());
  }
  Start();
  EXPECT_EQ(Read("pictures/Party1"), "nothing");
  // The damage is found while the game runs, so the group may count as ready for a moment after
  // the start. Once it no longer does, asking for it fetches the file anew.
  ASSERT_TRUE(Comes([] { return !AssetManager::IsGroupReady("party"); }));
  EXPECT_TRUE(Brings("party"));
  EXPECT_EQ(Read("pictures/Party1"), std::string(5000, 'p'));
}

TEST_F(ServedContentTest, WhatAServerSaysIsNotTrusted) {
  const auto manifest = [](const std::string& digest, const std::string& size) {
    return R"({"version": "v", "groups": {"../../x": {"size": )" + size + R"(, "sha256": ")" + digest +
           "\"}}}";
  };
  const std::string digest(64, 'a');
  // The odd group name alone is accepted. What makes a manifest fail is a digest that isn't 64 hex
  // digits, a size below zero or one as large as 10 TiB.
  EXPECT_NO_THROW(assets::ContentManifest::Read(manifest(digest, "10")));
  EXPECT_THROW(assets::ContentManifest::Read(manifest("../../../x", "10")), std::exception);
  EXPECT_THROW(assets::ContentManifest::Read(manifest(digest, "10995116277760")), std::exception);
  EXPECT_THROW(assets::ContentManifest::Read(manifest(digest, "-1")), std::exception);

  for (const char* version : {"../x", "a/b", "", "a b", "%2e%2e"}) {
    EXPECT_FALSE(assets::IsSafeVersion(version)) << version;
    // Forgets the earlier answers and requests too, so the count below belongs to this version
    // alone.
    server.Forget();
    server.Next(kVersionFile, "", {{"answer", version}});
    Start();
    ASSERT_TRUE(Comes([&] { return server.Asked(kVersionFile) == 1; }));
    // Gives the game another 0.1 seconds in which it could ask for a manifest by the bad version.
    Comes([] { return false; }, 0.1);
    EXPECT_EQ(server.Tell(engine::Json::Object())["seen"].Items().size(), 1)
        << "nothing more was asked after " << version;
  }
  for (const char* address : {"http://example.com", "ftp://127.0.0.1", "nonsense"}) {
    ServedContent::UseServer(address);
    Start();
    // With none of these addresses may the download succeed, but the caller still has to be told
    // instead of being left waiting.
    EXPECT_FALSE(Brings("party")) << address;
  }
}

TEST_F(ServedContentTest, AFullDiskIsNoFailureOfTheGame) {
  Start();
  {
    engine::LogCapture log;
    // The disk is full only within this block, so the next start has room again and the same group
    // has to arrive.
    const tests::FullDisk disk;
    EXPECT_FALSE(Brings("party"));
  }
  EXPECT_EQ(Read("pictures/Party1"), "nothing");
  Start();
  EXPECT_TRUE(Brings("party"));
}

TEST_F(ServedContentTest, TheStartWaitsForASilentServerAFewSecondsAtMost) {
  server.Next("*", "silent", {{"times", 100}});
  Start();
  double begin = engine::Time::Real();
  engine::Task<> tables = ServedContent::BeforeTables();
  ASSERT_TRUE(Comes([&] { return tables.IsDone(); }));
  EXPECT_LT(engine::Time::Real() - begin, 0.5) << "it has all that its tables say";
  engine::Task<> screen = ServedContent::BeforeScreen("party");
  ASSERT_TRUE(Comes([&] { return screen.IsDone(); }));
  // Measured from before BeforeTables. The screen waits because its pictures aren't on the phone,
  // but gives up after about 5 seconds.
  EXPECT_NEAR(engine::Time::Real() - begin, 5, 0.5);
  begin = engine::Time::Real();
  engine::Task<> more = ServedContent::BeforeScreen("party");
  ASSERT_TRUE(Comes([&] { return more.IsDone(); }));
  // The 5 seconds are shared by the whole start, so a further screen hardly waits at all once they
  // are used up.
  EXPECT_LT(engine::Time::Real() - begin, 0.5) << "all in all";
}

// ---------------------------------------------------------------- killed at any moment

// Fetches, deletes, and changes versions, as fast as it goes.
TEST(ServedContentKillTest, DISABLED_Play) {
  // Does nothing unless KilledProcess has started it. The loop below has no end of its own; only
  // being killed stops it.
  if (!tests::KilledProcess::Begin()) return;
  const std::string folder = Files::PersistentFolder();
  ServedContent::UseServer(*Files::Read(folder + "/address"));
  for (;;) {
    StartGame(folder + "/game.pack");
    const std::string prices = Read("tables/Prices"), party = Read("pictures/Party1");
    // A short mark for what this start has read: the prices, then the first letter and the length
    // of the picture. 5000 times p becomes "p5000", and a missing picture, read as "nothing",
    // becomes "n7".
    tests::KilledProcess::Log(prices + " " + party.substr(0, 1) + std::to_string(party.size()));
    ServedContent& content = *ServedContent::Current();
    engine::Task<bool> group = content.DownloadGroup("party", assets::DownloadPriority::Normal, true);
    content.UpdateLevels(0).Start();
    // Waits for both downloads but at most 0.3 seconds, then goes on regardless, so the next start
    // often comes in the middle of the work.
    Comes([&] { return group.IsDone() && content.HasNewLevels(); }, 0.3);
    content.TakeNewLevels().Start();
    // Deletes the group only if this start had it, so rounds with a download and rounds with a
    // deletion can follow each other.
    if (party != "nothing") content.DeleteGroup("party");
  }
}

TEST_F(ServedContentTest, SurvivesKillsAtAnyMoment) {
  // The child process shares only the folder with this one, so it has to find the server's address
  // there.
  Files::Write(folder.Path() + "/address", server.Address());
  const char* runs = std::getenv("MATCH3_KILLS");
  std::set<std::string> seen;
  // Twelve kills by default; the environment variable asks for more or fewer.
  for (int i = 0; i < (runs ? std::atoi(runs) : 12); ++i) {
    const std::string number = std::to_string(i % 3);
    // Letter and length change together from round to round, so a file mixed from two versions, or
    // cut short, gives a mark that isn't on the list below.
    Publish(offered, {{"tables/Prices", "prices" + number},
                      {"levels/000001", "level" + number},
                      {"pictures/Party1", std::string(size_t(300'000 + i % 3), char('a' + i % 3))}});
    // Spreads the kills over 0.02 to about 0.56 seconds without using chance: rounds 0, 1, 2 and 3
    // end after 0.02, 0.427, 0.284 and 0.141 seconds, counted from the child's first line.
    const double seconds = 0.02 + 0.011 * (i * 37 % 50);
    for (const std::string& line :
         tests::KilledProcess::Run("ServedContentKillTest.DISABLED_Play", folder.Path(), seconds,
                                   tests::KilledProcess::Since::FirstLine))
      seen.insert(line);
  }
  // Each start has had whole files: of the tables one version, of the group one or nothing.
  const std::set<std::string> prices{"old", "prices0", "prices1", "prices2"},
      parties{"n7", "p5000", "a300000", "b300001", "c300002"};
  for (const std::string& line : seen) {
    const size_t space = line.find(' ');
    EXPECT_TRUE(prices.contains(line.substr(0, space)) && parties.contains(line.substr(space + 1))) << line;
  }
  // If the child always saw the same state the checks above would pass without proving much, so at
  // least four different lines have to turn up.
  EXPECT_GT(seen.size(), 3u);
}

}  // namespace
