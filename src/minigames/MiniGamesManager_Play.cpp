// From the card before a small game to its prize.
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "app/LoadingManager.h"
#include "config/GameSettings.h"
#include "core/DebugView.h"
#include "core/GameServices.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/draw/Camera.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"
#include "home/GameEntryManager.h"
#include "minigames/MiniGamesManager.h"
#include "minigames/MiniGamesPosters.h"
#include "minigames/windows/MiniGameWindows.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/RewardManager.h"
#include "ui/core/UIEvents.h"
#include "ui/popups/AutoPopUIManager.h"

namespace minigames {

using config::GameTable::MiniGamesLevelsTableAsset;
using core::EventDispatcher;
using engine::On;
using player::User;

namespace {

// Made anew from the poster at each call; the card shows the count of the first entry, while
// SendReward pays the whole list.
rewards::RewardList Rewards() {
  rewards::RewardList list;
  for (const MiniGameRewardData& each : Poster_MinigameStrategy::Instance().GetRewardsStrategy().rewards)
    list.push_back({each.id, each.count});
  return list;
}

// Each game looks at its own place, from as far as it needs.
void ResetCamera() {
  engine::Camera* camera = core::GameServices::Current().Camera2D();
  if (!camera) return;
  camera->orthographicSize = config::GameSettings::Get().BaseCameraSize;
  // The depth is kept, only the place in the plane goes back to the middle.
  camera->GetNode().SetLocalPosition({0, 0, camera->GetNode().LocalPosition().z});
}

}  // namespace

MiniGamesManager::MiniGamesManager() {
  // A game may report its end twice, first as decided and then as finished. OnRefreshResult calls
  // OnDecided itself, so games that send just the second event are paid as well.
  EventDispatcher::AddListener(event::OnMiniGameDecided, On<&MiniGamesManager::OnDecided>(this));
  EventDispatcher::AddListener(event::OnMiniGameComplicated, On<&MiniGamesManager::OnRefreshResult>(this));
  EventDispatcher::AddListener(ui::event::OnScreenResolutionChanged,
                               On<&MiniGamesManager::OnNewScreen>(this));
}

// ---------------------------------------------------------------- the card before it

void MiniGamesManager::OpenEntryMiniGameUI() {
  // Opening the card again during the same visit isn't another try; OnQuit clears the flag.
  if (!std::exchange(m_isFistShow_ES, true)) ++User::Instance().MiniGameTrycount;
  ui::AutoPopConfig card = ui::AutoPopUIManager::CreateConfig<UICtrlMiniGameMenuPlay>(
      ui::UIPopDefinitionEnum::MAIN_MINIGAMEMENUPLAY);
  card.IsClickPoped = true;
  ui::AutoPopUIManager::Instance().OpenUI(std::move(card));
}

// What comes at once after the last one can't be got rid of by skipping.
bool MiniGamesManager::IsShowSkipBtn() const {
  const Poster_MinigameStrategy& poster = Poster_MinigameStrategy::Instance();
  const std::vector<int> intervals = poster.GetMinigameShowStrategy().level_interval;
  if (!poster.GetGeneralPlayStrategy().skippable || intervals.empty()) return false;
  // The same step as in OnNextShowMiniGame, without saving it. With intervals 3, 0 and the index
  // at 0, the next one is 0 and the button is hidden.
  const size_t next = size_t(std::max(User::Instance().ShowMiniLevelIdx + 1, 0));
  return intervals[std::min(next, intervals.size() - 1)] != 0;
}

int MiniGamesManager::GetReward() const {
  const rewards::RewardList list = Rewards();
  return list.empty() ? 0 : list.front().rewardNum;
}

void MiniGamesManager::GoOnMiniGames() {
  // The offer may be gone by the time play is pressed. The counter is then loaded anew, and home
  // is told so that its button leads elsewhere.
  if (!m_CurrentMiniGameCtrl) {
    core::DebugView::Assert("GoOnMiniGames error m_CurrentMiniGameCtrl == null");
    GiveOfferUp();
    return EventDispatcher::Notify(event::OnMiniGameResetUITabData);
  }
  EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
  home::GameEntryManager::Instance().EnterGame(config::LevelGroupType::enMiniGames);
  app::LoadingManager::Instance().Start(app::SceneType::MiniGames, app::ENState::enMiniGames);
  Report("Minigame_Show");
}

void MiniGamesManager::OnShipMiniGame() {
  // This has to come before GiveOfferUp, which clears the controller that tells whose count goes
  // up. No prize is sent for a skipped game.
  CountAsDone();
  GiveOfferUp();
  EventDispatcher::Notify(event::OnMiniGameResetUITabData);
}

bool MiniGamesManager::Play(int level, int moves) {
  constexpr int kOfAKind = 1000;  // pins from 1001 on, journeys from 2001, houses from 3001
  // 2005 / 1000 - 1 is 1, enConquerLevels. Anything from 0 to 999 gives -1, enNone, for which no
  // controller is registered, so the answer is false and the current offer is left alone.
  BaseMiniGamesController* kind = MiniGameKinds::Find(MiniGameType(level / kOfAKind - 1));
  if (!kind || !MiniGamesLevelsTableAsset.Lookup(level)) return false;
  m_CurrentMiniGameCtrl = kind;
  m_CurrentLevelId = level;
  m_movesByItself = moves;
  GoOnMiniGames();
  return true;
}

// ---------------------------------------------------------------- it is played

void MiniGamesManager::OnNewScreen() {
  if (m_CurrentMiniGameCtrl) m_CurrentMiniGameCtrl->OnNewScreen();
}

void MiniGamesManager::OnPreGame() {
  if (m_CurrentMiniGameCtrl) m_CurrentMiniGameCtrl->PreGame();
}

// Where the game starts with one, the curtain of home ends over it, too.
void MiniGamesManager::OnStartGame() {
  if (!m_CurrentMiniGameCtrl || m_MiniStatus == MiniGameStatus::enPlay) return;
  // Set before StartGame, because an end that the game reports while it starts would be ignored in
  // any other status.
  m_MiniStatus = MiniGameStatus::enPlay;
  m_isWinCounted = false;
  engine::Loop::SetLevelRuns(true);
  m_CurrentMiniGameCtrl->StartGame();
  // The moves are used up here. A retry goes straight to the controller and so leaves the player
  // to himself.
  if (const int moves = std::exchange(m_movesByItself, 0)) m_CurrentMiniGameCtrl->PlayByItself(moves);
}

void MiniGamesManager::FixedUpdate() {
  if (m_MiniStatus == MiniGameStatus::enPlay && m_CurrentMiniGameCtrl) m_CurrentMiniGameCtrl->OnFixedUpdate();
}

bool MiniGamesManager::IsCanTouchClick(MiniGameType type) const {
  return type == GetCurrentMiniGameType() && m_MiniStatus == MiniGameStatus::enPlay &&
         m_CurrentMiniGameCtrl->IsCanTouchCick();
}

int MiniGamesManager::GetBGM() const {
  return m_CurrentMiniGameCtrl && m_CurrentLevelId > 0 ? m_CurrentMiniGameCtrl->GetBGM(m_CurrentLevelId) : 0;
}

// The prize is the player's from here on, whatever he does next and however long the game still shows how it ended.
void MiniGamesManager::OnDecided(bool isWin) {
  // A loss leaves the flag untouched, as the test stops before the exchange. The first win sets
  // it, so the second event of the same game pays nothing more. Only OnStartGame clears it, not a
  // retry.
  if (!isWin || !IsPlaying() || std::exchange(m_isWinCounted, true)) return;
  // Counting comes first, since OnNextShowMiniGame looks up the level to fetch by the number of
  // finished ones and would otherwise get the one just won.
  CountAsDone();
  OnNextShowMiniGame(true);
  SendReward();
}

void MiniGamesManager::OnRefreshResult(bool isWin) {
  if (!IsPlaying()) return;
  // OnDecided needs the status enPlay, so it has to run before the status changes. After that, a
  // repeated event is dropped by the test above and no second window opens.
  OnDecided(isWin);
  m_MiniStatus = isWin ? MiniGameStatus::enSuccess : MiniGameStatus::enFailed;
  UICtrlMiniGameComplete::OpenUI({.isWin = isWin, .lesson = m_CurrentMiniGameCtrl->Lesson()});
}

void MiniGamesManager::CountAsDone() {
  if (!m_CurrentMiniGameCtrl) return;
  const size_t kind = size_t(GetCurrentMiniGameType());
  // The list is changed as a copy and assigned back as a whole. New places are 0: from an empty
  // list, a first journey gives 0, 1.
  std::vector<int> done = User::Instance().AllMiniGameTypeProLst;
  if (done.size() <= kind) done.resize(kind + 1);
  ++done[kind];
  User::Instance().AllMiniGameTypeProLst = std::move(done);
}

void MiniGamesManager::OnGameRetry() {
  if (!m_CurrentMiniGameCtrl) return;
  ++User::Instance().MiniGameTrycount;
  // Without enPlay the fixed step, touches and the result would all be ignored, since the lost
  // game has left enFailed behind.
  m_MiniStatus = MiniGameStatus::enPlay;
  m_CurrentMiniGameCtrl->RetryGame();
}

// It is taken down behind the curtain.
void MiniGamesManager::GoOutMiniGames() { app::LoadingManager::Instance().Start(app::SceneType::MiniGames); }

void MiniGamesManager::OnQuit() {
  m_isFistShow_ES = false;
  engine::Loop::SetLevelRuns(false);
  // The controller must take its level down before SetCurrentMiniGameCtrl below can drop the
  // pointer to it.
  if (m_CurrentMiniGameCtrl) m_CurrentMiniGameCtrl->OnQuit();
  ResetCamera();
  const bool isOffered = GetCurrentMiniGameType() != MiniGameType::enStoryMiniGame;  // houses have an icon
  // A game left unsolved is still due and remains chosen for the next press of play. After a win
  // the counter usually is above 0, the button is hidden and the choice is cleared.
  if (!isOffered || !IsShowMiniGameBtn()) SetCurrentMiniGameCtrl(MiniGameType::enNone);
  const MiniGameStatus last = std::exchange(m_MiniStatus, MiniGameStatus::enNone);
  // One that he hasn't solved stays, too.
  m_stays = last != MiniGameStatus::enNone && User::Instance().LastPassLevelShowMini == 0;
  // A win whose next interval is 0 leaves the counter at 0. OnDecided has moved the turn on
  // already, so this picks the kind that follows.
  if (m_stays && m_isWinCounted) PrepareOffer();  // the next one comes at once
  app::AudiosManager::Instance().StopAllLoopSound();
}

// ---------------------------------------------------------------- what it pays

void MiniGamesManager::SendReward() {
  const rewards::RewardList list = Rewards();
  if (list.empty()) return;
  // The prize is handed over with a delay, and its flight waits in the queue of pop-ups until home
  // can show it. FlyReward then looks up what is parked under the same source, so both have to
  // name MinigameReward.
  rewards::RewardManager::Instance().SendReward(list, core::CommonSourceAlias::MinigameReward,
                                                {.delay = true});
  ui::AutoPopConfig flight = ui::AutoPopUIManager::CreateConfig<UICtrlMiniGameComplete>(
      ui::UIPopDefinitionEnum::MAIN_MINIGAMEREWARDFLY);
  flight.CreateUI = [this] { return FlyReward(), nullptr; };  // no window: it flies while home can be used
  ui::AutoPopUIManager::Instance().OpenUI(std::move(flight));
}

// At home, from the middle of the screen.
void MiniGamesManager::FlyReward() {
  const auto& parked = rewards::DelayRewardManager::Instance();
  for (const rewards::RewardData& reward :
       parked.WaitingFrom(core::CommonSourceAlias::MinigameReward, Rewards())) {
    // Each reward flies by itself and carries its own parked entry.
    rewards::RewardMoveManager::Instance().StartMove(
        {.ItemId = reward.rewardId, .ItemNum = reward.rewardNum, .parked = {reward}});
  }
}

void MiniGamesManager::Report(const char* event) const {
  const bool isOfPins = GetCurrentMiniGameType() == MiniGameType::enPullPins;
  // Only pins have a configuration to report; other kinds send -1, as does the level when none is
  // chosen.
  const int config = isOfPins ? Poster_MinigameContentPullpins::Instance().LvConfig() : -1;
  analytics::Report(
      event, {{"level_type", m_CurrentMiniGameCtrl ? m_CurrentMiniGameCtrl->GetESParamLevelType() : ""},
              {"minigame_level", std::to_string(m_CurrentLevelId > 0 ? m_CurrentLevelId : -1)},
              {"minigame_trycount", std::to_string(User::Instance().MiniGameTrycount)},
              {"minigame_config", std::to_string(config)}});
}

}  // namespace minigames
