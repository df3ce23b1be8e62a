#pragma once
// The reports that wait on the phone until the server has them. One is on the disk within 50 ms, and stays there
// until it is deleted: a game that is killed, or offline for a week, loses none.
#include <mutex>
#include <vector>

#include "analytics/reports/ESTableData.h"
#include "analytics/reports/WaitingRows.h"

namespace analytics {

class ESSQLiteDB : public WaitingRows<ESTableData> {
 public:
  // --- from any thread; never waits for the disk ---
  void Init();                      // from now on they are written; those of before, too
  void Insert(ESTableData report);  // into memory, and soon to the disk
  void OnQuit();                    // writes what is left, and closes the file

  void DeleteAll() override;

 private:
  void Schedule(double delay);
  void Write();

  std::mutex m_lock;
  std::vector<ESTableData> m_writeDatas;         // not on the disk yet; guarded by the lock
  bool m_isScheduled = false, m_isInit = false;  // that they will be; guarded, too
};

}  // namespace analytics
