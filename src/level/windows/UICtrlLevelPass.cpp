/*
 * Plays a sound and a clip over the won level and then removes itself, needing no click from the
 * player.
 */
#include "level/windows/UICtrlLevelPass.h"

#include "board/BoardEvents.h"
#include "db/UserPrefs.h"
#include "level/windows/LevelWindowEvents.h"
#include "ui/core/UIServices.h"

namespace level {
namespace {
constexpr int kPassAudio = 266;
constexpr char kPassClip[] = "woman_levelpass_win";
}  // namespace

UICtrlLevelPass* UICtrlLevelPass::OpenUI() { return ui::GUIManager::Instance().OpenUI<UICtrlLevelPass>(); }

void UICtrlLevelPass::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlLevelPass::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  // Either event ends the cheer before its clip is over, for instance when the player taps to
  // skip.
  AddEvent(event::OnHideLevelPassPanel, ui::On<&UICtrlLevelPass::Destroy>(this));
  AddEvent(board::event::OnTapSkipComplete, ui::On<&UICtrlLevelPass::Destroy>(this));
}

// The clip ends with nothing to be seen, so the bonus can be watched.
void UICtrlLevelPass::Show() {
  UICtrlBase::Show();
  // Set at each showing, as the view's own state may not match this win.
  uiview->FirstPassText_obj.SetActive(db::UserPrefs::IsFirstWin());
  ui::UIServices::Current().PlaySound(kPassAudio);
  PlayRootAnimation(kPassClip, [this] { Destroy(); });
}

}  // namespace level
