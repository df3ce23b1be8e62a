#pragma once
// Winning in a row pays: each won level raises the player's rank, up to three, and so many more special pieces
// stand on the next board (boosters/BoostUseManager.h places them). A lost level takes it all away.
#include <vector>

#include "activities/families/TimeSyntaxActivityManagerBase.h"
#include "boosters/BoostProductTable.h"
#include "core/SingletonBase.h"
#include "events/streak/StreakTable.h"

namespace events {

class StreakActivityManager : public TimeSyntaxActivityManagerBase,
                              public core::SingletonBase<StreakActivityManager> {
 public:
  static constexpr int kMaxRank = 3;

  StreakActivityManager();
  bool IsOpen() override;        // never in levels that aren't on the player's way
  bool ActIsAlwaysOpen() const;  // there is no end to count down to
  int StreakRank() const;        // 0 to 3
  bool CurrentStageIsMaxStage() { return IsOpen() && StreakRank() == kMaxRank; }
  // What comes onto the next board; nothing at rank 0.
  std::vector<boosters::ItemType> GetCurStageReward();
  static const std::vector<boosters::ItemType>& RewardOfRank(int rank);  // from 1 on

  // Which rank the player has seen last: its banner goes on from there.
  int LastStreakRank() const { return m_lastRank; }
  bool IsRankChanged() const { return m_lastRank != StreakRank(); }
  void RefreshLastRank() { m_lastRank = StreakRank(); }

  void OnLevelEnds(LevelEnd end) override;

 private:
  void OnOpen() override;
  void OnReady() override { RefreshLastRank(); }
  bool IsInGameUpdateActivity() const override { return true; }
  bool ExtraOpenCondition() override;  // not in the player's first days, where the settings say so
  void OnRowChosen(int rowId);
  void SetRank(int rank);
  const StreakData* Row() const { return config::GameTable::StreakTableAsset.Lookup(GroupId()); }

  int m_lastRank = 0;
};

}  // namespace events
