#pragma once
// The game doesn't use this yet: events race against those of activities/race/RaceEvent.h.
// Players in order of their scores. Among equal ones, who came there first stands before the others.
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace social {

class IRobotPlayerInfo;

struct RankEntry {
  std::string Id;
  bool IsPlayer = false;
  std::shared_ptr<IRobotPlayerInfo> PlayerInfo;
  int Score = 0;
  int Rank = 0;            // 1 is the best
  int64_t UpdateTime = 0;  // of its score, in seconds
};

class SimpleRankingSystem {
 public:
  void AddEntry(const std::string& id, bool isPlayer, std::shared_ptr<IRobotPlayerInfo> playerInfo);
  void RemoveEntry(const std::string& id);
  void Clear() { m_entries.clear(); }

  void UpdateScore(const std::string& id, int score, int64_t updateTime);  // ranks follow with RefreshRanking
  void RefreshRanking();
  int GetRank(const std::string& id) const;  // -1: not among them
  const std::vector<RankEntry>& GetRankList() const { return m_entries; }

 private:
  std::vector<RankEntry> m_entries;
};

}  // namespace social
