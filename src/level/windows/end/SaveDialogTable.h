#pragma once
// What a player can lose by giving up a level, and what of it is named first.
#include <string>

#include "config/Table.h"

namespace level {

// What is at stake. A new one gets its row in SaveDialogTable, and its look in UICtrlSaveDialog.cpp.
enum class SaveDialogTypeEnum {
  None = 0,
  AbyssalQuest = 1,
  StreakWinTop = 2,
  UltimateWinTop = 3,
  FlyDogLastLives = 4,
  CakeAdventureBoxOrDouble = 6,
  MissileRaceBoxOrDouble = 7,
  SeasonUnlockBox = 8,
  FlyDog = 9,
  SeasonUnlockReward = 10,
  CakeAdventureUnlock = 11,
  MissileRaceUnlock = 12,
  SuperColorAccumulate = 13,
  TennisDuel = 14,
  OneShot = 15,
  Monopoly = 16,
  LoveRenovation = 17,
  TempleDigging = 20,
  ActivitySuperPropeller = 21,
  LevelStreak = 22,
  OneHitWin = 23,
  ActivitySuperCardBuff = 24,
  BraveRush = 25,
  MergeRush = 26,
  Merge3 = 27,
  Merge4 = 28,
  Merge5 = 29,
  GVG = 30,
  GVE = 31,
  Bingo = 32,
  DragonNest = 33,
  FogExploration = 34,
  InfiniteLevel = 35,
  SorvaneAscent = 36,
  Pinata = 200,
  RaceVoyage = 201,
};

// What one running event would lose by it.
struct LevelStake {
  int count = 0;     // points, lives or items that the level would bring
  int of = 0;        // where they count towards something: how many that takes
  std::string icon;  // of an event that has several, by its tier or its theme
};

struct SaveDialogTableData {
  int ID = 0;  // SaveDialogTypeEnum
  int Priority = 0;
  bool IsSupportMultiShow = false;                // beside others; else it is shown alone
  int SignalLanguageID = 0, MultiLanguageID = 0;  // nobody reads them
  FIELDS(ID, Priority, IsSupportMultiShow, SignalLanguageID, MultiLanguageID)
  SaveDialogTypeEnum Type() const { return SaveDialogTypeEnum(ID); }
};

class SaveDialogTable : public config::Table<SaveDialogTableData> {
 public:
  std::vector<const SaveDialogTableData*> OrderList() const;  // what counts most first
};

}  // namespace level

namespace config::GameTable {
inline level::SaveDialogTable SaveDialogTableAsset;
}
