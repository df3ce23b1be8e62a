#pragma once
// Named states, each with a clip, and the ways from one to the next. A state without a line of its own is a
// clip of that name.
//
//   "Animator": { "states": [ { "name": "Idle", "clip": "bear_idle" }, { "name": "Jump" } ],
//                 "transitions": [ { "from": "Idle", "to": "Jump", "when": "jump" },
//                                  { "from": "Jump", "to": "Idle", "atEnd": true } ] }
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/AnimationClip.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Component.h"

namespace engine {

struct AnimatorState {
  std::string name, clip;  // the clip of the same name when empty
  float speed = 1;
  FIELDS(name, clip, speed)
};

// Taken when all that it asks for holds.
struct AnimatorTransition {
  std::string from, to;  // from anywhere when empty
  std::string when;      // a parameter: a trigger, which this uses up, or a value equal to `is`
  float is = 1;
  bool atEnd = false;  // only once the state has played to its end
  FIELDS(from, to, when, is, atEnd)
};

class Animator final : public Component {
 public:
  std::vector<AnimatorState> states;  // the first is entered by itself; none: any clip is a state
  std::vector<AnimatorTransition> transitions;
  float speed = 1;
  FIELDS(states, transitions, speed)

  // What a layer shows.
  struct StateInfo {
    std::string name;          // empty when it is in no state
    float length = 0;          // of its clip, in seconds
    float normalizedTime = 0;  // 1 at the end of the first round, and on from there
    bool IsName(std::string_view other) const { return name == other; }
  };

  bool HasState(std::string_view name) const;
  void Play(std::string_view state, int layer = 0, float normalizedTime = 0);  // nothing when it has none
  void Update(float seconds);  // moves on now; 0 shows the present state at once
  StateInfo CurrentState(int layer = 0) const;
  std::string ClipName(int layer = 0) const;  // of the clip that plays there; empty when none does
  void SetClip(std::string_view state, std::string_view clip);  // plays this one in that state from now on

  // --- parameters, made by the first use ---
  void SetFloat(std::string_view name, float value) { Parameter(name).value = value; }
  void SetTrigger(std::string_view name) { Parameter(name) = {1, true}; }
  void ResetTrigger(std::string_view name) { Parameter(name) = {0, true}; }
  float GetFloat(std::string_view name) const;
  bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }

  void OnEnabled() override;
  void OnDisabled() override;
  static void AdvanceAll(float seconds);  // by AdvanceMotion

 private:
  struct Layer {
    std::string state;
    Asset<AnimationClip> clip;
    float time = 0, speed = 1;
  };
  struct Value {
    float value = 0;
    bool isTrigger = false;
  };
  Value& Parameter(std::string_view name);
  Asset<AnimationClip> ClipOf(std::string_view state, float* speed) const;
  void TakeTransitions();
  void Show();

  std::vector<Layer> m_layers;
  std::map<std::string, Value, std::less<>> m_parameters;
  std::map<std::string, std::string, std::less<>> m_clips;  // set in place of the states' own
  ClipPlayer m_player{this};
};

}  // namespace engine
