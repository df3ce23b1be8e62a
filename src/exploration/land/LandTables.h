#pragma once
// The tables behind a land: how it begins, who walks there, what they say and do. Those of its tasks and chapters stand in
// FogExplorationTaskTables.h. tools/pack writes the first two from the land's drawing.
#include "config/Table.h"
#include "engine/base/Math.h"

namespace exploration {

struct FogExplorationMapInitTableData {
  int ID = 0;  // the land
  engine::Vec3 CameraInitPosition;
  float CameraInitSize = 10;
  std::vector<int> RoleInitIds;  // the first is the one that taps steer
  std::string MapInitTimeLineAssetName;
  int MapLoopBGAudioID = 0;                                            // below 1: no music of its own
  int LeftBottomX = 0, LeftBottomY = 0, RightTopX = 0, RightTopY = 0;  // where the camera's middle rests
  FIELDS(ID, CameraInitPosition, CameraInitSize, RoleInitIds, MapInitTimeLineAssetName, MapLoopBGAudioID,
         LeftBottomX, LeftBottomY, RightTopX, RightTopY)
  void Load(config::BinaryHelper& in);
  void Save(config::BinaryHelper& out) const;
};

struct MapRoleConfigTableData {
  int ID = 0;
  std::string PrefabName;
  engine::Vec3 InitPosition;
  float InitRotation = 0;
  FIELDS(ID, PrefabName, InitPosition, InitRotation)
  void Load(config::BinaryHelper& in);
  void Save(config::BinaryHelper& out) const;
};

// A place as these tables keep it: "1.5|-2|0".
engine::Vec3 ParseVector3(const std::string& text);
std::string WriteVector3(engine::Vec3 place);

struct FogExplorationAudioTableData {
  static constexpr char separator = '|';
  int ID = 0;
  std::string AudioName;
  float Volume = -1;  // below 0: full
  FIELDS(ID, AudioName, Volume)
};

struct FogExplorationBubbleContentTableData {
  static constexpr char separator = '|';
  int id = 0, ContentID = 0, RoleID = 0;  // a text, and who says it
  FIELDS(id, ContentID, RoleID)
};

struct FogExplorationDialogTableData {
  int ID = 0;
  std::string DialogContent;  // its lines: "3;4;5"
  FIELDS(ID, DialogContent)
};

struct FogExplorationDialogContentTableData {
  int ID = 0, DialogContent = 0;  // a text
  std::string RoleImageName;
  int RoleName = 0;                         // a text
  bool RolePos = false;                     // the speaker is on the right
  std::string PerformSounds, PerformAnims;  // "12|13"; "1,ui_anim_...|2,ui_anim_..."
  FIELDS(ID, DialogContent, RoleImageName, RoleName, RolePos, PerformSounds, PerformAnims)
};

struct FogExplorationLetterContentTableData {
  static constexpr char separator = '|';
  int id = 0, ContentID = 0;
  std::string EnglishContentImgName, LetterBgName;
  FIELDS(id, ContentID, EnglishContentImgName, LetterBgName)
};

struct FogExplorationPropGuideTableData {
  static constexpr char separator = '|';
  int ID = 0, ContentID = 0;
  bool NeedForceCameraReset = false;
  FIELDS(ID, ContentID, NeedForceCameraReset)
};

struct FogExplorationMapWeatherEffectTableData {
  int ID = 0;
  std::string PrefabName;
  int NeedFollowCameraMove = 0;
  FIELDS(ID, PrefabName, NeedFollowCameraMove)
};

// What the explorer can do, by the name of its clip.
struct FogExplorationRoleAnimTableData {
  int ID = 0;
  std::string AnimationName;
  int AniType = 0;             // RoleState
  int TimeLineForbidType = 0;  // 1: not while a scene plays
  int PlayWeight = 1;          // how often she does it when idle
  FIELDS(ID, AnimationName, AniType, TimeLineForbidType, PlayWeight)
};
class FogExplorationRoleAnimTable : public config::Table<FogExplorationRoleAnimTableData> {
 public:
  const FogExplorationRoleAnimTableData* Lookup(std::string_view animation) const;  // the first of that name
};

}  // namespace exploration

namespace config::GameTable {
inline Table<exploration::FogExplorationMapInitTableData> FogExplorationMapInitTableAsset;
inline Table<exploration::MapRoleConfigTableData> MapRoleConfigTableAsset;
inline Table<exploration::FogExplorationAudioTableData> FogExplorationAudioTable;
inline Table<exploration::FogExplorationBubbleContentTableData,
             &exploration::FogExplorationBubbleContentTableData::id>
    FogExplorationBubbleContentTable;
inline Table<exploration::FogExplorationDialogTableData> FogExplorationDialogTableAsset;
inline Table<exploration::FogExplorationDialogContentTableData> FogExplorationDialogContentTableAsset;
inline Table<exploration::FogExplorationLetterContentTableData,
             &exploration::FogExplorationLetterContentTableData::id>
    FogExplorationLetterContentTable;
inline Table<exploration::FogExplorationPropGuideTableData> FogExplorationPropGuideTable;
inline Table<exploration::FogExplorationMapWeatherEffectTableData> FogExplorationMapWeatherEffectTableAsset;
inline exploration::FogExplorationRoleAnimTable FogExplorationRoleAnimTableAsset;
}  // namespace config::GameTable
