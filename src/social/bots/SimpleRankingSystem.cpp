/*
 * Ranks entries by score in a single vector. UpdateScore and RemoveEntry leave order and ranks as
 * they were, so RefreshRanking has to run before GetRank and GetRankList show the change.
 */
#include "social/bots/SimpleRankingSystem.h"

#include <algorithm>

namespace social {

void SimpleRankingSystem::AddEntry(const std::string& id, bool isPlayer,
                                   std::shared_ptr<IRobotPlayerInfo> playerInfo) {
  // An id that is already there keeps its entry and score; the new one is dropped.
  if (GetRank(id) != -1) return;
  m_entries.push_back({.Id = id,
                       .IsPlayer = isPlayer,
                       .PlayerInfo = std::move(playerInfo),
                       .Rank = int(m_entries.size()) + 1});
}

void SimpleRankingSystem::RemoveEntry(const std::string& id) {
  std::erase_if(m_entries, [&id](const RankEntry& entry) { return entry.Id == id; });
}

void SimpleRankingSystem::UpdateScore(const std::string& id, int score, int64_t updateTime) {
  const auto entry = std::ranges::find(m_entries, id, &RankEntry::Id);
  if (entry == m_entries.end()) return;
  entry->Score = score;
  entry->UpdateTime = updateTime;
}

void SimpleRankingSystem::RefreshRanking() {
  // Stable, so that entries equal in both score and time don't swap places from one refresh to the
  // next.
  std::ranges::stable_sort(m_entries, [](const RankEntry& a, const RankEntry& b) {
    return a.Score != b.Score ? a.Score > b.Score : a.UpdateTime < b.UpdateTime;
  });
  for (size_t i = 0; i < m_entries.size(); ++i) m_entries[i].Rank = int(i) + 1;
}

int SimpleRankingSystem::GetRank(const std::string& id) const {
  const auto entry = std::ranges::find(m_entries, id, &RankEntry::Id);
  return entry == m_entries.end() ? -1 : entry->Rank;
}

}  // namespace social
