// The steps that steer figures which move by themselves. Each lasts as long as what it plays.
#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Sequence.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/TweenGraph.h"
#include "engine/particles/ParticleSystem.h"

namespace engine {

// A sequence that holds nothing but an interval, so it takes up time without changing a value. The
// figure becomes its target.
static Tween Lasting(float seconds, Component* figure) {
  return MakeSequence().AppendInterval(seconds).SetTarget(figure);
}

TweenUnit AnimatorControlReference::Start() const {
  const Ref<Animator> animator = Object().Get<Animator>();
  if (!animator) throw std::runtime_error("Animator component is required but was not found");
  // Holds what each parameter was before the step touched it. emplace keeps the first entry, so a
  // name that stands in two lists, going from 0 to 2 and then to 5, is still rewound to 0.
  std::map<std::string, float> before;
  const auto set = [&](const std::string& name, float value) {
    before.emplace(name, animator->GetFloat(name));
    animator->SetFloat(name, value);
  };
  for (const auto& [name, value] : IntControls) set(name, float(value));
  for (const auto& [name, value] : FloatControls) set(name, value);
  // Flags go through the same float call as numbers: true is written as 1 and false as 0.
  for (const auto& [name, value] : BoolControls) set(name, value);
  for (const auto& [name, value] : TriggerControls) {
    if (value) {
      animator->SetTrigger(name);
    } else {
      animator->ResetTrigger(name);
    }
  }
  // Runs after Start has returned, so it owns a copy of the map and a Ref that tells whether the
  // animator is still there.
  const auto back = [animator, before] {
    for (const auto& [name, value] : before) {
      if (animator) animator->SetFloat(name, value);
    }
  };
  return {.rewind = back};
}

// The wrap is settled from the nearest setting outwards: the state's own, then the clip's, then
// the component's. State and clip on Default with a component on Loop gives endless; Default in
// all three doesn't.
static bool IsEndless(const engine::Animation& animation, const AnimationState& state) {
  ClipWrap wrap = state.wrap;
  if (wrap == ClipWrap::Default) wrap = state.clip->wrap;
  if (wrap == ClipWrap::Default) wrap = animation.wrap;
  return wrap == ClipWrap::Loop || wrap == ClipWrap::PingPong;
}

TweenUnit AnimationControlReference::Start() const {
  const Ref<engine::Animation> animation = Object().Get<engine::Animation>();
  if (!animation) throw std::runtime_error("Animation component is required but was not found");
  // A reference here, but the lambdas below capture by value, so each owns its copy of the string.
  const std::string& clip = Animation;
  AnimationState* state = animation->State(clip);
  if (!state) {
    throw std::runtime_error("Animation clip '" + clip + "' was not found on the Animation component");
  }
  TweenUnit unit;
  unit.rewind = [animation, clip] {
    if (animation) animation->Stop(clip);
  };
  if (PlayOrStop) {
    unit.tween = Lasting(animation->Play(clip), animation.Get());
    // A negative count means endless loops, so the step goes on as long as the clip does instead
    // of ending after one round.
    if (IsEndless(*animation, *state)) unit.tween.SetLoops(-1);
    unit.setSpeed = [animation, clip](float speed) {
      if (animation) animation->State(clip)->speed = speed;
    };
  } else {
    animation->Stop(clip);
  }
  return unit;
}

TweenUnit ParticleSystemControlReference::Start() const {
  std::vector<Ref<ParticleSystem>> systems;
  // A system on the node itself takes precedence; the children are searched when it has none.
  if (auto* own = Object().Get<ParticleSystem>()) {
    systems = {own};
  } else {
    for (auto* system : Object().AllInChildren<ParticleSystem>()) systems.push_back(system);
  }
  if (systems.empty()) throw std::runtime_error("ParticleSystem component is required but was not found");
  // Captured by value in what the unit keeps, since that is called after Start has returned.
  // Systems destroyed in the meantime are skipped.
  const auto each = [systems](const std::function<void(ParticleSystem&)>& call) {
    for (const auto& system : systems) {
      if (system) call(*system);
    }
  };
  const auto play = [each] { each([](ParticleSystem& system) { system.Play(); }); };
  const auto stop = [each] { each([](ParticleSystem& system) { system.Stop(), system.Clear(); }); };
  if (!PlayOrStop) {
    stop();
    return {.rewind = play};
  }
  // Systems of 1.5 and 3 seconds make a step of 3. Loops are switched off in the same pass, before
  // play(), so that the systems already start without looping, unless EnableLoop allows it.
  float longest = 0;
  each([&](ParticleSystem& system) {
    longest = std::max(longest, system.duration);
    if (!system.loop || EnableLoop) return;
    system.loop = false;
    LogWarning(system.GetNode().Name() + " loop was modified by ParticleSystemControl");
  });
  play();
  const auto setSpeed = [each](float speed) {
    each([speed](ParticleSystem& system) { system.simulationSpeed = speed; });
  };
  return {.tween = Lasting(longest, systems[0].Get()), .rewind = stop, .setSpeed = setSpeed};
}

TweenUnit SpineControlReference::Start() const {
  const Ref<Skeleton> skeleton = Object().Get<Skeleton>();
  if (!skeleton) throw std::runtime_error("Skeleton component is required but was not found");
  const std::string& name = Animation;
  // Taken before anything is changed, since the rewind compares with it and starts it again by
  // name.
  const Track before = skeleton->Current();
  const bool isCurrent = before && before->Name() == name;
  // An animation that is already current isn't started afresh but goes on from where it is. An
  // empty name leaves the track alone.
  if (PlayOrStop && !isCurrent && !name.empty()) skeleton->SetAnimation(0, name, Loop);
  if (!PlayOrStop && isCurrent) skeleton->ClearTrack(0);
  const auto back = [skeleton, before] {
    if (!skeleton) return;
    if (before) {
      // When the old track is still current there is nothing to undo. Otherwise its animation
      // starts from the beginning, with the loop flag it had.
      if (skeleton->Current() != before) skeleton->SetAnimation(0, before->Name(), before->loop);
    } else {
      skeleton->ClearTrack(0);
      skeleton->SetToSetupPose();
    }
  };
  const auto setSpeed = [skeleton](float speed) {
    if (skeleton) skeleton->timeScale = speed;
  };
  return {.tween = Lasting(skeleton->AnimationLength(name), skeleton.Get()),
          .rewind = back,
          .setSpeed = setSpeed};
}

}  // namespace engine
