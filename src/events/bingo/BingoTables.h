#pragma once
// The houses of the bingo, their prizes, and how many of their windows are lit until three lines shine.
#include <array>

#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"

namespace events {

// All of a round. Lists that go with the round's level or the house's number begin with that of 1.
struct BingoActivityConfigTableData {
  static constexpr bool CountedLists = true;
  int RewardLevel = 0;  // its id
  int TicketConsume = 1;
  std::vector<int> FinalRewardBingoCount;             // lines that win the last prize, for each level
  std::vector<int> FinalRewardID;                     // that prize
  std::vector<int> MapRow;                            // windows along each side, for each house
  int TiledRewardID = 0;                              // for each ticket
  std::vector<std::vector<int>> BingoRewardIDList;    // for each door: rows of which one is drawn
  std::vector<std::vector<int>> TicketRewardBoxList;  // [house, door]: tickets lie there, too
  std::vector<int> TicketRewardID;                    // as many
  int WeightId = 0;                                   // of BingoActivityWeightTable
  FIELDS(RewardLevel, TicketConsume, FinalRewardBingoCount, FinalRewardID, MapRow, TiledRewardID,
         BingoRewardIDList, TicketRewardBoxList, TicketRewardID, WeightId)
};
using BingoActivityConfigTable =
    config::Table<BingoActivityConfigTableData, &BingoActivityConfigTableData::RewardLevel>;

struct BingoActivityRewardTableData {
  static constexpr bool CountedLists = true;
  int RewardLevel = 0;             // its id
  int RewardWeight = 0;            // up to which draw it is this one, among those of its door
  std::vector<int> FinalRewardID;  // of which one is drawn
  FIELDS(RewardLevel, RewardWeight, FinalRewardID)
};
using BingoActivityRewardTable =
    config::Table<BingoActivityRewardTableData, &BingoActivityRewardTableData::RewardLevel>;

struct BingoActivityWeightTableData {
  static constexpr bool CountedLists = true;
  int ConfigId = 0;
  int MapRowCount = 0;                // windows along each side
  int BingoTiledCount = 0;            // windows that are lit in the end
  std::vector<int> EmptyTiledWeight;  // how often 0, 1, 2... of them lie on no line; never, when below 0
  FIELDS(ConfigId, MapRowCount, BingoTiledCount, EmptyTiledWeight)
};

struct BingoTiledCount {
  int tiled = 0, decoys = 0;  // windows that are lit, and those among them that lie on no line
};

// That a house of 4, 5 or 6 windows along each side takes.
inline constexpr std::array kMostBingoTickets{12, 19, 28};

class BingoActivityWeightTable : public config::Table<BingoActivityWeightTableData, nullptr> {
 public:
  BingoTiledCount RandomTiledCount(int configId, int mapRowCount) const;
  int MaxTiledCount(int configId, int mapRowCount) const;  // by the last row for such a house
};

// Houses that can't be lit, and prizes that nobody knows. A line for each.
std::vector<std::string> FindBingoMistakes();

class Poster_Bingo : public config::PosterOf<Poster_Bingo, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_Bingo() : PosterOf(27, "poster-8a1toao4r", "mistrel_cotton_candy_carnival") {}
  int GetBingoEventConfigId() const { return GetIntValue("bingo_event_config_id", 1); }
  std::string GetBingoEventTimeIds() const { return GetStringValue("event_time_group_id", "2701"); }
};

}  // namespace events

namespace config::GameTable {
inline events::BingoActivityConfigTable BingoActivityConfigTableAsset;
inline events::BingoActivityRewardTable BingoActivityRewardTableAsset;
inline events::BingoActivityWeightTable BingoActivityWeightTableAsset;
}  // namespace config::GameTable
