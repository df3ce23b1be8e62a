#pragma once
// The scenes in which a house is put in order: its areas, their steps, what is built in each, and what is
// said meanwhile.
#include <map>

#include "config/Table.h"

namespace config {

struct FixHouseAreasTableData {
  int ID = 0;
  int FixAreaID = 0;
  int FixAreaNameID = 0;                             // nobody reads it
  std::string BgSpineName, Bg, AreaSpriteAtlasName;  // nobody reads them
  int BackgroundDicID = 0;                           // nobody reads it
  int RewardID = 0;
  std::string EntranceIcon;  // nobody reads it
  FIELDS(ID, FixAreaID, FixAreaNameID, BgSpineName, Bg, AreaSpriteAtlasName, BackgroundDicID, RewardID,
         EntranceIcon)
};
class FixHouseAreasTable : public Table<FixHouseAreasTableData> {
 public:
  const FixHouseAreasTableData* GetFixHouseAreasCfgDataByIndex(int index) const;  // null outside the list
};

struct FixHouseStepTableData {
  int ID = 0;
  int FixAreaID = 0, Step = 0;
  int Icon = 0;
  std::vector<float> IconPos;  // nobody reads it
  std::vector<int> StepList;   // the builds that belong to this step
  int LevelID = 0;
  static constexpr char separator = '|';
  FIELDS(ID, FixAreaID, Step, Icon, IconPos, StepList, LevelID)
};
class FixHouseStepTable : public Table<FixHouseStepTableData> {
 public:
  void Add(FixHouseStepTableData row);  // a step that its area has already is refused
  std::map<int, const FixHouseStepTableData*> GetStepsByAreaID(int areaID) const;  // by step
  const FixHouseStepTableData* GetStepByAreaIDAndBuildID(int areaID, int buildID) const;
};

struct FixHouseData {
  int ID = 0;
  int AreasId = 0, BuildId = 0;
  std::vector<std::string> BuildUIName, BuildAniName, BuildAniIdleName, BuildOtherEffectName;
  float SpinePlayWaitTime = 0;  // seconds
  static constexpr bool CountedLists = true;
  FIELDS(ID, AreasId, BuildId, BuildUIName, BuildAniName, BuildAniIdleName, BuildOtherEffectName,
         SpinePlayWaitTime)
};
// A row, once read, stays the same object: who holds it sees the values of a later file.
class FixHouseTable {
 public:
  using RowType = FixHouseData;
  using BuildMap = std::map<int, const FixHouseData*>;  // by build
  FixHouseTable() = default;
  FixHouseTable& operator=(FixHouseTable&& next);
  void Reserve(size_t) {}
  void Add(FixHouseData row);
  bool IsEmpty() const { return m_map.empty(); }
  const FixHouseData* Lookup(int id) const;
  const BuildMap* GetBuildMapByAreasId(int areasId) const;  // null when the area has none

 private:
  std::map<int, FixHouseData> m_list;
  std::map<int, BuildMap> m_map;
};

struct FixHouseDialogTableData {
  int ID = 0;
  int AreaID = 0, BuildID = 0;
  std::string DialogContent;  // ids of the lines, "3;4;5"
  FIELDS(ID, AreaID, BuildID, DialogContent)
};
// In its file the rows lie in groups, one an area.
class FixHouseDialogTable {
 public:
  void Load(std::string_view bytes);
  static std::string Encode(const engine::Json& source);  // a list of rows
  bool IsEmpty() const { return m_list.empty(); }
  const FixHouseDialogTableData* Lookup(int areaId, int buildId) const;

 private:
  std::map<int, std::vector<FixHouseDialogTableData>> m_list;
};

struct FixHouseDialogContentTableData {
  int ID = 0;
  int DialogContent = 0;  // text id
  std::string RoleImageName;
  int RoleName = 0;      // text id
  bool RolePos = false;  // the speaker stands on the right
  FIELDS(ID, DialogContent, RoleImageName, RoleName, RolePos)
};
using FixHouseDialogContentTable = Table<FixHouseDialogContentTableData>;

namespace GameTable {
inline config::FixHouseAreasTable FixHouseAreasTable;
inline config::FixHouseStepTable FixHouseStepTable;
inline config::FixHouseTable FixHouseTableAsset;
inline FixHouseDialogTable FixHouseDialogTableAsset;
inline FixHouseDialogContentTable FixHouseDialogContentTableAsset;
}  // namespace GameTable
}  // namespace config
