#pragma once
// What a water race brings, and how its rivals sail: a row of the latter for each grade of difficulty.
#include "config/Table.h"

namespace events {

struct PosterWaterRaceTableData {
  static constexpr bool CountedLists = true;
  int ID = 0;
  std::vector<int> Reward;
  std::vector<int> BoxReward;  // after each third win
  // Of the first three places; another row after each third win.
  std::vector<std::vector<int>> LimitModeReward;
  FIELDS(ID, Reward, BoxReward, LimitModeReward)
};
using PosterWaterRaceTable = config::Table<PosterWaterRaceTableData>;

struct WaterRaceRankTableData {  // times are minutes, pairs from the least to the most
  static constexpr bool CountedLists = true;
  int Group = 0;       // ID of PosterWaterRaceTable
  int Rank = 0;        // the grade
  int RoundLevel = 8;  // stages that the times are meant for
  // A and C reach the line in so much time; the stages from the split on take longer.
  std::vector<int> RobotATotalTimeRange{240, 480};
  int RobotALevelSplit = 2;  // nobody reads it
  std::vector<int> RobotABeforeTimeRange{10, 60}, RobotAAfterTimeRange{20, 120};
  // B keeps the player's pace, by a factor, and makes a stage in so much time while he is away.
  std::vector<float> RobotBARange{1.2f, 2};
  int RobotBOfflineSpeed = 180;
  int RobotBOffset = 1;       // stages by which it may lead
  float RobotBMinSpeed = 90;  // seconds that a stage takes at least
  std::vector<int> RobotCTotalTimeRange{360, 720};
  int RobotCLevelSplit = 2;  // nobody reads it
  std::vector<int> RobotCBeforeTimeRange{15, 90}, RobotCAfterTimeRange{30, 180};
  std::vector<int> RobotDEndLevelRange;             // nobody reads it
  std::vector<int> RobotDPassLevelTimeRange{2, 6};  // D is fast, and never arrives
  FIELDS(Group, Rank, RoundLevel, RobotATotalTimeRange, RobotALevelSplit, RobotABeforeTimeRange,
         RobotAAfterTimeRange, RobotBARange, RobotBOfflineSpeed, RobotBOffset, RobotBMinSpeed,
         RobotCTotalTimeRange, RobotCLevelSplit, RobotCBeforeTimeRange, RobotCAfterTimeRange,
         RobotDEndLevelRange, RobotDPassLevelTimeRange)
};

// Its file holds blocks of rows, and a group may be spread over several.
class WaterRaceRankTable : public config::Table<WaterRaceRankTableData, nullptr> {
 public:
  void Load(std::string_view bytes);
  static std::string Encode(const engine::Json& source);
  // The row of a grade, or that of the highest one there is; null when neither is there.
  const WaterRaceRankTableData* Find(int group, int rank) const;
  int MaxRank(int group) const;
};

std::vector<std::string> FindWaterRaceMistakes();

}  // namespace events

namespace config::GameTable {
inline events::PosterWaterRaceTable PosterWaterRaceTableAsset;
inline events::WaterRaceRankTable WaterRaceRankTableAsset;
}  // namespace config::GameTable
