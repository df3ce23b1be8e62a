/*
 * Carries clips onto the owner's node and the nodes below it. Add finds the Pose of each part and
 * gives it the curves and the time, and Show then has the poses show the sum. Poses are remembered
 * by path in m_parts, so Show and RestoreAll also reach parts that the present clips leave alone.
 * Events take a separate way: they are picked by time and called on the components of the owner's
 * node.
 */
#include "engine/motion/ClipPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/motion/ClipEvents.h"
#include "engine/motion/Pose.h"

namespace engine {

Pose* ClipPlayer::PartAt(const std::string& path) {
  for (const auto& [known, pose] : m_parts) {
    if (known == path && pose) return pose.Get();
  }
  Node& root = m_owner->GetNode();
  Node* node = path.empty() ? &root : root.Find(path);
  if (!node) return nullptr;
  // Getting here means any entry for this path has lost its Pose, so it is dropped before the new
  // one is added.
  std::erase_if(m_parts, [&](const auto& part) { return part.first == path; });
  Pose* pose = node->GetOrAdd<Pose>();
  m_parts.emplace_back(path, pose);
  return pose;
}

void ClipPlayer::Add(const AnimationClip& clip, float time) {
  for (const auto& [path, part] : clip.parts) {
    if (Pose* pose = PartAt(path)) pose->Add(part, time);
  }
}

void ClipPlayer::Show() {
  for (const auto& part : m_parts) {
    if (Pose* pose = part.second.Get()) pose->Show();
  }
}

void ClipPlayer::Restore(const AnimationClip& clip) {
  for (const auto& part : clip.parts) {
    if (Pose* pose = PartAt(part.first)) pose->Restore();
  }
}

void ClipPlayer::RestoreAll() {
  for (const auto& part : m_parts) {
    if (Pose* pose = part.second.Get()) pose->Restore();
  }
}

void ClipPlayer::CallEvents(const AnimationClip& clip, bool loops, float from, float to) {
  if (clip.events.empty()) return;
  // An event may destroy the owner and this player with it; the remaining events are then skipped.
  // The clip is still read, so the caller must hold it.
  Ref<Component> owner = m_owner;
  EachEvent(clip, loops, from, to, [&](const ClipEvent& event) {
    if (owner) Call(event, clip);
  });
}

void ClipPlayer::EachEvent(const AnimationClip& clip, bool loops, float from, float to,
                           const std::function<void(const ClipEvent&)>& call) {
  if (clip.events.empty() || to <= from) return;
  // A loop without length would never get past its first round below.
  loops = loops && clip.length > 0;
  float begin = loops ? std::floor(from / clip.length) * clip.length : 0;  // of the present round
  do {
    // Events count after from and up to to, so that steps in a row neither miss nor repeat one. In
    // a loop of 0.4, going from 0.3 to 0.5 calls those after 0.3 up to 0.4, then those from 0 to
    // 0.1. The -1 lets in an event at 0.
    float after = from > begin ? from - begin : -1;  // a round's start belongs to it
    float until = loops ? std::min(to - begin, clip.length) : to;
    for (const ClipEvent& event : clip.events) {
      if (event.time > after && event.time <= until) call(event);
    }
    begin += clip.length;
  } while (loops && begin < to);
}

void ClipPlayer::Call(const ClipEvent& event, const AnimationClip& clip) {
  std::vector<Ref<Component>> components;  // the first one called may destroy the next
  for (Component* component : m_owner->GetNode().AllComponents()) components.push_back(component);
  bool heard = false;
  for (const auto& component : components) {
    auto* listener = dynamic_cast<ClipListener*>(component.Get());
    if (listener) Guarded(event.call, [&] { heard |= listener->CallMethod(event.call, event.with); });
  }
  if (!heard) LogWarning("nobody hears " + event.call + " of the clip " + clip.Name());
}

float ClipPlayer::ShownTime(const AnimationClip& clip, ClipWrap wrap, float time) {
  if (clip.length <= 0) return 0;
  // At exactly the length the end is still shown, not the start.
  if (wrap == ClipWrap::Loop && time > clip.length) return std::fmod(time, clip.length);
  if (wrap == ClipWrap::PingPong) {
    // With a length of 0.4, a time of 0.6 is on the way back and shows 0.2.
    float within = std::fmod(time, 2 * clip.length);
    return within <= clip.length ? within : 2 * clip.length - within;
  }
  return std::min(time, clip.length);
}

}  // namespace engine
