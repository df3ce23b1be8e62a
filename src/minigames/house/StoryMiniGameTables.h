#pragma once
// The houses that the player puts in order: what they consist of, and what each step changes.
#include "config/Table.h"

namespace minigames {

struct StoryMiniGameTableData {
  static constexpr char separator = '|';
  int ID = 0;
  int SceneID = 0;
  int TestGroupID = 0;  // of the players who get this row; 0: all
  int UnlockLevel = 0;
  int TriggerLevel = 0;                                   // 0: offered from the start; nobody reads it
  int DescID = 0;                                         // text
  std::string AreaPlayListBeforeBg, AreaPlayListAfterBg;  // its picture in the list of houses
  std::string MenuPlayBgName;                             // nobody reads it
  std::string PassRewardListBeforeBg, PassRewardListAfterBg;
  int RewardID = 0;
  bool CanSkip = false;  // nobody reads it
  bool NeedGuide = false;
  FIELDS(ID, SceneID, TestGroupID, UnlockLevel, TriggerLevel, DescID, AreaPlayListBeforeBg,
         AreaPlayListAfterBg, MenuPlayBgName, PassRewardListBeforeBg, PassRewardListAfterBg, RewardID,
         CanSkip, NeedGuide)
};

class StoryMiniGameTable : public config::Table<StoryMiniGameTableData> {
 public:
  // The scene's row for that group, else the one for all; null without one.
  const StoryMiniGameTableData* LookupByScene(int sceneID, int testGroupID) const;
};

struct StoryMiniGameSceneTableData {
  static constexpr char separator = '|';
  int ID = 0;
  int SceneNameID = 0;                    // text; nobody reads it
  std::vector<std::string> InitialParts;  // templates: the house as it is found
  FIELDS(ID, SceneNameID, InitialParts)
};
using StoryMiniGameSceneTable = config::Table<StoryMiniGameSceneTableData>;

// How a part gives way to another.
enum class StoryMiniGameTransitionMode {
  Instant,     // the old one is gone at once
  DeferOld,    // once the new one stands
  ChainBuild,  // it plays its own movement first
  ChainShow    // the same, and the new one is simply there
};

struct StoryMiniGameStepTransitionTableData {
  static constexpr char separator = '|';
  int ID = 0;
  int StepID = 0;
  std::string OldPart, NewPart;  // templates; either may be empty
  int Mode = 0;
  FIELDS(ID, StepID, OldPart, NewPart, Mode)

  StoryMiniGameTransitionMode GetMode() const;
};

class StoryMiniGameStepTransitionTable : public config::Table<StoryMiniGameStepTransitionTableData> {
 public:
  std::vector<const StoryMiniGameStepTransitionTableData*> GetByStep(int stepID) const;
};

struct StoryMiniGameStepTableData {
  static constexpr char separator = '|';
  int ID = 0;
  int SceneID = 0;
  int StepOrder = 0;
  int LevelID = 0;              // the level that is won for it, within its house
  std::string StepIconResName;  // sprite
  float NodePosX = 0, NodePosY = 0;
  FIELDS(ID, SceneID, StepOrder, LevelID, StepIconResName, NodePosX, NodePosY)

  std::vector<const StoryMiniGameStepTransitionTableData*> GetTransitions() const;
};

class StoryMiniGameStepTable : public config::Table<StoryMiniGameStepTableData> {
 public:
  std::vector<const StoryMiniGameStepTableData*> GetSortedSteps(int sceneID) const;  // in order of building
};

}  // namespace minigames

namespace config::GameTable {
inline minigames::StoryMiniGameTable StoryMiniGameTableAsset;
inline minigames::StoryMiniGameSceneTable StoryMiniGameSceneTableAsset;
inline minigames::StoryMiniGameStepTable StoryMiniGameStepTableAsset;
inline minigames::StoryMiniGameStepTransitionTable StoryMiniGameStepTransitionTableAsset;
}  // namespace config::GameTable
