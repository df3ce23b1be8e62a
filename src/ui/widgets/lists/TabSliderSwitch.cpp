/*
 * Switches between on and off, with a clip in between. Switch picks the target and plays its clip,
 * OnFixed counts down the clip's length, and Arrive sets the final state and then calls the
 * listener. SetTabState sets a state directly and calls nobody; during a change it also ends that
 * change, so its listener isn't called.
 */
#include "ui/widgets/lists/TabSliderSwitch.h"

#include "core/utils/Objects.h"
#include "engine/loop/Time.h"

namespace ui {

void TabSliderSwitch::Init(bool on, EnSliderType type, ChangedAct changedAct, std::string toOnClipName,
                           std::string toOffClipName, float offPosX, float onPosX) {
  m_toOnClipName = std::move(toOnClipName);
  m_toOffClipName = std::move(toOffClipName);
  m_offPosX = offPosX;
  m_onPosX = onPosX;
  m_changedAct = std::move(changedAct);
  MyState = type;
  if (Btn) Btn->Add([this](engine::Node*) { Switch(); });
  SetTabState(on);
}

void TabSliderSwitch::OnQuit() {
  m_changedAct = nullptr;
  if (Btn) Btn->Remove();
}

void TabSliderSwitch::SetTabState(bool isOn) {
  if (m_mainState == State::Changing && Root_ani) Root_ani->Stop();
  m_mainState = isOn ? State::On : State::Off;
  if (Slider_rect) {
    Slider_rect->SetAnchoredPosition({isOn ? m_onPosX : m_offPosX, Slider_rect->GetAnchoredPosition().y});
  }
  core::Utils::SetObjActive(On_obj, isOn);
  core::Utils::SetObjActive(Off_obj, !isOn);
}

void TabSliderSwitch::Switch() {
  // Taps during a change are ignored, so the target stays the one that is playing.
  if (m_mainState == State::Changing) return;
  m_target = m_mainState == State::Off;
  std::string clip = m_target ? m_toOnClipName : m_toOffClipName;
  if (Root_ani && !Root_ani->Has(clip)) clip = m_target ? DEFAULT_TO_ON_CLIP_NAME : DEFAULT_TO_OFF_CLIP_NAME;
  // Without an animation the length is 0, and the switch arrives within this call.
  m_timeLeft = Root_ani ? Root_ani->Play(clip) : 0;
  m_mainState = State::Changing;
  if (m_timeLeft <= 0) Arrive();
}

void TabSliderSwitch::OnFixed() {
  if (m_mainState != State::Changing) return;
  m_timeLeft -= engine::Time::Delta();
  if (m_timeLeft <= 0) Arrive();
}

void TabSliderSwitch::Arrive() {
  SetTabState(m_target);
  // The copy keeps the function alive if it calls OnQuit or Init, which replace the member.
  if (const ChangedAct call = m_changedAct) call(m_target, MyState);
}

}  // namespace ui
