#pragma once
// What things on the land, its tasks and the event announce. What camera, clouds and explorer do stands in
// land/LandEvents.h.
//
// Opening a thing, end to end: the manager pays and keeps all that follows in one step, and tells it:
//
//   OnUnlockFogExplorationMapItem (each thing that is open now) → OnUnlockCloudArea → the tasks' events
//
// then the explorer walks there and swings her axe, and OnShowUnlockCloudArea lets the clouds roll off.
#include "core/EventDispatcher.h"

namespace exploration::event {

using core::Event;

// --- things ---
inline constexpr Event<int> OnUnlockFogExplorationMapItem{"OnUnlockFogExplorationMapItem"};  // it is open
inline constexpr Event<int, int> OnFogExplorationItemStage{
    "OnFogExplorationItemStage"};  // one that is paid in stages
inline constexpr Event<std::string> OnAddFogExplorationRoleIdleAniName{
    "OnAddFogExplorationRoleIdleAniName"};                                   // a gesture that it taught her
inline constexpr Event<int> OnUnlockCloudArea{"OnUnlockCloudArea"};          // as it is kept
inline constexpr Event<int> OnShowUnlockCloudArea{"OnShowUnlockCloudArea"};  // as the player sees it

// --- tasks ---
inline constexpr Event<int> OnUnlockFogExplorationTaskSuccess{
    "OnUnlockFogExplorationTaskSuccess"};  // counted on
inline constexpr Event<> OnRefreshFogExplorationTaskRegion{
    "OnRefreshFogExplorationTaskRegion"};  // the next region
inline constexpr Event<int> OnFogExplorationChapterBegins{
    "OnFogExplorationChapterBegins"};  // the box of the one before it was seen
inline constexpr Event<int> TriggerTimeLineTaskPathShow{
    "TriggerTimeLineTaskPathShow"};  // the way to a task's goal
inline constexpr Event<> OnCollectTaskItemPopWindowClickToOpenTaskMenu{
    "OnCollectTaskItemPopWindowClickToOpenTaskMenu"};

// --- energy and coins, without those that still fly to their counter ---
inline constexpr Event<int> FogExplorationEnergyCountChanged{"FogExplorationEnergyCountChanged"};
inline constexpr Event<int> FogExplorationCoinCountChanged{"FogExplorationCoinCountChanged"};

// --- the event ---
inline constexpr Event<> OnFogExplorationActivitySettled{"OnFogExplorationActivitySettled"};
inline constexpr Event<> OnFogExplorationIconRedDotChanged{"OnFogExplorationIconRedDotChanged"};

}  // namespace exploration::event
