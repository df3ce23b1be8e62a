#pragma once
// What is kept of the merge bubbles, and what may be changed from outside.
#include <map>
#include <optional>

#include "config/posters/PosterBase.h"
#include "storage/StorageModule.h"

namespace activities {

struct MergeBubbleLevelConfig {
  int price = 0;         // coins
  int unlock_level = 0;  // of the event's progress
  // Percent; from 100 on it comes when what the player has can't become another such thing.
  int probability = 0;
  FIELDS(price, unlock_level, probability)
};

struct MergeBubbleData : storage::StorageModule<MergeBubbleData> {
  static constexpr auto ModuleKey = "MergeBubbleData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::merge_bubble,
                                           storage::CsDataPriority::Second, storage::CsDataPriority::Second,
                                           3};
  storage::StorageField<bool> lifetimeFreeUsed{this, "lifetimeFreeUsed", 1};  // the player's only gift
  storage::StorageField<std::string> configJson{this, "configJson", 2};  // as the run began; empty: not yet
  storage::StorageField<bool> cycleFirstTriggered{this, "cycleFirstTriggered", 3};  // of this run
  // The next merge brings one if it makes this.
  storage::StorageField<int> chainNextLevel{this, "chainNextLevel", 4};

  void ResetOnMergeActivityCycleReset();
};

class Poster_MergeBubble : public config::PosterOf<Poster_MergeBubble> {
 public:
  Poster_MergeBubble() : PosterOf("poster-a130zi0y4") {}
  // RemoteTopics/merge.json: on, at prices of its own.
  bool GetBubbleSwitch() const { return GetBoolValue("bubble_switch", false); }
  std::string GetBubbleConfigJson() const;
};

// For which levels there are bubbles. What held as the run began holds to its end.
class MergeBubbleConfig {
 public:
  static bool IsBubbleSwitchOn();
  static std::optional<MergeBubbleLevelConfig> GetLevelConfig(int itemLevel);

 private:
  static const std::map<int, MergeBubbleLevelConfig>& Levels();
};

}  // namespace activities
