/*
 * Opens the database on the pool, makes its tables and reads the stored preferences, then hands
 * all of it to the manager. A failed step is noted and doesn't keep the later ones from running.
 * Preferences are taken over before the connection is published.
 */
#include "db/DBManager.h"

#include "db/Database.h"
#include "db/Prefs.h"
#include "db/Tables.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"

namespace db {

namespace {

struct Opened {
  std::shared_ptr<SqliteConnection> connection;
  std::vector<SqliteException> failures;
  std::vector<SqlPreferencesTableData> preferences;
};

// An earlier table set aside is dropped first, as the renaming fails while its name is taken. So
// just the latest one is kept.
void SetTableAside(SqliteConnection& connection, const std::string& name, const char* reason) {
  engine::LogError("the table " + name + " is unusable, and set aside: " + reason);
  connection.Execute("DROP TABLE IF EXISTS \"" + name + "_unusable\"");
  connection.Execute("ALTER TABLE \"" + name + "\" RENAME TO \"" + name + "_unusable\"");
}

// A table that is there and can't be used is set aside, and made anew.
template <class Row>
void MakeTable(SqliteConnection& connection) {
  try {
    CreateTable<Row>(connection);
  } catch (const SqliteException& e) {
    // Other codes, such as that of a full disk, don't mean that the table is unusable, so it stays
    // where it is.
    if (e.code != SqliteError) throw;
    SetTableAside(connection, Row::Table.name, e.what());
    CreateTable<Row>(connection);
  }
}

Opened Open(const std::string& path) {
  Opened opened;
  opened.connection = OpenDatabase(path, &opened.failures);
  if (!opened.connection) return opened;
  const auto attempt = [&](const char* what, auto step) {
    try {
      step();
    } catch (const SqliteException& e) {
      engine::LogCaught(what);
      opened.failures.push_back(e);
    }
  };
  attempt("making the tables", [&] {
    SqliteTransaction transaction(*opened.connection);
    ForEachTable([&]<class Row>(const Row&) {
      // Guarded one by one, so that a table that fails doesn't cost the others.
      engine::Guarded("making a table", [&] { MakeTable<Row>(*opened.connection); });
    });
    transaction.Commit();
  });
  // Also where there was no room for a new table: the file of preferences may be older than these.
  attempt("reading the preferences",
          [&] { opened.preferences = SelectAll<SqlPreferencesTableData>(*opened.connection); });
  return opened;
}

}  // namespace

engine::Task<> DBManager::Start() {
  // A second start lets go of the old connection before it opens the file again.
  OnDestroy();
  auto open = [path = GamesPath()] { return Open(path); };
  Opened opened = co_await engine::OnPool(open);
  if (!PrefsDB::All().empty()) engine::LogError("the player was read before the last commit was there");
  for (const auto& row : opened.preferences) engine::Preferences::TakeUnlessOlder(row.Values.bytes);
  m_connection = std::move(opened.connection);
  m_failures = std::move(opened.failures);
}

// Work that is under way in Run holds its own pointer, so the connection lives until that is done.
void DBManager::OnDestroy() { m_connection = std::shared_ptr<SqliteConnection>(); }

}  // namespace db
