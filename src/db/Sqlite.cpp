/*
 * Wraps the SQLite C interface so that errors arrive as SqliteException, thrown by Fail. A query
 * borrows a compiled statement from its connection's idle ones, or compiles one, and gives it back
 * when destroyed, so it must not outlive the connection. A transaction begins in its constructor
 * and is undone in its destructor unless Commit succeeded.
 */
#include "db/Sqlite.h"

#include <sqlite3.h>

#include <array>

#include "engine/base/Guard.h"

namespace db {

// The position in the list is the code: 5 is Busy, 26 NotADatabase. Row and Done lie far beyond
// it, and an unknown code is given as digits.
std::string ResultCodeName(int code) {
  static constexpr std::array kNames = {
      "Ok",       "Error",    "Internal",  "Perm",   "Abort",   "Busy",        "Locked",
      "NoMem",    "ReadOnly", "Interrupt", "IOErr",  "Corrupt", "NotFound",    "Full",
      "CantOpen", "Protocol", "Empty",     "Schema", "TooBig",  "Constraint",  "Mismatch",
      "Misuse",   "NOLFS",    "Auth",      "Format", "Range",   "NotADatabase"};
  if (code >= 0 && size_t(code) < kNames.size()) return kNames[size_t(code)];
  if (code == SQLITE_ROW) return "Row";
  if (code == SQLITE_DONE) return "Done";
  return std::to_string(code);
}

SqliteConnection::SqliteConnection(const std::string& path, Sharing sharing)
    : m_path(path), m_sharing(sharing) {
  int code = sqlite3_open_v2(path.c_str(), &m_database,
                             SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX, nullptr);
  try {
    if (code != SQLITE_OK) Fail();
    sqlite3_busy_timeout(m_database, 2000);
    // Set before write-ahead mode is entered, SQLite then needs no shared-memory file.
    if (sharing == Alone) Execute("PRAGMA locking_mode = EXCLUSIVE");
    // In write-ahead mode "normal" never damages the file; SyncToDisk covers the last commits.
    Execute("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA temp_store = 1");
    if (sharing == Shared) Execute("PRAGMA wal_autocheckpoint = 0");  // see Checkpoint in Database.h
  } catch (...) {
    // The destructor doesn't run when a constructor throws, and a failed open usually leaves a
    // handle to close.
    sqlite3_close_v2(m_database);
    throw;
  }
}

SqliteConnection::~SqliteConnection() {
  // Statements not finalized would keep the closed database alive in memory.
  for (auto& [sql, statement] : m_idle) sqlite3_finalize(statement);
  sqlite3_close_v2(m_database);
}

// Call it right after the failure, as another call on the connection replaces the error. The mask
// keeps the primary code: 1034, a failed sync, becomes 10, IOErr.
void SqliteConnection::Fail() {
  int code = m_database ? sqlite3_errcode(m_database) : SQLITE_NOMEM;
  throw SqliteException(code & 0xff, m_database ? sqlite3_errmsg(m_database) : "out of memory");
}

// Answers how many rows were inserted, updated or deleted, those changed by triggers included.
// Result rows are dropped.
int SqliteConnection::Execute(const std::string& statements) {
  int before = sqlite3_total_changes(m_database);
  if (sqlite3_exec(m_database, statements.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) Fail();
  return sqlite3_total_changes(m_database) - before;
}

// With 1 the check stops at the first problem. Damage can also break the check itself, which
// counts as not intact; other errors, such as a busy file, prove nothing and go to the caller.
bool SqliteConnection::IsIntact() {
  try {
    SqliteQuery check(*this, "PRAGMA quick_check(1)");
    return check.Step() && check.Text(0) == "ok";
  } catch (const SqliteException& e) {
    if (e.code == SqliteCorrupt || e.code == SqliteNotADatabase) return false;
    throw;
  }
}

// A checkpoint syncs the log before it copies pages into the database file. A passive one doesn't
// wait for readers or writers.
void SqliteConnection::SyncToDisk() { Execute("PRAGMA wal_checkpoint(PASSIVE)"); }

SqliteQuery::SqliteQuery(SqliteConnection& connection, std::string sql)
    : m_connection(connection), m_sql(std::move(sql)) {
  if (auto at = connection.m_idle.find(m_sql); at != connection.m_idle.end()) {
    m_statement = at->second;
    // Taken out while in use, so a second query with the same text compiles its own and doesn't
    // disturb the first one's position.
    connection.m_idle.erase(at);
  } else if (sqlite3_prepare_v3(connection.m_database, m_sql.c_str(), int(m_sql.size()),
                                SQLITE_PREPARE_PERSISTENT, &m_statement, nullptr) != SQLITE_OK) {
    connection.Fail();
  }
}

// Reset ends the read that an unfinished query holds open. It keeps bound values, so these are
// cleared apart. Of two queries with the same text, the first destroyed is kept and the second
// finalized.
SqliteQuery::~SqliteQuery() {
  sqlite3_reset(m_statement);
  sqlite3_clear_bindings(m_statement);
  if (!m_connection.m_idle.emplace(std::move(m_sql), m_statement).second) sqlite3_finalize(m_statement);
}

// Parameters count from 1, result columns from 0.
void SqliteQuery::Bind(int parameter, int64_t value) {
  if (sqlite3_bind_int64(m_statement, parameter, value) != SQLITE_OK) m_connection.Fail();
}
void SqliteQuery::Bind(int parameter, double value) {
  if (sqlite3_bind_double(m_statement, parameter, value) != SQLITE_OK) m_connection.Fail();
}
void SqliteQuery::Bind(int parameter, std::string_view text) {
  // A null pointer would bind NULL, so an empty view points at "" and stays an empty text.
  // SQLITE_TRANSIENT makes SQLite copy the bytes, so `text` may go afterwards.
  const char* bytes = text.data() ? text.data() : "";
  if (sqlite3_bind_text64(m_statement, parameter, bytes, text.size(), SQLITE_TRANSIENT, SQLITE_UTF8) !=
      SQLITE_OK) {
    m_connection.Fail();
  }
}
void SqliteQuery::BindBlob(int parameter, std::string_view bytes) {
  if (sqlite3_bind_blob64(m_statement, parameter, bytes.data() ? bytes.data() : "", bytes.size(),
                          SQLITE_TRANSIENT) != SQLITE_OK) {
    m_connection.Fail();
  }
}

void SqliteQuery::BindNull(int parameter) {
  if (sqlite3_bind_null(m_statement, parameter) != SQLITE_OK) m_connection.Fail();
}
// Copies the value with its type, so an integer stays one and NULL stays NULL. `row` must stand on
// a row.
void SqliteQuery::BindColumn(int parameter, const SqliteQuery& row, int column) {
  if (sqlite3_bind_value(m_statement, parameter, sqlite3_column_value(row.m_statement, column)) !=
      SQLITE_OK) {
    m_connection.Fail();
  }
}

bool SqliteQuery::Step() {
  int code = sqlite3_step(m_statement);
  if (code == SQLITE_ROW) return true;
  if (code != SQLITE_DONE) m_connection.Fail();
  return false;
}

// Steps to the end, for a write may only be complete then.
int SqliteQuery::Run() {
  int before = sqlite3_total_changes(m_connection.m_database);
  while (Step()) {}
  return sqlite3_total_changes(m_connection.m_database) - before;
}

// Needed before binding again after a Step. The bound values stay, so only those that differ must
// be bound anew.
void SqliteQuery::Reset() { sqlite3_reset(m_statement); }

int SqliteQuery::Columns() const { return sqlite3_column_count(m_statement); }
std::string_view SqliteQuery::Name(int column) const { return sqlite3_column_name(m_statement, column); }
// Only this tells NULL from a real 0 or an empty text, which Int and Text answer for it too.
bool SqliteQuery::IsNull(int column) const { return sqlite3_column_type(m_statement, column) == SQLITE_NULL; }
int64_t SqliteQuery::Int(int column) const { return sqlite3_column_int64(m_statement, column); }
double SqliteQuery::Real(int column) const { return sqlite3_column_double(m_statement, column); }
std::string SqliteQuery::Text(int column) const {
  auto* text = reinterpret_cast<const char*>(sqlite3_column_text(m_statement, column));
  // The size is asked for after the text, since fetching the text may convert the value and change
  // it. With a size, zero bytes inside survive.
  return text ? std::string(text, size_t(sqlite3_column_bytes(m_statement, column))) : std::string();
}
std::string SqliteQuery::Blob(int column) const {
  auto* bytes = static_cast<const char*>(sqlite3_column_blob(m_statement, column));
  return bytes ? std::string(bytes, size_t(sqlite3_column_bytes(m_statement, column))) : std::string();
}

SqliteTransaction::SqliteTransaction(SqliteConnection& connection) : m_connection(connection) {
  // Takes the write lock at once, so a busy database fails here and not halfway through the
  // writes.
  SqliteQuery(connection, "BEGIN IMMEDIATE").Run();
}

SqliteTransaction::~SqliteTransaction() {
  // A full disk ends a transaction by itself; then there is nothing left to undo.
  if (m_open && !sqlite3_get_autocommit(m_connection.m_database)) {
    engine::Guarded("undoing a transaction", [&] { m_connection.Execute("ROLLBACK"); });
  }
}

void SqliteTransaction::Commit() {
  SqliteQuery(m_connection, "COMMIT").Run();
  // Reached only when COMMIT worked; after a failed one the destructor still rolls back.
  m_open = false;
}

}  // namespace db
