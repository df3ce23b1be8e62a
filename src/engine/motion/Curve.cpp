/*
 * Holds keys in order of time and gives the value at any moment by a Bezier curve between the two
 * keys around it. Adding refuses a second key at the same time, then refreshes automatic tangents
 * nearby. Evaluate first brings a time outside the keys back among them and then leaves the
 * blending to Between.
 */
#include "engine/motion/Curve.h"

#include <algorithm>
#include <cmath>

#include "engine/base/JsonFields.h"

namespace engine {
namespace {

bool CountsOut(CurveWeights weights) { return weights == CurveWeights::Out || weights == CurveWeights::Both; }
bool CountsIn(CurveWeights weights) { return weights == CurveWeights::In || weights == CurveWeights::Both; }

float Bezier(float a, float b, float c, float d, float s) {
  float r = 1 - s;
  return r * r * r * a + 3 * r * r * s * b + 3 * r * s * s * c + s * s * s * d;
}

// Where a Bezier curve over time, from 0 to 1 with these inner times, reaches `t`. Times never run backwards,
// so halving the way is safe.
float BezierPlace(float outWeight, float inWeight, float t) {
  float low = 0, high = 1, s = t;
  for (int i = 0; i < 24 && high - low > 1e-6f; ++i) {
    if (Bezier(0, outWeight, 1 - inWeight, 1, s) < t)
      low = s;
    else
      high = s;
    s = (low + high) / 2;
  }
  return s;
}

float Between(const CurveKey& from, const CurveKey& to, float time) {
  // An infinite tangent on either side holds the old value until the time of the next key, where
  // Evaluate goes on to the following pair.
  if (std::isinf(from.outTangent) || std::isinf(to.inTangent)) return from.value;
  float length = to.time - from.time;
  float t = (time - from.time) / length;
  float outWeight = CountsOut(from.weights) ? Clamp01(from.outWeight) : 1.0f / 3;
  float inWeight = CountsIn(to.weights) ? Clamp01(to.inWeight) : 1.0f / 3;
  // With a third on both sides the inner times are 1/3 and 2/3, which makes time run evenly: the
  // place is t itself and needs no search.
  if (CountsOut(from.weights) || CountsIn(to.weights)) t = BezierPlace(outWeight, inWeight, t);
  return Bezier(from.value, from.value + from.outTangent * outWeight * length,
                to.value - to.inTangent * inWeight * length, to.value, t);
}

float Wrapped(CurveWrap wrap, float time, float first, float last) {
  float length = last - first;
  if (wrap == CurveWrap::Hold || length <= 0) return std::clamp(time, first, last);
  float rounds = (time - first) / length;
  // Rounding down keeps the part from 0 to 1 before the first key, too. With keys from 0 to 2,
  // time -0.5 gives -0.25 rounds, whole -1 and part 0.75: Loop reads at 1.5, while PingPong turns
  // the part into 0.25 and reads at 0.5.
  float whole = std::floor(rounds);
  float part = rounds - whole;
  if (wrap == CurveWrap::PingPong && std::fmod(std::abs(whole), 2.0f) == 1) part = 1 - part;
  return first + part * length;
}

}  // namespace

Curve Curve::Line(float fromTime, float from, float toTime, float to) {
  return {{fromTime, from}, {toTime, to}};
}

int Curve::AddKey(float time, float value) { return Add({time, value}, true); }
int Curve::AddKey(const CurveKey& key) { return Add(key, false); }

int Curve::Add(const CurveKey& key, bool automatic) {
  auto at = std::lower_bound(m_keys.begin(), m_keys.end(), key.time,
                             [](const Item& item, float time) { return item.key.time < time; });
  if (at != m_keys.end() && at->key.time == key.time) return -1;
  int index = int(at - m_keys.begin());
  m_keys.insert(at, Item{key, automatic});
  // Tangents depend on the keys next to them, so both neighbours are refreshed as well. Follow
  // passes over missing places and tangents set by hand.
  for (int i = index - 1; i <= index + 1; ++i) Follow(i);
  return index;
}

int Curve::MoveKey(int index, const CurveKey& key) {
  Item old = m_keys.at(size_t(index));
  // Taken out first, or a key that keeps its time would collide with itself.
  m_keys.erase(m_keys.begin() + index);
  int place = AddKey(key);
  if (place < 0) m_keys.insert(m_keys.begin() + index, old);  // there is another one at that time
  return place;
}

void Curve::SmoothTangents(int index, float bias) {
  if (index < 0 || index >= KeyCount()) return;
  auto slope = [this](int from) {
    const CurveKey &a = Key(from), &b = Key(from + 1);
    return (b.value - a.value) / (b.time - a.time);
  };
  float tangent = 0;
  if (KeyCount() > 1) {
    // At either end both slopes are that of the one segment there. For the middle key of (0, 0),
    // (0.4, 3), (1, 0) they are 7.5 and -5, and bias 0 gives 1.25.
    float before = slope(std::max(index - 1, 0)), after = slope(std::min(index, KeyCount() - 2));
    tangent = (1 + bias) / 2 * before + (1 - bias) / 2 * after;
  }
  Item& item = m_keys[size_t(index)];
  item.key.inTangent = item.key.outTangent = tangent;
  item.automatic = false;
}

void Curve::Follow(int index) {
  if (index < 0 || index >= KeyCount() || !m_keys[size_t(index)].automatic) return;
  SmoothTangents(index, 0);
  // SmoothTangents counts as setting by hand and clears the mark, so it is put back.
  m_keys[size_t(index)].automatic = true;
}

float Curve::Evaluate(float time) const {
  if (m_keys.empty()) return 0;
  float first = m_keys.front().key.time, last = m_keys.back().key.time;
  if (time < first) time = Wrapped(before, time, first, last);
  if (time > last) time = Wrapped(after, time, first, last);
  // Finds the first key later than the time, so a key's exact time belongs to the segment that
  // begins there. At the last key there is none, and its value holds.
  auto next = std::upper_bound(m_keys.begin(), m_keys.end(), time,
                               [](float t, const Item& item) { return t < item.key.time; });
  if (next == m_keys.begin()) return next->key.value;
  if (next == m_keys.end()) return m_keys.back().key.value;
  return Between(std::prev(next)->key, next->key, time);
}

void FromJson(const Json& json, Curve& out, FieldLinks*) {
  if (!json.IsArray()) FailField(json, "a list of keys was expected, such as [[0, 1], [0.5, 2]]");
  out.Clear();
  for (const Json& item : json.Items()) {
    std::vector<float> numbers;
    FromJson(item, numbers);
    if (numbers.size() != 2 && numbers.size() != 4 && numbers.size() != 6) {
      FailField(item, "a key is [time, value], with tangents in and out, and with their weights");
    }
    int index;
    if (numbers.size() == 2) {
      index = out.AddKey(numbers[0], numbers[1]);
    } else {
      CurveKey key{numbers[0], numbers[1], numbers[2], numbers[3]};
      if (numbers.size() == 6) {
        key.inWeight = numbers[4], key.outWeight = numbers[5], key.weights = CurveWeights::Both;
      }
      index = out.AddKey(key);
    }
    if (index < 0) FailField(item, "there are two keys at one time");
  }
}

// Automatic tangents are written as plain numbers: read back, the curve has the same shape, but
// they no longer follow their neighbours.
Json ToJson(const Curve& value) {
  std::vector<std::vector<float>> keys;
  for (int i = 0; i < value.KeyCount(); ++i) {
    const CurveKey& key = value.Key(i);
    keys.push_back({key.time, key.value, key.inTangent, key.outTangent});
    // Reading back makes both weights count, so a side that doesn't count is written with the
    // third that Between takes for it.
    if (key.weights != CurveWeights::None) {
      keys.back().push_back(CountsIn(key.weights) ? key.inWeight : 1.0f / 3);
      keys.back().push_back(CountsOut(key.weights) ? key.outWeight : 1.0f / 3);
    }
  }
  return ToJson(keys);
}

}  // namespace engine
