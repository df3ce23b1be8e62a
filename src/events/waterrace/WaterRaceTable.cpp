/*
 * Reads, writes and searches the table of rivals, and checks it and the table of prizes for
 * mistakes. Encode turns JSON into the bytes that Load takes apart, so WriteRow and ReadRow have
 * to agree on the layout. Find walks through the rows in whatever order they came, and
 * FindWaterRaceMistakes can judge only what has been loaded before it is called.
 */
#include "events/waterrace/WaterRaceTable.h"

#include <algorithm>

#include "config/TableFormat.h"
#include "engine/base/Format.h"

namespace events {

using config::GameTable::PosterWaterRaceTableAsset;
using config::GameTable::WaterRaceRankTableAsset;

// The rows go to the table that Replace hands over as next, not to this one directly. A count of 0
// or less ends its loop at once.
void WaterRaceRankTable::Load(std::string_view bytes) {
  config::Replace(*this, [bytes](WaterRaceRankTable& next) {
    config::BinaryHelper in(bytes);
    for (int32_t blocks = in.ReadInt(); blocks > 0; --blocks) {
      for (int32_t rows = in.ReadInt(); rows > 0; --rows) {
        WaterRaceRankTableData row;
        ReadRow(in, row);
        next.Add(std::move(row));
      }
    }
  });
}

std::string WaterRaceRankTable::Encode(const engine::Json& source) {
  std::vector<WaterRaceRankTableData> rows;
  FromJson(source, rows);
  config::BinaryHelper out;
  // Load expects the number of blocks first; here all rows go into a single one.
  out.WriteCount(1);
  out.WriteCount(rows.size());
  for (const WaterRaceRankTableData& row : rows) WriteRow(out, row);
  return out.GetBytes();
}

const WaterRaceRankTableData* WaterRaceRankTable::Find(int group, int rank) const {
  const WaterRaceRankTableData* highest = nullptr;
  for (const WaterRaceRankTableData& row : Rows()) {
    if (row.Group != group) continue;
    if (row.Rank == rank) return &row;
    // Kept in case the grade is missing: with grades 1 to 3, asking for 5 gives the row of 3, and
    // so does asking for 0.
    if (row.Rank >= 1 && (!highest || row.Rank > highest->Rank)) highest = &row;
  }
  return highest;
}

int WaterRaceRankTable::MaxRank(int group) const {
  int highest = 0;
  for (const WaterRaceRankTableData& row : Rows()) {
    if (row.Group == group) highest = std::max(highest, row.Rank);
  }
  return highest;
}

std::vector<std::string> FindWaterRaceMistakes() {
  std::vector<std::string> mistakes;
  const auto expect = [&](bool isRight, int id, const char* what) {
    if (!isRight) mistakes.push_back(engine::Format("water race {}: {}", id, what));
  };
  // 10 to 60 passes, and so does 5 to 5; 0 to 5 and 60 to 10 don't. The size comes first, as the
  // indexing relies on it.
  const auto isRange = [](const auto& pair) { return pair.size() == 2 && pair[0] > 0 && pair[0] <= pair[1]; };
  for (const PosterWaterRaceTableData& row : PosterWaterRaceTableAsset.Rows()) {
    const auto hasThree = [](const std::vector<int>& prizes) { return prizes.size() == 3; };
    expect(!row.LimitModeReward.empty() && std::ranges::all_of(row.LimitModeReward, hasThree), row.ID,
           "three places win a prize");
  }
  for (const WaterRaceRankTableData& row : WaterRaceRankTableAsset.Rows()) {
    expect(PosterWaterRaceTableAsset.Lookup(row.Group), row.Group, "it has rivals, and no prizes");
    const bool areRanges = isRange(row.RobotATotalTimeRange) && isRange(row.RobotABeforeTimeRange) &&
                           isRange(row.RobotAAfterTimeRange) && isRange(row.RobotCTotalTimeRange) &&
                           isRange(row.RobotCBeforeTimeRange) && isRange(row.RobotCAfterTimeRange) &&
                           isRange(row.RobotDPassLevelTimeRange) && isRange(row.RobotBARange);
    expect(areRanges, row.Group, "a range of times has two numbers above 0, the lower one first");
    expect(row.RoundLevel > 0 && row.RobotBOfflineSpeed > 0, row.Group, "its rivals would stand still");
  }
  return mistakes;
}

}  // namespace events
