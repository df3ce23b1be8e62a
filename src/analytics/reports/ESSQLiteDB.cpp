#include "analytics/reports/ESSQLiteDB.h"

#include "core/SerialQueue.h"
#include "db/Table.h"
#include "engine/files/Files.h"

namespace analytics {
namespace {

constexpr double kGather = 0.02;  // seconds in which others may join a report on its way to the disk
constexpr double kRetry = 5;
constexpr size_t kMostInMemory = 10'000;  // while the disk takes none

}  // namespace

ESSQLiteDB::ESSQLiteDB() = default;
ESSQLiteDB::~ESSQLiteDB() = default;

template <class Work>
bool ESSQLiteDB::Try(Work work) {
  try {
    if (!m_connection) {
      auto connection = std::make_unique<db::SqliteConnection>(m_path, db::SqliteConnection::Alone);
      db::CreateTable<ESTableData>(*connection);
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

void ESSQLiteDB::Init() {
  std::lock_guard lock(m_lock);
  m_path = engine::Files::PersistentFolder() + "/gameevents.db";
  m_isInit = true;
  if (!m_writeDatas.empty()) Schedule(0);
}

void ESSQLiteDB::Insert(ESTableData report) {
  std::lock_guard lock(m_lock);
  if (m_writeDatas.size() < kMostInMemory) m_writeDatas.push_back(std::move(report));
  Schedule(kGather);
}

void ESSQLiteDB::Schedule(double delay) {  // under the lock
  if (!m_isInit || m_isScheduled) return;
  m_isScheduled = true;
  core::SerialQueue::Post([this] { Write(); }, delay);
}

// The disk may be slow: meanwhile the lock is free.
void ESSQLiteDB::Write() {
  std::vector<ESTableData> reports;
  {
    std::lock_guard lock(m_lock);
    reports.swap(m_writeDatas);
  }
  const bool isWritten = Try([&](db::SqliteConnection& connection) { db::InsertAll(connection, reports); });
  if (isWritten) m_isDirty = true;
  std::lock_guard lock(m_lock);
  if (!isWritten) {
    m_writeDatas.insert(m_writeDatas.begin(), std::make_move_iterator(reports.begin()),
                        std::make_move_iterator(reports.end()));
  }
  m_isScheduled = false;
  if (!m_writeDatas.empty()) Schedule(isWritten ? kGather : kRetry);
}

void ESSQLiteDB::OnQuit() {
  core::SerialQueue::Post([this] {
    Write();
    m_connection.reset();
    std::lock_guard lock(m_lock);
    m_isInit = false;
    m_writeDatas.clear();
  });
}

std::vector<ESTableData> ESSQLiteDB::Read() {
  std::vector<ESTableData> reports;
  if (!DeleteDelivered()) return reports;
  m_isDirty = false;  // first: one that is written from now on raises it again
  const bool isRead = Try([&](db::SqliteConnection& connection) {
    reports = db::SelectRange<ESTableData>(connection, 0, int(Batch) - 1);
  });
  if (!isRead || !reports.empty()) m_isDirty = true;
  return reports;
}

void ESSQLiteDB::Delete(const std::vector<ESTableData>& reports) {
  for (const ESTableData& report : reports) m_delivered.push_back(report.EventId);
  DeleteDelivered();
}

bool ESSQLiteDB::DeleteDelivered() {
  if (m_delivered.empty()) return true;
  const bool isDone = Try([&](db::SqliteConnection& connection) {
    db::SqliteTransaction transaction(connection);
    for (const std::string& id : m_delivered) db::Delete<ESTableData>(connection, id);
    transaction.Commit();
  });
  if (isDone) m_delivered.clear();
  return isDone;
}

void ESSQLiteDB::DeleteBefore(const std::string& day) {
  Try([&](db::SqliteConnection& connection) {
    db::SqliteQuery query(connection, "DELETE FROM estable WHERE LogTime < ?");
    query.Bind(1, day);
    query.Run();
  });
}

void ESSQLiteDB::DeleteAll() {
  {
    std::lock_guard lock(m_lock);
    m_writeDatas.clear();
  }
  Try([](db::SqliteConnection& connection) { db::DeleteAll<ESTableData>(connection); });
}

}  // namespace analytics
