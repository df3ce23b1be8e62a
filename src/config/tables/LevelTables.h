#pragma once
// The tables that travel with the levels.
#include "config/Table.h"

namespace config {

struct LevelConfigTableData {
  int MaxDesignLevel = 500;          // the last level there is
  int MaxOpenLevel = 500;            // the last one that players may reach
  int MaxDesignLevel_Infinite = 60;  // nobody reads it
  int MaxDesignLevel_Boss = 60;      // nobody reads it
  int MaxDesignLevel_Challenge = 42;
  FIELDS(MaxDesignLevel, MaxOpenLevel, MaxDesignLevel_Infinite, MaxDesignLevel_Boss, MaxDesignLevel_Challenge)
};
class LevelConfigTable : public SingleRowTable<LevelConfigTableData> {};

// Levels played in several versions: for each group of levels the choices of a package for each of them.
struct CMSTestGroup {
  std::vector<int> LevelIds;
  std::vector<std::vector<int>> PacketIds;  // one list a choice, as long as LevelIds
  FIELDS(LevelIds, PacketIds)
};
struct CMSTableData {
  std::vector<CMSTestGroup> m_config;
  static constexpr bool CountedLists = true;
  FIELDS(m_config)
};
class CMSTestTable : public SingleRowTable<CMSTableData> {};

// How many colours a level has.
class LevelColorTable {
 public:
  void Load(std::string_view bytes);
  static std::string Encode(const engine::Json& source);  // {"1": 4, "2": 5}
  bool IsEmpty() const { return m_counts.empty(); }
  int GetColorCount(int levelId) const;  // 0 when it isn't listed

 private:
  std::unordered_map<int, int> m_counts;
};

// Where a level's players are split by how well they are expected to do.
struct LevelPredictionTableData {
  std::vector<int> LevelRange;
  std::vector<int> TierBoundaries_Android_Free, TierBoundaries_Android_Purchase;
  std::vector<int> TierBoundaries_iOS_Free, TierBoundaries_iOS_Purchase;  // nobody reads them
  static constexpr bool CountedLists = true;
  FIELDS(LevelRange, TierBoundaries_Android_Free, TierBoundaries_Android_Purchase, TierBoundaries_iOS_Free,
         TierBoundaries_iOS_Purchase)
};
using LevelPredictionTable = Table<LevelPredictionTableData, nullptr>;

namespace GameTable {
inline LevelConfigTable LevelConfigTableAsset;
inline CMSTestTable CMSTestTableAsset;
inline LevelColorTable LevelColorTableAsset, InfiniteLevelColorTableAsset;
inline LevelPredictionTable LevelPredictionTableAsset;
}  // namespace GameTable
}  // namespace config
