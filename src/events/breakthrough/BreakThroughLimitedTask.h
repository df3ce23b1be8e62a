#pragma once
// A task against the clock on the ladder: for a while the next three stages bring a prize more. It begins on a day's
// fifth win or later, where the ladder has a place for it. What it keeps is the event's own.
#include "core/EventDispatcher.h"
#include "events/breakthrough/BreakThroughTables.h"
#include "rewards/RewardCheckManager.h"
#include "storage/StorageModule.h"

namespace events {

struct LimitedAnalysisData : storage::Record {
  storage::StorageField<int> limited_pass_count{this, "limited_pass_count", 1};  // wins during the task
};

struct LimitedRewardData {
  explicit LimitedRewardData(storage::MemberOwner* owner) : owner(owner) {}
  storage::MemberOwner* const owner;
  storage::StorageField<int> state{owner, "state", 1};  // 1: it runs
  storage::StorageField<int> interval_id{owner, "interval_id", 2};
  storage::StorageField<int> trigger_stage_id{owner, "trigger_stage_id", 3};  // the first of the three
  storage::StorageField<int64_t> end_timestamp{owner, "end_timestamp", 4};
  storage::StorageList<int> reward_claimed_cursors{owner, "reward_claimed_cursors", 5};  // of 0, 1 and 2
  storage::StorageList<int> triggered_interval_ids{owner, "triggered_interval_ids", 6};
  storage::StorageField<int> daily_pass_count{owner, "daily_pass_count", 7};
  storage::StorageField<int> daily_pass_date{owner, "daily_pass_date", 8};  // 20261224
  storage::StorageField<LimitedAnalysisData> analysis_data{owner, "analysis_data", 9};
};
struct CakeLimitedReward : storage::StorageModule<CakeLimitedReward>, LimitedRewardData {
  static constexpr auto ModuleKey = "CakeLimitedReward";
  CakeLimitedReward() : LimitedRewardData(this) {}
};
struct MissileLimitedReward : storage::StorageModule<MissileLimitedReward>, LimitedRewardData {
  static constexpr auto ModuleKey = "MissileLimitedReward";
  MissileLimitedReward() : LimitedRewardData(this) {}
};

struct LimitedRewardStageData {
  int TargetStageId = 0, RewardId = 0;
  bool Claimed = false;
};

class BreakThroughActivityBase;

class BreakThroughLimitedTaskHandler {
 public:
  BreakThroughLimitedTaskHandler(BreakThroughActivityBase& event, LimitedRewardData& data)
      : m_event(event), m_data(data) {}

  bool IsActive() const { return m_data.state == 1 && GetRemainingSeconds() > 0; }
  int GetRemainingSeconds() const;
  std::vector<LimitedRewardStageData> GetLimitedRewardStages() const;
  std::optional<LimitedRewardStageData> StageFor(int stageId) const;  // none: it brings nothing more
  std::optional<LimitedRewardStageData> NextStage() const;            // whose prize is still to be won

  // A level was won, and the player stands on this stage now. Gives what that brought; the player has it already.
  rewards::RewardList OnStageReached(int stageId);
  bool TakeNews() { return std::exchange(m_hasNews, false); }  // it has begun, and nobody has told the player
  void ReportOpen() const;
  void OnActivityOpen();
  void OnActivitySettle();
  void Tick();  // each second

 private:
  void TryTrigger(int stageId);
  void End();

  BreakThroughActivityBase& m_event;
  LimitedRewardData& m_data;
  bool m_hasNews = false;
};

}  // namespace events
