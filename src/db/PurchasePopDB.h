#pragma once
// How often the purchase pop-ups were shown.
#include "db/Rows.h"
#include "db/Tables.h"

namespace db {

class PurchasePopDB : public PrefsDB {
 public:
  PurchasePopDB();
  ~PurchasePopDB() override;
  void OnLoaded() override;
  void ResetData() override;
  void OnNewDayResetData();

  Pref<int> DailyLaunchPurchasePopTimes{this, "DailyLaunchPurchasePopTimes"};
  Pref<int> PurchasePopNextCheckTimes{this, "PurchasePopNextCheckTimes"};
  Pref<int> PurchasePopAllTimes{this, "PurchasePopAllTimes"};

  // By pop-up id: shown today, and shown for a first time.
  int GetPurchasePopDailyTimes(int id) const { return m_pops[id].DailyTimes; }
  void AddPurchasePopDailyTimes(int id) { ++m_pops.Edit(id).DailyTimes, ++PurchasePopAllTimes; }
  int GetPurchasePopFirst(int id) const { return m_pops[id].First; }
  void AddPurchasePopFirst(int id) { ++m_pops.Edit(id).First; }

 private:
  Pref<int> m_isMoved{this, "UpdatePurchasePopDatasToSql"};
  Rows<SqlPurchasePopTableData> m_pops{this};
};

}  // namespace db
