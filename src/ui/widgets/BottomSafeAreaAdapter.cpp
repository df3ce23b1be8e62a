#include "ui/widgets/BottomSafeAreaAdapter.h"

#include <cmath>

#include "app/device/GameViewport.h"
#include "ui/core/GUIManager.h"
#include "ui/core/UIEvents.h"
#include "ui/core/UIServices.h"

namespace ui {

using app::EventDispatcher;
using engine::On;
using engine::RectTransform;
using engine::Vec2;

void BottomSafeAreaAdapter::OnEnabled() {
  EventDispatcher::AddListener(event::OnBannerReady, On<&BottomSafeAreaAdapter::Apply>(this));
  EventDispatcher::AddListener(event::OnScreenResolutionChanged, On<&BottomSafeAreaAdapter::Apply>(this));
}
void BottomSafeAreaAdapter::OnDisabled() {
  EventDispatcher::RemoveListener(event::OnBannerReady, On<&BottomSafeAreaAdapter::Apply>(this));
  EventDispatcher::RemoveListener(event::OnScreenResolutionChanged, On<&BottomSafeAreaAdapter::Apply>(this));
}

// Always from where its template has it, so that nothing adds up.
void BottomSafeAreaAdapter::Apply() {
  RectTransform* rectangle = RectTransform::Of(GetNode());
  if (!rectangle) return;
  if (!m_origin)
    m_origin = {rectangle->GetAnchoredPosition(), rectangle->OffsetMin(), rectangle->SizeDelta()};
  rectangle->SetSizeDelta(m_origin->size);
  rectangle->SetAnchoredPosition(m_origin->position);

  const Vec2 screen = app::GameViewport::PixelRect().Size();
  const float shape = screen.x >= 1 ? screen.y / screen.x : 0;
  const bool hasBanner = UIServices::Current().IsBannerShown();
  if (hasBanner) {
    ApplyBanner(*rectangle, shape);
  } else if (shape > GUIManager::SCREEN_LONG_RATE) {
    Raise(*rectangle, CustomBottomPosYOffset);
  }
  if (std::exchange(m_hadBanner, hasBanner) != hasBanner) {
    EventDispatcher::Notify(event::OnAdaptBannerEnd, &GetNode());
  }
}

void BottomSafeAreaAdapter::ApplyBanner(RectTransform& rectangle, float shape) const {
  constexpr float kUsualShape = 1.7778f;
  const float height = rectangle.Size().y;
  switch (SizeType) {
    case BannerAdaptSizeType::Smart:
      rectangle.SetHeight(height - GUIManager::BannerOffset);
      break;
    case BannerAdaptSizeType::HalfCustom:
      rectangle.SetHeight(height - SizeOffset);
      break;
    case BannerAdaptSizeType::Custom:
      rectangle.SetSize(BannerSize);
      break;
    case BannerAdaptSizeType::None:
      break;
  }
  if (KeepRelativePos) Raise(rectangle, (height - rectangle.Size().y) / 2);
  switch (PosType) {
    case BannerAdaptPosType::Smart:
      return Raise(rectangle, GUIManager::BannerOffset);
    case BannerAdaptPosType::HalfCustom:
      return Raise(rectangle, PosOffset);
    case BannerAdaptPosType::Custom: {
      const bool isLong = shape > kUsualShape && CustomLongScreenBannerPos != Vec2();
      return rectangle.SetAnchoredPosition(isLong ? CustomLongScreenBannerPos : CustomBannerPos);
    }
    case BannerAdaptPosType::None:
      return;
  }
}

// One that is as high as its parent lets only its lower edge go up.
void BottomSafeAreaAdapter::Raise(RectTransform& rectangle, float by) const {
  const bool isStretched = std::abs(rectangle.AnchorMax().y - rectangle.AnchorMin().y) > 0.01f;
  if (isStretched) {
    rectangle.SetOffsetMin(rectangle.OffsetMin() + Vec2{0, by});
  } else {
    rectangle.SetAnchoredPosition(rectangle.GetAnchoredPosition() + Vec2{0, by});
  }
}

}  // namespace ui
