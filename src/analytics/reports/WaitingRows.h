#pragma once
// Rows that wait on the phone, in a database file of their own, until a server has them. They belong to
// core::SerialQueue; only IsDirty may be asked from elsewhere.
//
// What fails is tried again by the next call and never logged: errors in the log are reports themselves.
#include <atomic>
#include <memory>

#include "db/Table.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"

namespace analytics {

class Waiting {
 public:
  virtual ~Waiting() = default;
  bool IsDirty() const { return m_isDirty; }              // some may wait
  virtual void DeleteBefore(const std::string& day) = 0;  // "2026-03-10"
  virtual void DeleteAll() = 0;

 protected:
  std::atomic<bool> m_isDirty = true;
};

// Row::Day names the column with the day.
template <class Row>
class WaitingRows : public Waiting {
 public:
  void Use(std::string path) {
    Close();
    m_delivered.clear();
    m_path = std::move(path);
  }
  void Close() { m_connection.reset(); }

  bool Add(const std::vector<Row>& rows) {
    const bool isDone = Try([&](db::SqliteConnection& connection) {
      if constexpr (Row::Table.autoIncrement) {
        db::ReplaceAll(connection, rows);
      } else {
        db::InsertAll(connection, rows);
      }
    });
    if (isDone) m_isDirty = true;
    return isDone;
  }

  std::vector<Row> Read(size_t most) {  // those that have waited longest
    std::vector<Row> rows;
    if (!DeleteDelivered()) return rows;
    m_isDirty = false;  // first: one that is written from now on raises it again
    const bool isRead = Try(
        [&](db::SqliteConnection& connection) { rows = db::SelectRange<Row>(connection, 0, int(most) - 1); });
    if (!isRead || !rows.empty()) m_isDirty = true;
    return rows;
  }

  void Delete(const std::vector<Row>& rows) {
    for (const Row& row : rows) m_delivered.push_back(row.EventId);
    DeleteDelivered();
  }
  void DeleteBefore(const std::string& day) override {
    Try([&](db::SqliteConnection& connection) {
      db::SqliteQuery query(connection,
                            engine::Format("DELETE FROM {} WHERE {} < ?", Row::Table.name, Row::Day));
      query.Bind(1, day);
      query.Run();
    });
  }
  void DeleteAll() override {
    Try([](db::SqliteConnection& connection) { db::DeleteAll<Row>(connection); });
  }

 private:
  template <class Work>
  bool Try(Work work) {
    try {
      if (!m_connection) {
        auto connection = std::make_unique<db::SqliteConnection>(m_path, db::SqliteConnection::Alone);
        db::CreateTable<Row>(*connection);
        m_connection = std::move(connection);
      }
      work(*m_connection);
      return true;
    } catch (const db::SqliteException& e) {
      if (e.code == db::SqliteCorrupt || e.code == db::SqliteNotADatabase) {
        m_connection.reset();
        for (const char* part : {"", "-wal", "-shm"}) engine::Files::Delete(m_path + part);
      }
      return false;
    }
  }
  bool DeleteDelivered() {
    if (m_delivered.empty()) return true;
    const bool isDone = Try([&](db::SqliteConnection& connection) {
      db::SqliteTransaction transaction(connection);
      for (const auto& id : m_delivered) db::Delete<Row>(connection, id);
      transaction.Commit();
    });
    if (isDone) m_delivered.clear();
    return isDone;
  }

  std::string m_path;
  std::unique_ptr<db::SqliteConnection> m_connection;
  std::vector<decltype(Row::EventId)> m_delivered;  // not deleted yet: the disk may be full
};

}  // namespace analytics
