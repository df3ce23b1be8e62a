#pragma once
// content/clips.json: which movement a clip shows when nobody has made it by hand, and how long it is.
// Lengths are rules of the game, since much waits for a clip to end.
#include <map>
#include <string>
#include <vector>

#include "engine/motion/AnimationClip.h"

namespace engine {

struct ClipRule {
  std::vector<std::string> names;  // patterns
  ClipData clip;                   // mostly a preset and a length

  template <class Self, class Visit>
  static void Fields(Self& self, Visit&& visit) {
    visit(std::string_view("names"), self.names);
    ClipData::Fields(self.clip, visit);
  }
};

struct ClipPresets {
  static constexpr std::string_view File = "presets/clips";
  std::map<std::string, ClipData> presets;  // drawn over one second
  std::vector<ClipRule> rules;
  FIELDS(presets, rules)
};

}  // namespace engine
