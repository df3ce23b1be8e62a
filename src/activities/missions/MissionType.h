#pragma once
// What missions ask for: levels passed at the first try, coins, progress in another event. The rest of the
// game counts it here, and the mission events hear of it:
//
//   MissionType::AddValue(MissionType::FinishBuildArea, 1);
//
// In a level some things only count once it is passed:
//
//   MissionType::AddValueIfGameCompleted(MissionType::ColorBombs, 1);
#include <string>

#include "activities/ForEvents.h"
#include "core/EventDispatcher.h"

namespace activities {

struct MissionConfigTableData;

namespace event {
inline constexpr core::Event<int, int> OnMissionValueAdd{"OnMissionValueAdd"};  // the type, and how many
}

class MissionType {
 public:
  enum Type : int {  // stored with the player's missions
    Merge = 100,
    MergeRush,
    OneShot,
    GVE,
    Bingo,
    Block,
    PropellerChase,
    WaterRace,
    BreakThroughPlane,
    GVG,
    FlyDog,
    MineTreasureOld,
    MineTreasureNew,
    RaceVoyage,
    BreakThroughBook,
    FirstPassLevel,
    PassSuperDifficultLevel,
    GetCoin,
    GetCard,
    UseBooster,
    CostCoin,
    LeftMoveSteps,
    ColorBombs,
    FinishBuildArea,
    MergeFarm,
    TennisDuel,
    Merge4,
    Merge5
  };

  static void AddValue(int type, int addValue);  // nothing for 0 and less
  static void AddValueIfGameCompleted(int type, int addValue);
  static void OnGameStart();
  static void OnGameCompleted();

  // --- whether a mission may be given now ---
  static bool IsValid(int type);
  static bool IsMissionTargetValid(const MissionConfigTableData& row, int maxStage);  // enough is left of it

  static std::string GetIconPath(int type);
};

}  // namespace activities
