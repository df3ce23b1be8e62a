#pragma once
// A connection to a SQLite file. Statements are prepared once and kept; whoever uses the connection from more
// than one thread holds its Lock.
//
//   std::lock_guard lock(connection.Lock());
//   SqliteQuery query(connection, "SELECT value FROM Bots WHERE key = ?");
//   query.Bind(1, "name");
//   while (query.Step()) Use(query.Text(0));
#include <cstdint>
#include <mutex>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

struct sqlite3;
struct sqlite3_stmt;

namespace db {

// SQLite's result codes that somebody looks at.
enum SqliteCode {
  SqliteError = 1,
  SqliteIOError = 10,
  SqliteCorrupt = 11,
  SqliteFull = 13,
  SqliteCantOpen = 14,
  SqliteConstraint = 19,
  SqliteNotADatabase = 26
};

// "Full" for 13, as log and analytics name them; the number when it has no name.
std::string ResultCodeName(int code);

class SqliteException : public std::runtime_error {
 public:
  SqliteException(int code, const std::string& message) : std::runtime_error(message), code(code) {}
  const int code;
};

class SqliteConnection {
 public:
  // Connections share a file by way of another beside it, for which a full disk has no room. One that has its
  // file for itself needs none.
  enum Sharing { Shared, Alone };

  // Opens the file, makes it when missing, and switches it to write-ahead mode: a process killed at any
  // moment leaves a whole database behind. Throws SqliteException.
  explicit SqliteConnection(const std::string& path, Sharing sharing = Shared);
  ~SqliteConnection();
  SqliteConnection(const SqliteConnection&) = delete;
  SqliteConnection& operator=(const SqliteConnection&) = delete;

  int Execute(const std::string& statements);  // returns the number of changed rows
  bool IsIntact();                             // SQLite's own quick check of the whole file
  void SyncToDisk();  // brings what was committed into the file itself, where it outlives an empty battery
  const std::string& Path() const { return m_path; }
  bool IsShared() const { return m_sharing == Shared; }
  std::recursive_mutex& Lock() { return m_lock; }

 private:
  friend class SqliteQuery;
  friend class SqliteTransaction;
  [[noreturn]] void Fail();
  sqlite3* m_database = nullptr;
  const std::string m_path;
  const Sharing m_sharing;
  std::recursive_mutex m_lock;
  std::unordered_map<std::string, sqlite3_stmt*> m_idle;  // by text; one in use is not here
};

// One use of a prepared statement. Columns count from 0, parameters from 1.
class SqliteQuery {
 public:
  SqliteQuery(SqliteConnection& connection, std::string sql);
  ~SqliteQuery();
  SqliteQuery(const SqliteQuery&) = delete;
  SqliteQuery& operator=(const SqliteQuery&) = delete;

  void Bind(int parameter, int64_t value);
  void Bind(int parameter, int value) { Bind(parameter, int64_t(value)); }
  void Bind(int parameter, double value);
  void Bind(int parameter, std::string_view text);
  void Bind(int parameter, const char* text) { Bind(parameter, std::string_view(text)); }
  void BindBlob(int parameter, std::string_view bytes);
  void BindNull(int parameter);
  void BindColumn(int parameter, const SqliteQuery& row, int column);  // a copy, whatever its kind

  bool Step();   // to the next row; false at the end
  int Run();     // to the end; returns the number of changed rows
  void Reset();  // for another run with other values

  int Columns() const;
  std::string_view Name(int column) const;
  bool IsNull(int column) const;
  int64_t Int(int column) const;
  double Real(int column) const;
  std::string Text(int column) const;
  std::string Blob(int column) const;

 private:
  SqliteConnection& m_connection;
  std::string m_sql;
  sqlite3_stmt* m_statement = nullptr;
};

// Undone when it goes without a commit.
class SqliteTransaction {
 public:
  explicit SqliteTransaction(SqliteConnection& connection);
  ~SqliteTransaction();
  SqliteTransaction(const SqliteTransaction&) = delete;
  SqliteTransaction& operator=(const SqliteTransaction&) = delete;
  void Commit();

 private:
  SqliteConnection& m_connection;
  bool m_open = true;
};

}  // namespace db
