// The list of the ascent: its order, the lines where tiers part, and what the player hears of his place.
#include <algorithm>

#include "activities/race/RaceHost.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "events/ascent/SorvaneAscentActivityManager.h"
#include "events/ascent/SorvaneAscentWindows.h"
#include "home/tabs/TabNews.h"

namespace events {

// Who came to his points first is before the others; of those without any, who came last.
void SorvaneAscentActivityManager::RefreshRankList() {
  std::vector<SorvaneAscentPlayerRankInfo*> all;
  for (const auto& player : Data().curRankData->players.List()) all.push_back(&*player);
  std::ranges::stable_sort(all, [](const auto* a, const auto* b) {
    if (a->score != b->score) return a->score > b->score;
    return a->score == 0 ? a->scoreUpdateTime > b->scoreUpdateTime : a->scoreUpdateTime < b->scoreUpdateTime;
  });
  for (size_t i = 0; i < all.size(); ++i) {
    if (all[i]->rank != int(i) + 1) all[i]->rank = int(i) + 1;
  }
  core::EventDispatcher::Notify(home::event::OnTabNews);
  core::EventDispatcher::Notify(event::OnSorvaneAscentRankRefreshed);
}

RankedPlayers SorvaneAscentActivityManager::GetRankList() const {
  constexpr int kNamelessText = 21224;
  RankedPlayers list;
  for (const auto& player : Data().curRankData->players.List()) {
    RankedPlayer row;
    row.isSelf = player->IsSelf();
    if (row.isSelf) {
      static_cast<social::PlayerLeaderboardCellData&>(row) = LooksOfPlayer();
    } else {
      social::LooksOf(row) = player->Looks();
      row.social_profile = player->socialProfile;
      const bool hasName = row.user_name.find_first_not_of(" \t\n") != std::string::npos;
      if (!hasName) row.user_name = config::GameTable::GetStr(kNamelessText);
    }
    row.rank = player->rank;
    row.score = player->score;
    list.push_back(std::move(row));
  }
  std::ranges::sort(list, {}, &RankedPlayer::rank);
  return list;
}

std::vector<SorvaneAscentRankInfo> SorvaneAscentActivityManager::BuildDisplayRankList() const {
  using enum SorvaneAscentRankCellType;
  std::vector<SorvaneAscentRankInfo> lines;
  RankedPlayers players = GetRankList();
  for (size_t i = 0; i < players.size(); ++i) {
    const int rank = int(i) + 1;
    if (IsDemotionRank(rank) && !IsDemotionRank(rank - 1)) lines.push_back({DownLine});
    lines.push_back({RankCell, std::move(players[i])});
    if (IsPromotionRank(rank) && (i + 1 == players.size() || !IsPromotionRank(rank + 1)))
      lines.push_back({UpLine});
  }
  return lines;
}

int SorvaneAscentActivityManager::GetSelfRank() const {
  const SorvaneAscentPlayerRankInfo* self = Data().GetSelfRankInfo();
  return self ? self->rank : 0;
}

// ---------------------------------------------------------------- what he hears of it

int SorvaneAscentActivityManager::TakeLastShowRank() {
  SorvaneAscentLocalData& own = *Data().localData;
  const int before = own.lastShowRank;
  own.lastShowRank = GetSelfRank();
  own.tipMask = 0;
  m_toldRank = 0;
  core::EventDispatcher::Notify(home::event::OnTabNews);
  return before;
}

// That he has climbed far, or fallen, since he looked or was told; some times a day.
int SorvaneAscentActivityManager::TakeRankChange() {
  constexpr int kFar = 10, kADay = 3;
  const int known = m_toldRank > 0 ? m_toldRank : Data().localData->lastShowRank.Get(), rank = GetSelfRank();
  if (known < 1 || rank < 1 || std::abs(known - rank) < kFar) return 0;
  if (Data().analysisData->dailyRankChangeNum >= kADay || !IsRunning()) return 0;
  ++Data().analysisData->dailyRankChangeNum;
  m_toldRank = rank;
  return known - rank;
}

// Shortly before the end it matters to be among the last or no longer among the first: he is brought to the list, once
// for each.
void SorvaneAscentActivityManager::TryRankChangeAutoPop(int previousRank) {
  using enum SorvaneAscentPopMask;
  constexpr int kTop = 3;
  const int rank = GetSelfRank();
  const int soon = SecondsOf(config::GlobalTableID::SorvaneAscentRankChangePopRemainMinutes);
  if (previousRank < 1 || rank < 1 || GetSettlePhase() != Phase::None || !IsRunning()) return;
  if (RemainTime() <= 0 || RemainTime() > soon) return;
  const bool hasFallenLow = IsDemotionRank(rank) && !IsDemotionRank(previousRank);
  const bool isOffTheTop = previousRank <= kTop && rank == kTop + 1;
  for (const auto& [bit, isSo] : {std::pair{DemotionZone, hasFallenLow}, {Top3Drop, isOffTheTop}}) {
    if (isSo && !Data().localData->HasPopMask(bit))
      UICtrlSorvaneAscentSettleSwitch::QueueWhileRunning(
          [bit] { Data().localData->SetPopMaskBit(bit, true); });
  }
}

}  // namespace events
