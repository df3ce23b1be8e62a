#pragma once
// What is kept of the houses that the player puts in order.
#include "storage/StorageModule.h"

namespace minigames {

// A house that was begun and isn't finished.
struct StoryMiniGameSceneProgress : storage::Record {
  storage::StorageField<int> sceneID{this, "sceneID", 1};
  storage::StorageList<int> completedStepOrders{this, "completedStepOrders", 2};
};

struct StoryMiniGameData : storage::StorageModule<StoryMiniGameData> {
  static constexpr auto ModuleKey = "StoryMiniGameData";
  static constexpr auto Cloud = storage::UserDataType::story_minigame;

  storage::StorageList<StoryMiniGameSceneProgress> sceneProgressList{this, "sceneProgressList", 2};
  storage::StorageList<int> completedSceneIDs{this, "completedSceneIDs", 3};

  // --- read by no feature any more; players have them ---
  storage::StorageField<int> nextTriggerLevel{this, "nextTriggerLevel", 4};
  storage::StorageList<int> skippedSceneIDs{this, "skippedSceneIDs", 5};
};

struct StoryMiniGameLocalData : storage::StorageModule<StoryMiniGameLocalData> {
  static constexpr auto ModuleKey = "StoryMiniGameLocalData";

  // --- read by no feature any more; players have them ---
  storage::StorageField<bool> openingVideoPlayed{this, "openingVideoPlayed", 1};
};

// Of an earlier game of this kind. Nothing reads it any more; what the cloud has of a player is kept for him.
struct PityGameData : storage::StorageModule<PityGameData> {
  static constexpr auto ModuleKey = "PityGameData";
  static constexpr auto Cloud = storage::UserDataType::pity_game;

  // --- read by no feature any more; players have them ---
  storage::StorageField<int> currentAreaID{this, "currentAreaID", 1};
  storage::StorageList<int> currentAreaFinishedStepsList{this, "currentAreaFinishedStepsList", 2};
  storage::StorageField<int> lastTriggeredLevel{this, "lastTriggeredLevel", 3};
  storage::StorageField<int> pityGameTriggeredTimes{this, "pityGameTriggeredTimes", 4};
  storage::StorageField<bool> isInPlayingState{this, "isInPlayingState", 5};
  storage::StorageField<int> pityGamePlayIndex{this, "pityGamePlayIndex", 6};
  storage::StorageField<int> levelsUntilPityGame{this, "levelsUntilPityGame", 7};
  storage::StorageField<bool> hasTriggeredFirstDialog{this, "hasTriggeredFirstDialog", 8};
};

}  // namespace minigames
