#pragma once
// What experiments change about the buffs that levels bring. One topic speaks of both the doubled collecting and the
// raised coins.
#include "activities/PosterBaseForTimeSyntaxActivity.h"

namespace activities {

// How many levels a buff asks for, and how long it runs.
struct BuffDifficulty {
  bool fixed_switch = false;  // all players need target_levels; else it depends on their pace
  int target_levels = 0;
  std::vector<int> average_passed_level_num, activity_open_num;
  int buff_time = 0;                    // minutes
  int activation_levels = 0;            // levels after the target
  std::vector<int> level_needed_again;  // the target when it follows another run of the same day
  FIELDS(fixed_switch, target_levels, average_passed_level_num, activity_open_num, buff_time,
         activation_levels, level_needed_again)
};

class Poster_ActivityBuff : public config::PosterOf<Poster_ActivityBuff, PosterBaseForTimeSyntaxActivity> {
 public:
  static constexpr int kActivityBuff = 44, kCoinBuff = 60;  // their events
  Poster_ActivityBuff() : PosterOf(kActivityBuff, "poster-9q8mp40hk", "mistrel_activity_buff") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "44"); }
  std::string GetCoinBuffEventTimeIds() const { return GetStringValue("event_time_id_coins", "60"); }
  BuffDifficulty GetDifficulty() const;

  struct CoinsBuffEffect {
    int minutes = 30, percent = 150;
  };
  CoinsBuffEffect ParseCoinsBuffEffect() const;

  void RemoteValueGet() override {
    PosterBaseForTimeSyntaxActivity::RemoteValueGet();
    core::EventDispatcher::Notify(event::MistrelPoster_RemoteValueGetRefreshTimeId, kCoinBuff);
  }
};

}  // namespace activities
