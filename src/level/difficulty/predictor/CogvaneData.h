#pragma once
// What the last forecast said. It stays on this phone.
#include "storage/StorageModule.h"

namespace level {

struct CogvaneData : storage::StorageModule<CogvaneData> {
  static constexpr auto ModuleKey = "CogvaneData";
  static constexpr int ABNORMAL = -3;  // the events can't be trusted
  storage::StorageField<bool> IsPredictedNonPayer{this, "IsPredictedNonPayer", 1};  // for good
  storage::StorageField<int> PredictedNodeLevel{this, "PredictedNodeLevel", 2};     // 0: never asked
  // Read by no feature any more; players have it.
  storage::StorageField<std::string> PredictVersion{this, "PredictVersion", 3};  // of the models, or why not

  // For reports of players who haven't bought anything.
  int SpendPrediction() const {
    constexpr int kWontPay = -1, kWillPay = 0, kUnknown = -2;
    if (PredictedNodeLevel == ABNORMAL) return ABNORMAL;
    return IsPredictedNonPayer ? kWontPay : PredictedNodeLevel > 0 ? kWillPay : kUnknown;
  }
};

}  // namespace level
