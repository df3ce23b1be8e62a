#pragma once
// Super kites: once each weekend, after some levels, three hours begin in which a few more won levels make every kite on
// the board send more of them. A lost level freezes that until as many are won again.
#include "activities/buffs/LevelBuffManager.h"
#include "activities/PosterBaseForTimeSyntaxActivity.h"

namespace events {

// How it is won, as that was when this run began: see LevelPace.h.
struct ActivitySuperPropellerDifficultyConfig : storage::Record {
  storage::StorageField<bool> fixedSwitch{this, "fixedSwitch", 1};  // target_levels holds for all players
  storage::StorageField<int> target_levels{this, "target_levels", 2};
  storage::StorageField<int> activation_levels{this, "activation_levels", 3};
  storage::StorageList<int> averagePassedLevelNum{this, "averagePassedLevelNum", 4};
  storage::StorageList<int> activityOpenNum{this, "activityOpenNum", 5};
};

struct ActivitySuperPropellerData : storage::StorageModule<ActivitySuperPropellerData>, LevelBuffData {
  static constexpr auto ModuleKey = "ActivitySuperPropellerData";
  static constexpr auto Cloud = storage::UserDataType::activity_super_propeller;
  ActivitySuperPropellerData() : LevelBuffData(this, {.isBuffActivated = 13, .isNeedSendReward = 14}) {}

  storage::StorageField<std::string> eventState{this, "eventState", 7};  // unused; other versions read it
  storage::StorageField<ActivitySuperPropellerDifficultyConfig> difficultyConf{this, "difficultyConf", 8};
  storage::StorageField<std::string> event_state{this, "event_state", 9};  // "inactive", "active" or "frozen"
  storage::StorageField<std::string> activate_type{this, "activate_type", 10};  // "first" or "unfreeze"
  storage::StorageField<int> total_freeze_count{this, "total_freeze_count", 11};
  storage::Lesson<bool> isGuideShowed{this, "isGuideShowed", 12};
};

class Poster_ActivitySuperPropeller
    : public config::PosterOf<Poster_ActivitySuperPropeller, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_ActivitySuperPropeller() : PosterOf(54, "poster-9wyemtitw", "mistrel_super_propeller_buff") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "54"); }
  void InitDifficultyConfig() const;
};

class ActivitySuperPropellerMgr : public LevelBuffManager,
                                  public core::SingletonBase<ActivitySuperPropellerMgr> {
 public:
  ActivitySuperPropellerMgr();
  std::string GetEventTimeIds() const override {
    return Poster_ActivitySuperPropeller::Instance().GetEventTimeIds();
  }
  storage::IStorageModule* StoredData() const override { return &ActivitySuperPropellerData::Instance(); }

  bool IsOpen() override;
  bool IsActiveBuff() { return IsBuffActive() && IsOpen(); }
  bool IsBuffActive() const override;
  bool IsActivityIconShow();  // its hours run
  int GetTargetLevelNum() const override;
  int GetActivationLevelNum() const override;
  std::string GetEventState() const override;
  std::string GetSuperPropellerState() const;  // for reports: levels passed with it; "-1" without
  void ESActivityMainViewShow() const;

  // --- levels ---
  void OnLevelBegins() override;  // the board keeps whether kites are super
  void OnLevelEnds(LevelEnd end) override;

 private:
  LevelBuffData& Run() const override { return ActivitySuperPropellerData::Instance(); }
  int GetEventLevel() const override;
  std::string ReportValue(std::string_view parameter) const override;
  void BeginHours();
  void CountWin();
  void Freeze();
  void ActivateBuff();
  bool ExtraOpenCondition() override { return GetBuffRemainTime() <= 0; }
  void OnOpen() override;
  void OnReady() override;
  bool OnSettle() override;
  void OnClose() override;
  bool IsPageDue() override { return !Run().isPageSeen && IsActivityIconShow(); }
  bool IsPageWanted() override { return IsActivityIconShow(); }
  void Tick() override;

  bool m_isLevelWithBuff = false;  // the one that is played has begun with it
};

}  // namespace events
