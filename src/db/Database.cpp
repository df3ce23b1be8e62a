#include "db/Database.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <optional>
#include <set>
#include <thread>
#include <utility>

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
std::string CopyOf(const std::string& path) { return path + ".copy"; }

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

bool IsDamage(const SqliteException& e) { return e.code == SqliteCorrupt || e.code == SqliteNotADatabase; }

// From both ends towards the damage. Only what can't be read is given up: a copy that can't be written
// throws. False when something was given up.
bool CopyRows(SqliteConnection& from, SqliteConnection& to, const std::string& table) {
  SqliteTransaction transaction(to);
  bool isWhole = true;
  for (const char* order : {"ASC", "DESC"}) {
    std::optional<SqliteQuery> rows;
    auto next = [&] {
      bool isThere = false;
      isWhole &= engine::Guarded("reading the damaged table " + table, [&] {
        if (!rows) rows.emplace(from, "SELECT * FROM \"" + table + "\" NOT INDEXED ORDER BY rowid " + order);
        isThere = rows->Step();
      });
      return isThere;
    };
    while (next()) {
      std::string places = "?";
      for (int i = 1; i < rows->Columns(); ++i) places += ",?";
      SqliteQuery insert(to, "INSERT OR IGNORE INTO \"" + table + "\" VALUES (" + places + ")");
      for (int i = 0; i < rows->Columns(); ++i) insert.BindColumn(i + 1, *rows, i);
      if (insert.Run() == 0 && order[0] == 'D') break;  // met the rows read forwards
    }
    if (isWhole) break;
  }
  transaction.Commit();
  return isWhole;
}

// The tables of a damaged file with the statements that made them, as far as they can be read.
std::vector<std::pair<std::string, std::string>> ReadTables(SqliteConnection& damaged) {
  std::vector<std::pair<std::string, std::string>> tables;
  engine::Guarded("reading a damaged database", [&] {
    SqliteQuery query(damaged,
                      "SELECT name, sql FROM sqlite_master WHERE type = 'table' AND name NOT LIKE "
                      "'sqlite\\_%' ESCAPE '\\' AND name NOT LIKE '%\\_damaged_' ESCAPE '\\'");
    while (query.Step()) tables.emplace_back(query.Text(0), query.Text(1));
  });
  return tables;
}

// A file that was cut short can't be opened before it is as long as it says it is.
void Pad(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  unsigned char head[32] = {};
  if (!file.read(reinterpret_cast<char*>(head), sizeof head)) return;
  const uint64_t pageSize = head[16] == 0 && head[17] == 1 ? 65536 : head[16] << 8 | head[17];
  const uint64_t pages = uint64_t(head[28]) << 24 | head[29] << 16 | head[30] << 8 | head[31];
  constexpr uint64_t kMost = 1 << 30;  // the head may be damaged as well
  if (const uint64_t size = pages * pageSize; size > fs::file_size(path) && size < kMost) {
    fs::resize_file(path, size);
  }
}

// Adds what can be read, but for tables that are whole already, and notes those that are now.
void CopyTables(const std::string& from, SqliteConnection& to, std::set<std::string>& whole) {
  std::optional<SqliteConnection> damaged;
  try {
    damaged.emplace(from);
  } catch (const SqliteException& e) {
    if (IsDamage(e)) return;  // nothing in it can be read
    throw;
  }
  for (auto& [name, statement] : ReadTables(*damaged)) {
    if (whole.contains(name)) continue;
    try {
      constexpr std::string_view kCreate = "CREATE TABLE ";
      if (statement.starts_with(kCreate)) statement.insert(kCreate.size(), "IF NOT EXISTS ");
      to.Execute(statement);
      if (CopyRows(*damaged, to, name)) whole.insert(name);
    } catch (const SqliteException& e) {
      if (e.code != SqliteError) throw;
      engine::LogError("the damaged table " + name + " is lost: " + e.what());
    }
  }
}

// Whoever is often ended before a minute has passed never comes to a checkpoint otherwise, and each start reads a log
// that has grown longer.
void ShortenLog(SqliteConnection& connection) {
  constexpr uintmax_t kLong = 4 << 20;
  std::error_code isMissing;
  const uintmax_t size = fs::file_size(connection.Path() + "-wal", isMissing);
  if (!isMissing && size > kLong) engine::Guarded("shortening the log", [&] { connection.SyncToDisk(); });
}

// Throws, and leaves everything as it was, when there is no room for the successor.
void Rescue(const std::string& path) {
  engine::LogError("the database " + path + " is damaged: what can be read goes into a new one");
  for (const char* end : {"", "-wal", "-shm"}) fs::remove(HalfRescued(path) + end);
  {
    SqliteConnection successor(HalfRescued(path));
    std::set<std::string> whole;
    Pad(path);
    CopyTables(path, successor, whole);
    if (fs::exists(CopyOf(path))) CopyTables(CopyOf(path), successor, whole);
    successor.SyncToDisk();
  }  // closing it leaves the one file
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
  auto sharing = SqliteConnection::Shared;
  for (int pause = 50; pause <= 1000; pause *= 2) {
    try {
      FinishRescue(path);
      auto connection = std::make_shared<SqliteConnection>(path, sharing);
      if (connection->IsIntact()) {
        ShortenLog(*connection);
        return connection;
      }
      throw SqliteException(SqliteCorrupt, "the file is damaged");
    } catch (const SqliteException& e) {
      note(e);
      if (IsDamage(e)) {
        if (engine::Guarded("rescuing a database", [&] { Rescue(path); })) continue;
      } else if (sharing == SqliteConnection::Shared && (e.code == SqliteIOError || e.code == SqliteFull)) {
        sharing = SqliteConnection::Alone;  // a full disk can still be read
        continue;
      }
    } catch (const fs::filesystem_error& e) {
      note({SqliteCantOpen, e.what()});
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(pause));
  }
  return nullptr;
}

void Checkpoint(const SqliteConnection& connection) {
  if (!connection.IsShared()) return;  // it sees to that by itself
  engine::Guarded("a checkpoint", [&] {
    SqliteConnection own(connection.Path());
    own.SyncToDisk();
    // The next write begins the log anew and waits for the disk. Here, and not in the game's next commit.
    own.Execute("PRAGMA user_version = 1");
  });
}

void DeleteCopy(const SqliteConnection& connection) {
  std::error_code isGone;
  fs::remove(CopyOf(connection.Path()), isGone);
}

void KeepCopy(const SqliteConnection& connection) {
  engine::Guarded("keeping a copy of the database", [&] {
    const std::string copy = CopyOf(connection.Path()), part = copy + "-part";
    fs::remove(part);
    SqliteConnection own(connection.Path());
    SqliteQuery vacuum(own, "VACUUM INTO ?");
    vacuum.Bind(1, part);
    vacuum.Run();
    fs::rename(part, copy);
  });
}

}  // namespace db
