#include "home/icons/UICtrlCollectAnimMask.h"

namespace home {

using core::EventDispatcher;

void UICtrlCollectAnimMask::RegisterEvent() {
  AddUIClickEvent(uiview->Mask_obj, [] { EventDispatcher::Notify(event::OnClickCollectAniMaskBtn); });
  AddEvent(event::OnCollectIconOver, engine::On<&UICtrlCollectAnimMask::Destroy>(this));
}

// The icons have come to rest by then.
void UICtrlCollectAnimMask::OnShow() {
  constexpr float kBeforeStart = 0.1f;
  RegisterTimer(kBeforeStart, [] { EventDispatcher::Notify(event::OnCollectIconAnimStart); });
}

bool UICtrlCollectAnimMask::AndroidBackPressed() {
  EventDispatcher::Notify(event::OnClickCollectAniMaskBtn);
  return true;
}

}  // namespace home
