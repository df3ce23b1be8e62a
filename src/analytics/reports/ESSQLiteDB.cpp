#include "analytics/reports/ESSQLiteDB.h"

#include "core/SerialQueue.h"

namespace analytics {
namespace {

constexpr double kGather = 0.02;  // seconds in which others may join a report on its way to the disk
constexpr double kRetry = 5;
constexpr size_t kMostInMemory = 10'000;  // while the disk takes none

}  // namespace

void ESSQLiteDB::Init() {
  core::SerialQueue::Post([this, path = engine::Files::PersistentFolder() + "/gameevents.db"] { Use(path); });
  std::lock_guard lock(m_lock);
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
  const bool isWritten = Add(reports);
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
    Close();
    std::lock_guard lock(m_lock);
    m_isInit = false;
    m_writeDatas.clear();
  });
}

void ESSQLiteDB::DeleteAll() {
  {
    std::lock_guard lock(m_lock);
    m_writeDatas.clear();
  }
  WaitingRows::DeleteAll();
}

}  // namespace analytics
