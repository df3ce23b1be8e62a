#pragma once
// What is kept of the piñata, and what may be changed from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "storage/StorageModule.h"

namespace events {

struct PinataData : storage::StorageModule<PinataData> {
  static constexpr auto ModuleKey = "PinataData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::pinata, storage::CsDataPriority::Third,
                                           storage::CsDataPriority::Third, 3};
  storage::StorageField<int> streakCount{this, "streakCount", 1};  // levels won in a row since the last prize
  storage::StorageField<int> stage{this, "stage", 2};              // the chest_level of that; 0: none yet
  storage::StorageField<int> mainPagePopped{this, "mainPagePopped", 3};  // 1: the page has opened by itself
};

class Poster_Pinata : public config::PosterOf<Poster_Pinata, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_Pinata() : PosterOf(58, "poster-9zd9lfzve", "mistrel_pinata_pop") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "5801,5802"); }
};

}  // namespace events
