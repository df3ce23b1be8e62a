#pragma once
// What a merging event's board is made of: chains of items, each worth two of the one before, and the map on
// which they lie. An event's rows name their columns; what the board asks of them is derived as they load:
//
//   struct Merge3ActivityItemTableData : MergeItem {
//     std::string Reward, OutputItemsString;                            // "2301;2302"
//     FIELDS(ID, Type, Level, Reward, OutputItemsString)
//     void Load(config::BinaryHelper& in);                              // fills Rewards and Outputs, too
//   };
//   inline MergeItemTable<Merge3ActivityItemTableData> Merge3ActivityItemTableAsset;
#include <algorithm>
#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "config/Table.h"

namespace activities {

enum class MergeBlockType : int {
  None = 0,
  MainItem = 1,  // the longest chain: how far it has come is the player's progress
  FeedItem = 2,
  SubItem = 3,
  BoostItem = 100,    // the last of its chain carries a prize
  CoinItem = 200,     // so does this
  RewardBox = 300,    // stays where it is until it is opened
  ItemBox = 400,      // full of other items
  UpgradeItem = 500,  // the source gives more at a time
  BubbleItem = 600,
  Door = 700,  // to another map: it stays where it is
};

struct MergeItem {
  int ID = 0;  // the next of its chain has the next one
  int Type = 0;
  int Level = 0;             // from 1 on
  std::vector<int> Rewards;  // bundles: one for each theme, or those among which a booster chooses
  std::vector<int> Outputs;  // what comes out of it, as it is made or opened
  MergeBlockType Kind() const { return MergeBlockType(Type); }
  int GetRewardID(int themeId) const;  // 0: none
  bool IsFixed() const { return Kind() == MergeBlockType::RewardBox || Kind() == MergeBlockType::Door; }
};

std::vector<int> MergeIds(std::string_view text, char separator);  // what is no number is left out

template <class Row>
class MergeItemTable : public config::Table<Row> {
 public:
  std::vector<const Row*> GetTypeList(MergeBlockType type) const {  // the lowest level first
    std::vector<const Row*> list;
    for (const Row& row : this->Rows())
      if (row.Kind() == type) list.push_back(&row);
    std::ranges::stable_sort(list, {}, &Row::Level);
    return list;
  }
  std::vector<std::vector<int>> IdsOf(std::span<const MergeBlockType> types) const {  // a list for each
    std::vector<std::vector<int>> ids;
    for (const MergeBlockType type : types) {
      ids.emplace_back();
      for (const Row* row : GetTypeList(type)) ids.back().push_back(row->ID);
    }
    return ids;
  }
  const Row* GetTypeLevelItem(MergeBlockType type, int level) const {  // null when there is none
    for (const Row& row : this->Rows())
      if (row.Kind() == type && row.Level == level) return &row;
    return nullptr;
  }
};

// Lists with an entry for each cell of the whole map, in the order of their index: row by row, each from the
// left.
struct MergeMap {
  int columns = 0, rows = 0;
  std::vector<int> items;               // 0: nothing lies there
  std::vector<int> masks;               // merges beside or on it that set it free; 0: it is free
  std::vector<int> regions;             // each lies under clouds until it opens; 0: it never did
  std::vector<std::vector<int>> locks;  // the cells with the badge of region 1, 2 …
  const std::vector<int>* GetLockPos(int region) const;  // null when it has none
};

// Lines of numbers, the top one first: "0,0,5,…". `bottomFirst`: row 0 lies at the bottom. Strict: throws
// DataError when one is missing or no number; else that is a 0.
std::vector<int> MergeGrid(const std::vector<std::string>& lines, int columns, int rows,
                           bool bottomFirst = true, bool isStrict = true, char separator = ',');
std::vector<std::vector<int>> MergeLocks(const std::vector<std::string>& groups, bool isStrict = true);

// Of a run. One whose map has left the content goes on with the first; null when there is none at all.
template <auto& Maps>
const MergeMap* MergeMapOf(int mapId) {
  const auto* row = Maps.Lookup(mapId);
  if (!row) row = Maps.Lookup(1);
  return row ? &row->map : nullptr;
}

// For the check of an event's content: what lies there isn't known, or a region has no badge. A line for
// each.
std::vector<std::string> FindMergeMistakes(int mapId, const MergeMap& map,
                                           const std::function<const MergeItem*(int)>& itemOf);

// In all maps of an event: &FindMergeMapMistakes<Merge3ActivityMapTableAsset, Merge3ActivityItemTableAsset>.
template <auto& Maps, auto& Items>
std::vector<std::string> FindMergeMapMistakes() {
  std::vector<std::string> mistakes;
  for (const auto& row : Maps.Rows())
    std::ranges::copy(FindMergeMistakes(row.ID, row.map, [](int id) { return Items.Lookup(id); }),
                      std::back_inserter(mistakes));
  return mistakes;
}

}  // namespace activities
