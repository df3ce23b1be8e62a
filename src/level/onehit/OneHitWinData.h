#pragma once
// What is kept of one-hit-win levels, what experiments change about them, and which levels can be one.
#include "config/posters/PosterBase.h"
#include "config/Table.h"
#include "storage/StorageModule.h"

namespace level {

struct OneHitWinData : storage::StorageModule<OneHitWinData> {
  static constexpr auto ModuleKey = "OneHitWinData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::onehitwin, storage::CsDataPriority::Third,
                                           storage::CsDataPriority::Third, 3};
  // New levels are counted in turns: within a window one of them, drawn by lot, is the one; then some are not.
  storage::StorageField<bool> inited{this, "inited", 1};
  storage::StorageField<bool> inWindow{this, "inWindow", 2};
  storage::StorageField<int> intervalCount{this, "intervalCount", 3};
  storage::StorageField<int> windowCount{this, "windowCount", 4};
  storage::StorageField<int> windowTarget{this, "windowTarget", 5};  // from 1 on; 0: not drawn yet
  storage::StorageField<int> dailyDefaultPass{this, "dailyDefaultPass", 6};
  storage::StorageField<int> dailyPassDay{this, "dailyPassDay", 7};  // to which all of this belongs
  storage::Lesson<bool> isInfoBtnGuideShowed{this, "isInfoBtnGuideShowed", 8};
  // Of the newest level that was counted.
  storage::StorageField<int> levelAttemptTime{this, "levelAttemptTime", 9};
  storage::StorageField<int> levelAttemptLevel{this, "levelAttemptLevel", 10};
  storage::StorageField<bool> isTriggerLevel{this, "isTriggerLevel", 11};
};

class Poster_OneHitWin : public config::PosterOf<Poster_OneHitWin> {
 public:
  Poster_OneHitWin() : PosterOf("poster-9zuo2p4nj", "mistrel_one_hit_win") {}
  bool GetSwitch() const { return Switch(false); }
  int GetWindowSize() const { return GetIntValue("extract", 3); }
  int GetIntervalCount() const { return GetIntValue("interval", 5); }
  int GetOpenLevelDaily() const {
    const int levels = GetIntValue("openlevel_daily", 5);
    return levels < 1 ? 5 : levels;
  }
  int GetCoins() const { return GetIntValue("coins", 100); }
};

struct OneHitWinLevelTableData {
  int id = 0;  // a level
  FIELDS(id)
};

}  // namespace level

namespace config::GameTable {
inline Table<level::OneHitWinLevelTableData, &level::OneHitWinLevelTableData::id> OneHitWinLevelTableAsset;
}
