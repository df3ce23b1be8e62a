#pragma once
// What is kept of the super cards, and what may be changed from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "storage/StorageModule.h"

namespace events {

// How the cards are earned today.
struct ActivitySuperCardBuffConfig : storage::Record {
  storage::StorageField<bool> fixedSwitch{this, "fixedSwitch", 1};     // all players need target_levels
  storage::StorageField<int> target_levels{this, "target_levels", 2};  // to be passed before the cards come
  storage::StorageList<int> activation_levels{this, "activation_levels", 3};  // then for each card, in all
  storage::StorageList<int> average_passed_level_num{this, "average_passed_level_num", 4};
  storage::StorageList<int> activity_open_num{this, "activity_open_num", 5};  // by the player's pace
  // They stay so long, not for 3 hours.
  storage::StorageField<bool> until_end_of_day{this, "until_end_of_day", 6};
  storage::StorageField<bool> compare_Switch{this, "compare_Switch", 7};  // for comparison: they never come

  // --- read by no feature any more; players have them ---
  storage::StorageList<int> card_level{this, "card_level", 8};
};

struct ActivitySuperCardBuff : storage::StorageModule<ActivitySuperCardBuff> {
  static constexpr auto ModuleKey = "ActivitySuperCardBuff";
  static constexpr auto Cloud = storage::UserDataType::activity_super_card_buff;
  storage::StorageField<int> eventLoop{this, "eventLoop", 1};
  storage::StorageField<int> personalEventLoop{this, "personalEventLoop", 2};  // how often it has opened
  storage::StorageField<int> eventLevel{this, "eventLevel", 3};                // unused, as eventState is
  storage::StorageField<int> dailyPassedLevel{this, "dailyPassedLevel", 4};    // since it opened
  storage::StorageField<int> dailyPassedLevelWithBuff{this, "dailyPassedLevelWithBuff", 5};  // since a loss
  // Seconds since 1970; 0: none, -2: it is over.
  storage::StorageField<int64_t> finishTime{this, "finishTime", 6};
  // Read by no feature any more; players have it.
  storage::StorageField<std::string> eventState{this, "eventState", 7};
  storage::StorageField<ActivitySuperCardBuffConfig> difficultyConf{this, "difficultyConf", 8};
  storage::StorageField<std::string> event_state{this, "event_state", 9};  // "active" or "inactive"
  // Empty: lost, until the next win.
  storage::StorageField<std::string> activate_type{this, "activate_type", 10};
  storage::StorageField<int> total_freeze_count{this, "total_freeze_count", 11};
  storage::Lesson<bool> isGuideShowed{this, "isGuideShowed", 12};
  // The first time is over.
  storage::StorageField<bool> isFirstBuffActivated{this, "isFirstBuffActivated", 13};
  storage::StorageField<bool> isBuffActive{this, "isBuffActive", 14};  // enough levels were passed
  // 1 for each card that was explained, from the first on; unlockGuideShownMask has taken its place.
  storage::StorageList<int> last_tier_selections{this, "last_tier_selections", 16};
  storage::StorageField<int> passedLevelAfterPropeller{this, "passedLevelAfterPropeller", 17};
  storage::Lesson<int> unlockGuideShownMask{this, "unlockGuideShownMask", 18};  // a bit for each card

  // --- read by no feature any more; players have them ---
  storage::StorageList<int> cur_tier_selections{this, "cur_tier_selections", 15};  // unused
};

class Poster_ActivitySuperCardBuff
    : public config::PosterOf<Poster_ActivitySuperCardBuff, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_ActivitySuperCardBuff() : PosterOf(65, "poster-a08povlsr", "mistrel_super_card_buff") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "65"); }
  int GetUnlockLevel() const { return GetIntValue("unlock_level", -1); }  // levels after the super propeller
  void InitDifficultyConfig() const;                                      // today's rules
};

}  // namespace events
