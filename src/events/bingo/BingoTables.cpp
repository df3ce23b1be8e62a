/*
 * Draws how many windows a house lights, and checks the tables of the bingo against each other.
 * RandomTiledCount picks by weight among the rows for a set and a house size, in the form that
 * LayOutBingo takes; FindBingoMistakes tries the same splits beforehand through CanLayOutBingo.
 * The checks gather texts and go on, so one row can bring several; an empty list means that none
 * has failed.
 */
#include "events/bingo/BingoTables.h"

#include <algorithm>

#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "events/bingo/BingoMap.h"

namespace events {

using namespace config::GameTable;

BingoTiledCount BingoActivityWeightTable::RandomTiledCount(int configId, int mapRowCount) const {
  // Each choice keeps the running sum of weights, and the first one above the draw wins. With
  // weights 3, -1 and 2 for 12 windows the sums are 3 and 5: draws 0 to 2 give no decoys, 3 and 4
  // give two.
  std::vector<std::pair<int, BingoTiledCount>> choices;  // up to which draw
  int total = 0;
  for (const auto& row : Rows()) {
    if (row.ConfigId != configId || row.MapRowCount != mapRowCount) continue;
    for (int decoys = 0; decoys < int(row.EmptyTiledWeight.size()); ++decoys) {
      const int weight = row.EmptyTiledWeight[size_t(decoys)];
      if (weight >= 0) choices.push_back({total += weight, {row.BingoTiledCount, decoys}});
    }
  }
  if (choices.empty()) return {mapRowCount * 3, 1};
  const int drawn = core::Utils::RandomRange(0, total);
  const auto choice = std::ranges::find_if(choices, [=](const auto& one) { return one.first > drawn; });
  return choice == choices.end() ? choices.back().second : choice->second;
}

int BingoActivityWeightTable::MaxTiledCount(int configId, int mapRowCount) const {
  int count = mapRowCount * 3;
  for (const auto& row : Rows()) {
    if (row.ConfigId == configId && row.MapRowCount == mapRowCount) count = row.BingoTiledCount;
  }
  return count;
}

std::vector<std::string> FindBingoMistakes() {
  std::vector<std::string> mistakes;
  const auto add = [&](const char* mistake, int row) {
    mistakes.push_back(engine::FormatText(mistake, row));
  };
  for (const auto& row : BingoActivityConfigTableAsset.Rows()) {
    const size_t levels = row.FinalRewardBingoCount.size();
    // An empty list has no largest element to ask for.
    const int most = levels > 0 ? std::ranges::max(row.FinalRewardBingoCount) : 0;
    if (levels < 1 || row.FinalRewardID.size() != levels)
      add("row {0}: each level needs a target and a prize", row.RewardLevel);
    // 6 lines are two houses; 7 would end within the third.
    if (std::ranges::any_of(row.FinalRewardBingoCount,
                            [](int lines) { return lines < 1 || lines % kLinesOfBingoMap; }))
      add("row {0}: a target is no number of whole houses", row.RewardLevel);
    if (int(row.MapRow.size()) * kLinesOfBingoMap < most) add("row {0} has too few houses", row.RewardLevel);
    if (std::ranges::any_of(row.MapRow,
                            [](int side) { return side < kSmallestBingoMap || side > kLargestBingoMap; }))
      add("row {0}: a house is too small or too large", row.RewardLevel);
    if (row.TicketConsume < 1) add("row {0}: a light costs nothing", row.RewardLevel);
    // Every size is tested, whether a house of the row has it or not. At 2 tickets a window, 13
    // windows in a house of 5 take 26, above the 19 allowed.
    for (int side = kSmallestBingoMap; side <= kLargestBingoMap; ++side) {
      const int tickets = row.TicketConsume * BingoActivityWeightTableAsset.MaxTiledCount(row.WeightId, side);
      if (tickets > kMostBingoTickets[size_t(side - kSmallestBingoMap)])
        add("row {0}: a house takes more tickets than are asked for to light it at once", row.RewardLevel);
    }
    if (row.BingoRewardIDList.size() != kLinesOfBingoMap)
      add("row {0} needs prizes for three doors", row.RewardLevel);
    for (const auto& door : row.BingoRewardIDList) {
      const auto isKnown = [](int id) {
        const auto* prize = BingoActivityRewardTableAsset.Lookup(id);
        return prize && !prize->FinalRewardID.empty();
      };
      // all_of holds for an empty list, so a door without prizes needs its own test.
      if (door.empty() || !std::ranges::all_of(door, isKnown))
        add("row {0}: a door's prizes aren't known", row.RewardLevel);
    }
    const auto isDoor = [](const auto& place) {
      return place.size() == 2 && place[1] >= 1 && place[1] <= kLinesOfBingoMap;
    };
    if (row.TicketRewardBoxList.size() != row.TicketRewardID.size() ||
        !std::ranges::all_of(row.TicketRewardBoxList, isDoor))
      add("row {0}: tickets lie behind no door", row.RewardLevel);
  }
  // The number of decoys is the index in the weights. A weight of 0 is tested, too; one below 0
  // isn't, as RandomTiledCount drops it.
  for (const auto& row : BingoActivityWeightTableAsset.Rows()) {
    for (int decoys = 0; decoys < int(row.EmptyTiledWeight.size()); ++decoys) {
      const BingoTiledCount count{row.BingoTiledCount, decoys};
      if (row.EmptyTiledWeight[size_t(decoys)] >= 0 && !CanLayOutBingo(row.MapRowCount, count))
        mistakes.push_back(
            engine::Format("set {}: no three lines of a house of {} leave {} of {} windows over",
                           row.ConfigId, row.MapRowCount, decoys, row.BingoTiledCount));
    }
  }
  return mistakes;
}

}  // namespace events
