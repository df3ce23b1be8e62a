/*
 * The play button answers by opening the system's notification settings; the window's end is
 * reported to the same manager.
 */
#include "home/permissions/UICtrlNotificationGuide.h"

#include "home/permissions/ATTAndNotificationGuideManager.h"

namespace home {

void UICtrlNotificationGuide::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn_btn, [this] {
    Answer([] { ATTAndNotificationGuideManager::Instance().OpenNotificationSystemSettings(); });
  });
}

void UICtrlNotificationGuide::OnEnd() {
  ATTAndNotificationGuideManager::Instance().OnNotificationGuideClosed();
}

}  // namespace home
