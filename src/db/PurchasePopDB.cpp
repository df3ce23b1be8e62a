/*
 * Moves the old texts of pop-up counts into rows at each start until that is confirmed, and clears
 * the day's counts on a new day.
 */
#include "db/PurchasePopDB.h"

#include "db/OldTexts.h"

namespace db {

PurchasePopDB::PurchasePopDB() = default;
PurchasePopDB::~PurchasePopDB() = default;

void PurchasePopDB::OnLoaded() {
  if (m_isMoved != 0) return;
  MovePairs("PurchasePopDailyTimes", m_pops, &SqlPurchasePopTableData::DailyTimes);
  MovePairs("PurchasePopFirst", m_pops, &SqlPurchasePopTableData::First);
  Moved(m_isMoved);
}

// The flag is kept, or the next start would move the old texts again.
void PurchasePopDB::ResetData() { ResetAllBut({&m_isMoved}); }

void PurchasePopDB::OnNewDayResetData() {
  DailyLaunchPurchasePopTimes = 0;
  PurchasePopNextCheckTimes = 0;
  PurchasePopAllTimes = 0;
  for (SqlPurchasePopTableData& pop : m_pops.All()) pop.DailyTimes = 0;
  m_pops.SetNeedStoreSqlite();
}

}  // namespace db
