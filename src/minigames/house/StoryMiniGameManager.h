#pragma once
// Houses that the player puts in order, step by step; each step is won in a short level. Knows which houses there are, how
// far each is, and what a finished one pays. It is played in StoryMiniGameContext.
//
//   home's icon → the list of houses → EnterMiniGame → its steps → OnSceneCompleted, which pays
#include <optional>

#include "config/posters/PosterBase.h"
#include "core/SingletonBase.h"
#include "home/HomeIcons.h"
#include "minigames/house/StoryMiniGameTables.h"

namespace minigames {

// A house as the page after one was finished shows it.
struct StoryMiniGameRewardStageData {
  int StageIndex = 0, StageNumber = 1;
  bool IsCompleted = false, IsLocked = false;
  int LeftLevelCount = 0;  // until it opens
  std::string BeforeBg, AfterBg;
};

class Poster_StoryMiniGame : public config::PosterOf<Poster_StoryMiniGame> {
 public:
  Poster_StoryMiniGame() : PosterOf("story_minigame") {}
};

class StoryMiniGameManager : public core::SingletonBase<StoryMiniGameManager>, public home::IIconManager {
 public:
  using Game = StoryMiniGameTableData;
  static constexpr float EnlargeFactor = 1.2f;  // of the boards on which its steps are won

  // --- the houses ---
  static std::vector<const Game*> GetAllStoryMiniGames();  // one row for each
  static const Game* GetGameBySceneID(int sceneID);        // null without one
  static bool IsGameUnlocked(const Game& game);
  static bool IsSceneResourceReady(int sceneID);  // its pictures are here; else they are fetched
  static bool IsGameCompleted(int sceneID);
  static bool HasBegunHouse();  // one that isn't finished yet
  static std::vector<int> GetCompletedStepOrders(int sceneID);
  static int GetRewardCount(const Game& game);  // coins
  static int LevelNumber(const StoryMiniGameStepTableData& step);

  // --- the player's way through them ---
  bool EnterMiniGame(int miniGameID, const char* clickFrom);  // false: locked, done, or not here yet
  void MarkStepCompleted(int sceneID, int stepOrder);
  void OnSceneCompleted(int sceneID);  // pays, once
  void FlyReward();                    // at home: what the last one has paid comes to its counter

  // --- after one was finished ---
  int PassedStageIndex() const;
  int GetNextFocusIndexAfterPass() const;
  std::optional<StoryMiniGameRewardStageData> GetRewardStageData(int index) const;
  int TotalRewardCoinCount() const { return m_totalRewardCoinCount; }

  // --- its icon at home ---
  static bool IsFeatureEnabled();  // a setting; off unless it says so
  static int HousesThatWait();     // for help that can be given now
  static bool HasUnlockedReadyUncompletedGame() { return HousesThatWait() > 0; }
  home::enIconType IconType() const override { return home::enIconType::enStoryMiniGame; }
  bool CheckIconActive() override;

 private:
  int m_pendingRewardSceneID = 0, m_totalRewardCoinCount = 0;  // of the house finished last
};

}  // namespace minigames
