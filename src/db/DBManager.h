#pragma once
// Owns the game database, games.db: its connection, its tables, and the lock under which everybody uses them.
//
//   auto rows = DBManager::Instance().SelectAll<SqlBuffTableData>();
//
// While the database isn't open, reads find nothing and writes do nothing.
#include <atomic>
#include <memory>
#include <mutex>
#include <vector>

#include "core/SingletonBase.h"
#include "db/Table.h"
#include "engine/loop/Task.h"

namespace db {

class DBManager : public core::SingletonBase<DBManager> {
 public:
  // Opens it away from the main thread; IsOpen tells whether that worked. Before anybody reads preferences of
  // the player: it brings those of the last commit.
  engine::Task<> Start();
  void OnDestroy();  // closes it. Module storage, which shares the connection, goes first.
  bool IsOpen() const { return Connection() != nullptr; }
  std::shared_ptr<SqliteConnection> Connection() const { return m_connection.load(); }
  // What went wrong while it opened, for the storage exception handler.
  const std::vector<SqliteException>& Failures() const { return m_failures; }

  // The operations of Table.h on the open database. What fails throws SqliteException.
  template <class Row>
  std::vector<Row> SelectAll() {
    return Run([](SqliteConnection& c) { return db::SelectAll<Row>(c); });
  }
  template <class Row>
  std::vector<Row> SelectRange(int minIndex, int maxIndex) {
    return Run([&](SqliteConnection& c) { return db::SelectRange<Row>(c, minIndex, maxIndex); });
  }
  template <class Row>
  int GetCount() {
    return Run([](SqliteConnection& c) { return db::GetCount<Row>(c); });
  }
  template <class Row>
  int Replace(const Row& row) {
    return Run([&](SqliteConnection& c) { return db::Replace(c, row); });
  }
  template <class Row>
  void ReplaceAll(const std::vector<Row>& rows) {
    Run([&](SqliteConnection& c) { db::ReplaceAll(c, rows); });
  }
  template <class Row>
  void InsertAll(const std::vector<Row>& rows) {
    Run([&](SqliteConnection& c) { db::InsertAll(c, rows); });
  }
  template <class Row>
  int Update(const Row& row) {
    return Run([&](SqliteConnection& c) { return db::Update(c, row); });
  }
  template <class Row, class Key>
  int Delete(const Key& key) {
    return Run([&](SqliteConnection& c) { return db::Delete<Row>(c, key); });
  }

  // Anything else, under the lock.
  template <class Work>
  auto Run(Work work) -> decltype(work(std::declval<SqliteConnection&>())) {
    std::shared_ptr<SqliteConnection> connection = Connection();
    if (!connection) return decltype(work(*connection))();
    std::lock_guard lock(connection->Lock());
    return work(*connection);
  }

 private:
  std::atomic<std::shared_ptr<SqliteConnection>> m_connection;  // a write may still run while it closes
  std::vector<SqliteException> m_failures;
};

}  // namespace db
