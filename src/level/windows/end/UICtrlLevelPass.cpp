#include "level/windows/end/UICtrlLevelPass.h"

#include "board/map/BoardEvents.h"
#include "db/UserPrefs.h"
#include "ui/core/UIServices.h"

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
  uiview->FirstPassText_obj.SetActive(db::UserPrefs::IsFirstWin());
  ui::UIServices::Current().PlaySound(kPassAudio);
  PlayRootAnimation(kPassClip, [this] { Destroy(); });
}

}  // namespace level
