#pragma once
// What is kept of the digging, and what may be changed from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "storage/StorageModule.h"

namespace events {

struct TempleDiggingBoardBlockData : storage::Record {
  storage::StorageField<int> x{this, "x", 1}, y{this, "y", 2};
  storage::StorageField<int> hp{this, "hp", 3};  // digs that it still takes
};

struct TempleDiggingTreasureData : storage::Record {
  storage::StorageField<int> x{this, "x", 1}, y{this, "y", 2};                    // its upper left cell
  storage::StorageField<int> width{this, "width", 3}, height{this, "height", 4};  // as it lies
  storage::StorageField<int> treasureType{this, "treasureType", 5};  // of TempleDiggingTreasureTable
  storage::StorageField<bool> isCollected{this, "isCollected", 6};
  storage::StorageField<int> treasureDirection{this, "treasureDirection", 7};
};

struct TempleDiggingBoardData : storage::Record {
  storage::StorageField<int> width{this, "width", 1}, height{this, "height", 2};
  storage::StorageList<TempleDiggingBoardBlockData> blocks{this, "blocks", 3};  // row by row from the top
  storage::StorageList<TempleDiggingTreasureData> treasures{this, "treasures", 4};
};

struct TempleDiggingGateSlotData : storage::Record {
  storage::StorageField<bool> isOccupied{this, "isOccupied", 1};
  storage::StorageField<int> treasureConfigID{this, "treasureConfigID", 2};
  // Read by no feature any more; players have it.
  storage::StorageField<int> treasureIndex{this, "treasureIndex", 3};
};

struct TempleDiggingAnalysisData : storage::Record {
  storage::StorageField<int> passLevelCount{this, "passLevelCount", 1};
  storage::StorageField<int> pickaxeConsumedCount{this, "pickaxeConsumedCount", 2};
};

struct TempleDiggingActivityData : storage::StorageModule<TempleDiggingActivityData> {
  static constexpr auto ModuleKey = "TempleDiggingActivityData";
  static constexpr auto Cloud = storage::UserDataType::temple_digging;
  storage::StorageField<int> personalLoopNum{this, "personalLoopNum", 1};  // runs that the player has seen
  storage::StorageField<int> pickaxeNum{this, "pickaxeNum", 2};
  storage::Lesson<int> guideStep{this, "guideStep", 3};  // the last one that is done
  storage::StorageField<TempleDiggingBoardData> boardData{this, "boardData", 4};
  storage::StorageField<int> currentStage{this, "currentStage", 5};  // from 1 on
  storage::StorageField<int> currentLoopEventConfigID{this, "currentLoopEventConfigID", 6};
  storage::StorageField<int> currentMissCount{this, "currentMissCount", 7};
  storage::StorageList<bool> treasureBoxCollected{this, "treasureBoxCollected", 8};  // one for each stage
  storage::StorageList<TempleDiggingGateSlotData> gateSlots{this, "gateSlots", 9};
  storage::StorageField<TempleDiggingAnalysisData> analysisData{this, "analysisData", 10};
  storage::StorageField<bool> currentRoundPopped{this, "currentRoundPopped", 11};  // its page was seen
};

class Poster_TempleDigging : public config::PosterOf<Poster_TempleDigging, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_TempleDigging() : PosterOf(45, "poster-9q7g25ahj", "mistrel_temple_digging") {}
  int GetTempleDiggingEventConfigID() const { return GetIntValue("event_config_id", 1); }
  // 0: never. RemoteTopics/digging.json: 45.
  std::string GetTempleDiggingEventTimeID() const { return GetStringValue("event_time_id", "0"); }
  std::string GetEventTimeIds() const { return GetTempleDiggingEventTimeID(); }
};

}  // namespace events
