#pragma once
// The bosses of the nest, its boxes and its two wheels, and what may be changed from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"

namespace events {

struct DragonNestBossTableData {
  static constexpr char separator = '|';
  int ID = 0, Hp = 0;
  std::vector<int> StageScore;   // the player's points and the partner's together
  std::vector<int> StageReward;  // of each stage, a bundle of the reward table
  int FinalReward = 0;           // nobody reads it
  FIELDS(ID, Hp, StageScore, StageReward, FinalReward)
};
using DragonNestBossTable = config::Table<DragonNestBossTableData, &DragonNestBossTableData::ID>;

struct DragonNestBoxRewardTableData {
  int ID = 0;          // 1 to 3: after each third stage; 4: the last one
  int Reward = 0;      // a bundle of the reward table
  int StageCount = 0;  // nobody reads it: three more for each
  FIELDS(ID, Reward, StageCount)
};
using DragonNestBoxRewardTable =
    config::Table<DragonNestBoxRewardTableData, &DragonNestBoxRewardTableData::ID>;

// What a spin can land on: points, three free spins, or a blow by the second wheel.
enum class DragonNestWheelSlotType {
  Score_5 = 5,
  Score_10 = 10,
  Score_20 = 20,
  Score_30 = 30,
  Score_50 = 50,
  Score_100 = 100,
  Free = 999,
  Strike = 9999
};

struct DragonNestWheelSlotWeightTableData {
  int ID = 0;     // (Group - 1) * 10 + Slot
  int Group = 0;  // the poster says which one holds
  int Slot = 0;   // its place on the wheel, 1 to 10
  int Type = 0;   // DragonNestWheelSlotType
  int Score = 0;  // for each token
  int Weight = 0;
  int LowLvCount = 0, MidLvCount = 0, HighLvCount = 0;  // how often it is dealt, by the tokens of a spin
  FIELDS(ID, Group, Slot, Type, Score, Weight, LowLvCount, MidLvCount, HighLvCount)
};

struct DragonNestWheelStrikeSlotWeightTableData {
  int ID = 0, Group = 0, Slot = 0;
  int Score = 0;  // for each token
  int Weight = 0;
  FIELDS(ID, Group, Slot, Score, Weight)
};

template <class Row>
class DragonNestWheelTable : public config::Table<Row, &Row::ID> {
 public:
  std::vector<Row> GetGroupList(int group) const {
    std::vector<Row> rows = this->Rows();
    std::erase_if(rows, [group](const Row& row) { return row.Group != group; });
    return rows;
  }
  bool IsValidGroupID(int group) const { return !GetGroupList(group).empty(); }
  const Row* LookupSlot(int group, int slot) const { return this->Lookup((group - 1) * 10 + slot); }
};
using DragonNestWheelSlotWeightTable = DragonNestWheelTable<DragonNestWheelSlotWeightTableData>;
using DragonNestWheelStrikeSlotWeightTable = DragonNestWheelTable<DragonNestWheelStrikeSlotWeightTableData>;

class Poster_DragonNest : public config::PosterOf<Poster_DragonNest, PosterBaseForTimeSyntaxActivity> {
 public:
  static constexpr char DefaultRobotConfig[] =
      R"({"1":{"max_count":3,"difficulty":0.7,"first_count":2},"2":{"max_count":3,"difficulty":0.7,"first_count":1}})";
  Poster_DragonNest() : PosterOf(51, "poster-9r9t4fbkx", "mistrel_Sky_Island") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id_new", "51"); }
  int GetWheelConfig() const { return GetIntValue("wheel_config", 1); }
  std::string GetRobotConfigStr() const { return GetStringValue("robot_config", DefaultRobotConfig); }
};

}  // namespace events

namespace config::GameTable {
inline events::DragonNestBossTable DragonNestBossTableAsset;
inline events::DragonNestBoxRewardTable DragonNestBoxRewardTableAsset;
inline events::DragonNestWheelSlotWeightTable DragonNestWheelSlotWeightTableAsset;
inline events::DragonNestWheelStrikeSlotWeightTable DragonNestWheelStrikeSlotWeightTableAsset;
}  // namespace config::GameTable
