#pragma once
// The rows of one table in memory. The game reads and changes them here; what changed reaches the disk with
// all else that did: see storage/StorageManager.h.
//
//   struct GiftBagDB : PrefsDB {
//     Rows<SqlGiftBagTableData> Bags{this};
//   };
//   Bags.Edit(giftId).BuyTimes += 1;
//   int bought = Bags[giftId].BuyTimes;
#include <functional>
#include <vector>

#include "db/Prefs.h"

namespace db {

class SqliteConnection;

class RowsBase {
 public:
  explicit RowsBase(PrefsDB* store);
  RowsBase(const RowsBase&) = delete;
  RowsBase& operator=(const RowsBase&) = delete;
  virtual ~RowsBase() = default;

  // At start, beside the game: reads them, and answers what puts them in place on the main thread.
  virtual std::function<void()> Load(SqliteConnection& connection) = 0;
  bool IsLoaded() const { return m_isLoaded; }  // rows that couldn't be read are not written over either
  // For the commit. What it could not write stays changed, and is among the next one's.
  virtual bool IsChanged() const = 0;
  virtual void Write(SqliteConnection& connection) = 0;
  virtual void OnWritten() = 0;

  virtual void ResetSqlite() = 0;  // every row as when it was made; none is removed
  virtual void Clear() = 0;
  void SetNeedStoreSqlite() { m_isNeedStore = true; }  // after a change to a row that was kept at hand
  void StoreNow();  // after a change that must not wait for a second: with this step

 protected:
  bool m_isLoaded = false;
  bool m_isNeedStore = false;  // all of them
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

  std::function<void()> Load(SqliteConnection& connection) override;
  bool IsChanged() const override { return m_isLoaded && (m_isNeedStore || !m_edited.empty()); }
  void Write(SqliteConnection& connection) override;
  void OnWritten() override { m_isNeedStore = false, m_edited.clear(); }
  void ResetSqlite() override;
  void Clear() override;

 private:
  const Row m_start;
  void (*const m_reset)(Row&);
  std::vector<Row> m_rows;
  std::vector<Key> m_edited;  // where only some rows need to be stored
};

}  // namespace db
