#pragma once
// A value over time, drawn through keys with tangents. Keys may weight their tangents, which makes the curve
// bulge towards them.
//
//   Curve arc{{0, 0}, {0.4f, 3}, {1, 0}};      // smooth through its keys
//   float height = arc.Evaluate(t);
//
// In content a curve is a list of keys: [[0, 0], [0.4, 3], [1, 0, -5, 0]] (time, value, tangents in and out).
#include <initializer_list>
#include <vector>

#include "engine/base/Json.h"

namespace engine {

class FieldLinks;

enum class CurveWeights { None, In, Out, Both };
enum class CurveWrap { Hold, Loop, PingPong };

struct CurveKey {
  float time = 0, value = 0;
  float inTangent = 0, outTangent = 0;              // value for each unit of time; infinite: the value jumps
  float inWeight = 1.0f / 3, outWeight = 1.0f / 3;  // how far the tangent reaches into its side, 0 to 1
  CurveWeights weights = CurveWeights::None;        // the sides whose weight counts
};

class Curve {
 public:
  Curve() = default;
  struct Point {
    float time, value;
  };
  Curve(std::initializer_list<Point> points) {
    for (const Point& point : points) AddKey(point.time, point.value);
  }
  static Curve Line(float fromTime, float from, float toTime, float to);

  // Keys stay sorted by time. Gives the new key's index, or -1 when there is a key at that time already.
  int AddKey(float time, float value);  // its tangents follow its neighbours until somebody sets them
  int AddKey(const CurveKey& key);
  int MoveKey(int index, const CurveKey& key);  // replaces it; gives its new index
  void Clear() { m_keys.clear(); }
  // Joins both sides of a key smoothly. Bias 0 takes the mean of the slopes before and after it, 1 the slope
  // before, -1 the slope after.
  void SmoothTangents(int index, float bias);

  int KeyCount() const { return int(m_keys.size()); }
  const CurveKey& Key(int index) const { return m_keys.at(size_t(index)).key; }
  float Length() const { return m_keys.empty() ? 0 : m_keys.back().key.time; }  // time of the last key
  float Evaluate(float time) const;                                             // 0 without keys

  CurveWrap before = CurveWrap::Hold, after = CurveWrap::Hold;  // outside its keys

 private:
  struct Item {
    CurveKey key;
    bool automatic;  // its tangents follow the neighbours
  };
  int Add(const CurveKey& key, bool automatic);
  void Follow(int index);
  std::vector<Item> m_keys;
};

void FromJson(const Json& json, Curve& out, FieldLinks* = nullptr);
Json ToJson(const Curve& value);

}  // namespace engine
