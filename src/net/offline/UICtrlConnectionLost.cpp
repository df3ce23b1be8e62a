#include "net/offline/UICtrlConnectionLost.h"

#include "player/PlayerServices.h"

namespace net {

void UICtrlConnectionLost::OnShow() {
  player::PlayerServices::Current().Report("NetworkError_Popup_Show", {{"popup_from", m_data.OpenType}});
}

}  // namespace net
