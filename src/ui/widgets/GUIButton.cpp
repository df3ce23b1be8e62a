/*
 * Brings a tap to a single callback, with sound, vibration and a shrinking animation around it.
 * Clicks arrive from the button's own Clicked list or from a UIEventListener, and both ways end in
 * OnListenerClick, which calls the callback. Both forms of Add write the same callback field, so
 * the later one replaces the earlier.
 */
#include "ui/widgets/GUIButton.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "ui/core/OwnedTap.h"
#include "ui/popups/CommonAnimationManager.h"

namespace ui {

void GUIButton::Add(Callback onClick) {
  // Both are null unless the callable held is an OwnedTap, so the message comes only when two
  // known owners differ. The same owner may replace its answer silently.
  const auto *before = callback.target<OwnedTap>(), *now = onClick.target<OwnedTap>();
  if (before && now && before->owner != now->owner)
    engine::LogError(GetNode().Name() + " had another answer to a tap, and loses it");
  callback = std::move(onClick);
  Clicked.Add(engine::On<&GUIButton::OnButtonClick>(this));
}

void GUIButton::Remove() {
  Clicked.Remove(engine::On<&GUIButton::OnButtonClick>(this));
  callback = nullptr;
}

void GUIButton::Add(UIEventListener& listener, Callback onClick) {
  callback = std::move(onClick);
  listener.onClick.Add(engine::On<&GUIButton::OnListenerClick>(this));
}

void GUIButton::Remove(UIEventListener& listener) {
  // The callback stays set; only the Remove without a listener clears it.
  listener.onClick.Remove(engine::On<&GUIButton::OnListenerClick>(this));
}

void GUIButton::OnButtonClick() {
  // Vibration belongs to this way only: a click through a listener gives the sound alone.
  if (PlaySound) app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::Click);
  OnListenerClick(&GetNode());
}

void GUIButton::OnListenerClick(engine::Node* obj) {
  if (PlaySound) app::AudiosManager::Instance().PlayOneShot(m_UIClickAudio);
  // A copy, since the callback may remove itself.
  if (Callback call = callback) call(obj);
}

float GUIButton::ScaleDuration() const { return CommonAnimationManager::ScaleTime; }

float GUIButton::SimulateClickAnimation() {
  const float seconds = ScaleDuration();
  engine::TweenScale(&GetNode(), CommonAnimationManager::ShrinkScale, seconds).OnComplete([this, seconds] {
    CommonAnimationManager::Instance().AnimateToNormal(&GetNode(), seconds);
  });
  // Shrinking and growing back take one duration each, so a ScaleDuration of 0.05 returns 0.1. The
  // call itself returns at once.
  return 2 * seconds;
}

engine::Task<> GUIButtonCustomScale::SimulateClickAnimation(float holdTime, engine::CancelToken owner) {
  const engine::Ref<engine::Node> button = &GetNode();
  const float seconds = customScaleDuration;
  CommonAnimationManager::Instance().AnimateToShrink(button, seconds);
  // The wait covers the shrinking and the hold. With 0.05 and a hold of 0.2 the button grows back
  // after 0.25 seconds, and the task ends after 0.3; a negative hold counts as 0.
  co_await engine::Seconds(seconds + std::max(0.0f, holdTime), owner);
  CommonAnimationManager::Instance().AnimateToNormal(button, seconds);
  co_await engine::Seconds(seconds, owner);
}

void GUIButton::OnPointerDown(engine::PointerEvent& event) {
  if (isPlayScaleAnim) CommonAnimationManager::Instance().AnimateToShrink(&GetNode(), ScaleDuration());
  // The base class gets the event whether or not the button shrinks.
  Button::OnPointerDown(event);
}

void GUIButton::OnPointerUp(engine::PointerEvent& event) {
  if (isPlayScaleAnim) CommonAnimationManager::Instance().AnimateToNormal(&GetNode(), ScaleDuration());
  Button::OnPointerUp(event);
}

}  // namespace ui
