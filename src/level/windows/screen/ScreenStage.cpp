/*
 * Turns what the level asks of its screen into calls on windows and managers, and gives answers
 * back through the callbacks that came along. A request that can't be shown is answered at once;
 * one that waits for the player or an animation leaves its callback in a member until an event
 * brings the answer. That member is emptied before its callback runs, so an event told twice
 * answers once, and the callback may ask anew. There is one slot for each kind of wait, so a
 * second request of that kind replaces an unanswered one.
 */
#include "level/windows/screen/ScreenStage.h"

#include "activities/missions/MissionType.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "board/blockers/core/BlockerKinds.h"
#include "board/map/BoardEvents.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "boosters/BoostUseManager.h"
#include "config/GameSettings.h"
#include "core/EventDispatcher.h"
#include "engine/input/GameInput.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "level/guides/GameAccelerationManager.h"
#include "level/LevelManager.h"
#include "level/windows/before/MoveReserve.h"
#include "level/windows/before/UICtrlExtraMove.h"
#include "level/windows/end/AddMovesManager.h"
#include "level/windows/end/UICtrlAddFive.h"
#include "level/windows/end/UICtrlLevelPass.h"
#include "level/windows/end/UICtrlOutOfMove.h"
#include "level/windows/end/UICtrlSkipComplete.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/UICtrlGame.h"
#include "player/User.h"
#include "ui/core/ComingWindows.h"

namespace level {

using board::LevelPlayState;
using core::EventDispatcher;
using engine::On;

// The listeners are bound to this object, so the destructor takes off the same five; one left
// behind would be called on a destroyed stage.
ScreenStage::ScreenStage() {
  EventDispatcher::AddListener(event::OnTargetTipsHasDone, On<&ScreenStage::OnTargetTipsHasDone>(this));
  EventDispatcher::AddListener(event::OnStreakRewardDone, On<&ScreenStage::OnStreakRewardDone>(this));
  EventDispatcher::AddListener(event::OnAddFiveCallback, On<&ScreenStage::OnAddFiveCallback>(this));
  EventDispatcher::AddListener(board::event::OnShowAddFive, On<&ScreenStage::OnShowAddFive>(this));
  EventDispatcher::AddListener(board::event::OnNextBoardStands, On<&ScreenStage::OnNextBoardStands>(this));
}

ScreenStage::~ScreenStage() {
  EventDispatcher::RemoveListener(event::OnTargetTipsHasDone, On<&ScreenStage::OnTargetTipsHasDone>(this));
  EventDispatcher::RemoveListener(event::OnStreakRewardDone, On<&ScreenStage::OnStreakRewardDone>(this));
  EventDispatcher::RemoveListener(event::OnAddFiveCallback, On<&ScreenStage::OnAddFiveCallback>(this));
  EventDispatcher::RemoveListener(board::event::OnShowAddFive, On<&ScreenStage::OnShowAddFive>(this));
  EventDispatcher::RemoveListener(board::event::OnNextBoardStands, On<&ScreenStage::OnNextBoardStands>(this));
}

// ---------------------------------------------------------------- it begins

void ScreenStage::ShowTargets(Done done) {
  UICtrlGame* screen = UICtrlGame::UICtrl();
  if (!screen) return done();
  // Kept before the tips start, since the answer comes back through OnTargetTipsHasDone. Without a
  // screen nobody would send that event, hence the direct answer above.
  m_targetsSeen = std::move(done);
  screen->OnGameUIPopTips();
}

// Moves that are counted up later tell it again.
void ScreenStage::OnTargetTipsHasDone() {
  // Tested before the callback is taken out: an event heard in another state leaves it waiting.
  if (LevelManager::Instance().GameState() != LevelPlayState::enFlyAnim) return;
  auto done = std::exchange(m_targetsSeen, nullptr);
  if (!done) return;
  // Wrapped from the inside out: the player gets the offer of extra moves first, then the guide,
  // then the level goes on. The lambda copies the old callback before the assignment replaces it,
  // so it doesn't call itself.
  if (GameAccelerationManager::NeedShowAccelerationInGameGuide())
    done = [done] { GameAccelerationManager::ShowFirstStepGuide(done); };
  // When Offer returns false, nothing was handed over and the callback runs here; otherwise the
  // offer has to call it.
  if (!UICtrlExtraMove::Offer(done)) done();
}

void ScreenStage::ShowBoostUnlock(Done done) {
  UICtrlGame* screen = UICtrlGame::UICtrl();
  screen ? screen->ShowBoostUnlock(done) : done();
}

void ScreenStage::ShowStreakReward(Done done) {
  bool isShown = false;
  m_streakSeen = std::move(done);
  // Listeners report through the pointer to a local, so they must write to it during this call and
  // not keep it. If none does, nothing is on show and the level goes on at once.
  EventDispatcher::Notify(event::OnStreakRewardShow, &isShown);
  if (!isShown) OnStreakRewardDone();
}
void ScreenStage::OnStreakRewardDone() {
  if (auto done = std::exchange(m_streakSeen, nullptr)) done();
}

void ScreenStage::OnNextBoardStands() {
  if (UICtrlGame* screen = UICtrlGame::UICtrl()) screen->OnNextBoard();
}

board::BoardRoom ScreenStage::RoomForBoard() {
  auto& manager = ui::GUIManager::Instance();
  const engine::Node* page = manager.CanvasOf(ui::ENGUILayer::Main);
  const auto* canvas = page ? page->GetInParent<engine::Canvas>() : nullptr;
  return {.TopPanel = UICtrlGame::GetTopUIHeight(),
          .TopGap = UICtrlGame::GetTopUIGap(),
          .BottomPanel = UICtrlGame::GetBottomUIHeight(),
          .BottomGap = UICtrlGame::GetBottomUIGap(),
          .SafeTop = canvas ? manager.UITopSafeDistance() * canvas->ScaleFactor() : 0};
}

// What is touched on a window isn't meant for the pieces below it, nor is what a booster aims at.
bool ScreenStage::IsPointerTaken() {
  // While a booster is in use the pointer counts as taken wherever it is, even with nothing
  // pressed.
  if (boosters::BoostUseManager::Instance().IsUseBoost()) return true;
  const engine::PointerFrame& pointer = engine::GameInput::Frame();
  // The release counts too, so a finger lifted over a window doesn't reach the piece below.
  const bool isUsed = pointer.Down || pointer.IsHeld || pointer.Up;
  return isUsed && engine::EventSystem::IsOverInterface(pointer.Position);
}

// ---------------------------------------------------------------- out of moves

// Those that were put aside before the level are counted up like any others.
bool ScreenStage::ConsumePendingPreGameSteps(Done done) {
  // Read and set to 0 in one step, so the same moves can't be counted up twice. On false the
  // callback is dropped uncalled, and the caller has to go on by itself.
  const int moves = std::exchange(LevelManager::Instance().PendingPreGameSteps, 0);
  if (moves < 1 || !UICtrlGame::UICtrl()) return false;
  // Shares its slot with OfferMoves: OnAddFiveCallback ends both waits, and here its value doesn't
  // matter.
  m_movesAnswer = [done = std::move(done)](bool /*taken*/) { done(); };
  MoveReserve::Pour([moves] { EventDispatcher::Notify(event::OnGettedAddFiveRevard, moves, true); });
  return true;
}

bool ScreenStage::CanAddMoves() {
  // Strictly less, as the count is of those already taken: with a maximum of 3, a count of 2
  // allows one more and 3 allows none.
  return player::User::Instance().CurLevelGetExtraStepCount <
         AddMovesManager::Instance().GetCurGroupMaxStepsCount();
}

void ScreenStage::OnShowAddFive() { UICtrlOutOfMove::OpenUI(); }

// The screen stays dark until the offer is seen: light in between would flash.
static engine::Task<> PassOnFromOutOfMove() {
  constexpr float kLongest = 1;
  co_await engine::Until([] { return !ui::IsAnyWindowComing(); }, kLongest);
  UICtrlOutOfMove::CloseUI();
}

// What the player takes is counted up on the screen first.
void ScreenStage::OfferMoves(std::function<void(bool taken)> answer) {
  m_movesAnswer = std::move(answer);
  // Some that were paid for have just come.
  const bool hasPaid = LevelManager::Instance().PendingPreGameSteps > 0;
  // With paid moves pending, the window isn't even opened.
  const bool isOffered = !hasPaid && UICtrlAddFive::OpenUI();
  PassOnFromOutOfMove().Start();
  // Two cases end here without a window: paid moves answer true, an offer that didn't open answers
  // false. The paid moves stay in PendingPreGameSteps, where ConsumePendingPreGameSteps picks them
  // up.
  if (!isOffered) OnAddFiveCallback(hasPaid);
}

void ScreenStage::OnAddFiveCallback(bool taken) {
  if (auto answer = std::exchange(m_movesAnswer, nullptr)) answer(taken);
}

// ---------------------------------------------------------------- the end

void ScreenStage::ShowCompleteWord() {
  UICtrlLevelPass::OpenUI();
  core::EventDispatcher::Notify(event::OnHideGameBottomPanel);
  // The level named in the settings is itself included: with 20 there, level 20 already gets the
  // skip window and 19 doesn't.
  if (LevelManager::Instance().OpenLevel >= config::GameSettings::Get().skipCompleteLevel) {
    UICtrlSkipComplete::OpenUI();
  }
}

void ScreenStage::HideSkip() { UICtrlSkipComplete::CloseUI(); }

// ---------------------------------------------------------------- heard

void ScreenStage::PlayOneShot(int audioId) { app::AudiosManager::Instance().PlayOneShot(audioId); }
void ScreenStage::PlayLimitSound(int audioId) { app::AudiosManager::Instance().PlayLimitSound(audioId); }

void ScreenStage::OnComposeSpecial(int id) {
  using activities::MissionType;
  // Only ids that pass IsSameColor count, each as 1; others leave the mission as it is.
  if (board::IsSameColor(id)) MissionType::AddValueIfGameCompleted(MissionType::ColorBombs, 1);
}
void ScreenStage::Vibrate(int scene) {
  // The number has to be a value of VibrateScene, as the cast doesn't check it.
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene(scene));
}

}  // namespace level
