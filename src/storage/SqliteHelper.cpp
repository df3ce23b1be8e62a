/*
 * Reads and writes module values as rows of SQLite tables, with m_existTables as the memory of
 * which tables exist, so that HasTable needs no query. Reading or deleting in an unknown table
 * does nothing, while SetTableData creates it. The set changes along with the tables here but
 * doesn't follow a rollback, after which LoadAllTables has to run again. RepairTable salvages rows
 * through RescueRows, moves the damaged table aside and fills a new one.
 */
#include "storage/SqliteHelper.h"

#include "db/Sqlite.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"

namespace storage {

using db::SqliteQuery;
using engine::Format;

SqliteHelper::SqliteHelper(db::SqliteConnection& connection) : m_connection(connection) { LoadAllTables(); }

void SqliteHelper::LoadAllTables() {
  m_existTables.clear();
  SqliteQuery tables(m_connection, "SELECT name FROM sqlite_master WHERE type='table'");
  while (tables.Step()) m_existTables.insert(tables.Text(0));
}

std::optional<std::string> SqliteHelper::GetTableData(std::string_view moduleKey, std::string_view key) {
  if (!HasTable(moduleKey)) return std::nullopt;
  SqliteQuery query(m_connection, Format("SELECT value FROM \"{}\" WHERE key = ?", moduleKey));
  query.Bind(1, key);
  // No table, no row and a NULL value all count as nothing stored.
  if (!query.Step() || query.IsNull(0)) return std::nullopt;
  return query.Blob(0);
}

void SqliteHelper::SetTableData(std::string_view moduleKey, std::string_view key, std::string_view blob) {
  if (!HasTable(moduleKey)) CreateTable(moduleKey);
  // Relies on the UNIQUE key column from CreateTable. An existing row is changed in place and
  // keeps its id, where a replacing insert would give it a new one.
  SqliteQuery query(m_connection, Format("INSERT INTO \"{}\" (key, value) VALUES (?, ?) "
                                         "ON CONFLICT(key) DO UPDATE SET value = excluded.value",
                                         moduleKey));
  query.Bind(1, key);
  query.BindBlob(2, blob);
  query.Run();
}

void SqliteHelper::DeleteTableData(std::string_view moduleKey, std::string_view key) {
  if (!HasTable(moduleKey)) return;
  SqliteQuery query(m_connection, Format("DELETE FROM \"{}\" WHERE key = ?", moduleKey));
  query.Bind(1, key);
  query.Run();
}

void SqliteHelper::ClearTableData(std::string_view moduleKey) {
  if (HasTable(moduleKey)) SqliteQuery(m_connection, Format("DELETE FROM \"{}\"", moduleKey)).Run();
}

void SqliteHelper::DeleteTable(std::string_view moduleKey) {
  if (!HasTable(moduleKey)) return;
  m_connection.Execute(Format("DROP TABLE IF EXISTS \"{}\"", moduleKey));
  // Forgotten after the drop, so that a drop that throws leaves the name in the set.
  m_existTables.erase(m_existTables.find(moduleKey));
}

void SqliteHelper::ClearAllTablesBut(const std::set<std::string, std::less<>>& spared) {
  // Loaded anew to include tables made elsewhere. Names with sqlite_ are SQLite's own, such as
  // sqlite_sequence, which AUTOINCREMENT keeps. Emptying a table leaves m_existTables unchanged,
  // which the loop needs; DeleteTable would remove the entry it stands on.
  LoadAllTables();
  for (const std::string& name : m_existTables) {
    if (!name.starts_with("sqlite_") && !spared.contains(name)) ClearTableData(name);
  }
}

void SqliteHelper::CreateTable(std::string_view name) {
  m_connection.Execute(
      Format("CREATE TABLE IF NOT EXISTS \"{}\" "
             "(id INTEGER PRIMARY KEY AUTOINCREMENT, key TEXT UNIQUE, value BLOB)",
             name));
  m_existTables.emplace(name);
}

std::optional<std::string> SqliteHelper::GetTableValueType(std::string_view moduleKey) {
  if (!HasTable(moduleKey)) return std::nullopt;
  SqliteQuery columns(m_connection, Format("PRAGMA table_info(\"{}\")", moduleKey));
  while (columns.Step()) {
    // table_info gives a column's name in column 1 and its declared type in column 2.
    if (columns.Text(1) == "value") return columns.Text(2);
  }
  return std::nullopt;
}

std::vector<std::pair<std::string, std::string>> SqliteHelper::GetAllTableData(std::string_view moduleKey) {
  std::vector<std::pair<std::string, std::string>> rows;
  if (!HasTable(moduleKey)) return rows;
  SqliteQuery query(m_connection, Format("SELECT key, value FROM \"{}\"", moduleKey));
  while (query.Step()) rows.emplace_back(query.Text(0), query.Blob(1));
  return rows;
}

// The rows must have been read beforehand, as the old table is dropped first. Of two rows with the
// same key the later one stays.
void SqliteHelper::ReplaceTable(std::string_view moduleKey,
                                const std::vector<std::pair<std::string, std::string>>& rows) {
  db::SqliteTransaction transaction(m_connection);
  DeleteTable(moduleKey);
  CreateTable(moduleKey);
  for (const auto& [key, blob] : rows) SetTableData(moduleKey, key, blob);
  transaction.Commit();
}

bool SqliteHelper::CheckTableIntegrity(std::string_view moduleKey) {
  if (!HasTable(moduleKey)) return true;
  try {
    SqliteQuery check(m_connection, Format("PRAGMA integrity_check(\"{}\")", moduleKey));
    return check.Step() && check.Text(0) == "ok";
  } catch (const db::SqliteException& e) {
    // Corruption can also surface as an error of the check itself. Other errors, such as a busy
    // database, say nothing about the table and go on to the caller.
    if (e.code == db::SqliteCorrupt) return false;
    throw;
  }
}

std::vector<std::pair<std::string, std::string>> SqliteHelper::RescueRows(std::string_view name) {
  // From both ends towards the damage. The order is by the row's number, so the index isn't needed.
  std::vector<std::pair<std::string, std::string>> rows;
  // The first pass notes the last id it reached; the second comes down from the highest id and
  // stops there. With ids 1 to 10 and damage at 5, they give 1 to 4, then 10 to 6. Without damage
  // the second stops at 10 at once, so no row comes twice.
  int64_t last = -1;
  for (const char* order : {"ASC", "DESC"}) {
    bool forward = order[0] == 'A';
    engine::Guarded("reading a damaged table", [&] {
      SqliteQuery query(m_connection,
                        Format("SELECT id, key, value FROM \"{}\" NOT INDEXED ORDER BY id {}", name, order));
      while (query.Step() && (forward || query.Int(0) > last)) {
        if (forward) last = query.Int(0);
        rows.emplace_back(query.Text(1), query.Blob(2));
      }
    });
  }
  return rows;
}

void SqliteHelper::RepairTable(std::string_view moduleKey) {
  engine::LogInfo(Format("[SqliteHelper] RepairAndRecover: repairing table '{}'", moduleKey));
  auto rows = RescueRows(moduleKey);
  // Renaming touches none of the damaged pages, which dropping would have to walk.
  std::string damaged;
  // With shop_damaged1 still there from before, shop_damaged2 is taken.
  for (int i = 1; damaged.empty() || HasTable(damaged); ++i) damaged = Format("{}_damaged{}", moduleKey, i);
  db::SqliteTransaction transaction(m_connection);
  m_connection.Execute(Format("ALTER TABLE \"{}\" RENAME TO \"{}\"", moduleKey, damaged));
  m_existTables.erase(m_existTables.find(moduleKey));
  // DeleteTable would return without dropping the table if this name weren't in the set.
  m_existTables.insert(damaged);
  CreateTable(moduleKey);
  for (const auto& [key, blob] : rows) SetTableData(moduleKey, key, blob);
  // Committed before the drop, so that a failing drop can't undo the repair.
  transaction.Commit();
  engine::LogInfo(Format("[SqliteHelper] RepairAndRecover: table '{}' recovered", moduleKey));
  // Left to the next start, which copies a damaged file whole, when it can't be dropped.
  engine::Guarded("dropping a damaged table", [&] { DeleteTable(damaged); });
}

}  // namespace storage
