/*
 * Does the arithmetic shared by tweens that run up to four numbers from a start to an end. Begin
 * settles both ends, unless From or StartAt has fixed them, and Show works out the values in
 * between and hands them to the subclass's Write. FloatChange does this for a number behind two
 * functions.
 */
#include <algorithm>
#include <cmath>

#include "engine/motion/Sequence.h"
#include "engine/motion/TweenState.h"

namespace engine {

void ValueChange::Begin() {
  if (!m_startGiven) Read(m_start);
  if (!m_endKnown) {
    for (int i = 0; i < m_size; ++i) m_end[i] = m_given[i] + (m_relative ? m_start[i] : 0);
  }
  Settle();
}

void ValueChange::Show(float progress, int rounds) {
  float value[4];
  for (int i = 0; i < m_size; ++i) {
    // Rounds add whole distances: from 2 to 5 at progress 0.5 after one round gives 2 + 3 * 1.5 =
    // 6.5.
    value[i] = m_start[i] + (m_end[i] - m_start[i]) * (progress + float(rounds));
    if (progress == 1 && rounds == 0) value[i] = m_end[i];  // exactly
    if (m_whole) value[i] = std::nearbyint(value[i]);
  }
  Write(value);
}

// Swaps the roles: the current value becomes the end and the given one the start. It is written at
// once, and Begin then leaves both alone, also after a restart.
void ValueChange::From(bool relative) {
  Read(m_end);
  for (int i = 0; i < m_size; ++i) m_start[i] = m_given[i] + (relative ? m_end[i] : 0);
  m_startGiven = m_endKnown = true;
  Write(m_start);
}

// Fixes the start alone; Begin still works out the end, which for a relative tween counts from
// here.
void ValueChange::StartAt(const float* value) {
  std::copy_n(value, m_size, m_start);
  m_startGiven = true;
  Write(m_start);
}

namespace {

// A number that belongs to no object.
class FloatChange final : public ValueChange {
 public:
  FloatChange(std::function<float()> get, std::function<void(float)> set, float to)
      : ValueChange(1), m_get(std::move(get)), m_set(std::move(set)) {
    m_given[0] = to;
  }

 private:
  void Read(float* out) override { *out = m_get(); }
  void Write(const float* value) override { m_set(*value); }
  std::function<float()> m_get;
  std::function<void(float)> m_set;
};

}  // namespace

Tween TweenFloat(float from, float to, float seconds, std::function<void(float)> set) {
  return TweenFloat([from] { return from; }, std::move(set), to, seconds);
}

Tween TweenFloat(std::function<float()> get, std::function<void(float)> set, float to, float seconds) {
  return TweenState::Create(std::make_unique<FloatChange>(std::move(get), std::move(set), to), seconds,
                            nullptr);
}

Tween TweenDelay(float seconds, Tween::Callback call) {
  return MakeSequence().AppendInterval(seconds).OnComplete(std::move(call));
}

}  // namespace engine
