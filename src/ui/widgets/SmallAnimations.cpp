/*
 * Runs the small movements of templates: parts that grow one after another, pictures chosen by
 * number, and a tick that is drawn in. The growing parts share one clock, which Begin resets and
 * OnFixed advances until the last curve is over; only then is the waiting callback called.
 */
#include "ui/widgets/SmallAnimations.h"

#include <algorithm>

#include "assets/ResourcePool.h"
#include "core/utils/Objects.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Time.h"
#include "engine/motion/Animation.h"
#include "engine/ui/Image.h"

namespace ui {

void CommonScaleAniController::Begin() {
  m_time = 0;
  // With no parts it has ended already, and the next OnFixed calls back.
  m_isEnded = AniCurves.empty();
  for (const auto& part : AniCurves) {
    if (part.Obj) part.Obj->SetLocalScale(0);
  }
}

void CommonScaleAniController::PlayOpenAnimation(std::function<void()> animEndCallBack) {
  m_animEndCallBack = std::move(animEndCallBack);
  if (m_isEnded) Begin();
}

// A part that was destroyed meanwhile keeps nobody waiting.
void CommonScaleAniController::OnFixed() {
  if (!m_isEnded) {
    m_time += engine::Time::Delta();
    float begin = 0, end = 0;
    for (const auto& part : AniCurves) {
      // Intervals add up. Two parts with 0.2 each and curves of 0.5 begin at 0.2 and 0.4 and end
      // at 0.7 and 0.9.
      begin += part.IntervalTime;
      end = std::max(end, begin + part.ScaleCurve.Length());
      if (part.Obj && m_time >= begin) part.Obj->SetLocalScale(part.ScaleCurve.Evaluate(m_time - begin));
    }
    m_isEnded = m_time >= end;
  }
  if (!m_isEnded) return;
  // Emptied before the call, so it runs once and may itself set a new callback.
  if (const auto call = std::exchange(m_animEndCallBack, nullptr)) call();
}

void SpriteAnimation::SetFrame(int frame) {
  if (frames.empty()) return;
  animationFrame = std::clamp(frame, 0, FrameCount() - 1);
  const auto& sprite = frames[size_t(animationFrame)];
  // A SpriteRenderer goes before an Image when the node has both.
  if (auto* renderer = GetNode().Get<engine::SpriteRenderer>()) {
    renderer->sprite = sprite;
  } else if (auto* image = GetNode().Get<engine::Image>()) {
    image->sprite = sprite;
  }
}

void UICommonTick::SetTickActive(bool isActive) {
  core::Utils::SetObjActive(TickObj, isActive);
  if (TickRoot) TickRoot->GetNode().SetActive(false);
}

float UICommonTick::PlayTickAnim(float speed) {
  if (!TickRoot) return 0;
  TickRoot->GetNode().SetActive(true);
  if (!m_tick) m_tick = assets::ResourceUIPool::Instance().Pop(TICKANIM, &TickRoot->GetNode());
  auto* animation = m_tick ? m_tick->GetInChildren<engine::Animation>(true) : nullptr;
  // Also keeps the division below from a speed of zero.
  if (!animation || speed <= 0) return 0;
  m_tick->SetActive(true);
  const float length = animation->Play(COMMONCHECK);
  if (auto* state = animation->State(COMMONCHECK)) state->speed = speed;
  // A clip of 1 second at speed 2 takes 0.5.
  return length / speed;
}

}  // namespace ui
