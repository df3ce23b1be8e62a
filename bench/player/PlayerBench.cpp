// The start of everything that is kept of a player, with a full database: 50 ms at most.
#include <benchmark/benchmark.h>

#include "db/DBManager.h"
#include "db/Prefs.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Task.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "storage/StorageManager.h"

namespace {

using player::User;

// Opens the database, lends its connection to the storage and then loads the player. The loop runs
// after each of the two beginnings until the flag is set, since neither is done when its call
// returns: the connection is handed over only once IsOpen says so, and the player comes last.
void Start() {
  db::DBManager::Instance().Start().Start();
  engine::Loop::RunUntil([] { return db::DBManager::Instance().IsOpen(); }, 100'000'000, 0);
  storage::StorageManager::Instance().SetSharedConnection(db::DBManager::Instance().Connection());
  User::Instance().Init().Start();
  engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 100'000'000, 0);
}

// Has to run between two calls of Start, so that the next one opens and loads again. The player
// goes first and the database last, the other way round from Start.
void End() {
  User::Instance().IsOnEnterGame = true;
  User::Instance().OnDestroy();
  engine::FinishPool();
  storage::StorageManager::Instance().Dispose();
  db::DBManager::Instance().OnDestroy();
  User::Reset();
  engine::Preferences::Reload();
}

void Fill() {
  User& user = User::Instance();
  for (int i = 0; i < 300; ++i) {
    user.EditActivity(db::ActivityFamily::TimeSyntax, i).State = 1;
    user.SetGiftBagBuyTimes(i, i);
    user.Packets.Edit(i).PacketId = i;
    user.AddDailyWindowPopTimes(i);
  }
  std::vector<db::SqlLeaderboardFriendData> friends(1000);
  for (size_t i = 0; i < friends.size(); ++i) {
    friends[i].Rank = int(i), friends[i].Name = "A player of some name",
    friends[i].SocialProfile = {std::string(200, 'x')};
  }
  db::DBManager::Instance().ReplaceAll(friends);
  // What sixty events keep.
  db::DBManager::Instance().Run([](db::SqliteConnection& connection) {
    // One transaction for all 60 * 30 = 1800 rows; without it SQLite would commit after every
    // single insert.
    db::SqliteTransaction transaction(connection);
    for (int module = 0; module < 60; ++module) {
      std::string name = "Module" + std::to_string(module);
      connection.Execute("CREATE TABLE IF NOT EXISTS " + name +
                         " (id INTEGER PRIMARY KEY AUTOINCREMENT, key TEXT UNIQUE, value BLOB)");
      for (int key = 0; key < 30; ++key) {
        // The key is unique, so a second run over the same folder replaces the rows and the tables
        // stay at 30 each.
        db::SqliteQuery insert(connection, "INSERT OR REPLACE INTO " + name + " (key, value) VALUES (?, ?)");
        insert.Bind(1, std::to_string(key));
        insert.BindBlob(2, std::string(500, 'x'));
        insert.Run();
      }
    }
    transaction.Commit();
  });
}

void BM_StartOfThePlayer(benchmark::State& state) {
  engine::Files::SetPersistentFolder("/tmp/match3-bench");
  Start();
  Fill();
  // Closed once before the loop, so that the first measured start finds the same state as the
  // later ones.
  End();
  for (auto _ : state) {
    Start();
    state.PauseTiming();
    End();
    state.ResumeTiming();
  }
}
// Real time, because a start also waits for the loop, and the processor time of this thread alone
// would leave such waits out.
BENCHMARK(BM_StartOfThePlayer)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
