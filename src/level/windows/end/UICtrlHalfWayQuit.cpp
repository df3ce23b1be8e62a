#include "level/windows/end/UICtrlHalfWayQuit.h"

#include "board/map/BoardEvents.h"
#include "level/LevelManager.h"
#include "level/windows/end/EndPageAdvert.h"
#include "level/windows/end/SaveDialogManager.h"
#include "level/windows/LevelServices.h"
#include "player/User.h"

namespace level {
namespace {

constexpr int kKeepsLifeText = 20218, kLosesLifeText = 20219, kNoMoveYetText = 912700;

}  // namespace

void UICtrlHalfWayQuit::RegisterEvent() {
  AddUIClickEvent(uiview->GiveUpBtn, [this] { OnClickGiveUpBtn(); });
}

void UICtrlHalfWayQuit::OnShow() {
  SaveDialogManager::Instance().CheckSaveDialogWindow(uiview->SaveDialog_rect.Get());
  const bool isUnlimited = LevelServices::Current().IsUnlimitLife();
  uiview->BreakHeartAnim.SetActive(true);
  uiview->Describe.SetActive(true);
  uiview->SaveDialogTargetBoard.SetActive(false);
  uiview->InfiniteObj.SetActive(isUnlimited);
  uiview->FullHeartObj.SetActive(isUnlimited);
  uiview->BrokenHeartObj.SetActive(!isUnlimited);
  const bool hasMoved = LevelManager::Instance().CurUseStep() > 0;
  uiview->Describe->SetString(isUnlimited ? kKeepsLifeText : hasMoved ? kLosesLifeText : kNoMoveYetText);
  if (!isUnlimited && uiview->BreakHeartAnim) uiview->BreakHeartAnim->Play("anim_halfwayquit_breakheart");
}

void UICtrlHalfWayQuit::OnClickGiveUpBtn() {
  if (SaveDialogManager::Instance().CheckGiveUp()) return OnGiveUp();
  IsClosing = true;  // until it was read
  uiview->BreakHeartAnim.SetActive(false);
  uiview->Describe.SetActive(false);
  uiview->SaveDialogTargetBoard.SetActive(true);
  RegisterTimer(SaveDialogManager::kReadFirst, [this] { IsClosing = false; });
}

// The level counts as lost; what follows belongs to whoever ends levels.
void UICtrlHalfWayQuit::OnGiveUp() {
  player::User::Instance().IsAddLevelTimesUse = false;
  ShowAdvertBefore(EndPage::Failed, [] {
    LevelManager::Instance().State = board::CurLevelState::GiveUp;
    app::EventDispatcher::Notify(board::event::GameFailed, "exit");
    player::User::Instance().LevelTimesUse = -1;  // reported; it says nothing of a level that was played
  });
  Destroy();
}

void UICtrlHalfWayQuit::OnEnd() { SaveDialogManager::Instance().CheckDestroy(); }

}  // namespace level
