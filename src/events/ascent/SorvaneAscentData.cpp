/*
 * Finds the player's own row on the board, empties the stored league for a new run, and picks a
 * tier's reward for a rank.
 */
#include "events/ascent/SorvaneAscentData.h"

#include "social/OwnUserId.h"

namespace events {

bool SorvaneAscentPlayerRankInfo::IsSelf() const {
  return playerId->empty() || playerId.Get() == social::OwnUserId();
}

// The first row that passes IsSelf is taken. The pointer leads into the stored list, which Reset
// empties.
SorvaneAscentPlayerRankInfo* SorvaneAscentData::GetSelfRankInfo() const {
  for (const auto& player : curRankData->players.List()) {
    if (player->IsSelf()) return &*player;
  }
  return nullptr;
}

void SorvaneAscentData::Reset() {
  auto& own = *localData;
  for (auto* value : {&own.round, &own.popMask, &own.tipMask, &own.score, &own.syncedScore, &own.lastShowRank,
                      &own.settlePhase})
    *value = 0;
  auto& config = *curRankData->config;
  for (auto* value : {&config.groupId, &config.round, &config.poolSize, &config.maxTier}) *value = 0;
  config.rankGroupId = "";
  config.tierRule->upNumber = 0;
  config.tierRule->downNumber = 0;
  curRankData->players.Clear();
  analysisData->durationLevelNum = 0;
}

int SorvaneAscentTableData::GetRewardId(int rank) const {
  // Ranks count from 1, so 0 earns nothing; rank 4 gets otherReward.
  if (rank < 1) return 0;
  return rank == 1 ? top1Reward : rank == 2 ? top2Reward : rank == 3 ? top3Reward : otherReward;
}

}  // namespace events
