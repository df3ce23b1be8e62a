#include "db/GiftBagDB.h"

#include "db/OldTexts.h"
#include "db/Ticks.h"
#include "storage/CloudRecords.h"

namespace db {
namespace {
constexpr int kIceBreakBag099 = 28;
}

using core::DateTime;
using storage::UserDataType;

GiftBagDB::GiftBagDB() = default;
GiftBagDB::~GiftBagDB() = default;

void GiftBagDB::OnLoaded() {
  if (m_isMoved != 0) return;
  MovePairs("GiftBagFirstBeginTime", GiftBags, &SqlGiftBagTableData::FirstBeginTime);
  MovePairs("GiftBagBeginTime", GiftBags, &SqlGiftBagTableData::BeginTime);
  MovePairs("GiftBagOpenTimes", GiftBags, &SqlGiftBagTableData::OpenTimes);
  MovePairs("GiftBagBuyTimes", GiftBags, &SqlGiftBagTableData::BuyTimes);
  MovePairs("GiftCurTimeStillOpenSignal", GiftBags, &SqlGiftBagTableData::CurTimeStillOpenSignal);
  MovePairs("GiftBagFirstPopSwitch", GiftBags, &SqlGiftBagTableData::FirstPopSwitch);
  Moved(m_isMoved);
}

void GiftBagDB::ResetData() { ResetAllBut({&m_isMoved, &AddFiveActivityRank}); }

DateTime GiftBagDB::GetGiftBagFirstBeginTime(int id) const { return DateOf(GiftBags[id].FirstBeginTime); }
void GiftBagDB::SetGiftBagFirstBeginTime(int id, const DateTime& time) {
  GiftBags.Edit(id).FirstBeginTime = time.Ticks();
}
DateTime GiftBagDB::GetGiftBagBeginTime(int id) const { return DateOf(GiftBags[id].BeginTime); }
void GiftBagDB::SetGiftBagBeginTime(int id, const DateTime& time) {
  GiftBags.Edit(id).BeginTime = time.Ticks();
}

void GiftBagDB::AddGiftBagOpenTimes(int id) {
  ++GiftBags.Edit(id).OpenTimes;
  if (id == kIceBreakBag099) storage::MarkForUpload(UserDataType::ice_break_purchase_time);
}

void GiftBagDB::AddFiveActivityRankWritten(const int&, const int&) {
  storage::MarkForUpload(UserDataType::addfive_giftbag);
}
void GiftBagDB::AddFiveGiftBagRankLastChangeTimeWritten(const std::string&, const std::string&) {
  storage::MarkForUpload(UserDataType::add_five_purchase_time);
}

}  // namespace db
