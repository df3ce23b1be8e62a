#pragma once
// One flight of something small: a collected piece on its way to its counter, a thrown shell, what a spawner
// lets out.
#include <functional>
#include <string>

#include "engine/base/Math.h"
#include "engine/scene/Node.h"

namespace board {

// The shape of the path. Who flies what is in FlightCurve.cpp.
enum class CollectCurveType : int {
  enCommonCollect = 0,  // a collected piece without a path of its own
  enGummyBearCollect = 1,
  enSacredStoneCollect = 2,
  enMacaronBoxCollect = 3,
  enPetCollect = 4,
  enPopPenguin = 5,
  enPopDragon = 6,
  enPenguinCollect = 7,
  enPop = 8,  // out of a spawner
  enCatBagPop = 9,
  enCatCollection = 10,
  enUltimate = 11,
  enObstacleCollectElement = 12,  // into an obstacle that collects
  enFlyTargets = 13,              // to the target panel, with a wait and an arc of its own
  enFlyBubble = 14,
  enPicnicBasket = 15,
  enPopCorn = 16,
  enFurnaceCollect = 17,
  enClawMachineCollect = 18,
  enSquirrelCollect = 19,
  enMortarParabola = 20,
  enBoostTNTThrow = 21,
  enSuitcaseCollect = 22,
  enTridentVaultCollect = 23,
  enSugarBowlColaFly = 24,
  enMergeBoxPop = 25,
  enMergeItemMove = 26,
  enMergeItemTaskCollectMove = 27,
  enMergeScoreMove = 28,
  enMapItemCollect = 29,
  enUIStraightMove = 30,
  enPenguinSnowCollect = 31,
};

struct CollectData {
  engine::Vec3 StartPos, EndPos;  // in the world
  engine::Vec3 StartDir;          // degrees: how the picture is turned at first
  engine::Vec3 RiseEndPos;        // penguin snow rises there first
  float RiseDuration = 0;
  std::function<void(float)> OnProgress;  // told the time on the curve, every step
  std::function<void()> CallBack;         // told once, at the end
  float CBTime = 0.355f;                  // of the flight, in seconds of its curve
  float WaitTime = 0;                     // before it moves at all
  float WaitFly = 0;                      // still at its start, as a part of the curve
  // enFlyTargets: the height of its arc, and where between wait and end it lies.
  float OffSetY = 0, OffSetPro = 0;
  float OrginScaleX = 1, OrginScaleY = 1, MaxScale = 1.6f, FinalScale = 1;
  int SortLayer = 0;
  std::string TrailPath;     // template of an effect that follows; none when empty
  bool IsSameSpeed = false;  // the way decides how long it takes, in place of CBTime
  CollectCurveType CurveType = CollectCurveType::enCommonCollect;
  engine::Ref<engine::Node> CollectObj;       // carried along; destroyed at the end
  engine::Vec3 ShadowStartPos, ShadowOffset;  // from the picture; none: below it
  engine::Color ShadowColor{0, 0, 0, 0};      // none: as it is
};

}  // namespace board
