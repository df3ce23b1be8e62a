// What a player has outlives the phone, and doesn't suffer from having two: a real process plays on each in turn, with
// the server or without, while the server does all that servers do wrong, and is killed without warning. A won level
// brings ten coins, an item costs ten, and coins move to the piggy bank; so the level tells what all of them are worth
// together, everywhere and at all times: more would be doubled, less lost.
//
// MATCH3_KILLS=1000 kills it that often.
#include <bit>
#include <cstdio>
#include <random>
#include <thread>

#include "app/device/Platform.h"
#include "areas/MiniBuildManager.h"
#include "core/ActionManager.h"
#include "core/Encoding.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "records/GoodsPurchase.pb.h"
#include "records/LevelConfig.pb.h"
#include "records/ServerBackpack.pb.h"
#include "records/ServerMiniBuild.pb.h"
#include "records/ServerSeason.pb.h"
#include "storage/StorageManager.h"
#include "support/KilledProcess.h"
#include "support/Player.h"
#include "support/ProbeState.h"
#include "support/Server.h"

namespace {

using namespace Game::Proto;
using engine::Files;
using player::User;
using tests::KilledProcess::Log;

// A won level, a hammer and a move to the piggy bank are all worth this same price, which is what
// lets one sum check all of them.
constexpr int kFirstCoins = 2000, kPrice = 10, kHammer = 1, kArea = 1;

struct State {
  int level = 1, coins = kFirstCoins, hammers = 0, built = 0, saved = 0;
  // Example: three levels won, one hammer bought and ten coins saved leave 2010 coins, and 2010 +
  // 10 + 10 equals 2000 + 3 * 10. A new game fits too, with 2000 on both sides. Buildings cost
  // nothing in this test, so they stay out of the sum.
  bool IsRight() const { return coins + saved + hammers * kPrice == kFirstCoins + (level - 1) * kPrice; }
  bool operator==(const State&) const = default;
  std::string ToString() const {
    return engine::Format("level {0}, {1} coins and {4}, {2} hammers, {3} built", level, coins, hammers,
                          built, saved);
  }
};

State Here() {
  const User& user = User::Instance();
  State state{user.MaxLevel, user.Gems, user.FindItem(kHammer)->count};
  state.saved = user.SavingPotCoinCount;
  // Counted over 32 bits, the width that InTheCloud() counts in, so that the two numbers can be
  // compared.
  for (int build = 0; build < 32; ++build) state.built += user.MiniBuildFinishBuild.get(build);
  return state;
}

// Makes one move at random. If the coins don't suffice for a hammer or for saving, choices 1 and 2
// fall through to the last branch and build instead; with nothing left to build, nothing happens.
// A branch settles both sides of the sum before it returns, so no tick of the loop in Play() sees
// half a move.
void PlayOn(std::mt19937& random) {
  User& user = User::Instance();
  const int choice = int(random() % 4);
  if (choice == 0) {
    user.UpdateLevelData(user.MaxLevel);
    user.Gems += kPrice;
  } else if (choice == 1 && user.Gems >= kPrice) {
    db::SqlItemTableData item = *user.FindItem(kHammer);
    ++item.count;
    user.SetItem(item);
    user.Gems -= kPrice;
  } else if (choice == 2 && user.Gems >= kPrice) {
    user.SavingPotCoinCount += kPrice;
    user.Gems -= kPrice;
  } else if (const auto next = areas::MiniBuildManager::Instance().GetCurBuildList(); !next.empty()) {
    user.SetMiniBuildFinishBuild(next.front().Cfg->BuildId - 1, true);
  }
}

// What was found at the start, then whatever is wrong. Played by the child until it is killed.
[[noreturn]] void Play() {
  tests::LoadRewardTables();
  tests::LoadTables({"MiniBuildTable", "MiniBuildAreasTable", "MiniBuildAreasConsumeTable"});
  const std::string folder = Files::PersistentFolder();
  // The parent writes the address before it starts the child, and the file has to be there.
  tests::Server::Use(*Files::Read(folder + "/server"));
  // These files count by their presence alone. They are looked at once, so a change takes effect
  // at the next start.
  const bool isOnline = !Files::Exists(folder + "/offline"), isResting = Files::Exists(folder + "/resting");
  tests::StartPlayer();
  User& user = User::Instance();
  // Holds on a phone that has neither played nor received a game. Opening the area and unlocking
  // the hammer leave the sum as it is.
  if (user.MiniBuildCurAreasId == 0) {
    user.MiniBuildCurAreasId = kArea;
    db::SqlItemTableData item = *user.FindItem(kHammer);
    item.isLocked = false;
    user.SetItem(item);
  }
  std::string heard;
  tests::ProbeState::Put(app::ENState::enMain, heard);
  app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
  app::Platform::Instance().Init();
  // Set before Start(), so that an offline run is offline from its beginning.
  app::Platform::Instance().OnConnectivityChanged(isOnline);
  app::Platform::Instance().Start();
  // The parent takes the first line for what was found and any further one for a failure, so
  // nothing may be logged before this.
  Log("found " + Here().ToString());

  // Seeded anew in every process; with a fixed seed each start would repeat the same moves.
  std::mt19937 random(std::random_device{}());
  for (State last = Here();;) {
    // One pass in twenty, with the sleep of 200 microseconds below, makes at most about 250 moves
    // a second, so a kill can easily fall between a move and its saving or sending.
    if (!isResting && random() % 20 == 0) PlayOn(random);
    core::ActionManager::Instance().OnUpdate();
    net::QNDataSyncManager::Instance().Tick();
    net::DbServerManager::Instance().Tick();
    storage::StorageManager::Instance().Update();
    engine::Loop::RunSteps(1);
    const State now = Here();
    if (!now.IsRight()) Log("wrong: " + now.ToString());
    // Coins may drop, since they are spent. Levels and buildings may not, even when the other
    // phone's game is taken over.
    if (now.level < last.level || now.built < last.built)
      Log("back from " + last.ToString() + " to " + now.ToString());
    last = now;
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
}

// A key without a row gives a record of defaults. A value that can't be parsed fails the test, but
// the reading goes on.
template <class Record>
Record RecordOf(const engine::Json::Array& rows, std::string_view key) {
  Record record;
  for (const engine::Json& row : rows) {
    if (row["key"].AsString() != key) continue;

    EXPECT_TRUE(record.ParseFromString(core::Base64Decode(row["value"].AsString())));
  }
  return record;
}

State InTheCloud(tests::Server& server) {
  const auto rows = server.Rows("select key, value from storage");
  // As long as nothing has been uploaded the cloud counts as a new game, whose sum is right.
  if (rows.empty()) return {};
  State state{RecordOf<ConfLevelConfigData>(rows, "level_config").maxlevel(),
              RecordOf<ConfGemsData>(rows, "user_goldcount").goldcount()};
  state.saved = RecordOf<ConfServerSavingPotData>(rows, "savingpot").count();
  const auto items = RecordOf<ConfServerBackpackDataList>(rows, "backpack");
  for (const auto& item : items.list()) {
    if (item.itemid() == kHammer) state.hammers = item.count();
  }
  // Finished buildings are bits: 5 is 101 in binary and gives two. The cast is there because
  // popcount takes unsigned numbers only.
  state.built =
      std::popcount(uint32_t(RecordOf<ConfServerMiniBuildInfo>(rows, "minibuild").areasfinishbuild()));
  return state;
}

TEST(CloudKillTest, DISABLED_Play) {
  // Disabled, so that an ordinary run passes it by; the test below starts it by name in a process
  // of its own.
  if (tests::KilledProcess::Begin()) Play();
}

TEST(CloudKillTest, TwoPhonesPlayedInTurnAreOnePlayer) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  const int kills = wanted ? std::atoi(wanted) : 8;
  // The fixed seed repeats the order of faults and delays. The moves in the child and the moment
  // of its death still differ from run to run.
  std::mt19937 random(7);
  tests::Server server;
  const tests::TemporaryFolder phones[2];
  const auto play = [&](int phone, bool isOnline, double seconds) {
    const std::string& folder = phones[phone].Path();
    Files::Write(folder + "/server", server.Address());
    // The same name on both phones, since the test is about one player who has two.
    Files::Write(folder + "/device", "one");
    if (isOnline) {
      // The folder outlives the process, so the mark of an earlier offline run has to go.
      Files::Delete(folder + "/offline");
    } else {
      Files::Write(folder + "/offline", "");
    }
    const auto lines = tests::KilledProcess::Run("CloudKillTest.DISABLED_Play", folder, seconds,
                                                 tests::KilledProcess::Since::FirstLine);
    // A child whose sum is wrong says so on every pass, so three lines are shown at most.
    for (size_t i = 1; i < lines.size() && i < 4; ++i) ADD_FAILURE() << "phone " << phone << ": " << lines[i];
    return lines.empty() ? std::string() : lines[0];
  };

  State last;
  for (int i = 0; i < kills && !testing::Test::HasFailure(); ++i) {
    constexpr const char* kFaults[] = {"", "", "silent", "cut", "lost", "fail", "twice"};
    server.Forget();
    const std::string fault = kFaults[random() % std::size(kFaults)];
    const double late = random() % 4 == 0 ? 1.5 : 0;
    // An empty fault with a delay is set up as well: the server then answers rightly, but late.
    if (!fault.empty() || late > 0) {
      server.Next("/qn/*", fault, {{"times", int(random() % 20)}, {"wait", late}});
    }
    play(i % 2, random() % 3 != 0, 0.2 + double(random() % 3000) / 1000);
    // Looked at after every kill: an upload that was cut off must have left the old game or the
    // new one, not a mixture.
    const State now = InTheCloud(server);
    EXPECT_TRUE(now.IsRight()) << i << ": the cloud has " << now.ToString();
    EXPECT_TRUE(now.level >= last.level && now.built >= last.built)
        << i << ": the cloud had " << last.ToString() << " and has " << now.ToString();
    last = now;
    if (std::getenv("MATCH3_KILLS"))
      std::printf("%d: %s, the cloud has %s\n", i, fault.c_str(), now.ToString().c_str());
  }
  // And once nothing goes wrong, all that was played is there.
  server.Forget();
  // After few kills, offline runs and faults may have left the cloud empty, and the checks below
  // would then have nothing to look at.
  for (int i = 0; i < 20 && InTheCloud(server).level == 1; ++i) play(i % 2, true, 3);
  last = InTheCloud(server);
  EXPECT_GT(last.level, 1);
  EXPECT_TRUE(last.IsRight()) << last.ToString();
  // From here on the children only compare notes with the cloud and make no more moves, so the end
  // state stands still.
  for (const tests::TemporaryFolder& phone : phones) Files::Write(phone.Path() + "/resting", "");
  for (int i = 0; i < 3; ++i)
    play(i % 2, true, 3);  // whoever has more brings it up, and the other one takes it
  const std::string end = "found " + InTheCloud(server).ToString();
  // The child logs this line before its first tick. It shows what the earlier runs had saved on
  // the phone, so one second is enough.
  for (int phone = 0; phone < 2; ++phone) EXPECT_EQ(play(phone, true, 1), end) << "phone " << phone;
}

}  // namespace
