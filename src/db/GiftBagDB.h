#pragma once
// Gift bags and other offers: when each was open, how often it was bought, and the flags of their pop-ups.
#include "core/time/DateTime.h"
#include "db/Rows.h"
#include "db/Tables.h"

namespace db {

class GiftBagDB : public PrefsDB {
 public:
  GiftBagDB();
  ~GiftBagDB() override;
  void OnLoaded() override;
  void ResetData() override;

  Pref<int> CurDayFailTimes{this, "CurDayFailTimes"};  // read by no feature any more; players have it
  Pref<int> AddFiveActivityRank{this, "AddFiveActivityRank", 1};
  Pref<bool> IceBreakPurchaseCondition{this, "IceBreakPurchaseCondition"};
  Pref<bool> IceBreakCycleSwitch{this, "IceBreakCycleSwitch"};
  // Read by no feature any more; players have it.
  Pref<bool> IconCycleGiftBagCycleSwitch{this, "IconCycleGiftBagCycleSwitch"};
  Pref<bool> IceBreakPrepareRestartCycleTag{this, "IceBreakPrepareRestartCycleTag"};
  Pref<bool> IceBreakFirstDoneTag{this, "IceBreakFirstDoneTag"};
  Pref<int> RemoveADPackADShowTimes{this, "RemoveADPackADShowTimes"};
  Pref<bool> RemoveADsPackPopCondition{this, "RemoveADPackPopCondition"};
  PrefNot RemoveADsPackNewDayTag{this, "RemoveADPackNewDayTag"};
  // Read by no feature any more; players have it.
  Pref<int> AddFiveGiftBagEveryDayShowTimes{this, "AddFiveGiftBagEveryDayShowTimes"};
  Pref<std::string> AddFiveGiftBagRankLastChangeTime{this, "AddFiveGiftBagRankLastChangeTime"};

  // By gift id.
  core::DateTime GetGiftBagFirstBeginTime(int id) const;
  void SetGiftBagFirstBeginTime(int id, const core::DateTime& time);
  core::DateTime GetGiftBagBeginTime(int id) const;
  void SetGiftBagBeginTime(int id, const core::DateTime& time);
  int GetGiftBagOpenTimes(int id) const { return GiftBags[id].OpenTimes; }
  void AddGiftBagOpenTimes(int id) { ++GiftBags.Edit(id).OpenTimes; }
  int GetGiftBagBuyTimes(int id) const { return GiftBags[id].BuyTimes; }
  void SetGiftBagBuyTimes(int id, int value) { GiftBags.Edit(id).BuyTimes = value; }
  void AddGiftBagBuyTimes(int id) { ++GiftBags.Edit(id).BuyTimes; }
  bool GetGiftBagCurTimeStillOpenTag(int id) const { return GiftBags[id].CurTimeStillOpenSignal; }
  void SetGiftBagCurTimeStillOpenTag(int id, bool value) { GiftBags.Edit(id).CurTimeStillOpenSignal = value; }

  Rows<SqlGiftBagTableData> GiftBags{this};  // for the cloud record, which carries them whole

  // --- read by no feature any more; players have them ---
  Pref<bool> NewVersionHasDealGiftBagSwitch{this, "NewVersionHasDealGiftBagSwitch"};
  Pref<bool> RemoveADsPackCurrentOpenTag{this, "RemoveADPackCurrentOpenTag"};
  Pref<int> AddFiveGiftBagSameLevelShowTimes{this, "AddFiveGiftBagSameLevelShowTimes"};

  // --- the game doesn't call these yet ---
  void SetGiftBagOpenTimes(int id, int value) { GiftBags.Edit(id).OpenTimes = value; }
  bool GetGiftBagLifeLinePopSwitch(int id) const { return GiftBags[id].FirstPopSwitch; }
  void SetGiftBagLifeLinePopSwitch(int id, bool value) { GiftBags.Edit(id).FirstPopSwitch = value; }

 private:
  Pref<int> m_isMoved{this, "UpdateGiftBagDatasToSql"};
};

}  // namespace db
