#pragma once
// The remote settings of the tennis duel. They are copied when the event opens, and hold until it opens anew.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/race/RaceEvent.h"

namespace events {

struct TennisDuelRestartStrategy : storage::Record {
  // Read by no feature any more; players have it.
  storage::StorageField<std::string> strategy_name{this, "strategy_name", 1};
  storage::StorageField<bool> allow_retry_on_failure{this, "allow_retry_on_failure", 2};
  storage::StorageField<bool> retry_from_failed_stage{this, "retry_from_failed_stage", 3};
  storage::StorageField<int> daily_retry_limit{this, "daily_retry_limit", 4};
  bool IsValid() const { return true; }
  static std::shared_ptr<TennisDuelRestartStrategy> GetDefaultValue();
};

struct TennisDuelPopupConfig : storage::Record {
  storage::StorageField<int> popup_id{this, "popup_id", 1};  // read by no feature any more; players have it
  storage::StorageField<bool> enable_force_popup{this, "enable_force_popup", 2};
  storage::StorageField<int> levels_passed_threshold{this, "levels_passed_threshold", 3};
  storage::StorageField<int> daily_popup_limit{this, "daily_popup_limit", 4};
  storage::StorageField<int> interval_levels{this, "interval_levels", 5};
  bool IsValid() const { return true; }
  static std::shared_ptr<TennisDuelPopupConfig> GetDefaultValue();
};

struct TennisDuelRewardConfig : storage::Record {
  storage::StorageField<int> reward_id{this, "reward_id", 1};
  storage::StorageField<int> reward_level{this, "reward_level", 2};
  storage::StorageList<int> reward_table_id{this, "reward_table_id", 3};  // of the stages
  bool IsValid() const { return !reward_table_id.IsEmpty(); }
  static std::shared_ptr<TennisDuelRewardConfig> GetDefaultValue();
};

struct TennisDuelRobotAdjustRatio : storage::Record {
  storage::StorageField<float> fast_multiplier{this, "fast_multiplier", 1};
  storage::StorageField<float> slow_multiplier{this, "slow_multiplier", 2};
};

struct TennisDuelRobotConfig : storage::Record {  // pairs, the lower number first
  storage::StorageList<int> robot_score_range{this, "robot_score_range", 1};
  storage::StorageList<float> robot_score_ratio{this, "robot_score_ratio", 2};
  storage::StorageList<int> robot_speed{this, "robot_speed", 3};                   // seconds
  storage::StorageField<int> robot_leading_value{this, "robot_leading_value", 4};  // -1: it never slows down
  storage::StorageField<TennisDuelRobotAdjustRatio> robot_adjust_ratio{this, "robot_adjust_ratio", 5};
};

struct TennisDuelDifficultyConfig : storage::Record {
  storage::StorageField<int> config_id{this, "config_id", 1};
  storage::StorageDictionary<std::string, TennisDuelRobotConfig> difficulty_levels{this, "difficulty_levels",
                                                                                   2};
  bool IsValid() const;
  static std::shared_ptr<TennisDuelDifficultyConfig> GetDefaultValue();
};

struct TennisDuelRuleConfig : storage::Record {
  storage::StorageField<int> rule_id{this, "rule_id", 1};  // read by no feature any more; players have it
  storage::StorageField<int> daily_match_limit{this, "daily_match_limit", 2};  // 3: three stages; 1: one duel
  storage::StorageField<bool> enable_adjustment{this, "enable_adjustment", 3};
  // 1: each stage has its own level.
  storage::StorageField<int> adjustment_scope{this, "adjustment_scope", 4};
  bool IsValid() const { return true; }
  static std::shared_ptr<TennisDuelRuleConfig> GetDefaultValue();
};

struct TennisDuelPosterData : storage::StorageModule<TennisDuelPosterData> {
  static constexpr auto ModuleKey = "TennisDuelPosterData";
  static constexpr auto Cloud = storage::UserDataType::tennis_duel_poster_data;

  storage::StorageField<TennisDuelRestartStrategy> restart_strategy_config{this, "restart_strategy_config",
                                                                           1};
  storage::StorageField<TennisDuelPopupConfig> popup_config{this, "popup_config", 2};
  storage::StorageField<TennisDuelRewardConfig> reward_config{this, "reward_config", 3};
  storage::StorageField<TennisDuelDifficultyConfig> difficulty_config{this, "difficulty_config", 4};
  storage::StorageField<TennisDuelRuleConfig> rule_config{this, "rule_config", 5};

  storage::StorageField<RaceResult> raceResult{this, "raceResult", 200};
  storage::StorageField<bool> isFirstPopped{this, "isFirstPopped", 201};
  storage::StorageField<bool> isDailyPopped{this, "isDailyPopped", 202};
  storage::StorageField<int> passedLevels{this, "passedLevels", 203};  // today, since the last invitation
  storage::StorageField<int> invitedToday{this, "invitedToday", 204};

  void TakeSettings();
};

class Poster_TennisDuel : public config::PosterOf<Poster_TennisDuel, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_TennisDuel() : PosterOf(29, "poster-91zj3j8e1", "mistrel_tennis_duel") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id_new", "2901,2902,2903,2904"); }
  // The usual ones in place of what is missing, can't be read or makes no sense.
  template <class T>
  std::shared_ptr<T> Get(std::string_view key) const {
    auto settings = std::make_shared<T>();
    const engine::Json json = GetJsonValue(key, engine::Json());
    bool isRead = false;
    if (json.IsObject()) engine::Guarded(key, [&] { settings->FromJson(json), isRead = true; });
    return isRead && settings->IsValid() ? settings : T::GetDefaultValue();
  }
};

}  // namespace events
