/*
 * Turns a speed curve into a timed run between two values, and maps a bar's value to the place
 * where it is shown. Start fixes the ends and the duration and sums the chosen curve into a table
 * of shares of the way; Advance adds time and reads that table. The setting's valueRange must hold
 * the bar's bounds before Start, as both the duration and the choice of curve depend on it.
 */
#include "ui/widgets/progress/ProgressBarEffect.h"

#include <algorithm>

namespace ui {

using engine::Curve;
using engine::CurveKey;
using engine::CurveWeights;

constexpr int kSamples = 60;  // of a run's way

static Curve CurveOf(std::initializer_list<CurveKey> keys) {
  Curve curve;
  for (const CurveKey& key : keys) curve.AddKey(key);
  return curve;
}

ProgressBarEffectSetting::ProgressBarEffectSetting()
    : multiTargetEffectCurve(CurveOf({{0, 0}, {0.5f, 1}, {1, 0}})),
      oneTargetAccelerationCurve(CurveOf({{0, 0, 0.221366f, 0.221366f, 0, 0.3789693f, CurveWeights::Both},
                                          {1, 1, 3.802991f, 3.802991f, 0.1688658f, 0, CurveWeights::Both}})),
      oneTargetDecelerationCurve(
          CurveOf({{0, 1, -4.441914f, -4.441914f, 0, 0.2211538f, CurveWeights::Both},
                   {1, 0, 0.04278405f, 0.04278405f, 0.3333333f, 0, CurveWeights::Both}})) {}

// Goes through the milestones in rising order and interpolates between the end of the last stretch
// passed and the start of the next. With a milestone at 50 and a stretch from 40 to 60, 25 is
// shown at 20, while 50 jumps to 60. Past the last milestone the result stays at the end of its
// stretch.
float ProgressBarEffectSetting::Modify(float value) const {
  if (effectType != ProgressBarEffectType::MultiTarget || multiTargetForbiddenValueRanges.empty())
    return value;
  auto ranges = multiTargetForbiddenValueRanges;
  std::stable_sort(ranges.begin(), ranges.end(),
                   [](const auto& a, const auto& b) { return a.targetValue < b.targetValue; });
  float target = 0, shown = 0;  // of the milestone before
  for (const auto& range : ranges) {
    if (range.targetValue > value) {
      const float way = range.targetValue - target;
      return way > 0 ? shown + (value - target) * (range.valueRange.x - shown) / way : shown;
    }
    target = range.targetValue;
    shown = range.valueRange.y;
  }
  return shown;
}

float ProgressBarEffectSetting::GetTargetDuration(float startValue, float targetValue) const {
  float way = targetValue - startValue;
  if (effectType == ProgressBarEffectType::MultiTarget) {
    for (const auto& [target, range] : multiTargetForbiddenValueRanges) {
      // A stretch costs no time if the run covers all of it: from 0 to 100 on a bar of 100, a
      // stretch from 40 to 60 leaves 80, so 0.8 of maxDuration.
      if (startValue <= range.x && targetValue >= range.y) way -= range.y - range.x;
    }
  }
  const float whole = valueRange.y - valueRange.x;
  return std::max(minDuration, whole > 0 ? way / whole * maxDuration : 0);
}

void ProgressBarEffect::Start(const ProgressBarEffectSetting& setting, float startValue, float targetValue) {
  m_startValue = startValue;
  m_targetValue = targetValue;
  m_duration = setting.GetTargetDuration(startValue, targetValue);
  m_elapsedTime = 0;
  const Curve& speed = setting.effectType == ProgressBarEffectType::MultiTarget
                           ? setting.multiTargetEffectCurve
                       : targetValue >= setting.valueRange.y ? setting.oneTargetAccelerationCurve
                                                             : setting.oneTargetDecelerationCurve;
  m_way = {0};
  for (int i = 0; i < kSamples; ++i) {
    const float before = speed.Evaluate(float(i) / kSamples), after = speed.Evaluate(float(i + 1) / kSamples);
    // Adds up trapezoids without their constant factor, which the division by the total below
    // cancels. So a curve's height doesn't matter, just its shape.
    m_way.push_back(m_way.back() + before + after);
  }
  const float all = m_way.back();
  // A curve without area gives shares of 1, which puts the run at its target from the first
  // Advance.
  for (float& way : m_way) way = all > 0 ? way / all : 1;
}

float ProgressBarEffect::Advance(float seconds) {
  m_elapsedTime += seconds;
  // Must come before the division: a duration of 0 has arrived already, and an unfinished run
  // keeps i + 1 inside the table.
  if (HasArrived()) return m_targetValue;
  const float at = m_elapsedTime / m_duration * kSamples;
  const size_t i = size_t(at);
  return engine::Lerp(m_startValue, m_targetValue, engine::Lerp(m_way[i], m_way[i + 1], at - float(i)));
}

}  // namespace ui
