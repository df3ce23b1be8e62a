#pragma once
// Levels that bring more coins for half an hour, for whoever has passed enough of them.
#include "activities/buffs/TimedBuffManager.h"

namespace events {

struct CoinBuffData : storage::StorageModule<CoinBuffData>, LevelBuffData {
  static constexpr auto ModuleKey = "CoinBuffData";
  static constexpr auto Cloud = storage::UserDataType::coin_buff;
  CoinBuffData() : LevelBuffData(this, {.isBuffActivated = 7, .isNeedSendReward = 8}) {}

  storage::StorageField<int> extraCoinsEarned{this, "extraCoinsEarned", 9};  // since it last began

  // --- as they were when this run began ---
  storage::StorageField<int> percentageCoinsRate{this, "percentageCoinsRate", 10};
  storage::StorageField<int> buffTime{this, "buffTime", 11};  // minutes
  // Levels to be passed, by the player's pace: see LevelPace.h.
  storage::StorageList<int> average_passed_level_num{this, "average_passed_level_num", 12};
  storage::StorageList<int> activity_open_num{this, "activity_open_num", 13};
  storage::StorageField<int> activation_levels{this, "activation_levels", 14};
  storage::StorageList<int> level_needed_again{this, "level_needed_again", 15};
};

class CoinBuffMgr : public TimedBuffManager, public core::SingletonBase<CoinBuffMgr> {
 public:
  CoinBuffMgr();
  std::string GetEventTimeIds() const override;
  storage::IStorageModule* StoredData() const override { return &CoinBuffData::Instance(); }

  int GetTargetLevelNum() const override;
  int GetActivationLevelNum() const override;
  std::string GetEventState() const override;

  // --- the coins of a win ---
  int GetPercentageCoinsRate() const;
  int GetCoinFeverCount(int coins) const;  // with the buff
  void AccumulateExtraCoins(int extra);    // that the player got by it

  double GetBuffTime() const override;
  void ESCoinBuffPopShow() const;

 private:
  LevelBuffData& Run() const override { return CoinBuffData::Instance(); }
  int GetEventLevel() const override;
  std::string ReportValue(std::string_view parameter) const override;
  void ShowSendRewardView() override;
  bool IsHeldBack() const override;
  void OnBuffStarts() override;
  void OnBuffEnds() override;
  void OnOpen() override;
};

}  // namespace events
