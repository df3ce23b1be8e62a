#include "db/Rows.h"

#include <algorithm>

#include "db/DBManager.h"
#include "db/Tables.h"
#include "engine/base/Guard.h"

namespace db {

bool RowsBase::StoreNow() {
  m_isNeedStore = true;
  auto write = TakeChanges();
  return write && DBManager::Instance().IsOpen() &&
         engine::Guarded("writing rows", [&] { DBManager::Instance().Run(write); });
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
    : RowsBase(store),
      m_start(std::move(start)),
      m_reset(reset),
      m_written(std::make_shared<std::atomic<int>>(0)) {}

template <class Row>
Rows<Row>::~Rows() = default;

template <class Row>
const Row* Rows<Row>::Find(const Key& key) const {
  for (const Row& row : m_rows) {
    if (KeyOf(row) == key) return &row;
  }
  return nullptr;
}

template <class Row>
const Row& Rows<Row>::operator[](const Key& key) const {
  const Row* row = Find(key);
  return row ? *row : m_start;
}

template <class Row>
Row& Rows<Row>::Edit(const Key& key) {
  m_isNeedStore = true;
  if (const Row* row = Find(key)) return const_cast<Row&>(*row);
  Row& row = m_rows.emplace_back(m_start);
  KeyOf(row) = key;
  return row;
}

template <class Row>
bool Rows<Row>::Remove(const Key& key) {
  size_t removed = std::erase_if(m_rows, [&](const Row& row) { return KeyOf(row) == key; });
  m_isNeedStore |= removed > 0;
  return removed > 0;
}

template <class Row>
void Rows<Row>::Load(SqliteConnection& connection) {
  m_rows = SelectAll<Row>(connection);
  m_isLoaded = true;
}

template <class Row>
RowsBase::Write Rows<Row>::TakeChanges() {
  if (!m_isLoaded) return {};  // rows that couldn't be read are not written over either
  if (!m_isNeedStore && *m_written == m_taken) return {};
  m_isNeedStore = false;
  // Writes may overtake each other on their way: an older one then has nothing more to say.
  return [rows = m_rows, number = ++m_taken, written = m_written](SqliteConnection& connection) {
    std::lock_guard lock(connection.Lock());
    if (*written > number) return;
    SqliteTransaction transaction(connection);
    DeleteOthers(connection, rows);
    for (const Row& row : rows) Replace(connection, row);
    transaction.Commit();
    *written = number;
  };
}

template <class Row>
void Rows<Row>::ResetSqlite() {
  for (Row& row : m_rows) {
    if (m_reset) {
      m_reset(row);
    } else {
      Row fresh = m_start;
      KeyOf(fresh) = KeyOf(row);
      row = std::move(fresh);
    }
  }
  m_isNeedStore = true;
}

template <class Row>
void Rows<Row>::Clear() {
  m_isNeedStore = true;
  m_rows.clear();
}

// Made here once for each table, and not in the many files that read the player's rows.
template class Rows<SqlUserTableData>;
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
