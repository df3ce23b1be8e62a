/*
 * Runs the window that asks before a level is left halfway. Both ways out set FinalCloseStype and
 * meet in OnCloseEnd, where only giving up leads on to the advert and the lost level. IsClosing
 * locks the buttons, both for good when a choice is made and for a moment when a further warning
 * is shown. Closing just destroys the window and leaves the level as it was.
 */
#include "level/windows/UICtrlHalfWayQuit.h"

#include "board/BoardEvents.h"
#include "level/LevelManager.h"
#include "level/windows/EndPageAdvert.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelServices.h"
#include "level/windows/SaveDialogManager.h"
#include "player/User.h"

namespace level {
namespace {

using engine::On;
using Looks = WindowLooks<UICtrlHalfWayQuit, UICtrlHalfWayQuitNormal, UICtrlHalfWayQuitHardLevel,
                          UICtrlHalfWayQuitSuperHardLevel, UICtrlHalfWayQuitOneHitWinLevel>;

constexpr int kKeepsLifeText = 20218, kLosesLifeText = 20219;

}  // namespace

UICtrlHalfWayQuit* UICtrlHalfWayQuit::OpenUI() { return Looks::Open(); }

void UICtrlHalfWayQuit::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlHalfWayQuit::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->BlackBackBtn, On<&UICtrlHalfWayQuit::OnClickCloseBtn>(this));
  AddUIClickEvent(uiview->CloseBtn, On<&UICtrlHalfWayQuit::OnClickCloseBtn>(this));
  AddUIClickEvent(uiview->GiveUpBtn, On<&UICtrlHalfWayQuit::OnClickGiveUpBtn>(this));
}

void UICtrlHalfWayQuit::Show() {
  UICtrlBase::Show();
  SaveDialogManager::Instance().CheckSaveDialogWindow(uiview->SaveDialog_rect.Get());
  InitUI();
  PlayOpenAnim();
  // Unlocks the buttons for a new showing; they still wait for the opening to end.
  IsClosing = false;
}

void UICtrlHalfWayQuit::InitUI() {
  const bool isUnlimited = LevelServices::Current().IsUnlimitLife();
  uiview->BreakHeartAnim.SetActive(true);
  uiview->Describe.SetActive(true);
  uiview->SaveDialogTargetBoard.SetActive(false);
  // With unlimited lives the heart stays whole and the text says that none is lost; otherwise the
  // broken heart is shown and its animation played.
  uiview->InfiniteObj.SetActive(isUnlimited);
  uiview->FullHeartObj.SetActive(isUnlimited);
  uiview->BrokenHeartObj.SetActive(!isUnlimited);
  uiview->Describe->SetString(isUnlimited ? kKeepsLifeText : kLosesLifeText);
  if (!isUnlimited && uiview->BreakHeartAnim) uiview->BreakHeartAnim->Play("anim_halfwayquit_breakheart");
}

void UICtrlHalfWayQuit::OnClickCloseBtn() {
  if (IsOpening() || IsClosing) return;
  IsClosing = true;
  FinalCloseStype = CloseType::Close;
  OnCloseEnd();
}

bool UICtrlHalfWayQuit::AndroidBackPressed() {
  OnClickCloseBtn();
  return true;
}

void UICtrlHalfWayQuit::OnClickGiveUpBtn() {
  if (IsOpening() || IsClosing) return;
  IsClosing = true;
  // If CheckGiveUp says no, the click only swaps the heart for the board with what would be lost.
  // IsClosing stays true for kReadFirst, so a quick second tap can't give up unread; a later click
  // asks CheckGiveUp again.
  if (SaveDialogManager::Instance().CheckGiveUp()) return OnGiveUp();
  uiview->BreakHeartAnim.SetActive(false);
  uiview->Describe.SetActive(false);
  uiview->SaveDialogTargetBoard.SetActive(true);
  RegisterTimer(SaveDialogManager::kReadFirst, [this] { IsClosing = false; });
}

void UICtrlHalfWayQuit::OnGiveUp() {
  FinalCloseStype = CloseType::GiveUpBtn;
  player::User::Instance().IsAddLevelTimesUse = false;
  OnCloseEnd();
}

void UICtrlHalfWayQuit::OnCloseEnd() {
  // The window is destroyed right after this, perhaps before the advert ends. CloseBtnTrigger is
  // static and needs no window, so it can still run then.
  if (FinalCloseStype == CloseType::GiveUpBtn) ShowAdvertBefore(EndPage::Failed, &CloseBtnTrigger);
  Destroy();
}

// The level counts as lost; what follows belongs to whoever ends levels.
void UICtrlHalfWayQuit::CloseBtnTrigger() {
  // Set before the event goes out, so that a listener finds the level already given up.
  LevelManager::Instance().State = board::CurLevelState::GiveUp;
  app::EventDispatcher::Notify(board::event::GameFailed, "exit");
  player::User::Instance().LevelTimesUse = -1;  // reported; it says nothing of a level that was played
}

void UICtrlHalfWayQuit::DestroyImmediately() {
  // CheckDestroy is called only if there is a view, which the save dialog was put into.
  if (IsViewValid()) SaveDialogManager::Instance().CheckDestroy();
  UICtrlBase::DestroyImmediately();
}

}  // namespace level
