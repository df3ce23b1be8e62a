#pragma once
// What is kept of the player's double boosts, and what experiments change about them.
#include "config/posters/PosterBase.h"
#include "storage/StorageModule.h"

namespace boosters {

struct DoubleBoostStateData : storage::Record {
  storage::StorageField<bool> consumedForCurLevel{this, "consumedForCurLevel", 1};
  storage::StorageField<int> convertState{this, "convertState", 2};  // an exchange still to be shown; 0: none
};
struct DoubleBoostPopData : storage::Record {
  storage::StorageField<int> popSkipCounter{this, "popSkipCounter", 1};  // run-outs without an offer to come
};
struct DoubleBoostGuideData : storage::Record {
  storage::StorageField<bool> hasEverObtained{this, "hasEverObtained", 1};
  storage::Lesson<bool> isGuideCompleted{this, "isGuideCompleted", 2};
};
struct DoubleBoostAnalysisData : storage::Record {
  // The next five are read by no feature any more; players have them.
  storage::StorageField<int> totalObtainCount{this, "totalObtainCount", 1};
  storage::StorageField<int> totalConsumeCount{this, "totalConsumeCount", 2};
  storage::StorageField<int> totalPurchaseTimes{this, "totalPurchaseTimes", 3};
  storage::StorageField<int> totalPurchaseGem{this, "totalPurchaseGem", 4};
  storage::StorageField<int> totalPopShowTimes{this, "totalPopShowTimes", 5};
};
// As it was when the round began: what holds then holds for all of it.
struct DoubleBoostPosterData : storage::Record {
  storage::StorageField<bool> featureSwitch{this, "featureSwitch", 1};
  storage::StorageField<int> popTime{this, "popTime", 2};
  storage::StorageField<int> purchasePrice{this, "purchasePrice", 3};
  storage::StorageField<int> purchaseCount{this, "purchaseCount", 4};
};

struct DoubleBoostData : storage::StorageModule<DoubleBoostData> {
  static constexpr auto ModuleKey = "DoubleBoostData";
  static constexpr auto Cloud = storage::UserDataType::double_boost;
  storage::StorageField<int> remainingCount{this, "remainingCount", 1};
  storage::StorageField<DoubleBoostStateData> stateData{this, "stateData", 2};
  storage::StorageField<DoubleBoostPopData> popData{this, "popData", 3};
  storage::StorageField<DoubleBoostGuideData> guideData{this, "guideData", 4};
  storage::StorageField<DoubleBoostAnalysisData> analysisData{this, "analysisData", 5};
  storage::StorageField<DoubleBoostPosterData> posterData{this, "posterData", 6};
};

class Poster_DoubleBoost : public config::PosterOf<Poster_DoubleBoost> {
 public:
  Poster_DoubleBoost() : PosterOf("fgbicq-g8j6uafy6", "mistrel_double_boost") {}
  struct Package {
    int price = 9900, count = 50;
  };
  Package GetPackage() const;
  int GetPopTime() const { return GetIntValue("pop_time", 1); }
};

}  // namespace boosters
