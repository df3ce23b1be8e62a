#pragma once
// What events collect in levels is doubled for half an hour, for whoever has passed enough of them. When that
// is over and there is time left, it can be had again for coins, once.
#include "activities/buffs/TimedBuffManager.h"

namespace events {

// How it is won, as that was when this run began: see BuffDifficulty.
struct ActivityBuffDifficultyConfig : storage::Record {
  storage::StorageField<bool> fixed_switch{this, "fixed_switch", 1};
  storage::StorageField<int> target_levels{this, "target_levels", 2};
  storage::StorageList<int> average_passed_level_num{this, "average_passed_level_num", 3};
  storage::StorageList<int> activity_open_num{this, "activity_open_num", 4};
  storage::StorageField<int> buff_time{this, "buff_time", 5};
  storage::StorageField<int> activation_levels{this, "activation_levels", 6};
  storage::StorageList<int> level_needed_again{this, "level_needed_again", 7};
};

struct ActivityBuffData : storage::StorageModule<ActivityBuffData>, LevelBuffData {
  static constexpr auto ModuleKey = "ActivityBuffData";
  static constexpr auto Cloud = storage::UserDataType::activity_buff;
  ActivityBuffData() : LevelBuffData(this, {.isBuffActivated = 11, .isNeedSendReward = 12}) {}

  storage::StorageField<std::string> eventState{this, "eventState", 7};  // unused; other versions read it
  storage::StorageField<ActivityBuffDifficultyConfig> difficultyConf{this, "difficultyConf", 8};
  storage::Lesson<bool> isGuideShowed{this, "isGuideShowed", 10};
  storage::StorageField<bool> isBuyViewPoped{this, "isBuyViewPoped", 13};  // it was offered again in this run

  // --- read by no feature any more; players have them ---
  storage::StorageField<bool> isDelayActiveModelPoped{this, "isDelayActiveModelPoped", 9};
};

class ActivityBuffMgr : public TimedBuffManager, public core::SingletonBase<ActivityBuffMgr> {
 public:
  ActivityBuffMgr();
  std::string GetEventTimeIds() const override;
  storage::IStorageModule* StoredData() const override { return &ActivityBuffData::Instance(); }

  int GetTargetLevelNum() const override;
  int GetActivationLevelNum() const override;
  std::string GetEventState() const override;
  double GetBuffTime() const override;
  void ESACtivityMainViewShow() const;

  static constexpr int ACTIVITY_BUFF_COLLECT_MAGNIFICATION = 2;

  // --- once more, for coins ---
  static constexpr int BUY_POPUP_CUTOFF_SECONDS = 1800;  // the event must last so much longer
  static constexpr int BUY_PRICE = 3000;
  double TimeToBuy() const { return RemainTime() - BUY_POPUP_CUTOFF_SECONDS; }
  bool TryBuy();  // false without the coins
  void OnBuyPopupClose();

 private:
  LevelBuffData& Run() const override { return ActivityBuffData::Instance(); }
  int GetEventLevel() const override;
  std::string ReportValue(std::string_view parameter) const override;
  void ShowSendRewardView() override;
  void OnBuffStarts() override;
  void OnBuffEnds() override;
  void OnOpen() override;
  void OnReady() override;
  void OnClose() override;
  bool IsBuffOver() const;
  void OfferAgainOrEnd();
};

}  // namespace events
