// What a hit is worth beyond its own cell: it opens the way for a penguin that must leave the board, or feeds
// an obstacle.
#include <algorithm>

#include "board/effects/targets/PointBestMatchFilter.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelTiledData.h"

namespace board {
namespace {

constexpr int PENGUIN_PATH_ADDITIONAL_SCORE = 38, PENGUIN_PATH_LAST_TILED_ADDITIONAL_SCORE = 140;
constexpr int kFeedsObstacle = 5;

bool IsRequiredPenguin(const Blocker* blocker, const Tiled& exit) {
  if (!blocker || !IsPenguin(blocker->Id()) || !Level().Map().IsTargetNeeded(blocker->GetCollectTargetId()))
    return false;
  const std::vector<int>& leaving = exit.TiledTableData().recylceList;
  return std::find(leaving.begin(), leaving.end(), blocker->Id()) != leaving.end();
}

void Add(std::map<const Tiled*, int>& bonus, const Tiled& tiled, int score) {
  const Blocker* blocker = tiled.MatchBlocker();
  // Where a hit is impossible or achieves nothing the cell gets no entry at all.
  if (!blocker || blocker->CurHP < 1 || blocker->IsNoColor() || !blocker->IsCanSquareSelect()) return;
  int& sum = bonus[&tiled];
  // A negative score can use up an earlier bonus but not go beyond it: 10 and then -15 leave 0.
  sum = std::max(0, sum + score);
}

}  // namespace

std::map<const Tiled*, int> PointBestMatchFilter::CalculatePenguinAdditionalScore() const {
  std::map<const Tiled*, int> bonus;
  if (std::none_of(m_TargetList.begin(), m_TargetList.end(),
                   [](int id) { return IsPenguin(id) || id == BlockerID::snow_ground_a_id; })) {
    return bonus;
  }
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (tiled->IsRecycle) ScorePath(*tiled, bonus);
  }
  return bonus;
}

// From the exit up to the first penguin, and on between those above it.
void PointBestMatchFilter::ScorePath(Tiled& exit, std::map<const Tiled*, int>& bonus) const {
  std::vector<const Tiled*> path, above;
  size_t firstUseful = 0;  // below something that can't be broken nothing helps
  int penguins = 0;
  const int longest = Level().Map().TiledCount();
  const Tiled* tiled = &exit;
  // The limit on steps ends the walk even if the way leads back into itself.
  for (int i = 0; tiled && tiled->IsValidTiled() && i < longest; ++i, tiled = tiled->GetPrevTiled()) {
    const Blocker* blocker = tiled->MatchBlocker();
    if (IsRequiredPenguin(tiled->CanMoveBlocker, exit)) {
      ++penguins;
    } else if (penguins == 0) {
      // Taken before the push, so it is the index of the unbreakable cell itself. With that one
      // third from the exit it is 2, and the two cells below get nothing.
      if (blocker && !blocker->IsCanSelectTiled().isDestroyable) firstUseful = path.size();
      path.push_back(tiled);
    } else {
      above.push_back(tiled);
    }
  }
  if (penguins == 0 || path.empty()) return;
  // Each cell of the way costs one and each further penguin adds one: three cells and two penguins
  // give 38 + 2 - 1 - 3 = 36.
  const int score = PENGUIN_PATH_ADDITIONAL_SCORE + penguins - 1 - int(path.size());
  for (size_t i = firstUseful; i < path.size(); ++i) Add(bonus, *path[i], score);
  const Blocker* last = path.front()->MatchBlocker();
  // Only one hit is missing: a single cell with one penguin behind it comes to 37 + 140 = 177.
  if (path.size() == 1 && last && last->CurHP == 1 && !path.front()->TopBlocker()) {
    Add(bonus, *path.front(), PENGUIN_PATH_LAST_TILED_ADDITIONAL_SCORE);
  }
  if (penguins < 2) return;
  // Always less than the way below: with 36 there and four cells above, each gets 36 - 4 - 2 = 30.
  for (const Tiled* between : above) Add(bonus, *between, score - int(above.size()) - 2);
}

// Pieces of a colour that obstacles still collect.
void PointBestMatchFilter::CalculateCollectBaseBlkAdditionalScore(std::map<const Tiled*, int>& bonus) {
  for (const auto& [color, needed] : Level().CollectColorCount) {
    if (needed < 1) continue;
    // Added directly, so the tests in Add don't apply to these pieces.
    for (const Tiled* tiled : Level().Map().GetTiledsByBaseID(color, false)) bonus[tiled] += kFeedsObstacle;
  }
}

}  // namespace board
