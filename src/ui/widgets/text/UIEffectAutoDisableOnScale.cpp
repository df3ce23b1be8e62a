/*
 * Compares the node's vertical world scale from frame to frame: a change above threshold switches
 * the effects off, and they come back once delayTime has passed without another.
 */
#include "ui/widgets/text/UIEffectAutoDisableOnScale.h"

#include <cmath>

#include "engine/loop/Time.h"

namespace ui {

void UIEffectAutoDisableOnScale::OnFilled() {
  // The setters raise what is too small: a threshold of 0 becomes 0.001.
  SetThreshold(threshold);
  SetDelayTime(delayTime);
}

void UIEffectAutoDisableOnScale::OnCreated() {
  if (autoFindEffects) ManualRefreshEffects();
}

void UIEffectAutoDisableOnScale::ManualRefreshEffects() {
  m_effects.clear();
  for (engine::MeshEffect* effect : GetNode().AllInChildren<engine::MeshEffect>(true)) {
    m_effects.push_back(effect);
  }
}

void UIEffectAutoDisableOnScale::OnEnabled() { m_lastScaleY = GetNode().WorldScale().y; }

void UIEffectAutoDisableOnScale::OnLate() {
  const float scale = GetNode().WorldScale().y;
  if (std::abs(scale - std::exchange(m_lastScaleY, scale)) > threshold) {
    SwitchOff();
    m_backAt = engine::Time::Scaled() + delayTime;
  } else if (!m_switchedOff.empty() && engine::Time::Scaled() >= m_backAt) {
    SwitchOn();
  }
}

void UIEffectAutoDisableOnScale::SwitchOff() {
  for (const auto& effect : m_effects) {
    // Effects that are off already aren't noted, so SwitchOn wakes only those switched off here,
    // and repeated calls note none twice.
    if (!effect || !effect->IsEnabled()) continue;
    effect->SetEnabled(false);
    m_switchedOff.push_back(effect);
  }
}

void UIEffectAutoDisableOnScale::SwitchOn() {
  for (const auto& effect : std::exchange(m_switchedOff, {})) {
    if (effect) effect->SetEnabled(true);
  }
}

}  // namespace ui
