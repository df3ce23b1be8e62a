/*
 * Keeps account of the houses, drawing on the game table for which there are, on StoryMiniGameData
 * for how far each is, and on User for the level that opens them. The first MarkStepCompleted
 * gives a house an entry in sceneProgressList; OnSceneCompleted drops that entry and puts the
 * scene into completedSceneIDs instead. It also leaves the scene and its coins in two members,
 * which FlyReward and PassedStageIndex read afterwards. These members aren't stored, so after a
 * restart they are 0 again.
 */
#include "minigames/house/StoryMiniGameManager.h"

#include <algorithm>

#include "analytics/Report.h"
#include "assets/AssetManager.h"
#include "core/names/CommonSourceAlias.h"
#include "minigames/house/StoryMiniGameController.h"
#include "minigames/house/StoryMiniGameData.h"
#include "minigames/house/StoryMiniGameWindows.h"
#include "minigames/MiniGamesManager.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/RewardManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace minigames {

using config::GameTable::StoryMiniGameTableAsset;
using player::User;

namespace {

StoryMiniGameData& Data() { return StoryMiniGameData::Instance(); }

// The entry belongs to the stored list; the pointer is good only until the entry is removed.
StoryMiniGameSceneProgress* Begun(int sceneID) {  // null: it isn't
  for (const auto& scene : Data().sceneProgressList.List()) {
    if (scene->sceneID == sceneID) return scene.get();
  }
  return nullptr;
}

}  // namespace

// ---------------------------------------------------------------- the houses

std::vector<const StoryMiniGameManager::Game*> StoryMiniGameManager::GetAllStoryMiniGames() {
  std::vector<const Game*> games;
  for (const Game& row : StoryMiniGameTableAsset.Rows()) {
    // A row only names its scene here; the game listed is the one GetGameBySceneID picks. Several
    // rows of one scene thus lead to the same pointer, which is taken once, at the place of the
    // first.
    const Game* game = row.ID < 1 ? nullptr : GetGameBySceneID(row.SceneID);
    if (game && std::ranges::find(games, game) == games.end()) games.push_back(game);
  }
  return games;
}

const StoryMiniGameManager::Game* StoryMiniGameManager::GetGameBySceneID(int sceneID) {
  const Game* game = StoryMiniGameTableAsset.LookupByScene(sceneID, 0);
  // A row of another test group counts as no house at all.
  return game && game->TestGroupID == 0 ? game : nullptr;
}

bool StoryMiniGameManager::IsGameUnlocked(const Game& game) {
  // The level itself is enough: with UnlockLevel 20 the house opens at MaxLevel 20.
  return User::Instance().MaxLevel >= game.UnlockLevel;
}
bool StoryMiniGameManager::IsSceneResourceReady(int sceneID) {
  const std::string shared = "storyminigame_scene", own = shared + std::to_string(sceneID);
  bool isHere = true;  // all are asked for at once
  // The call stands to the left of isHere on purpose: the other way round, && would skip it after
  // the first missing group, and the rest wouldn't be asked for. For scene 7 the groups are
  // storyminigame_scene, storyminigame_scene7 and the music.
  for (const std::string& group : {shared, own, std::string(MiniGamesManager::kMusicGroup)})
    isHere = assets::AssetManager::IsGroupReady(group, true) && isHere;
  return isHere;
}
bool StoryMiniGameManager::IsGameCompleted(int sceneID) { return Data().completedSceneIDs.Contains(sceneID); }

bool StoryMiniGameManager::HasBegunHouse() { return !Data().sceneProgressList.List().empty(); }

std::vector<int> StoryMiniGameManager::GetCompletedStepOrders(int sceneID) {
  const StoryMiniGameSceneProgress* scene = Begun(sceneID);
  // A finished house has no entry any more, so it gives an empty list just like one never begun.
  // Ask IsGameCompleted to tell them apart.
  return scene ? scene->completedStepOrders.List() : std::vector<int>();
}

int StoryMiniGameManager::GetRewardCount(const Game& game) {
  if (game.RewardID < 1) return 0;
  for (const rewards::RewardData& reward :
       rewards::RewardManager::Instance().GetRewardBundle(game.RewardID)) {
    // The first coin entry is the answer; further ones aren't added up, and other rewards don't
    // count.
    if (reward.rewardId == rewards::BoostProductId::Coin) return reward.rewardNum;
  }
  return 0;
}

int StoryMiniGameManager::LevelNumber(const StoryMiniGameStepTableData& step) {
  constexpr int kFirst = 700700, kOfAScene = 100;
  // Scene 3 with LevelID 2 gives 700700 + 300 + 2 = 701002. LevelID has to stay below 100: 101 in
  // scene 3 would give 701101, which is LevelID 1 of scene 4.
  return kFirst + kOfAScene * step.SceneID + step.LevelID;
}

// ---------------------------------------------------------------- the player's way through them

bool StoryMiniGameManager::EnterMiniGame(int miniGameID, const char* clickFrom) {
  const Game* game = StoryMiniGameTableAsset.Lookup(miniGameID);
  // The resources are checked last because asking also fetches them; a locked or finished house
  // starts no download.
  if (!game || !IsGameUnlocked(*game) || IsGameCompleted(game->SceneID) ||
      !IsSceneResourceReady(game->SceneID))
    return false;
  analytics::Report("Fixhouse_Help_Play",
                    {{"area_id", std::to_string(game->SceneID)}, {"click_from", clickFrom}});
  return MiniGamesManager::Instance().Play(StoryMiniGameController::kFirstLevel + game->SceneID);
}

void StoryMiniGameManager::MarkStepCompleted(int sceneID, int stepOrder) {
  StoryMiniGameSceneProgress* scene = Begun(sceneID);
  if (!scene) {
    scene = &Data().sceneProgressList.Add();
    scene->sceneID = sceneID;
  }
  // Marking a step twice leaves one entry.
  if (!scene->completedStepOrders.Contains(stepOrder)) scene->completedStepOrders.Add(stepOrder);
}

// The coins and the mark that they were paid reach the disk together.
void StoryMiniGameManager::OnSceneCompleted(int sceneID) {
  // Whoever calls again ends here, before any coins are sent or the two members change.
  if (IsGameCompleted(sceneID)) return;
  const Game* game = GetGameBySceneID(sceneID);
  m_pendingRewardSceneID = sceneID;
  m_totalRewardCoinCount = game ? GetRewardCount(*game) : 0;
  if (m_totalRewardCoinCount > 0) {
    // Sent with delay under the source FixHouse. FlyReward looks for the waiting coins under the
    // same source, so the two must be changed together.
    rewards::RewardManager::Instance().SendRewardByNum(rewards::BoostProductId::Coin, m_totalRewardCoinCount,
                                                       core::CommonSourceAlias::FixHouse, {.delay = true});
  }
  Data().completedSceneIDs.Add(sceneID);
  // From here on completedSceneIDs alone speaks for the house, and HasBegunHouse no longer counts
  // it.
  if (const StoryMiniGameSceneProgress* scene = Begun(sceneID)) Data().sceneProgressList.Remove(*scene);

  ui::AutoPopConfig flight = ui::AutoPopUIManager::CreateConfig<UICtrlStoryMiniGamePassReward>(
      ui::UIPopDefinitionEnum::MAIN_STORYMINIGAME_REWARD_FLY);
  // No window is made: the comma runs FlyReward and then gives back null.
  flight.CreateUI = [this] { return FlyReward(), nullptr; };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(flight));
}

void StoryMiniGameManager::FlyReward() {
  if (m_totalRewardCoinCount < 1) return;
  rewards::RewardMoveManager::Instance().StartMove(
      {.ItemId = rewards::BoostProductId::Coin,
       .ItemNum = m_totalRewardCoinCount,
       .parked = rewards::DelayRewardManager::Instance().WaitingFrom(core::CommonSourceAlias::FixHouse)});
}

// ---------------------------------------------------------------- after one was finished

int StoryMiniGameManager::PassedStageIndex() const {
  // The house finished last wins. If it isn't in the list, as after a restart, the last completed
  // one is taken, or 0 if there is none: with the first two of three houses done the result is 1.
  const std::vector<const Game*> games = GetAllStoryMiniGames();
  int passed = 0;
  for (int i = 0; i < int(games.size()); ++i) {
    if (games[size_t(i)]->SceneID == m_pendingRewardSceneID) return i;
    if (IsGameCompleted(games[size_t(i)]->SceneID)) passed = i;
  }
  return passed;
}

int StoryMiniGameManager::GetNextFocusIndexAfterPass() const {
  // After the last of three houses, 2 + 1 is held at 2. The inner max keeps the upper bound at 0
  // when there are no houses, since std::clamp needs bounds in the right order.
  return std::clamp(PassedStageIndex() + 1, 0, std::max(int(GetAllStoryMiniGames().size()) - 1, 0));
}

std::optional<StoryMiniGameRewardStageData> StoryMiniGameManager::GetRewardStageData(int index) const {
  const std::vector<const Game*> games = GetAllStoryMiniGames();
  if (games.empty()) return {};
  // An index beyond either end gives the nearest house rather than nothing.
  index = std::clamp(index, 0, int(games.size()) - 1);
  const Game& game = *games[size_t(index)];
  const bool isCompleted = IsGameCompleted(game.SceneID);
  // A completed house is never shown as locked, even if its UnlockLevel is above the player's
  // level. With UnlockLevel 30 and MaxLevel 27, LeftLevelCount is 3.
  return StoryMiniGameRewardStageData{
      .StageIndex = index,
      .StageNumber = index + 1,
      .IsCompleted = isCompleted,
      .IsLocked = !isCompleted && !IsGameUnlocked(game),
      .LeftLevelCount = std::max(game.UnlockLevel - int(User::Instance().MaxLevel), 0),
      .BeforeBg = game.PassRewardListBeforeBg,
      .AfterBg = game.PassRewardListAfterBg};
}

// ---------------------------------------------------------------- its icon at home

bool StoryMiniGameManager::IsFeatureEnabled() { return Poster_StoryMiniGame::Instance().Switch(false); }

// Counting isn't free of effects: each open, unfinished house has its resources asked for, and
// joins the count once they are here.
int StoryMiniGameManager::HousesThatWait() {
  return int(std::ranges::count_if(GetAllStoryMiniGames(), [](const Game* game) {
    return IsGameUnlocked(*game) && !IsGameCompleted(game->SceneID) && IsSceneResourceReady(game->SceneID);
  }));
}

bool StoryMiniGameManager::CheckIconActive() {
  // The setting is asked first, so while it is off this check fetches nothing.
  return IsFeatureEnabled() && HasUnlockedReadyUncompletedGame();
}

}  // namespace minigames
