#pragma once
// A figure of parts (the nodes below it) with animations, skins and tracks that play on top of each other.
// Its animations are clips: of the name "<data>/<animation>" where there is one, else "<animation>".
//
//   skeleton->SetAnimation(0, "open", false);
//   skeleton->AddAnimation(0, "idle", true);                 // after it
//   skeleton->Events.Add(On<&BearView::OnEvent>(this));
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Handler.h"
#include "engine/motion/AnimationClip.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Component.h"

namespace engine {

// One animation on its way through a track. Stays valid for whoever keeps it, also after it was replaced.
class TrackEntry {
 public:
  const std::string& Name() const { return m_name; }
  float Duration() const { return m_clip ? m_clip->length : 0; }  // 0 for one that the skeleton lacks
  bool IsComplete() const { return time >= Duration(); }          // played through at least once

  float time = 0;  // since its start; goes on growing when it loops
  float timeScale = 1;
  bool loop = false;
  float delay = 0;                   // see AddAnimation
  std::function<void()> onComplete;  // after each round
  std::function<void()> onEnd;       // when another takes its place or the track is cleared

 private:
  friend class Skeleton;
  std::string m_name;
  Asset<AnimationClip> m_clip;
};
using Track = std::shared_ptr<TrackEntry>;

struct SkeletonEvent {
  Track track;
  std::string name, argument;
};

// Which parts can be seen. A part that no skin names is always shown.
struct Skin {
  std::string name;
  std::vector<std::string> parts;  // paths from the skeleton's node
  FIELDS(name, parts)
};

class Skeleton final : public Component {
 public:
  std::string data;       // what kind of figure it is
  std::string animation;  // played by itself at the start
  bool loop = true;       // that one
  std::vector<Skin> skins;
  std::string skin;  // the first
  float timeScale = 1;
  FIELDS(data, animation, loop, skins, skin, timeScale)

  bool HasAnimation(std::string_view name) const;
  float AnimationLength(std::string_view name) const;                              // 0 when it has none
  float EventTime(std::string_view animation, std::string_view event = {}) const;  // -1 when there is none

  // In place of all that plays and waits on the track. One that it lacks shows nothing and lasts no time.
  Track SetAnimation(int track, std::string_view name, bool loop);
  // After what is there. `delay` counts from the start of the one before; 0 or less: when that ends.
  Track AddAnimation(int track, std::string_view name, bool loop, float delay = 0);
  void ClearTrack(int track);  // keeps the pose
  void ClearTracks();
  Track Current(int track = 0) const;  // null when the track is empty

  bool HasSkin(std::string_view name) const;
  bool SetSkin(std::string_view name);  // false, and nothing changes, when it has none of that name
  void SetToSetupPose();                // as it stood before any animation
  void Update(float seconds);           // moves on now; 0 shows the present pose at once

  HandlerList<SkeletonEvent> Events;  // the animations' own
  HandlerList<Track> Completed;       // after each round

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  static void AdvanceAll(float seconds);  // by AdvanceMotion

 private:
  struct Line {
    Track current;
    std::vector<Track> next;
  };
  Asset<AnimationClip> Find(std::string_view name) const;
  Line& LineOf(int track);
  Track Make(std::string_view name, bool loops) const;
  void Replace(int track, Track by);
  void Advance(int track, float seconds);
  void TellEvents(const Track& entry, float from);
  void Show();

  std::vector<Line> m_lines;
  ClipPlayer m_player{this};
};

}  // namespace engine
