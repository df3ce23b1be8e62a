#pragma once
// How a bar gets from one value to another: how long it takes, where it hurries, and which stretches of the
// bar it passes over.
#include <array>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "engine/motion/Curve.h"

namespace ui {

enum class ProgressBarEffectType {
  OneTarget,    // speeds up towards the end of the bar, slows down towards any other value
  MultiTarget,  // there and away from each of several milestones
};
constexpr auto EnumNames(ProgressBarEffectType) { return std::array{"OneTarget", "MultiTarget"}; }

// A stretch behind a milestone's picture, where progress would not be seen.
struct ProgressBarEffectSettingMultiTargetForbiddenValueRange {
  float targetValue = 0;    // at which the bar jumps over it
  engine::Vec2 valueRange;  // the stretch, as values of the bar
  FIELDS(targetValue, valueRange)
};

struct ProgressBarEffectSetting {
  ProgressBarEffectType effectType = ProgressBarEffectType::OneTarget;
  float minDuration = 0.2f, maxDuration = 1;  // seconds; the second for the whole bar
  std::vector<ProgressBarEffectSettingMultiTargetForbiddenValueRange> multiTargetForbiddenValueRanges;
  // The speed over the time, both from 0 to 1.
  engine::Curve multiTargetEffectCurve, oneTargetAccelerationCurve, oneTargetDecelerationCurve;
  FIELDS(effectType, minDuration, maxDuration, multiTargetForbiddenValueRanges, multiTargetEffectCurve,
         oneTargetAccelerationCurve, oneTargetDecelerationCurve)

  ProgressBarEffectSetting();
  engine::Vec2 valueRange;  // of the bar, which sets it

  // Where on the bar a value is shown: on the way to each milestone only the free stretch before it counts.
  float Modify(float value) const;
  float GetTargetDuration(float startValue, float targetValue) const;
};

// One run from a value to another.
class ProgressBarEffect {
 public:
  void Start(const ProgressBarEffectSetting& setting, float startValue, float targetValue);
  float Advance(float seconds);  // the value by then
  bool HasArrived() const { return m_elapsedTime >= m_duration; }
  float TargetValue() const { return m_targetValue; }

 private:
  float m_startValue = 0, m_targetValue = 0, m_duration = 0, m_elapsedTime = 0;
  std::vector<float> m_way;  // the share of the way done, at evenly spaced times
};

}  // namespace ui
