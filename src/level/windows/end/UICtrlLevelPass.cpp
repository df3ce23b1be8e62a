#include "level/windows/end/UICtrlLevelPass.h"

#include "app/device/AudiosManager.h"
#include "board/map/BoardEvents.h"
#include "player/User.h"
#include "player/UserPrefs.h"

namespace level {
namespace {
constexpr int kPassAudio = 266;
constexpr char kPassClip[] = "woman_levelpass_win";
}  // namespace

void UICtrlLevelPass::RegisterEvent() {
  AddEvent(board::event::OnTapSkipComplete, ui::On<&UICtrlLevelPass::Destroy>(this));
}

// The clip ends with nothing to be seen, so the bonus can be watched.
void UICtrlLevelPass::OnShow() {
  const bool hasAddedMoves = player::User::Instance().CurLevelGetExtraStepCount > 0;
  uiview->FirstPassText_obj.SetActive(player::UserPrefs::IsFirstWin() && !hasAddedMoves);
  app::AudiosManager::Instance().PlayOneShot(kPassAudio);
  PlayRootAnimation(kPassClip, [this] { Destroy(); });
}

}  // namespace level
