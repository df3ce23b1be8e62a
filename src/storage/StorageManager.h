#pragma once
// Brings to the disk what is kept of the player: the members of storage modules, the rows and the preferences
// of stores (db/Prefs.h, db/Rows.h). All that changed goes in one commit, between two steps of the game and
// at least once a second. So what a feature changes in one go, without a co_await in between, is kept
// together or not at all, whenever the process is killed:
//
//   data.claimed.Add(id);                                  // a gift is never paid for nothing, nor lost, nor
//   user.AddGems(coins, source, GainFrom::Reward);         // paid twice: nobody has to care for that
#include <cstdint>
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

  void Update();                    // on every fixed step: commits what is due
  void FlushPendingSqliteWrites();  // commits with this step, for what must not wait for a second
  // Now, and never in the middle of a feature's work: for who ends the game. False when something has to wait
  // for the next commit.
  bool Commit();
  bool CommitToDisk();        // the same, and it outlives an empty battery
  void OnApplicationPause();  // into the background: writes everything, down to the disk
  void Dispose();             // at quit: writes everything and closes. The next use opens it again.
  bool IsClosed() const;      // the database can't be opened: modules read as if nothing were stored
  void StopForGood();  // before the files are deleted: nothing is written any more, not even what waits
  // Another player begins: every module is as new, here and, with the next commit, on the disk, where all
  // tables of the game database are emptied. See User::ResetLocalUserDatas.
  void ForgetAll();
  // What this module holds is the phone's, not the player's: ForgetAll spares it.
  static bool KeepForPhone(const char* moduleKey);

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
  bool m_isDue = false;
  double m_lastCommit = 0, m_interval = 1;  // seconds; the interval grows while commits fail
  uint64_t m_preferencesVersion = 0;        // of the last commit
};

}  // namespace storage
