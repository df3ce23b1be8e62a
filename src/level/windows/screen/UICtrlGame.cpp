/*
 * Runs the panels around the board from a level's start to its end, driven by events and by Tick.
 * OnShow clears what the last level left and keeps both panels switched off; OnGameUIPopTips
 * brings them in and starts a countdown, at whose end the waiting level is told to begin. Quit
 * runs before a level as well as after it, so its steps must work when there is nothing to undo.
 * The figure, the boosters and the event panels keep their own state and are told what happens.
 */
#include "level/windows/screen/UICtrlGame.h"

#include "adverts/Adverts.h"
#include "analytics/Report.h"
#include "areas/AreaScene.h"
#include "assets/AssetManager.h"
#include "board/falling/FallingManager.h"
#include "board/map/BoardEvents.h"
#include "board/map/BoardShaken.h"
#include "board/moves/FSM.h"
#include "boosters/obstacles/ObstacleInfoGuideManager.h"
#include "boosters/obstacles/UICtrlBlockUpgradeGuide.h"
#include "boosters/obstacles/UICtrlObstacleInfo.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelManager.h"
#include "level/windows/end/EndPageAdvert.h"
#include "level/windows/LevelReport.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/EndlessLoopWatch.h"
#include "level/windows/screen/UICtrlSettings.h"
#include "ui/core/UIEvents.h"

namespace level {
namespace {

using adverts::Adverts;
using boosters::BlockUpgradeGuideManager;
using boosters::ObstacleInfoGuideManager;
using core::EventDispatcher;
using engine::On;

constexpr float kTargetsShown = 0.92f;  // seconds from the panels' start to the first move

bool IsChampionsClashOpen() { return events::ChampionsClashActivityManager::Instance().IsActivityOpen(); }

}  // namespace

// The clash has its banner over the board.
float UICtrlGame::GetTopUIHeight() { return IsChampionsClashOpen() ? 500 : 370; }

engine::Ref<engine::Skeleton> UIViewGame::ActiveTopMonsterRig() const {
  // The rig of the current role goes first; the screen's own is used when there is no handle or
  // the role has none.
  if (GameStateHandle && GameStateHandle->CurrentRole().Rig) return GameStateHandle->CurrentRole().Rig;
  return TopMonsterRig;
}

void UICtrlGame::RegisterEvent() {
  AddUIClickEvent(uiview->SettingBtn_obj, [this] { OnClickSettingBtn(); });
  AddUIClickEvent(uiview->ShowObstacleInfo_btn, [this] { OnClickObstacleInfo(); });
  AddEvent(board::event::GameLimitChanged, On<&UICtrlGame::OnGameLimitChanged>(this));
  AddEvent(board::event::OnLevelStepInRoleNervous, On<&UICtrlGame::OnLevelStepInRoleNervous>(this));
  AddEvent(board::event::TargetCountChange, On<&UICtrlGame::OnTargetCountChange>(this));
  AddEvent(board::event::OnBonusTimeState, On<&UICtrlGame::OnBonusTimeState>(this));
  AddEvent(board::event::ConvertCoinCountChange, On<&UICtrlGame::OnConvertCoinCountChange>(this));
  AddEvent(event::OnGettedAddFiveRevard, On<&UICtrlGame::OnGettedAddFiveRevard>(this));
  AddEvent(board::event::NoMoreMatches, On<&UICtrlGame::OnNoMoreMatches>(this));
  AddEvent(board::event::OnShuffleEnd, On<&UICtrlGame::OnShuffleEnd>(this));
  AddEvent(event::OnHideGameBottomPanel, On<&UICtrlGame::OnHideGameBottomPanel>(this));
  AddEvent(event::OnShowGameBottomPanel, On<&UICtrlGame::OnShowGameBottomPanel>(this));
  AddEvent(event::ObstacleGuideEffectHide, On<&UICtrlGame::OnObstacleGuideEffectHide>(this));
  AddEvent(event::OnHidePanel, On<&UICtrlGame::OnHidePanel>(this));
  AddEvent(board::event::OneStepHasStabled, On<&UICtrlGame::OnOneStepHasStabled>(this));
  AddEvent(board::event::BoardShaken, On<&UICtrlGame::OnBoardShaken>(this));
  AddEvent(board::event::OnTiledStabled, On<&UICtrlGame::OnTiledStabled>(this));
  AddEvent(board::event::OnOperationElement, On<&boosters::BoosterBar::OnMoveBegins>(&m_boosters));
  // This event carries a reason, which its handler drops; like the two below, it ends in OnDefeat.
  AddEvent(board::event::GameFailed, On<&UICtrlGame::OnGameFailed>(this));
  AddEvent(board::event::UIGameFailed, On<&UICtrlGame::OnDefeat>(this));
  AddEvent(board::event::GameStuck, On<&UICtrlGame::OnDefeat>(this));
  AddEvent(board::event::LevelPassBeforeBonus, On<&UICtrlGame::OnLevelPass>(this));
  AddEvent(ui::event::UIShowHide, On<&UICtrlGame::OnUIShowHide>(this));
}

// ---------------------------------------------------------------- a level begins

void UICtrlGame::OnShow() {
  if (!LevelManager::Instance().CurrentLevelScriptableData) return;  // it is only looked at
  // The screen may be shown again without a Close in between, so timers, targets and a lifted
  // panel of the level before go first.
  Quit();
  NewbieGuideManager::Instance().OnLevelShown();
  if (uiview->GameStateHandle) {
    uiview->GameStateHandle->ChangeState(IsChampionsClashOpen() ? UICtrlGameState::ChampionsClash
                                                                : UICtrlGameState::Normal);
  }
  // Comes after ChangeState, because the rig is looked up through the handle's current role.
  m_monster.Reset(uiview->ActiveTopMonsterRig());
  uiview->ConvertCoinGroup_obj.SetActive(false);
  uiview->Shuffling_obj.SetActive(false);
  uiview->TargetList.SetActive(true);
  uiview->ShowObstacleInfo_btn.SetActive(true);
  // Both panels stay off until PlayDropDown, so the screen can be filled before they are seen.
  uiview->TopFather_obj.SetActive(false);
  uiview->BottomFather_obj.SetActive(false);
  if (uiview->Leaves_img) {
    // If LeafOfLevel gives 2, the sprite is "leaves_2_top".
    uiview->Leaves_img->sprite = assets::AssetManager::LoadSprite(
        engine::Format("leaves_{}_top", areas::AreaScene::Instance().LeafOfLevel()));
  }
  m_panels.Show(*uiview);
  m_boosters.Show(uiview->BoostGoData_List);
  EndlessLoopWatch::Instance().ClearEndlessLoopParams();
  OnEntryLevel();
}

// Shared by the first board and those that follow it in the same level, so it holds only what
// depends on the board; the rest is in OnShow.
void UICtrlGame::OnEntryLevel() {
  StopLimitAnimation();
  if (uiview->LevelText) uiview->LevelText->SetString(TitleOfLevel());
  OnGameLimitChanged();
  InitTargets();
  ShowBoards();
  m_monster.RefreshTopMonsterByStepCount(LevelManager::Instance().CurrentLevelLimit());
}

void UICtrlGame::OnNextBoard() {
  OnEntryLevel();
  // On the first board this waits until the targets have been shown. A later board has no such
  // show, so the places are told at once.
  RequestTargetPos();
  for (const auto& slot : m_curTimeTargetsCtrls) {
    if (slot) slot->PlayEffect();
  }
}

void UICtrlGame::OnNewScreen() { RequestTargetPos(); }

void UICtrlGame::OnGameUIPopTips() {
  // The wait is a fixed time, not the length of the clip or the flight: the level begins after
  // 0.92 seconds even if one of them still runs.
  m_prepareAniWaitTimer = kTargetsShown;
  PlayDropDown();
  FlyTargetsIn();
}

void UICtrlGame::PlayDropDown() {
  uiview->TopFather_obj.SetActive(true);
  // During a beginner's guide the lower panel stays away.
  uiview->BottomFather_obj.SetActive(!NewbieGuideManager::Instance().IsGuiding());
  // Without the animation the length is 0, and the event panels still get both calls, first
  // OnWindowOpens and then OnWindowOpened through the timer.
  const float length = uiview->HidePanel_ani ? uiview->HidePanel_ani->Play("ui_anim_game_open_one") : 0;
  m_panels.Tell(&EventPanel::OnWindowOpens);
  RegisterTimer(length, [this] { m_panels.Tell(&EventPanel::OnWindowOpened); });
}

void UICtrlGame::OnTargetTipsOver() {
  // Comes before the event below: the level may begin inside that call, and its pieces need to
  // know where to fly.
  RequestTargetPos();
  // If a guide to a changed obstacle is pending, the shining targets wait for OnTiledStabled;
  // otherwise they may shine now.
  m_isNewLookDue = BlockUpgradeGuideManager::HasPendingGuideForCurrentLevel();
  if (!m_isNewLookDue) ShowObstacleGuide();
  EventDispatcher::Notify(event::OnTargetTipsHasDone);
}

// One thing at a time: what an obstacle looks like now comes before the way to all of them.
void UICtrlGame::OnTiledStabled() {
  // The board comes to rest many times in a level; clearing the flag lets only the first time
  // after the targets' show through.
  if (!std::exchange(m_isNewLookDue, false)) return;
  // The guide may end after this screen has gone, so the callback holds a Ref and tests it.
  const auto goOn = [self = engine::Ref<UICtrlGame>(this)] {
    if (self) self->ShowObstacleGuide();
  };
  if (!BlockUpgradeGuideManager::TryOpenGuide(goOn)) goOn();
}

void UICtrlGame::OnBoardShaken(bool isBig) {
  if (!isBig) return;
  m_monster.HoldOn();
  if (!uiview->Swing) return;
  uiview->Swing->SetAnimation(0, "level_swing_shaken", false);
  // Queued behind the shaken clip, so the swing falls back into its steady loop.
  uiview->Swing->AddAnimation(0, "level_swing", true);
}

void UICtrlGame::Tick() {
  const float step = engine::Time::StepLength();
  EndlessLoopWatch::Instance().OnFixed(step, board::FSM::Instance().IsFinished(),
                                       board::FallingManager::Instance().IsStopFalling());
  // A timer at -1 fails the first test and isn't counted down. With 0.02 left and a step of 0.05
  // it falls to -0.03 and ends. It is set to -1 before the call, so a wait started in there isn't
  // wiped out.
  if (m_prepareAniWaitTimer >= 0 && (m_prepareAniWaitTimer -= step) <= 0) {
    m_prepareAniWaitTimer = -1;
    OnTargetTipsOver();
  }
  TickObstacleGuide(step);
  TickRemind(step);
  TickAddMoves(step);
  m_boosters.Tick(step);
}

// ---------------------------------------------------------------- panels

// A panel that has left is switched off: the next clip would bring it back into sight. Its targets go with
// it.
void UICtrlGame::ClosePanels(std::string_view clip, bool top, bool bottom) {
  // Tested again when the clip ends: if OnShowGameBottomPanel has cleared it meanwhile, the lower
  // panel stays on. The upper panel has no such way back.
  if (bottom) m_isBottomLeaving = true;
  auto end = [=, this] {
    if (bottom && m_isBottomLeaving) uiview->BottomFather_obj.SetActive(false);
    if (!top) return;
    uiview->TopFather_obj.SetActive(false);
    RemoveTargets();
  };
  const float length = uiview->HidePanel_ani ? uiview->HidePanel_ani->Play(clip) : 0;
  // With no clip to wait for, the panels are switched off at once.
  if (length <= 0) return end();
  RegisterTimer(length, end);
}

void UICtrlGame::OnHideGameBottomPanel() { ClosePanels("ui_anim_game_close_bottom", false, true); }
void UICtrlGame::OnHidePanel() {
  StopLimitAnimation();
  ClosePanels("ui_anim_game_close_both", true, true);
}

void UICtrlGame::OnShowGameBottomPanel() {
  m_isBottomLeaving = false;
  uiview->BottomFather_obj.SetActive(true);
  if (uiview->HidePanel_ani) uiview->HidePanel_ani->Play("ui_anim_game_show_bottom");
}

void UICtrlGame::StartGuideTopPanel() {
  // A second call while the panel is lifted does nothing; otherwise the first layer would be lost
  // and the panel couldn't be put back.
  if (m_liftedTop || !uiview->TopFather_obj) return;
  engine::Node& panel = uiview->TopFather_obj->GetNode();
  // The layer opens under the panel's own parent. FinishGuideTopPanel relies on this, as it finds
  // the way home through the layer's parent and no other note of it is kept.
  m_liftedTop = ui::UICtrlLayerChanger::OpenChildUI(panel.Parent());
  if (!m_liftedTop) return;
  m_liftedTop->ChangeCanvas("UITop", 200);
  panel.SetParent(m_liftedTop->Rect());
  uiview->TopMask_obj.SetActive(true);
  m_panels.Tell(&EventPanel::StartGuideTopPanel);
}

void UICtrlGame::FinishGuideTopPanel() {
  if (!m_liftedTop) return;
  m_panels.Tell(&EventPanel::FinishGuideTopPanel);
  uiview->TopMask_obj.SetActive(false);
  // The panel leaves the layer before the layer is destroyed, or it would go with it.
  uiview->TopFather_obj->GetNode().SetParent(m_liftedTop->View()->GetNode().Parent());
  // Leaves m_liftedTop empty, so that Quit can call this at any time.
  std::exchange(m_liftedTop, nullptr)->DestroyImmediately();
}

void UICtrlGame::OnNoMoreMatches() {
  uiview->Shuffling_obj.SetActive(true);
  ReportLevel("Game_Shuffle", {"game_current_level", "level_difficulty", "level_color"});
}
void UICtrlGame::OnShuffleEnd(bool /*isBoost*/) { uiview->Shuffling_obj.SetActive(false); }

void UICtrlGame::OnClickSettingBtn() {
  // While the board is still busy the settings stay shut, and the tap goes to the watch for
  // endless loops instead.
  if (!board::FSM::Instance().IsFinished())
    return EndlessLoopWatch::Instance().CheckSettingBtnIsEndlessLoop();
  if (!LevelManager::Instance().IsReady()) return;
  UICtrlSettings::OpenUI();
  analytics::Report("Setting_Click", {{"set_from", "gamepage"}});
}

// Where the obstacles are explained, for a player who has just lost to a new one.
void UICtrlGame::ShowObstacleGuide() {
  constexpr float AUTO_HIDE_COUNTDOWN_SECONDS = 5, kPulse = 0.5f;
  engine::Node* shine = uiview->ObstacleGuide_obj.Get();
  if (!shine || NewbieGuideManager::Instance().IsGuiding()) return;
  if (!ObstacleInfoGuideManager::NeedShowTargetTips()) return;
  m_obstacleGuideTimer = AUTO_HIDE_COUNTDOWN_SECONDS;
  shine->SetActive(true);
  // A fade of no length: it restores the opacity that the last hiding took down to 0.
  engine::TweenFade(shine, 1, 0);
  engine::TweenScale(shine, 1.08f, kPulse)
      .SetLoops(-1, engine::LoopType::Yoyo)
      .SetEase(engine::Ease::InOutSine);
}

void UICtrlGame::TickObstacleGuide(float step) {
  // An idle timer stops at the first test, a running one at the second until its 5 seconds are
  // over. The light itself goes out in OnObstacleGuideEffectHide, which has its own event.
  if (m_obstacleGuideTimer < 0 || (m_obstacleGuideTimer -= step) > 0) return;
  ObstacleInfoGuideManager::CompleteCurrentGuide();
}

void UICtrlGame::OnObstacleGuideEffectHide() {
  constexpr float kFade = 0.3f;
  engine::Node* shine = uiview->ObstacleGuide_obj.Get();
  // Stopped even if nothing shines, so the countdown can't end the guide later.
  m_obstacleGuideTimer = -1;
  if (!shine || !shine->IsActive()) return;
  // The pulse repeats without end and would work against the scaling below.
  engine::KillTweens(shine);
  engine::TweenScale(shine, 1, kFade);
  engine::TweenFade(shine, 0, kFade).SetEase(engine::Ease::InOutQuad).OnComplete([shine] {
    shine->SetActive(false);
  });
}

void UICtrlGame::OnClickObstacleInfo() {
  // The tap ends the guide even when the board is busy and the explanation doesn't open.
  ObstacleInfoGuideManager::CompleteCurrentGuide();
  if (board::FSM::Instance().IsFinished() && LevelManager::Instance().IsReady()) {
    boosters::OpenObstacleInfo("objective_bar");
  }
}

// Adverts need a while to load: what the end of the level may show is fetched before it.
void UICtrlGame::OnOneStepHasStabled() {
  constexpr int kMovesBeforeEnd = 6;
  m_boosters.OnBoardRests();
  Adverts::Preload();
  // Exactly 6, so that the steps at 5, 4 and so on don't ask again. Moves added later can bring
  // the count past 6 once more.
  if (LevelManager::Instance().CurrentLevelLimit() == kMovesBeforeEnd) {
    PreloadAdvertFor(EndPage::Failed);
  }
}

bool UICtrlGame::AndroidBackPressed() {
  OnClickSettingBtn();
  // The answer is true even if the settings didn't open.
  return true;
}

// ---------------------------------------------------------------- the end

void UICtrlGame::OnGameFailed(std::string /*reason*/) { OnDefeat(); }
void UICtrlGame::OnDefeat() { m_monster.PlayTopMonsterAnima(TopMonsterRigType::enDefeat); }
// The moves left of a won level become special pieces: no reason to worry.
void UICtrlGame::OnLevelStepInRoleNervous() {
  // There is a second reason: a refresh while the figure calms down would overwrite the success
  // waiting in m_endNervousNext.
  if (LevelManager::Instance().State == board::CurLevelState::Win) return;
  m_monster.RefreshTopMonsterByStepCount(LevelManager::Instance().CurrentLevelLimit());
}

void UICtrlGame::Quit() {
  // Goes first, while the panel and its layer still stand, so that the upper panel is home before
  // the next level uses it.
  FinishGuideTopPanel();
  m_monster.Forget();
  m_prepareAniWaitTimer = m_obstacleGuideTimer = -1;
  uiview->ObstacleGuide_obj.SetActive(false);
  // Moves that were still being counted up are dropped with their timers.
  m_addFive = {};
  m_boosters.Close();
  StopLimitAnimation();
  RemoveTargets();
}

void UICtrlGame::Close() {
  // Comes before the base class closes the window, because Quit works on the view.
  Quit();
  UICtrlBase::Close();
}

void UICtrlGame::OnEnd() {
  // Quit leaves the event panels alone, so they are cleared here, with or without a view. Quit
  // itself reads the view and is skipped when that is gone.
  m_panels.Clear();
  if (uiview) Quit();
}

}  // namespace level
