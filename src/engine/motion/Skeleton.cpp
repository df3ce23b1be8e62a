/*
 * Plays clips on numbered tracks and lays them over one another into one pose. AdvanceAll reaches
 * Update of each enabled skeleton. Update moves every track on through Advance, which tells
 * events, then rounds, then puts the next waiting entry in place; after that it counts down what
 * SkeletonMix still lets pass and ends with Show, which hands the clips to m_player anew.
 * Callbacks run in the middle of this and may set animations or destroy the skeleton, so Update
 * and Advance look again at what is left.
 */
#include "engine/motion/Skeleton.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/motion/LoopClock.h"
#include "engine/motion/Pose.h"
#include "engine/motion/SkeletonMix.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

HandlerList<float> s_skeletons;
constexpr float kGrace = 1e-5f;  // so that sums of steps are not a step late

}  // namespace

void Skeleton::AdvanceAll(float seconds) { s_skeletons.Notify("skeleton", seconds); }

void Skeleton::OnCreated() {
  if (!skin.empty()) SetSkin(skin);
}

void Skeleton::OnEnabled() {
  s_skeletons.Add(On<&Skeleton::Update>(this));
  // Enabled again, it goes on with what track 0 still holds. HasAnimation is asked first, since
  // Make would log a warning.
  if (!Current() && HasAnimation(animation)) SetAnimation(0, animation, loop);
}

void Skeleton::OnDisabled() { s_skeletons.Remove(On<&Skeleton::Update>(this)); }

// ---------------------------------------------------------------- animations

Asset<AnimationClip> Skeleton::Find(std::string_view name) const {
  if (name.empty()) return nullptr;
  auto own = data.empty() ? nullptr : Load<AnimationClip>(std::string(data).append("/").append(name));
  return own ? own : Load<AnimationClip>(name);
}

bool Skeleton::HasAnimation(std::string_view name) const { return Find(name) != nullptr; }

float Skeleton::AnimationLength(std::string_view name) const {
  auto clip = Find(name);
  return clip ? clip->length : 0;
}

float Skeleton::EventTime(std::string_view name, std::string_view event) const {
  if (auto clip = Find(name)) {
    for (const ClipEvent& each : clip->events) {
      if (event.empty() || each.call == event) return each.time;
    }
  }
  return -1;
}

// ---------------------------------------------------------------- tracks

Skeleton::Line& Skeleton::LineOf(int track) {
  size_t index = size_t(std::clamp(track, 0, 15));
  if (m_lines.size() <= index) m_lines.resize(index + 1);
  return m_lines[index];
}

Track Skeleton::Current(int track) const {
  return track >= 0 && size_t(track) < m_lines.size() ? m_lines[size_t(track)].current : nullptr;
}

Track Skeleton::Make(std::string_view name, bool loops) const {
  auto entry = std::make_shared<TrackEntry>();
  entry->m_name = name;
  entry->m_clip = Find(name);
  entry->loop = loops;
  if (!entry->m_clip) LogWarning("the skeleton " + data + " has no animation " + entry->m_name);
  return entry;
}

Track Skeleton::SetAnimation(int track, std::string_view name, bool loops) {
  Track entry = Make(name, loops);
  // Cleared before Replace, whose onEnd may queue an animation of its own that has to stay.
  LineOf(track).next.clear();
  Replace(track, entry);
  Show();
  return entry;
}

Track Skeleton::AddAnimation(int track, std::string_view name, bool loops, float delay) {
  if (!Current(track)) return SetAnimation(track, name, loops);
  Track entry = Make(name, loops);
  entry->delay = delay;
  LineOf(track).next.push_back(entry);
  return entry;
}

// The new entry is in place before onEnd runs, so the callback already finds it. With a mix the
// old clip keeps showing until Update restores it; without one it is restored at once.
void Skeleton::Replace(int track, Track by) {
  Track before = std::exchange(LineOf(track).current, std::move(by));
  if (!before) return;
  if (SkeletonMix* mix = GetNode().Get<SkeletonMix>(); mix && mix->seconds > 0) {
    // Only one can leave per track: when a third is set while the first still fades, the first is
    // dropped at once and the second leaves with the full time.
    const Track older = std::exchange(mix->leaving[track], {before, mix->seconds}).track;
    if (older && older->m_clip) m_player.Restore(*older->m_clip);
  } else if (before->m_clip) {
    m_player.Restore(*before->m_clip);
  }
  if (auto call = before->onEnd) Guarded("the end of an animation", call);
}

void Skeleton::ClearTrack(int track) {
  if (!Current(track)) return;
  LineOf(track).next.clear();
  // The track is empty before onEnd runs, so an animation that the callback sets there stays.
  Track before = std::exchange(LineOf(track).current, nullptr);
  if (auto call = before->onEnd) Guarded("the end of an animation", call);
}

void Skeleton::ClearTracks() {
  for (size_t i = 0; i < m_lines.size(); ++i) ClearTrack(int(i));
}

void Skeleton::Update(float seconds) {
  Ref<Skeleton> self = this;
  for (size_t i = 0; i < m_lines.size(); ++i) {
    Advance(int(i), seconds * timeScale);
    if (!self) return;  // a callback has destroyed it
  }
  if (SkeletonMix* mix = GetNode().Get<SkeletonMix>()) {
    for (auto each = mix->leaving.begin(); each != mix->leaving.end();) {
      SkeletonMix::Leaving& before = each->second;
      // Counted in plain seconds, not by timeScale. The time of the leaving entry is no longer
      // moved on, so it fades out in the pose it had reached.
      if ((before.left -= seconds) > 0) {
        ++each;
        continue;
      }
      if (before.track->m_clip) m_player.Restore(*before.track->m_clip);
      each = mix->leaving.erase(each);
    }
  }
  Show();
}

void Skeleton::Advance(int track, float seconds) {
  Ref<Skeleton> self = this;
  Track entry = Current(track);
  if (!entry) return;
  const float length = entry->Duration();
  if (entry->loop) entry->time = SetBackByRounds(entry->time, length);
  const float from = entry->time;
  entry->time += seconds * entry->timeScale;
  if (entry->m_clip && entry->time > from) TellEvents(entry, from);
  // Rounds that lie behind a time. With a length of 0.5, a looping step from 0.4 to 1.1 gives 2 -
  // 0, so two are told; without looping the count stops at 1.
  auto roundsAt = [&](float time) {
    if (length <= 0) return time > 0 ? 1 : 0;
    int rounds = int((time + kGrace) / length);
    return entry->loop ? rounds : std::min(rounds, 1);
  };
  for (int rounds = roundsAt(entry->time) - roundsAt(from); rounds > 0 && self; --rounds) {
    if (auto call = entry->onComplete) Guarded("an animation's round", call);  // it may set another
    if (self) Completed.Notify("Completed", entry);
  }
  if (!self || Current(track) != entry) return;
  // Taken only now, since a callback may have grown m_lines and moved the lines.
  Line& line = LineOf(track);
  if (line.next.empty()) return;
  float due = line.next.front()->delay;
  if (due <= 0) {  // when this one ends; a looping one ends its round first
    // With a length of 1 and `from` at 1.2, due is 2. The grace makes a start at 0 wait for 1,
    // where ceil(0) would give 0.
    due = entry->loop && length > 0 ? std::ceil((from + kGrace) / length) * length : length;
  }
  if (entry->time + kGrace < due) return;
  Track next = line.next.front();
  // Taken out before Replace, since onEnd may change the queue.
  line.next.erase(line.next.begin());
  Replace(track, next);
  // What was overshot is carried over: 1.04 with due at 1 starts the next at 0.04. Only entries
  // held here are touched, since onEnd may have destroyed the skeleton.
  next->time = std::max(0.0f, entry->time - due);
}

void Skeleton::TellEvents(const Track& entry, float from) {
  const AnimationClip& clip = *entry->m_clip;
  Ref<Skeleton> self = this;
  ClipPlayer::EachEvent(clip, entry->loop, from, entry->time, [&](const ClipEvent& event) {
    // Asked for each event, since the handler of the one before may have destroyed the skeleton.
    if (self) Events.Notify("a skeleton's event", {entry, event.call, event.with});
  });
}

void Skeleton::Show() {
  const auto add = [this](const Track& entry, float share) {
    if (!entry || !entry->m_clip) return;
    const Pose::Share counts(share);
    const AnimationClip& clip = *entry->m_clip;
    m_player.Add(clip,
                 ClipPlayer::ShownTime(clip, entry->loop ? ClipWrap::Loop : ClipWrap::Once, entry->time));
  };
  const SkeletonMix* mix = GetNode().Get<SkeletonMix>();
  for (size_t i = 0; i < m_lines.size(); ++i) {
    float gone = 0;
    if (mix && mix->leaving.contains(int(i))) {
      const SkeletonMix::Leaving& before = mix->leaving.at(int(i));
      // The two shares add up to 1: with 0.05 of 0.15 seconds left, the old one counts a third and
      // the new one two thirds.
      gone = before.left / mix->seconds;
      add(before.track, gone);
    }
    add(m_lines[i].current, 1 - gone);
  }
  m_player.Show();
}

// ---------------------------------------------------------------- skins

bool Skeleton::HasSkin(std::string_view name) const {
  return std::any_of(skins.begin(), skins.end(), [&](const Skin& each) { return each.name == name; });
}

bool Skeleton::SetSkin(std::string_view name) {
  if (!HasSkin(name)) return false;
  auto show = [&](const Skin& each, bool active) {
    for (const std::string& path : each.parts) {
      // A path that leads to no node is passed over.
      if (Node* part = GetNode().Find(path)) part->SetActive(active);
    }
  };
  for (const Skin& each : skins) {
    if (each.name != name) show(each, false);
  }
  for (const Skin& each : skins) {  // last, since skins may share parts
    if (each.name == name) show(each, true);
  }
  skin = name;
  return true;
}

void Skeleton::SetToSetupPose() { m_player.RestoreAll(); }

}  // namespace engine
