/*
 * Keeps table rows in memory and writes the changed ones to SQLite. Edit notes single keys;
 * removals, resets and clearing mark the whole table. Write follows these marks and leaves them
 * set, and OnWritten drops them, so a failed commit loses none. Edits made while an InPassing
 * object lives may wait longer for the disk, which MayWait answers for each table.
 */
#include "db/Rows.h"

#include <algorithm>
#include <map>

#include "db/InPassing.h"
#include "db/Table.h"
#include "db/Tables.h"
#include "engine/loop/Time.h"
#include "storage/StorageManager.h"

namespace db {

RowsBase::RowsBase(PrefsDB* store) { store->m_tables.push_back(this); }

void RowsBase::StoreNow() {
  m_isNeedStore = true;
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
}

namespace {
int s_inPassing = 0;
// Never freed, so that Rows destroyed at exit can still erase their entry.
auto& s_mayWait = *new std::map<const RowsBase*, double>;  // since when, in real seconds

// Must run before the edit is marked, as IsChanged has to tell the state before it. The first edit
// in passing starts the wait and later ones don't extend it; one outside ends it. Rows that
// already had an urgent change get no wait.
void NoteEdit(const RowsBase& rows) {
  if (s_inPassing == 0) {
    s_mayWait.erase(&rows);
  } else if (!rows.IsChanged()) {
    s_mayWait[&rows] = engine::Time::Real();
  }
}
}  // namespace

InPassing::InPassing() { ++s_inPassing; }
InPassing::~InPassing() { --s_inPassing; }

// Without an entry there is no waiting. Rows first edited at second 100 may wait until just before
// 160.
bool InPassing::MayWait(const RowsBase& rows) {
  constexpr double kLongest = 60;  // seconds
  const auto since = s_mayWait.find(&rows);
  return since != s_mayWait.end() && engine::Time::Real() - since->second < kLongest;
}

namespace {
// Deletes what is no longer among the rows.
template <class Row>
void DeleteOthers(SqliteConnection& connection, const std::vector<Row>& rows) {
  if constexpr (Row::Table.autoIncrement) {
    DeleteAll<Row>(connection);  // new rows don't know the keys that they got
  } else {
    for (const Row& stored : SelectAll<Row>(connection)) {
      auto isStored = [&](const Row& row) { return KeyOf(row) == KeyOf(stored); };
      if (std::none_of(rows.begin(), rows.end(), isStored)) Delete<Row>(connection, KeyOf(stored));
    }
  }
}
}  // namespace

template <class Row>
Rows<Row>::Rows(PrefsDB* store, Row start, void (*reset)(Row&))
    : RowsBase(store), m_start(std::move(start)), m_reset(reset) {}

template <class Row>
Rows<Row>::~Rows() {
  // Otherwise new Rows at the same address would inherit the wait.
  s_mayWait.erase(this);
}

// The pointer holds until rows are added, removed or loaded.
template <class Row>
const Row* Rows<Row>::Find(const Key& key) const {
  for (const Row& row : m_rows) {
    if (KeyOf(row) == key) return &row;
  }
  return nullptr;
}

// A missing key answers the shared start row, whose key is not the one asked for.
template <class Row>
const Row& Rows<Row>::operator[](const Key& key) const {
  const Row* row = Find(key);
  return row ? *row : m_start;
}

// The caller changes the row after this returns, and Write reads it later. Don't hold the
// reference across another Edit: a new row may move all others.
template <class Row>
Row& Rows<Row>::Edit(const Key& key) {
  NoteEdit(*this);
  if (std::find(m_edited.begin(), m_edited.end(), key) == m_edited.end()) m_edited.push_back(key);
  if (const Row* row = Find(key)) return const_cast<Row&>(*row);
  Row& row = m_rows.emplace_back(m_start);
  KeyOf(row) = key;
  return row;
}

template <class Row>
bool Rows<Row>::Remove(const Key& key) {
  size_t removed = std::erase_if(m_rows, [&](const Row& row) { return KeyOf(row) == key; });
  // Noting the key wouldn't do: only a write of the whole table deletes stored rows.
  m_isNeedStore |= removed > 0;
  return removed > 0;
}

template <class Row>
std::function<void()> Rows<Row>::Load(SqliteConnection& connection) {
  // The rows are read here, and only the returned function touches m_rows. If reading throws,
  // m_isLoaded stays false and IsChanged keeps the table from being written.
  return [this, rows = SelectAll<Row>(connection)] {
    m_rows = rows;
    m_isLoaded = true;
  };
}

template <class Row>
void Rows<Row>::Write(SqliteConnection& connection) {
  if (m_isNeedStore || Row::Table.autoIncrement) {
    DeleteOthers(connection, m_rows);
    for (const Row& row : m_rows) Replace(connection, row);
    return;
  }
  for (const Key& key : m_edited) {
    if (const Row* row = Find(key)) Replace(connection, *row);
  }
}

template <class Row>
void Rows<Row>::ResetSqlite() {
  for (Row& row : m_rows) {
    if (m_reset) {
      m_reset(row);
    } else {
      Row fresh = m_start;
      // The key survives, so the row replaces its stored self.
      KeyOf(fresh) = KeyOf(row);
      row = std::move(fresh);
    }
  }
  m_isNeedStore = true;
  s_mayWait.erase(this);
}

template <class Row>
void Rows<Row>::Clear() {
  s_mayWait.erase(this);
  m_isNeedStore = true;
  m_rows.clear();
}

// Made here once for each table, and not in the many files that read the player's rows.
template class Rows<SqlUserTableData>;
// Rows of a table without a line here don't link, since the member definitions are in this file.
template class Rows<SqlTimeTableData>;
template class Rows<SqlItemTableData>;
template class Rows<SqlBuffTableData>;
template class Rows<SqlActivityTableData>;
template class Rows<SqlGiftBagTableData>;
template class Rows<SqlLevelFailAccCountTableData>;
template class Rows<SqlLevelDayPassTableData>;
template class Rows<SqlPurchasePopTableData>;
template class Rows<SqlWindowPopTableData>;
template class Rows<SqlPurchaseAdTimesTableData>;
template class Rows<SqlPurchasePriceTestTableData>;
template class Rows<SqlUAEventTableData>;
template class Rows<SqlGoodsPurchaseInfo>;
template class Rows<SqlCMSTestTableData>;
template class Rows<SqlHotfixTableData>;

}  // namespace db
