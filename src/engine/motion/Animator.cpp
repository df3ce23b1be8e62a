/*
 * Runs one current state per layer. Update takes the transitions that hold, moves each layer's
 * clip on and calls its events, then shows all layers together through m_player. Play enters a
 * state for callers, transitions and events alike, and finds its clip through ClipOf. Parameters
 * belong to the whole component, so a trigger used up by one layer is already back at 0 for the
 * layers after it.
 */
#include "engine/motion/Animator.h"

#include <algorithm>

#include "engine/base/Handler.h"
#include "engine/motion/LoopClock.h"

namespace engine {
namespace {

HandlerList<float> s_animators;
// Play makes all layers up to the number asked for, so this bounds m_layers; 15 is the highest it
// accepts.
constexpr int kMostLayers = 16;

}  // namespace

void Animator::AdvanceAll(float seconds) { s_animators.Notify("animator", seconds); }

void Animator::OnEnabled() {
  s_animators.Add(On<&Animator::Update>(this));
  if (!states.empty() && CurrentState().name.empty()) Play(states.front().name);
}

void Animator::OnDisabled() {
  s_animators.Remove(On<&Animator::Update>(this));
  // Begins anew when it comes back; without a first state, what loops goes on.
  for (Layer& line : m_layers) {
    if (!states.empty() || !line.clip || line.clip->wrap != ClipWrap::Loop) line = {};
  }
  m_player.RestoreAll();
}

// Each choice overrides the one before: the name itself, the state's clip, then the one from
// SetClip. The speed is written only when a state of that name is listed, so the caller must have
// set a default.
Asset<AnimationClip> Animator::ClipOf(std::string_view name, float* stateSpeed) const {
  std::string_view clip = name;
  for (const AnimatorState& state : states) {
    if (state.name != name) continue;
    if (!state.clip.empty()) clip = state.clip;
    if (stateSpeed) *stateSpeed = state.speed;
  }
  if (auto set = m_clips.find(name); set != m_clips.end()) clip = set->second;
  return Load<AnimationClip>(clip);
}

bool Animator::HasState(std::string_view name) const {
  if (states.empty()) return Content::Find(std::string(AnimationClip::Folder).append(name)).has_value();
  return std::any_of(states.begin(), states.end(), [&](const auto& state) { return state.name == name; });
}

void Animator::Play(std::string_view state, int layer, float normalizedTime) {
  if (!HasState(state) || layer < 0 || layer >= kMostLayers) return;
  if (m_layers.size() <= size_t(layer)) m_layers.resize(size_t(layer) + 1);
  Layer& line = m_layers[size_t(layer)];
  // Has to come before the line is overwritten, or parts that only the old clip moves would stay
  // where it left them.
  if (line.clip) m_player.Restore(*line.clip);
  line = {std::string(state)};
  line.clip = ClipOf(state, &line.speed);
  // A normalizedTime of 0.5 starts a clip of 0.4 seconds at 0.2.
  line.time = line.clip ? normalizedTime * line.clip->length : 0;
  Show();
}

Animator::StateInfo Animator::CurrentState(int layer) const {
  if (layer < 0 || size_t(layer) >= m_layers.size()) return {};
  const Layer& line = m_layers[size_t(layer)];
  float length = line.clip ? line.clip->length : 0;
  // Without a clip or a length the state counts as played to its end, so a transition with atEnd
  // does not wait forever.
  return {line.state, length, length > 0 ? line.time / length : 1};
}

std::string Animator::ClipName(int layer) const {
  bool plays = layer >= 0 && size_t(layer) < m_layers.size() && m_layers[size_t(layer)].clip;
  return plays ? m_layers[size_t(layer)].clip->Name() : std::string();
}

void Animator::SetClip(std::string_view state, std::string_view clip) {
  m_clips.insert_or_assign(std::string(state), std::string(clip));
  for (Layer& line : m_layers) {
    if (line.state != state) continue;
    if (line.clip) m_player.Restore(*line.clip);
    // Time and speed stay, so the new clip goes on from the same second, and it is seen with the
    // next Show.
    line.clip = ClipOf(state, nullptr);
  }
}

Animator::Value& Animator::Parameter(std::string_view name) {
  auto at = m_parameters.find(name);
  return at != m_parameters.end() ? at->second : m_parameters[std::string(name)];
}

float Animator::GetFloat(std::string_view name) const {
  auto at = m_parameters.find(name);
  return at != m_parameters.end() ? at->second.value : 0;
}

void Animator::TakeTransitions() {
  for (size_t i = 0; i < m_layers.size(); ++i) {
    for (const AnimatorTransition& way : transitions) {
      const StateInfo now = CurrentState(int(i));
      // A way from anywhere is skipped in the state it leads to, or it would start that state
      // again at each step.
      if (way.from.empty() ? now.IsName(way.to) : !now.IsName(way.from)) continue;
      if (way.atEnd && now.normalizedTime < 1) continue;
      // Asked last, so that a trigger is not used up while from or atEnd still holds the
      // transition back.
      if (!way.when.empty()) {
        Value& value = Parameter(way.when);
        if (value.value != way.is) continue;
        if (value.isTrigger) value.value = 0;
      }
      Play(way.to, int(i));
      // A layer takes one transition a step, the first in the list that holds.
      break;
    }
  }
}

void Animator::Update(float seconds) {
  Ref<Animator> self = this;
  TakeTransitions();
  for (size_t i = 0; i < m_layers.size(); ++i) {  // an event may play another state
    Layer& line = m_layers[i];
    if (!line.clip) continue;
    // Set back before from is taken, so that both times given to CallEvents count from the same
    // start.
    if (line.clip->wrap == ClipWrap::Loop) line.time = SetBackByRounds(line.time, line.clip->length);
    float from = line.time;
    line.time += seconds * speed * line.speed;
    // An event may call Play, which can replace this clip or move m_layers, so the clip is held
    // here and line is not used after the call.
    Asset<AnimationClip> clip = line.clip;
    m_player.CallEvents(*clip, clip->wrap == ClipWrap::Loop, from, line.time);
    if (!self) return;
  }
  Show();
}

void Animator::Show() {
  for (const Layer& line : m_layers) {
    if (line.clip) m_player.Add(*line.clip, ClipPlayer::ShownTime(*line.clip, line.clip->wrap, line.time));
  }
  m_player.Show();
}

}  // namespace engine
