#pragma once
// One of the eight players of the champions clash: the player, or a simulated one. It is a view of what is
// stored of them, cheap to copy, and stays good after the run.
//
//   if (auto opponent = clash.GetSelfAndOtherPlayer(stage).other) score = opponent.GetScore(stage);
#include "events/championsclash/ChampionsClashData.h"
#include "social/LeaderboardCells.h"

namespace events {

class ChampionsClashPlayer {
 public:
  using Champion = std::shared_ptr<ChampionsClashChampionData>;
  using Robot = std::shared_ptr<ChampionsClashRobotData>;
  ChampionsClashPlayer() = default;  // nobody
  ChampionsClashPlayer(Champion champion, Robot robot)
      : m_champion(std::move(champion)), m_robot(std::move(robot)) {}
  explicit operator bool() const { return bool(m_champion); }

  bool IsSelf() const { return !m_robot; }
  const std::string& PlayerId() const { return m_champion->ownerId; }
  social::PlayerLeaderboardCellData Looks() const;

  // --- in a stage; nothing of one that was never reached ---
  bool IsWin(int stage) const { return StateIn(stage) == ChampionsClashStageState::Win; }
  bool IsLose(int stage) const { return StateIn(stage) == ChampionsClashStageState::Lose; }
  bool IsOpponent(int stage) const;  // of the real player
  int GetScore(int stage) const { return Get(stage, &ChampionsClashChampionStageData::score); }
  int GetPosition(int stage) const { return Get(stage, &ChampionsClashChampionStageData::position); }
  int GetCompletedLevel(int stage) const {
    return Get(stage, &ChampionsClashChampionStageData::completedLevel);
  }
  int GetTargetLevel(int stage) const { return Get(stage, &ChampionsClashChampionStageData::targetLevel); }
  int GetRunningLevel(int stage) const;
  bool IsExpectWin(int stage) const { return Get(stage, &ChampionsClashChampionStageData::expectWin); }

  void EnterStage(int stage, const std::string& pkId, int position, int targetLevel);
  void AddScore(int stage, int score);  // of two equal ones the earlier wins
  void GoBackTo(int stage, int score);  // what came after it never was
  void CompleteLevel(int stage);
  void Settle(int stage, bool isWin);

  // --- stalled: since a lost level, or because he waits for the player ---
  bool IsStall() const { return m_champion && m_champion->isStall; }
  int64_t GetStallSec() const;
  void SetStall(bool isStall);

  int64_t GetUpdateTime() const { return m_champion->lastUpdateTime; }
  ChampionsClashRobotExecuteData& ExecuteData() const { return m_robot->executeData; }  // of a simulated one

 private:
  ChampionsClashChampionStageData* Stage(int stage) const;  // null when it was never reached
  ChampionsClashStageState StateIn(int stage) const {
    return ChampionsClashStageState(Get(stage, &ChampionsClashChampionStageData::state));
  }
  template <class T>
  T Get(int stage, storage::StorageField<T> ChampionsClashChampionStageData::*field) const {
    const ChampionsClashChampionStageData* data = Stage(stage);
    return data ? (data->*field).Get() : T{};
  }

  Champion m_champion;
  Robot m_robot;
};

}  // namespace events
