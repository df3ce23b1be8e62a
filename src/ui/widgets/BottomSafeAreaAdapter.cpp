#include "ui/widgets/BottomSafeAreaAdapter.h"

#include <cmath>

#include "app/device/GameViewport.h"
#include "ui/core/GUIManager.h"
#include "ui/core/UIEvents.h"

namespace ui {

using core::EventDispatcher;
using engine::On;
using engine::RectTransform;
using engine::Vec2;

void BottomSafeAreaAdapter::OnEnabled() {
  Apply();
  EventDispatcher::AddListener(event::OnScreenResolutionChanged, On<&BottomSafeAreaAdapter::Apply>(this));
}
void BottomSafeAreaAdapter::OnDisabled() {
  EventDispatcher::RemoveListener(event::OnScreenResolutionChanged, On<&BottomSafeAreaAdapter::Apply>(this));
}

// Always from where its template has it, so that nothing adds up.
void BottomSafeAreaAdapter::Apply() {
  RectTransform* rectangle = RectTransform::Of(GetNode());
  if (!rectangle) return;
  if (!m_origin) m_origin = {rectangle->GetAnchoredPosition(), rectangle->SizeDelta()};
  rectangle->SetSizeDelta(m_origin->size);
  rectangle->SetAnchoredPosition(m_origin->position);

  const Vec2 screen = app::GameViewport::PixelRect().Size();
  if (screen.x < 1 || screen.y / screen.x <= GUIManager::SCREEN_LONG_RATE) return;
  // One that is as high as its parent lets only its lower edge go up.
  const Vec2 up{0, CustomBottomPosYOffset};
  const bool isStretched = std::abs(rectangle->AnchorMax().y - rectangle->AnchorMin().y) > 0.01f;
  if (isStretched) {
    rectangle->SetOffsetMin(rectangle->OffsetMin() + up);
  } else {
    rectangle->SetAnchoredPosition(rectangle->GetAnchoredPosition() + up);
  }
}

}  // namespace ui
