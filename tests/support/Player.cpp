/*
 * Starts and ends a player as the process would, all within one test program. The database opens
 * first and carries the storage, the user is read next, and rewards come last; the end takes them
 * down with the database after the storage that uses it. Restart does both in the same folder, so
 * that only what was kept survives.
 */
#include "support/Player.h"

#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "config/TableFormat.h"
#include "db/DBManager.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Loop.h"
#include "player/UserAvatarData.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/LifeManager.h"
#include "storage/StorageManager.h"
#include "support/Content.h"

namespace tests {

using player::User;

void LoadTables(std::initializer_list<const char*> names) {
  for (const char* name : names) {
    const std::string path = std::string("tables/") + name + ".json";
    const config::TableConfig* table = config::GameTable::FindTable(name);
    table->load(table->table, config::EncodeContent(path, ReadContent(path)).bytes);
  }
}
void LoadRewardTables() { LoadTables({"BoostProductTable", "FreeLiveTable", "RewardTable"}); }

void StartPlayer() {
  db::DBManager::Instance().Start().Start();
  // The connection is handed on below, so it must be open by then.
  while (!db::DBManager::Instance().IsOpen())
    engine::Loop::RunSteps(1);  // it takes as long as the machine is busy
  storage::StorageManager::Instance().SetSharedConnection(db::DBManager::Instance().Connection());
  User::Instance().Init().Start();
  engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 10'000'000);
  User::Instance().IsOnEnterGame = true;
  rewards::BackpackManager::Instance().Init();
  rewards::LifeManager::Instance().Init();
  rewards::DelayRewardManager::Instance().Load();
  // Last, when user, backpack and lives are ready for what was parked.
  rewards::DelayRewardManager::Instance().CheckSettle();
}

void EndPlayer() {
  User::Instance().OnDestroy();
  engine::FinishPool();
  player::UserAvatarData::Instance().Clear();
  storage::StorageManager::Instance().Dispose();
  db::DBManager::Instance().OnDestroy();
  User::Reset();
  engine::Preferences::Reload();
}

PlayerData::PlayerData() {
  // Folder and stopped clock are members, and so are there before this body runs and until after
  // the destructor's.
  LoadRewardTables();
  StartPlayer();
}

PlayerData::~PlayerData() {
  EndPlayer();
  engine::Loop::Reset();
}

void PlayerData::Restart() {
  EndPlayer();
  StartPlayer();
}

}  // namespace tests
