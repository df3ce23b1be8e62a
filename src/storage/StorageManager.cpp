/*
 * Collects changed rows and preferences as parts and hands them to the SQLite store in a single
 * commit. Update goes by the clock or by a request, while the calls that pause or quit the game
 * commit at once. Both stores are made on first use, so a shared connection has to be set before
 * Sqlite is first called. Live OneCommit objects are counted for the whole program, and while one
 * exists Commit does nothing.
 */
#include "storage/StorageManager.h"

#include <algorithm>
#include <set>

#include "db/Database.h"
#include "db/DBManager.h"
#include "db/InPassing.h"
#include "db/Rows.h"
#include "db/Tables.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Time.h"
#include "storage/HostPlayerPrefsStorage.h"
#include "storage/OneCommit.h"
#include "storage/SqliteStorage.h"
#include "storage/StorageModule.h"

namespace storage {

StorageManager::StorageManager() = default;
StorageManager::~StorageManager() = default;

StorageManager& StorageManager::Instance() {
  static StorageManager& one = *new StorageManager;
  return one;
}

void StorageManager::SetSharedConnection(std::shared_ptr<db::SqliteConnection> connection) {
  m_sharedConnection = std::move(connection);
}

void StorageManager::SetExceptionHandler(std::unique_ptr<IStorageExceptionHandler> handler) {
  // The store gets a bare pointer, so it is given the new handler before the assignment below
  // destroys the old one.
  if (m_sqliteStorage) m_sqliteStorage->SetExceptionHandler(handler.get());
  m_exceptionHandler = std::move(handler);
}

SqliteStorage& StorageManager::Sqlite() {
  if (!m_sqliteStorage) {
    m_sqliteStorage = std::make_unique<SqliteStorage>(m_sharedConnection ? m_sharedConnection
                                                                         : db::OpenDatabase(db::GamesPath()));
    m_sqliteStorage->SetExceptionHandler(m_exceptionHandler.get());
  }
  return *m_sqliteStorage;
}

HostPlayerPrefsStorage& StorageManager::PlayerPrefs() {
  if (!m_playerPrefsStorage) m_playerPrefsStorage = std::make_unique<HostPlayerPrefsStorage>();
  return *m_playerPrefsStorage;
}

void StorageManager::Update() {
  const double now = engine::Time::Real();
  if (m_isDue || now - m_lastCommit >= m_interval) Commit();
}

void StorageManager::FlushPendingSqliteWrites() { m_isDue = true; }

static int s_heldBack = 0;
OneCommit::OneCommit() { ++s_heldBack; }
OneCommit::~OneCommit() {
  // With two nested objects the count goes from 2 to 1 without a commit, then to 0 with one.
  if (--s_heldBack == 0) StorageManager::Instance().Commit();
}

bool StorageManager::Commit() {
  // Leaving before m_isDue is cleared keeps a requested commit due for a later Update.
  if (s_heldBack > 0) return false;
  constexpr double kInterval = 1, kLongestInterval = 60;  // seconds
  m_isDue = false;
  m_lastCommit = engine::Time::Real();
  std::vector<SqliteStorage::Part> parts;
  // Read before the bytes are made and remembered by onWritten, so a change that comes later still
  // differs and goes with the next commit.
  const uint64_t version = engine::Preferences::Version();
  if (db::DBManager::Instance().IsOpen()) {
    for (db::PrefsDB* store : db::PrefsDB::All()) {
      for (db::RowsBase* rows : store->Tables()) {
        if (!rows->IsChanged()) continue;
        parts.push_back({.write = [rows](auto& connection) { rows->Write(connection); },
                         .onWritten = [rows] { rows->OnWritten(); },
                         .mayWait = db::InPassing::MayWait(*rows)});
      }
    }
    if (version != m_preferencesVersion) {
      auto write = [](db::SqliteConnection& connection) {
        db::Replace(connection, db::SqlPreferencesTableData{.Values = {engine::Preferences::ToBytes()}});
      };
      parts.push_back({write, [this, version] { m_preferencesVersion = version; }});
    }
  } else if (!m_sqliteStorage) {
    // Going on would make Sqlite() open the database with no part to write.
    return false;
  }
  using Kept = SqliteStorage::Kept;
  const Kept kept = Sqlite().Commit(std::move(parts));
  // Commits that keep nothing double the wait from 1 to 2, 4, 8, 16, 32 and then 60 seconds;
  // anything kept brings it back to 1.
  m_interval = kept == Kept::Nothing ? std::min(m_interval * 2, kLongestInterval) : kInterval;
  return kept == Kept::All;
}

bool StorageManager::CommitToDisk() {
  const bool isWhole = Commit();
  // isWhole stands last, so that what was committed is synced even when something else has to
  // wait.
  return m_sqliteStorage && m_sqliteStorage->SyncToDisk() && isWhole;
}

void StorageManager::OnApplicationPause() { CommitToDisk(); }

// On a full disk the file of preferences stays behind with the rest: the next start would take it for the younger one.
void StorageManager::Dispose() {
  if (Commit() || !db::DBManager::Instance().IsOpen()) engine::Preferences::Save();
  m_playerPrefsStorage.reset();
  m_sqliteStorage.reset();
  m_sharedConnection.reset();
  m_preferencesVersion = 0;
}

bool StorageManager::IsClosed() const { return m_sqliteStorage && !m_sqliteStorage->IsOpen(); }

void StorageManager::StopForGood() {
  if (m_sqliteStorage) m_sqliteStorage->Abandon();
  m_playerPrefsStorage.reset();
  // A store without a connection takes the place, or the next call of Sqlite() would open the
  // database again.
  m_sqliteStorage = std::make_unique<SqliteStorage>(nullptr);
  m_sharedConnection.reset();
}

// Made on the first call, so a static initializer elsewhere can add its key whatever the order of
// start.
static std::set<std::string, std::less<>>& ModulesOfPhone() {
  static std::set<std::string, std::less<>> keys;
  return keys;
}

bool StorageManager::KeepForPhone(const char* moduleKey) { return ModulesOfPhone().insert(moduleKey).second; }

void StorageManager::ForgetAll() {
  Sqlite().ForgetAllBut(ModulesOfPhone());
  for (auto& [key, module] : m_moduleRegistry) {
    if (!ModulesOfPhone().contains(key)) module->Clear();
  }
  m_preferencesVersion = 0;
}

void StorageManager::RegisterModule(IStorageModule& module) {
  // The map keeps a bare pointer: the module has to outlive its entry, as those made by
  // StorageModule::Instance do.
  m_moduleRegistry.insert_or_assign(module.GetModuleKey(), &module);
  module.TryUpgrade2Proto();
}

IStorageModule* StorageManager::GetModule(std::string_view moduleKey) const {
  auto at = m_moduleRegistry.find(moduleKey);
  return at == m_moduleRegistry.end() ? nullptr : at->second;
}

}  // namespace storage
