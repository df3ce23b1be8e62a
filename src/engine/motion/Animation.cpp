/*
 * Plays named clips on a node, with one state for each, made by loading the clip when State first
 * needs it. AdvanceAll reaches the enabled components through s_animations. Advance moves their
 * enabled states on and calls the events passed, then Sample gives all enabled clips to m_player
 * before one Show, which is how layers add up. States that have run out are turned off only after
 * that showing, and the queue moves on once nothing plays.
 */
#include "engine/motion/Animation.h"

#include <algorithm>

#include "engine/base/Handler.h"
#include "engine/motion/LoopClock.h"

namespace engine {
namespace {

HandlerList<float> s_animations;

}  // namespace

void Animation::AdvanceAll(float seconds) { s_animations.Notify("animation", seconds); }

void Animation::OnEnabled() {
  s_animations.Add(On<&Animation::Advance>(this));
  // A loop left enabled by OnDisabled goes on from its time and is not started anew.
  if (playAutomatically && !IsPlaying()) Play();
}

void Animation::OnDisabled() {
  s_animations.Remove(On<&Animation::Advance>(this));
  for (auto& state : m_states) {  // what loops goes on when it comes back
    ClipWrap way = WrapOf(*state);
    state->enabled = state->enabled && (way == ClipWrap::Loop || way == ClipWrap::PingPong);
  }
  m_queue.clear();
  m_player.RestoreAll();
}

bool Animation::Has(std::string_view name) const {
  if (name.empty()) return false;
  for (const auto& state : m_states) {
    if (state->name == name) return true;
  }
  // A filled list keeps other names from being loaded, but states put in by AddClip were already
  // found above.
  if (!clips.empty() && std::find(clips.begin(), clips.end(), name) == clips.end()) return false;
  return Content::Find(std::string(AnimationClip::Folder).append(name)).has_value();
}

AnimationState* Animation::State(std::string_view name) {
  for (const auto& state : m_states) {
    if (state->name == name) return state.get();
  }
  auto found = Has(name) ? Load<AnimationClip>(name) : nullptr;
  if (!found) return nullptr;
  AddClip(std::move(found), std::string(name));
  return m_states.back().get();
}

// Replaces a state of the same name, so a pointer got from State earlier must not be used
// afterwards. The new state goes last, where State looks for it.
void Animation::AddClip(Asset<AnimationClip> added, std::string name) {
  std::erase_if(m_states, [&](const auto& state) { return state->name == name; });
  m_states.push_back(std::make_unique<AnimationState>());
  m_states.back()->name = std::move(name);
  m_states.back()->clip = std::move(added);
}

float Animation::Length(std::string_view name) const {
  for (const auto& state : m_states) {
    if (state->name == name) return state->Length();
  }
  return Has(name) ? ClipLength(name) : 0;
}

float Animation::Play(std::string_view name) {
  if (name.empty()) name = clip.empty() && !clips.empty() ? clips.front() : clip;
  AnimationState* wanted = State(name);
  if (!wanted) return 0;
  for (const auto& state : m_states) {
    if (!state->enabled || state->layer != wanted->layer) continue;
    state->enabled = false;
    m_player.Restore(*state->clip);  // cut short, it gives back what it has moved
  }
  m_queue.clear();
  wanted->time = 0;
  wanted->enabled = true;
  Sample();
  return wanted->Length();
}

void Animation::PlayQueued(std::string_view name) {
  // A clip on any layer holds the name back, since all layers share one queue.
  if (IsPlaying())
    m_queue.emplace_back(name);
  else
    Play(name);
}

void Animation::Stop() {
  m_queue.clear();
  for (const auto& state : m_states) {
    if (state->enabled) Stop(state->name);
  }
}

void Animation::Stop(std::string_view name) {
  for (const auto& state : m_states) {
    if (state->name != name || !state->enabled) continue;
    state->enabled = false;
    state->time = 0;
    m_player.Restore(*state->clip);
    return Sample();  // what others do to the same parts
  }
}

void Animation::Rewind() {
  for (const auto& state : m_states) state->time = 0;
}

void Animation::Rewind(std::string_view name) {
  for (const auto& state : m_states) {
    if (state->name == name) state->time = 0;
  }
}

bool Animation::IsPlaying() const {
  return std::any_of(m_states.begin(), m_states.end(), [](const auto& state) { return state->enabled; });
}

bool Animation::IsPlaying(std::string_view name) const {
  return std::any_of(m_states.begin(), m_states.end(),
                     [&](const auto& state) { return state->enabled && state->name == name; });
}

ClipWrap Animation::WrapOf(const AnimationState& state) const {
  for (ClipWrap each : {state.wrap, state.clip->wrap, wrap}) {
    if (each != ClipWrap::Default) return each;
  }
  return ClipWrap::Once;
}

void Animation::Sample() {
  for (const auto& state : m_states) {
    if (state->enabled)
      m_player.Add(*state->clip, ClipPlayer::ShownTime(*state->clip, WrapOf(*state), state->time));
  }
  m_player.Show();
}

void Animation::Advance(float seconds) {
  if (!IsPlaying()) return;
  Ref<Animation> self = this;
  for (size_t i = 0; i < m_states.size(); ++i) {  // an event may play more
    AnimationState& state = *m_states[i];
    if (!state.enabled) continue;
    const ClipWrap way = WrapOf(state);
    // Two lengths are one round of PingPong and two of Loop, so taking whole ones off changes the
    // place shown for neither. It is done before from is taken, so that from and the new time
    // count alike.
    if (way == ClipWrap::Loop || way == ClipWrap::PingPong)
      state.time = SetBackByRounds(state.time, 2 * state.Length());  // there and back
    float from = state.time;
    state.time += seconds * state.speed;
    // An event may replace this state through AddClip, so the clip is held here and state is not
    // touched after the call.
    Asset<AnimationClip> playing = state.clip;
    m_player.CallEvents(*playing, way == ClipWrap::Loop, from, state.time);
    if (!self) return;
  }
  Sample();
  for (const auto& state : m_states) {
    // Only Once ends by itself; ClampForever stays enabled and keeps the queue waiting. The small
    // margin lets a sum of steps just short of the length count as the end. Nothing is restored,
    // so the last pose stays.
    if (!state->enabled || WrapOf(*state) != ClipWrap::Once || state->time < state->Length() - 1e-5f)
      continue;
    state->enabled = false;
    state->time = 0;
  }
  if (!m_queue.empty() && !IsPlaying()) {
    // Play clears m_queue, so the names are moved out first and those after the front are put
    // back.
    std::vector<std::string> queue = std::move(m_queue);
    Play(queue.front());
    m_queue.assign(queue.begin() + 1, queue.end());
  }
}

}  // namespace engine
