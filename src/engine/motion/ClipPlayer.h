#pragma once
// Puts clips onto a node and the parts below it. Animation, Animator and Skeleton each own one.
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/motion/AnimationClip.h"
#include "engine/scene/Component.h"

namespace engine {

class Pose;

class ClipPlayer {
 public:
  explicit ClipPlayer(Component* owner) : m_owner(owner) {}

  // Any number of clips, then Show; what they do to a part adds up.
  void Add(const AnimationClip& clip, float time);
  void Show();
  void Restore(const AnimationClip& clip);  // what it moves goes back to where it stood
  void RestoreAll();

  // Calls the methods of the events between two times since the clip's start.
  void CallEvents(const AnimationClip& clip, bool loops, float from, float to);
  // Hands over those events, in a loop each round's anew.
  static void EachEvent(const AnimationClip& clip, bool loops, float from, float to,
                        const std::function<void(const ClipEvent&)>& call);

  // The time within the clip to be shown when so much has passed since its start.
  static float ShownTime(const AnimationClip& clip, ClipWrap wrap, float time);

 private:
  void Call(const ClipEvent& event, const AnimationClip& clip);
  Pose* PartAt(const std::string& path);

  Component* m_owner;
  std::vector<std::pair<std::string, Ref<Pose>>> m_parts;
};

}  // namespace engine
