/*
 * Moves the reported advert events from old preferences into rows once, resets the advert data,
 * and settles from which day a buyer sees no adverts.
 */
#include "db/AdDB.h"

#include "db/OldTexts.h"

namespace db {

AdDB::AdDB() = default;
AdDB::~AdDB() = default;

void AdDB::OnLoaded() {
  if (m_isMoved != 0) return;
  MovePairs("UAEventReportedDic", m_events, &SqlUAEventTableData::Reported);
  MovePairs("UAEventPurchaseDic", m_events, &SqlUAEventTableData::FrequencyTimes);
  MovePairs("UAEventCoinsConsumeTimesDic", m_events, &SqlUAEventTableData::FrequencyTimes);
  MovePairs("UAEventCoinsConsumeDic", m_events, &SqlUAEventTableData::ExtraParam);
  Moved(m_isMoved);
}

void AdDB::ResetData() {
  // UserStrategyAdPurchaseOpenDay isn't spared, so the next check is a first look again.
  ResetAllBut({&m_isMoved, &AdBidCorridorBannerSwitch, &AdBidCorridorBannerFirst,
               &AdsBidCorridorInterstitialSwitch, &AdBidCorridorInterstitialFirst,
               &AdsBidCorridorRewardedSwitch, &AdBidCorridorRewardedFirst, &AdsLoadNewSwitch,
               &AdCmpFlowShowTimes, &AdCmpReshowDay, &AdCmpValidDay});
}

// A buyer at the first look on day 10 gets 10. One who had -1 and has bought by day 10 gets 11. A
// day once set stays.
void AdDB::CheckAdPurchaseOpenDay(bool hasPurchased, int day) {
  if (UserStrategyAdPurchaseOpenDay == -2) {
    UserStrategyAdPurchaseOpenDay = hasPurchased ? day : -1;
  } else if (UserStrategyAdPurchaseOpenDay == -1 && hasPurchased) {
    UserStrategyAdPurchaseOpenDay = day + 1;
  }
}

}  // namespace db
