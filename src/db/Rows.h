#pragma once
// The rows of one table in memory. The game reads and changes them here; what changed is written now and then
// by the player's write-back, which may run on another thread.
//
//   struct GiftBagDB : PrefsDB {
//     Rows<SqlGiftBagTableData> Bags{this};
//   };
//   Bags.Edit(giftId).BuyTimes += 1;
//   int bought = Bags[giftId].BuyTimes;
#include <atomic>
#include <functional>
#include <memory>
#include <vector>

#include "db/Prefs.h"

namespace db {

class SqliteConnection;

class RowsBase {
 public:
  using Write = std::function<void(SqliteConnection&)>;

  explicit RowsBase(PrefsDB* store) { store->m_tables.push_back(this); }
  RowsBase(const RowsBase&) = delete;
  RowsBase& operator=(const RowsBase&) = delete;
  virtual ~RowsBase() = default;

  virtual void Load(SqliteConnection& connection) = 0;  // at start, before anybody uses them
  // A copy of what has to be written; nothing when nothing changed. Until it is written, however long that
  // takes or if it fails, the changes are among the next ones as well.
  virtual Write TakeChanges() = 0;
  virtual void ResetSqlite() = 0;  // every row as when it was made; none is removed
  virtual void Clear() = 0;
  void SetNeedStoreSqlite() { m_isNeedStore = true; }  // after a change to a row that was kept at hand
  // After a change that must not wait. False when it has to wait after all, for the next write that succeeds.
  bool StoreNow();

 protected:
  bool m_isNeedStore = false;
};

// The member that a row is found by: Id, unless the row says otherwise.
template <class Row>
auto& KeyOf(Row& row) {
  if constexpr (requires { std::remove_const_t<Row>::KeyOf(row); }) {
    return std::remove_const_t<Row>::KeyOf(row);
  } else {
    return row.Id;
  }
}

template <class Row>
class Rows : public RowsBase {  // of a table in Tables.h: see Rows.cpp
 public:
  using Key = std::remove_reference_t<decltype(KeyOf(std::declval<Row&>()))>;

  // `start` is what a new row holds; `reset` makes a row so again, when that isn't the same.
  explicit Rows(PrefsDB* store, Row start = {}, void (*reset)(Row&) = nullptr);
  ~Rows() override;

  const Row* Find(const Key& key) const;
  const Row& operator[](const Key& key) const;  // reads as a new row when there is none
  Row& Edit(const Key& key);                    // made when missing
  bool Remove(const Key& key);
  std::vector<Row>& All() { return m_rows; }  // call SetNeedStoreSqlite after a change
  const std::vector<Row>& All() const { return m_rows; }

  void Load(SqliteConnection& connection) override;
  Write TakeChanges() override;
  void ResetSqlite() override;
  void Clear() override;

 private:
  const Row m_start;
  void (*const m_reset)(Row&);
  std::vector<Row> m_rows;
  bool m_isLoaded = false;
  int m_taken = 0;                              // writes handed out
  std::shared_ptr<std::atomic<int>> m_written;  // the last of them that was carried out
};

}  // namespace db
