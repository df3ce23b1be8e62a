#include "db/Database.h"

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace db {
namespace {

namespace fs = std::filesystem;

// The successor of a damaged file grows under the first name and gets the second once it is whole. From then
// on it counts, even if the process ends before it has taken the old file's place.
std::string HalfRescued(const std::string& path) { return path + ".rescue-part"; }
std::string Rescued(const std::string& path) { return path + ".rescue"; }
std::string SetAside(const std::string& path) { return path + ".damaged"; }

void MoveIfThere(const std::string& from, const std::string& to) {
  if (fs::exists(from)) fs::rename(from, to);
}

void FinishRescue(const std::string& path) {
  if (!fs::exists(Rescued(path))) return;
  MoveIfThere(path, SetAside(path));
  MoveIfThere(path + "-wal", SetAside(path) + "-wal");
  fs::remove(path + "-shm");
  fs::rename(Rescued(path), path);
}

// From both ends towards the damage.
void CopyRows(SqliteConnection& from, SqliteConnection& to, const std::string& table) {
  SqliteTransaction transaction(to);
  for (const char* order : {"ASC", "DESC"}) {
    engine::Guarded("reading the damaged table " + table, [&] {
      SqliteQuery rows(from, "SELECT * FROM \"" + table + "\" NOT INDEXED ORDER BY rowid " + order);
      std::string places = "?";
      for (int i = 1; i < rows.Columns(); ++i) places += ",?";
      while (rows.Step()) {
        SqliteQuery insert(to, "INSERT OR IGNORE INTO \"" + table + "\" VALUES (" + places + ")");
        for (int i = 0; i < rows.Columns(); ++i) insert.BindColumn(i + 1, rows, i);
        if (insert.Run() == 0 && order[0] == 'D') return;  // met the rows read forwards
      }
    });
  }
  transaction.Commit();
}

void Rescue(const std::string& path) {
  engine::LogError("the database " + path + " is damaged: what can be read goes into a new one");
  for (const char* end : {"", "-wal", "-shm"}) fs::remove(HalfRescued(path) + end);
  {
    SqliteConnection successor(HalfRescued(path));
    engine::Guarded("reading a damaged database", [&] {
      SqliteConnection damaged(path);
      SqliteQuery tables(damaged,
                         "SELECT name, sql FROM sqlite_master WHERE type = 'table' AND name NOT LIKE "
                         "'sqlite\\_%' ESCAPE '\\' AND name NOT LIKE '%\\_damaged_' ESCAPE '\\'");
      while (tables.Step()) {
        successor.Execute(tables.Text(1));
        CopyRows(damaged, successor, tables.Text(0));
      }
    });
  }  // closing it brings everything into the one file
  fs::rename(HalfRescued(path), Rescued(path));
  FinishRescue(path);
}

}  // namespace

std::string GamesPath() { return engine::Files::PersistentFolder() + "/games.db"; }

std::shared_ptr<SqliteConnection> OpenDatabase(const std::string& path,
                                               std::vector<SqliteException>* failures) {
  auto note = [&](const SqliteException& e) {
    engine::LogError("the database " + path + " can't be opened: " + ResultCodeName(e.code) + ", " +
                     e.what());
    if (failures) failures->push_back(e);
  };
  for (int pause = 50; pause <= 1000; pause *= 2) {
    try {
      FinishRescue(path);
      auto connection = std::make_shared<SqliteConnection>(path);
      if (connection->IsIntact()) return connection;
      note({SqliteCorrupt, "the file is damaged"});
      connection.reset();
      Rescue(path);
      return std::make_shared<SqliteConnection>(path);
    } catch (const SqliteException& e) {
      note(e);
      if (e.code == SqliteCorrupt || e.code == SqliteNotADatabase) {
        if (engine::Guarded("rescuing a database", [&] { Rescue(path); })) continue;
      }
    } catch (const fs::filesystem_error& e) {
      note({SqliteCantOpen, e.what()});
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(pause));
  }
  return nullptr;
}

void Checkpoint(const std::string& path) {
  engine::Guarded("a checkpoint", [&] { SqliteConnection(path).SyncToDisk(); });
}

}  // namespace db
