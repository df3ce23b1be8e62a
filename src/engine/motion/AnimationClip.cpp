/*
 * Builds a clip from its JSON: the fields are read first, then a named preset fills in what they
 * leave open, and last the events are sorted. The sort has to follow the preset, whose events are
 * appended behind the clip's own.
 */
#include "engine/motion/AnimationClip.h"

#include <algorithm>

#include "engine/content/Presets.h"
#include "engine/motion/ClipPresets.h"

namespace engine {
namespace {

// The same curve, slower and with its values further from (or nearer to) the one that changes nothing.
void Stretch(Curve& curve, float time, float strength, float neutral) {
  Curve stretched;
  for (int i = 0; i < curve.KeyCount(); ++i) {
    CurveKey key = curve.Key(i);
    key.time *= time;
    // With neutral 1 and strength 0.5, a value of 1.2 becomes 1.1.
    key.value = neutral + (key.value - neutral) * strength;
    // A slope is value over time: strength 2 at time 0.5 makes it four times as steep.
    key.inTangent *= strength / time;
    key.outTangent *= strength / time;
    stretched.AddKey(key);
  }
  curve = stretched;
}

void TakePreset(ClipData& clip) {
  const ClipPresets* all = Presets<ClipPresets>();
  if (!all || !all->presets.contains(clip.preset)) {
    throw JsonError("", 0, "there is no preset \"" + clip.preset + "\"");
  }
  const ClipData& preset = all->presets.at(clip.preset);
  // A preset without a length counts as one second, which also keeps the division below from
  // dividing by zero.
  float base = preset.length > 0 ? preset.length : 1;
  if (clip.length == 0) clip.length = base;
  if (clip.wrap == ClipWrap::Default) clip.wrap = preset.wrap;
  float time = clip.length / base;
  for (auto [path, part] : preset.parts) {
    for (Curve* curve : {&part.x, &part.y, &part.angle}) Stretch(*curve, time, clip.strength, 0);
    for (Curve* curve : {&part.scale, &part.scaleX, &part.scaleY}) Stretch(*curve, time, clip.strength, 1);
    // Strength is left out here: at 0.4 it would turn a key of 0 into 0.6, and active would no
    // longer switch off.
    for (Curve* curve : {&part.alpha, &part.active}) Stretch(*curve, time, 1, 1);
    clip.parts.emplace(path, std::move(part));  // the clip's own parts come first
  }
  for (ClipEvent event : preset.events) {
    event.time *= time;
    clip.events.push_back(std::move(event));
  }
}

}  // namespace

std::shared_ptr<const AnimationClip> AnimationClip::Decode(std::string_view name, std::string_view bytes) {
  auto clip = std::make_shared<AnimationClip>();
  clip->m_name = name;
  FromJson(Json::Parse(bytes, name), static_cast<ClipData&>(*clip));
  if (!clip->preset.empty()) TakePreset(*clip);
  // Stable, so that of events at the same time the clip's own come before the preset's.
  std::stable_sort(clip->events.begin(), clip->events.end(),
                   [](const ClipEvent& a, const ClipEvent& b) { return a.time < b.time; });
  return clip;
}

float ClipLength(std::string_view name) {
  auto clip = Load<AnimationClip>(name);
  return clip ? clip->length : 0;
}

}  // namespace engine
