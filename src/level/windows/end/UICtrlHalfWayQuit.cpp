/*
 * Tells the player what leaving would cost and, once that is confirmed, ends the level as given
 * up. OnShow picks the heart and the text by whether this try costs a life. The give-up button may
 * need two presses: SaveDialogManager can ask for a list of further losses to be shown first, and
 * only the press it agrees to reaches OnGiveUp.
 */
#include "level/windows/end/UICtrlHalfWayQuit.h"

#include "board/map/BoardEvents.h"
#include "config/GameTable.h"
#include "level/LevelManager.h"
#include "level/windows/end/EndPageAdvert.h"
#include "level/windows/end/LossCosts.h"
#include "level/windows/end/SaveDialogManager.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"

namespace level {
namespace {

constexpr int kCostsNothingText = 20218, kNoMoveYetText = 912700;

}  // namespace

void UICtrlHalfWayQuit::RegisterEvent() {
  AddUIClickEvent(uiview->GiveUpBtn, [this] { OnClickGiveUpBtn(); });
}

void UICtrlHalfWayQuit::OnShow() {
  SaveDialogManager::Instance().CheckSaveDialogWindow(uiview->SaveDialog_rect.Get());
  const bool costsLife = rewards::LifeManager::Instance().HasTryCostLife();
  uiview->BreakHeartAnim.SetActive(true);
  uiview->Describe.SetActive(true);
  uiview->SaveDialogTargetBoard.SetActive(false);
  uiview->InfiniteObj.SetActive(!costsLife);
  uiview->FullHeartObj.SetActive(!costsLife);
  uiview->BrokenHeartObj.SetActive(costsLife);
  std::string costs = WhatLosingCosts();
  // The extra line comes only when there is a loss to name and no move was made: at CurUseStep 0
  // it stands above the costs, from 1 on the costs stand alone.
  if (!costs.empty() && LevelManager::Instance().CurUseStep() < 1) {
    costs = config::GameTable::GetStr(kNoMoveYetText) + "\n" + costs;
  }
  uiview->Describe->SetString(costs.empty() ? config::GameTable::GetStr(kCostsNothingText) : costs);
  if (costsLife && uiview->BreakHeartAnim) uiview->BreakHeartAnim->Play("anim_halfwayquit_breakheart");
}

void UICtrlHalfWayQuit::OnClickGiveUpBtn() {
  if (SaveDialogManager::Instance().CheckGiveUp()) return OnGiveUp();
  IsClosing = true;  // until it was read
  uiview->BreakHeartAnim.SetActive(false);
  uiview->Describe.SetActive(false);
  uiview->SaveDialogTargetBoard.SetActive(true);
  uiview->LostLife.SetActive(rewards::LifeManager::Instance().HasTryCostLife());
  uiview->Title->SetString(SaveDialogManager::kLeaveAnywayText);
  // IsClosing stays raised for kReadFirst, then falls so that the window can be used again.
  RegisterTimer(SaveDialogManager::kReadFirst, [this] { IsClosing = false; });
}

// The level counts as lost; what follows stands in level/EndOfLevel.cpp.
void UICtrlHalfWayQuit::OnGiveUp() {
  player::User::Instance().IsAddLevelTimesUse = false;
  // The callback captures nothing of this window, since Destroy below may have ended it before the
  // callback runs.
  ShowAdvertBefore(EndPage::Failed, [] {
    // The state is set before the event goes out, so that those who hear it already find GiveUp.
    LevelManager::Instance().State = board::CurLevelState::GiveUp;
    core::EventDispatcher::Notify(board::event::GameFailed, "exit");
  });
  Destroy();
}

}  // namespace level
