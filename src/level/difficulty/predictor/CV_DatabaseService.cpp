/*
 * Keeps player events and a single profile row in an SQLite file, and turns them into the features
 * a model is fed. The constructor opens the file and makes its tables, beginning anew when SQLite
 * finds the file itself damaged. The other work goes through that one connection: events and the
 * profile are written as they come, then read back whole, as the first or last known level, or
 * through kFeatureQuery as a list of named values.
 */
#include "level/difficulty/predictor/CV_DatabaseService.h"

#include <algorithm>
#include <filesystem>

#include "db/Table.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "level/difficulty/predictor/FeatureQuery.h"

namespace level {
namespace {

using db::SqliteQuery;

// Runs at each opening, so the statements must bear repeating. IF NOT EXISTS leaves a table that
// is there untouched: a column added here doesn't reach files made earlier.
constexpr const char* kTables = R"(
CREATE TABLE IF NOT EXISTS events (
  id INTEGER PRIMARY KEY AUTOINCREMENT, ts INTEGER NOT NULL, day_n INTEGER, action TEXT NOT NULL, level INTEGER,
  hold_coins INTEGER, currency INTEGER, params TEXT);
CREATE INDEX IF NOT EXISTS idx_events_action ON events(action);
CREATE INDEX IF NOT EXISTS idx_events_level ON events(level);
CREATE INDEX IF NOT EXISTS idx_events_ts ON events(ts);
CREATE TABLE IF NOT EXISTS user_profile (
  id INTEGER PRIMARY KEY, first_touch_time INTEGER, campaign TEXT, media_source TEXT, af_ad TEXT, os_version TEXT,
  language TEXT, gpu_ram INTEGER, screen_height INTEGER, screen_width INTEGER, device_category TEXT,
  device_quality_level INTEGER, country TEXT, aggregation_version TEXT);
)";

// If the tables can't be made, the exception destroys the local connection, so it is gone before
// the constructor deletes the file.
std::unique_ptr<db::SqliteConnection> Open(const std::string& path) {
  auto connection = std::make_unique<db::SqliteConnection>(path, db::SqliteConnection::Alone);
  connection->Execute(kTables);
  return connection;
}

}  // namespace

std::string CV_DatabaseService::Path() {
  return engine::Files::PersistentFolder() + "/Cogvane/di_predict.db";
}

// Only guesses are made of it, so that a damaged one isn't worth repairing.
CV_DatabaseService::CV_DatabaseService() {
  const std::string path = Path();
  // SQLite creates a missing file, but not a missing folder.
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  try {
    m_db = Open(path);
    return;
  } catch (const db::SqliteException& e) {
    // Other errors say nothing against the contents, so they go to the caller and the events stay.
    if (e.code != db::SqliteCorrupt && e.code != db::SqliteNotADatabase) throw;
    engine::LogWarning("the events of the forecast begin anew, their file is damaged: " +
                       std::string(e.what()));
  }
  // The write-ahead log and its index belong to the old file and must go with it, or SQLite could
  // apply them to the new one. A second failure to open is thrown.
  for (const char* part : {"", "-wal", "-shm"}) engine::Files::Delete(path + part);
  m_db = Open(path);
}

void CV_DatabaseService::ResetAllData() { m_db->Execute("DELETE FROM events; DELETE FROM user_profile"); }

void CV_DatabaseService::InsertEvent(const RawEventRow& event) {
  // The id is left out for the database to give. NULLIF stores level 0 as NULL, which is what lets
  // EventLevel pass over events without a known level.
  SqliteQuery query(*m_db,
                    "INSERT INTO events (ts, day_n, action, level, hold_coins, currency, params) "
                    "VALUES (?, ?, ?, NULLIF(?, 0), ?, ?, ?)");
  query.Bind(1, event.ts);
  query.Bind(2, event.day_n);
  query.Bind(3, event.action);
  query.Bind(4, event.level);
  query.Bind(5, event.hold_coins);
  query.Bind(6, event.currency);
  query.Bind(7, event.params);
  query.Run();
}

std::vector<RawEventRow> CV_DatabaseService::GetAllEvents() {
  SqliteQuery query(*m_db, db::MappingOf<RawEventRow>().select + " ORDER BY ts, id");
  return db::ReadRows<RawEventRow>(query);
}

// The order is pasted into the SQL, so it must be a literal keyword such as ASC or DESC. The id
// decides between events of the same second.
int CV_DatabaseService::EventLevel(const char* order) {
  SqliteQuery query(*m_db, std::string("SELECT level FROM events WHERE level IS NOT NULL ORDER BY ts ") +
                               order + ", id " + order + " LIMIT 1");
  return query.Step() ? int(query.Int(0)) : 0;
}

void CV_DatabaseService::UpsertUserProfile(const UserProfileRow& profile) { db::Replace(*m_db, profile); }

std::optional<UserProfileRow> CV_DatabaseService::GetUserProfile() {
  const auto rows = db::SelectAll<UserProfileRow>(*m_db);
  return rows.empty() ? std::nullopt : std::optional(rows.front());
}

std::string CV_DatabaseService::GetAggregationVersion() {
  SqliteQuery query(*m_db, "SELECT aggregation_version FROM user_profile WHERE id = 1");
  return query.Step() ? query.Text(0) : std::string();
}

void CV_DatabaseService::SetAggregationVersion(std::string_view version) {
  // Changes nothing while there is no profile row, so the version is kept only after
  // UpsertUserProfile.
  SqliteQuery query(*m_db, "UPDATE user_profile SET aggregation_version = ? WHERE id = 1");
  query.Bind(1, version);
  query.Run();
}

Features CV_DatabaseService::QueryFeatures(int nodeLevel) {
  SqliteQuery query(*m_db, kFeatureQuery);
  query.Bind(1, nodeLevel);
  if (!query.Step()) return {};
  // Columns are found by name, so the query may list them in any order. The order of the result
  // comes from the two name lists, numbers first, and a name the query lacks throws.
  const auto columnOf = [&](std::string_view name) {
    int column = 0;
    while (column < query.Columns() && query.Name(column) != name) ++column;
    if (column == query.Columns())
      throw db::SqliteException(db::SqliteError, "no feature " + std::string(name));
    return column;
  };
  Features features;
  for (std::string_view name : kNumericFeatures)
    features.emplace_back(name).value = query.Real(columnOf(name));
  for (std::string_view name : kTextFeatures) {
    auto& text = features.emplace_back(name).value.emplace<std::optional<std::string>>();
    // NULL stays an empty optional, which keeps a missing text apart from an empty one.
    if (const int column = columnOf(name); !query.IsNull(column)) text = query.Text(column);
  }
  return features;
}

}  // namespace level
