#include "storage/StorageManager.h"

#include "db/Database.h"
#include "db/Sqlite.h"
#include "engine/loop/Time.h"
#include "storage/HostPlayerPrefsStorage.h"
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
  if (m_sqliteStorage) m_sqliteStorage->Update(engine::Time::Real());
}

void StorageManager::FlushPendingSqliteWrites() {
  if (m_sqliteStorage) m_sqliteStorage->Flush();
}

void StorageManager::OnApplicationPause() {
  if (!m_sqliteStorage) return;
  m_sqliteStorage->Flush();
  m_sqliteStorage->SyncToDisk();
}

void StorageManager::Dispose() {
  m_playerPrefsStorage.reset();
  m_sqliteStorage.reset();
  m_sharedConnection.reset();
}

bool StorageManager::IsClosed() const { return m_sqliteStorage && !m_sqliteStorage->IsOpen(); }

void StorageManager::StopForGood() {
  if (m_sqliteStorage) m_sqliteStorage->Abandon();
  m_playerPrefsStorage.reset();
  m_sqliteStorage = std::make_unique<SqliteStorage>(nullptr);
  m_sharedConnection.reset();
}

void StorageManager::RegisterModule(IStorageModule& module) {
  m_moduleRegistry.insert_or_assign(module.GetModuleKey(), &module);
  module.TryUpgrade2Proto();
}

IStorageModule* StorageManager::GetModule(std::string_view moduleKey) const {
  auto at = m_moduleRegistry.find(moduleKey);
  return at == m_moduleRegistry.end() ? nullptr : at->second;
}

}  // namespace storage
