#pragma once
// Plays clips on its node, by name. Playing one ends the others of its layer; layers add up.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/AnimationClip.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Component.h"

namespace engine {

// One clip of an Animation. Plain values, to be changed at any time.
struct AnimationState {
  std::string name;
  Asset<AnimationClip> clip;
  float time = 0, speed = 1;
  int layer = 0;
  ClipWrap wrap = ClipWrap::Default;  // Default: the clip's, and then the component's
  bool enabled = false;               // whether it plays

  float Length() const { return clip->length; }
};

class Animation final : public Component {
 public:
  std::vector<std::string> clips;  // the names it has; every clip there is when empty
  std::string clip;                // the one meant when no name is given
  bool playAutomatically = false;  // that one, each time the component starts to run
  ClipWrap wrap = ClipWrap::Default;
  FIELDS(clips, clip, playAutomatically, wrap)

  bool Has(std::string_view name) const;
  float Length(std::string_view name) const;  // 0 when it has no such clip
  float Play(std::string_view name = {});     // from the start; its length; 0 and nothing played without it
  void PlayQueued(std::string_view name);     // when what plays now has ended
  void Stop();                                // everything; what was under way goes back to where it stood
  void Stop(std::string_view name);
  void Rewind();  // all clips to their start, without showing it
  void Rewind(std::string_view name);
  void Sample();  // shows at once what is enabled, at its time
  bool IsPlaying() const;
  bool IsPlaying(std::string_view name) const;

  AnimationState* State(std::string_view name);  // null when it has no such clip
  void AddClip(Asset<AnimationClip> clip, std::string name);

  void OnEnabled() override;
  void OnDisabled() override;
  static void AdvanceAll(float seconds);  // by AdvanceMotion

 private:
  void Advance(float seconds);
  ClipWrap WrapOf(const AnimationState& state) const;

  std::vector<std::unique_ptr<AnimationState>> m_states;
  std::vector<std::string> m_queue;
  ClipPlayer m_player{this};
};

}  // namespace engine
