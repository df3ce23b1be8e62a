#pragma once
// Keeps what the storage modules declare: their values wait in a queue for at most a second and then go to
// the game database, one table for each module.
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace db {
class SqliteConnection;
class SqliteException;
}  // namespace db

namespace storage {

class HostPlayerPrefsStorage;
class IStorageModule;
class SqliteStorage;

// Told of every failure of the database, before the storage deals with it.
class IStorageExceptionHandler {
 public:
  virtual ~IStorageExceptionHandler() = default;
  virtual void OnException(std::string_view moduleKey, std::string_view key,
                           const db::SqliteException& exception) = 0;
};

class StorageManager {
 public:
  static StorageManager& Instance();

  // At start, before the first module is used. Without a connection the manager opens games.db itself.
  void SetSharedConnection(std::shared_ptr<db::SqliteConnection> connection);
  void SetExceptionHandler(std::unique_ptr<IStorageExceptionHandler> handler);

  void Update();                    // on every fixed step: writes what is due
  void FlushPendingSqliteWrites();  // writes everything now
  void OnApplicationPause();        // into the background: writes everything, down to the disk
  void Dispose();                   // at quit: writes everything and closes. The next use opens it again.
  bool IsClosed() const;            // the database can't be opened: modules read as if nothing were stored
  void StopForGood();  // before the files are deleted: nothing is written any more, not even what waits

  void RegisterModule(IStorageModule& module);                  // in place of an earlier one of the same key
  IStorageModule* GetModule(std::string_view moduleKey) const;  // null when there is none

  // The stores. Modules use them; game code uses modules.
  SqliteStorage& Sqlite();
  HostPlayerPrefsStorage& PlayerPrefs();

 private:
  StorageManager();
  ~StorageManager();
  std::map<std::string, IStorageModule*, std::less<>> m_moduleRegistry;
  std::shared_ptr<db::SqliteConnection> m_sharedConnection;
  std::unique_ptr<IStorageExceptionHandler> m_exceptionHandler;
  std::unique_ptr<SqliteStorage> m_sqliteStorage;
  std::unique_ptr<HostPlayerPrefsStorage> m_playerPrefsStorage;
};

}  // namespace storage
