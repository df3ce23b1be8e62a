/*
 * Carries the counters, dates and flags of each gift id from the texts of earlier versions into
 * rows, and turns dates into ticks and back for the accessors.
 */
#include "db/GiftBagDB.h"

#include "db/OldTexts.h"
#include "db/Ticks.h"

namespace db {
using core::DateTime;

GiftBagDB::GiftBagDB() = default;
GiftBagDB::~GiftBagDB() = default;

void GiftBagDB::OnLoaded() {
  // Anything but 0 means the texts were moved; a second move would put old values over newer ones.
  if (m_isMoved != 0) return;
  MovePairs("GiftBagFirstBeginTime", GiftBags, &SqlGiftBagTableData::FirstBeginTime);
  MovePairs("GiftBagBeginTime", GiftBags, &SqlGiftBagTableData::BeginTime);
  MovePairs("GiftBagOpenTimes", GiftBags, &SqlGiftBagTableData::OpenTimes);
  MovePairs("GiftBagBuyTimes", GiftBags, &SqlGiftBagTableData::BuyTimes);
  MovePairs("GiftCurTimeStillOpenSignal", GiftBags, &SqlGiftBagTableData::CurTimeStillOpenSignal);
  MovePairs("GiftBagFirstPopSwitch", GiftBags, &SqlGiftBagTableData::FirstPopSwitch);
  Moved(m_isMoved);
}

// The mark stays, or the next OnLoaded would go through the old texts again.
void GiftBagDB::ResetData() { ResetAllBut({&m_isMoved, &AddFiveActivityRank}); }

DateTime GiftBagDB::GetGiftBagFirstBeginTime(int id) const { return DateOf(GiftBags[id].FirstBeginTime); }
void GiftBagDB::SetGiftBagFirstBeginTime(int id, const DateTime& time) {
  GiftBags.Edit(id).FirstBeginTime = time.Ticks();
}
DateTime GiftBagDB::GetGiftBagBeginTime(int id) const { return DateOf(GiftBags[id].BeginTime); }
void GiftBagDB::SetGiftBagBeginTime(int id, const DateTime& time) {
  GiftBags.Edit(id).BeginTime = time.Ticks();
}

}  // namespace db
