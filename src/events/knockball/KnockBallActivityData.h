#pragma once
// What is kept of the knock ball event, and what may be changed from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "storage/StorageList.h"
#include "storage/StorageModule.h"

namespace events {

struct KnockBallActivityData : storage::StorageModule<KnockBallActivityData> {
  static constexpr auto ModuleKey = "KnockBallActivityData";
  static constexpr auto Cloud = storage::UserDataType::knock_ball_activity;

  storage::StorageField<int> currentGroupId{this, "currentGroupId", 1};  // of levels; 0 before the first run
  storage::StorageField<int> passedLevelIndex{this, "passedLevelIndex", 2};  // the highest one in it
  storage::StorageField<int> configId{this, "configId", 3};                  // 1: each shot takes a ball
  storage::StorageField<int> loopNum{this, "loopNum", 4};  // the run that all this belongs to
  storage::StorageField<int> ballCount{this, "ballCount", 5};
  storage::StorageField<int> popBallSwitches{this, "popBallSwitches", 6};  // a bit for each number of balls
  storage::Lesson<int> guideStep{this, "guideStep", 7};  // KnockBallGuideStep that was done last
  // Place in the order of groups; -1: past it.
  storage::StorageField<int> themeSeqStep{this, "themeSeqStep", 8};
  storage::StorageField<int> openNum{this, "openNum", 9};               // balls that a level costs
  storage::StorageField<int> streakLevelId{this, "streakLevelId", 10};  // tried again and again
  storage::StorageField<int> streakBallsUsed{this, "streakBallsUsed", 11};
  storage::StorageField<int> streakOpenCount{this, "streakOpenCount", 12};
  storage::StorageField<int> iconClicked{this, "iconClicked", 13};
  storage::StorageList<int> introducedIconIds{this, "introducedIconIds", 14};
  // --- for reports: runs, and balls and levels of this one ---
  storage::StorageField<int> personal_event_loop{this, "personal_event_loop", 15};
  storage::StorageField<int> tokens_earned{this, "tokens_earned", 16};
  storage::StorageField<int> use_number{this, "use_number", 17};
  storage::StorageField<int> tokens_used{this, "tokens_used", 18};
  storage::StorageField<int> user_level_number{this, "user_level_number", 19};
  // use_number when the tower was written last that he shoots at.
  storage::StorageField<int> shotsAtTower{this, "shotsAtTower", 200};
};

// How a run is played.
struct KnockBallOpenConfigData {
  int config_id = 2;
  int open_num = 25;
  FIELDS(config_id, open_num)
};

class Poster_KnockBall : public config::PosterOf<Poster_KnockBall, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_KnockBall() : PosterOf(70, "poster-a1ejehdl9", "mistrel_vozeravo") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "7002"); }
  // RemoteTopics/knockball.json: 10 balls.
  KnockBallOpenConfigData GetKnockBallConfig() const {
    return GetJsonValue("open_config", KnockBallOpenConfigData());
  }
};

}  // namespace events
