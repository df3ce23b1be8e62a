/*
 * Reports the pop-up when it is shown, with the source its opener gave.
 */
#include "net/offline/UICtrlConnectionLost.h"
#include "analytics/Report.h"

namespace net {

void UICtrlConnectionLost::OnShow() {
  analytics::Report("NetworkError_Popup_Show", {{"popup_from", m_data.OpenType}});
}

}  // namespace net
