#pragma once
// Module values in the game database. A write waits in a queue, where only the newest of each key is kept,
// and is encoded when its turn comes; reads see the queue first. Nothing that fails is given up: it stays in
// the queue and is tried again.
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace db {
class SqliteConnection;
class SqliteException;
}  // namespace db

namespace storage {

class IStorageExceptionHandler;
class SqliteHelper;

class SqliteStorage {
 public:
  using Value = std::function<std::string()>;  // gives the blob when it is written

  explicit SqliteStorage(std::shared_ptr<db::SqliteConnection> connection);  // without one, nothing is kept
  ~SqliteStorage();                                                          // writes what still waits
  bool IsOpen() const { return m_connection != nullptr; }
  void SetExceptionHandler(IStorageExceptionHandler* handler) { m_exceptionHandler = handler; }

  std::optional<std::string> Get(std::string_view moduleKey, std::string_view key);
  void Set(std::string_view moduleKey, std::string_view key, Value value);
  void Delete(std::string_view moduleKey, std::string_view key);
  void ClearAll(std::string_view moduleKey);  // at once
  void Settle(std::string_view moduleKey);    // encodes what waits, so that its source may change or go

  // Writes all that waits, and these with it: all in one transaction. A table that refuses is left out, and so is what
  // can't be encoded: it alone waits for the next commit. When the disk refuses, all do.
  struct Part {
    std::function<void(db::SqliteConnection&)> write;
    std::function<void()> onWritten;
    std::string moduleKey;  // of a module's table
    bool mayWait = false;   // until something else is written
  };
  enum class Kept { Nothing, Some, All };
  Kept Commit(std::vector<Part> parts = {});
  bool SyncToDisk();
  // All tables of the database but these are empty from now on, on the disk with the next commit.
  using ModuleKeys = std::set<std::string, std::less<>>;
  void ForgetAllBut(const ModuleKeys& spared);
  void Abandon() { m_moduleOperations.clear(); }  // what waits is never written

  // Writes a module's table anew when its value column is still of this type. False when there was no need.
  // Rows for which `toBlob` gives nothing are dropped.
  using ToBlob = std::function<std::optional<std::string>(std::string_view key, std::string_view value)>;
  bool ConvertTable(std::string_view moduleKey, std::string_view oldType, const ToBlob& toBlob);

 private:
  using Operations = std::map<std::string, Value, std::less<>>;  // an empty value deletes the row
  void Write(const std::string& moduleKey, const Operations& operations);
  // Reports the failure and repairs a damaged table; true when another try is worth it.
  bool OnException(std::string_view moduleKey, std::string_view key, const db::SqliteException& exception);

  std::shared_ptr<db::SqliteConnection> m_connection;
  std::unique_ptr<SqliteHelper> m_tables;
  IStorageExceptionHandler* m_exceptionHandler = nullptr;
  std::map<std::string, Operations, std::less<>> m_moduleOperations;
  std::set<std::string> m_leftOut;  // of the last commit: it was reported
  // What the other tables hold is forgotten; the next commit empties them.
  std::optional<ModuleKeys> m_spared;
};

}  // namespace storage
