#pragma once
// A short movement with a name: how a node, and parts below it, stray from where they stand. Made by hand in
// content/clips/, or by content/clips.json, which gives whole families of names a preset and a length.
//
//   { "length": 0.4,
//     "parts": { "": { "scale": [[0, 1], [0.2, 1.2], [0.4, 1]] }, "Lid": { "angle": [[0, 0], [0.4, 70]] } },
//     "events": [ { "time": 0.2, "call": "ShowParticle" } ] }
//   { "preset": "popIn", "length": 0.3 }
//
// Positions and angles are added to those of the node, scales and alpha are multiplied with them, so that one
// clip fits wherever its node stands. Positions are in units; on the interface a unit is 100 of its own.
#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/content/Content.h"
#include "engine/motion/Curve.h"

namespace engine {

enum class ClipWrap { Default, Once, Loop, PingPong, ClampForever };  // ClampForever stays on at its end
constexpr auto EnumNames(ClipWrap) {
  return std::array{"Default", "Once", "Loop", "PingPong", "ClampForever"};
}

// Calls a method, by name, of a component on the node that plays the clip. See METHODS in ClipEvents.h.
struct ClipEvent {
  float time = 0;
  std::string call, with;  // the method, and what it is given
  FIELDS(time, call, with)
};

// What a clip does to one node. A curve without keys leaves its value alone.
struct ClipPart {
  Curve x, y, angle;
  Curve scale, scaleX, scaleY;  // both ways, and each on its own
  Curve alpha;
  Curve active;  // on while it is above a half
  FIELDS(x, y, angle, scale, scaleX, scaleY, alpha, active)
};

// A clip as content writes it.
struct ClipData {
  std::string preset;  // of content/clips.json: what it adds to, drawn out to its length
  float strength = 1;  // of the preset's movements
  float length = 0;
  ClipWrap wrap = ClipWrap::Default;
  std::map<std::string, ClipPart> parts;  // by path from the playing node; "" is the node itself
  std::vector<ClipEvent> events;          // in order of time
  FIELDS(preset, strength, length, wrap, parts, events)
};

class AnimationClip : public ClipData {
 public:
  static constexpr std::string_view Folder = "clips/";
  static std::shared_ptr<const AnimationClip> Decode(std::string_view name, std::string_view bytes);
  const std::string& Name() const { return m_name; }

 private:
  std::string m_name;
};

// The length of the clip of this name; 0 when there is none.
float ClipLength(std::string_view name);

}  // namespace engine
