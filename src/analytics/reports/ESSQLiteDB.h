#pragma once
// The reports that wait on the phone until the server has them. A report is on the disk within 50 ms, and stays
// there until it is deleted: a game that is killed, or offline for a week, loses none.
//
// What fails here is tried again and never logged: errors in the log are reports themselves.
#include <atomic>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "analytics/reports/ESTableData.h"

namespace db {
class SqliteConnection;
}

namespace analytics {

class ESSQLiteDB {
 public:
  ESSQLiteDB();
  ~ESSQLiteDB();

  // --- from any thread; never waits for the disk ---
  void Init();                                // from now on they are written; those of before, too
  void Insert(ESTableData report);            // into memory, and soon to the disk
  bool IsDirty() const { return m_isDirty; }  // some may wait
  void OnQuit();                              // writes what is left, and closes the file

  // --- on core::SerialQueue ---
  static constexpr size_t Batch = 20;
  std::vector<ESTableData> Read();  // so many that have waited longest
  void Delete(const std::vector<ESTableData>& reports);
  void DeleteBefore(const std::string& day);  // "2026-03-10"
  void DeleteAll();

 private:
  void Schedule(double delay);
  void Write();
  bool DeleteDelivered();
  template <class Work>
  bool Try(Work work);

  std::mutex m_lock;
  std::vector<ESTableData> m_writeDatas;  // not on the disk yet; guarded by the lock
  bool m_isScheduled = false;             // so that they will be; guarded, too
  bool m_isInit = false;                  // likewise
  std::atomic<bool> m_isDirty = true;
  std::string m_path;
  std::vector<std::string> m_delivered;                // not deleted yet: the disk may be full
  std::unique_ptr<db::SqliteConnection> m_connection;  // the queue's own
};

}  // namespace analytics
