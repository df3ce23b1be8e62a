#pragma once
// The areas that the player puts in order one after another, the tasks of each, and what each costs.
//
//   GameTable::MiniBuildTableAsset.GetBuildMapByAreasId(1)     // the tasks of the first area
#include <algorithm>
#include <vector>

#include "config/Table.h"
#include "engine/base/Math.h"

namespace areas {

// A task. Each of its parts is a template with a skeleton, and has an entry in the lists of clips.
struct MiniBuildData {
  int ID = 0;
  int AreasId = 0;
  int BuildId = 0;                            // within its area, 1 to 32: a bit of what the player has built
  std::vector<std::string> BuildUIName;       // the templates
  std::vector<std::string> BuildAniName;      // how each is built
  std::vector<std::string> BuildAniIdleName;  // how it lives on; may be shorter
  std::vector<std::string> BuildOtherEffectName;  // one more clip beside that; may be shorter
  int BuildIconId = 0;                            // of its marker
  int BuildNameId = 0;                            // nobody reads it
  std::vector<int> Priority;                      // an older form of the tiers, no longer heeded
  float SpinePlayWaitTime = 0;                 // seconds into the film of the whole area, at its usual speed
  int PriceWeight = 0;                         // its share of the area's price
  float EffectTime = 0;                        // in which the light flies from it to the progress bar
  std::vector<engine::Vec3> EffectStartPoint;  // of these lights, on the area's page
  engine::Vec3 BuildPoint;                     // of its marker, there
  int PriorityNew = 0;                         // its tier: those of one tier can be built together
  FIELDS(ID, AreasId, BuildId, BuildUIName, BuildAniName, BuildAniIdleName, BuildOtherEffectName, BuildIconId,
         BuildNameId, Priority, SpinePlayWaitTime, PriceWeight, EffectTime, EffectStartPoint, BuildPoint,
         PriorityNew)
  static constexpr bool CountedLists = true;
};

struct MiniBuildAreasData {
  int Id = 0;
  int AreasId = 0;
  int AreasNameId = 0;                     // text
  int RewardId1 = 0, RewardId2 = 0;        // half-way and at the end
  std::vector<int> OrderList;              // its place in each order of the areas
  std::string SpineBgName;                 // the template of its ground
  std::vector<std::string> SpineAnim;      // what moves there, a clip for each track
  std::string AreasBgLock, AreasBgUnlock;  // pictures of it: as it is found, and finished
  std::string AreasAtlasName;              // of the markers' pictures; nobody reads it
  int BackgroundStoryDicID = 0;            // text; 0 for none
  std::string HomePageIcon;                // nobody reads it
  FIELDS(Id, AreasId, AreasNameId, RewardId1, RewardId2, OrderList, SpineBgName, SpineAnim, AreasBgLock,
         AreasBgUnlock, AreasAtlasName, BackgroundStoryDicID, HomePageIcon)
  static constexpr bool CountedLists = true;

  int Order() const;  // its place in this player's order, from 1
};

struct MiniBuildAreasConsumeData {
  int Index = 0;                      // the how-manieth area of the player: the price belongs to the place
  std::vector<int> TotalConsumeList;  // the first counts
  int UnlockLevel = 0;                // to be reached before an area of this order is listed; 0: none
  FIELDS(Index, TotalConsumeList, UnlockLevel)
};

// What an earlier release had; see AreaDataUpgrade.h.
struct MiniBuildCompatibleData {
  int ID = 0, AreasId = 0, BuildId = 0;
  std::vector<int> Priority;
  int PriceWeight = 0, PriorityNew = 0;
  FIELDS(ID, AreasId, BuildId, Priority, PriceWeight, PriorityNew)
  static constexpr bool CountedLists = true;
};
struct MiniBuildAreaConsumeCompatibleData {
  int Index = 0, Consume = 0;
  FIELDS(Index, Consume)
};

constexpr int kMostBuilds = 32;  // of an area: as many bits as the player's record has

// Tasks, found by their area as well. Refuses two of one number in an area, and one without a bit.
template <class Row>
class BuildTable : public config::Table<Row> {
 public:
  using config::Table<Row>::Add;
  void Add(Row row) {
    if (row.BuildId < 1 || row.BuildId > kMostBuilds) throw config::DataError("a BuildId must be 1 to 32");
    for (const Row* other : GetBuildMapByAreasId(row.AreasId)) {
      if (other->BuildId == row.BuildId) throw config::DataError("its area has that BuildId already");
    }
    config::Table<Row>::Add(std::move(row));
  }
  bool HasBuilds(int areasId) const {
    return std::ranges::any_of(this->Rows(), [=](const Row& row) { return row.AreasId == areasId; });
  }
  std::vector<const Row*> GetBuildMapByAreasId(int areasId) const {  // in the order of the table
    std::vector<const Row*> builds;
    for (const Row& row : this->Rows()) {
      if (row.AreasId == areasId) builds.push_back(&row);
    }
    return builds;
  }
};

using MiniBuildTable = BuildTable<MiniBuildData>;
using MiniBuildAreasTable = config::Table<MiniBuildAreasData, &MiniBuildAreasData::Id>;
using MiniBuildAreasConsumeTable =
    config::Table<MiniBuildAreasConsumeData, &MiniBuildAreasConsumeData::Index>;
using MiniBuildCompatibleTable = BuildTable<MiniBuildCompatibleData>;
using MiniBuildAreaConsumeCompatibleTable =
    config::Table<MiniBuildAreaConsumeCompatibleData, &MiniBuildAreaConsumeCompatibleData::Index>;

}  // namespace areas

namespace config::GameTable {
inline areas::MiniBuildTable MiniBuildTableAsset;
inline areas::MiniBuildAreasTable MiniBuildAreasTableAsset;
inline areas::MiniBuildAreasConsumeTable MiniBuildAreasConsumeTableAsset;
inline areas::MiniBuildCompatibleTable MiniBuildCompatibleTableAsset;
inline areas::MiniBuildAreaConsumeCompatibleTable MiniBuildAreaConsumeCompatibleTableAsset;
}  // namespace config::GameTable
