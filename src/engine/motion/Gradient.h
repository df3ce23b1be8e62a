#pragma once
// A colour that changes along a way from 0 to 1. In content a list of stops: [[0, "#FFE08A"], [1,
// "#FF6A0000"]].
#include <initializer_list>
#include <vector>

#include "engine/base/Json.h"
#include "engine/base/Math.h"

namespace engine {

class FieldLinks;

class Gradient {
 public:
  struct Stop {
    float at;
    Color color;
    bool operator==(const Stop&) const = default;
  };
  Gradient() = default;  // white all the way
  Gradient(std::initializer_list<Stop> stops) : Gradient(std::vector<Stop>(stops)) {}
  explicit Gradient(std::vector<Stop> stops);

  Color Evaluate(float at) const;
  const std::vector<Stop>& Stops() const { return m_stops; }
  bool operator==(const Gradient&) const = default;

 private:
  std::vector<Stop> m_stops;  // in order
};

void FromJson(const Json& json, Gradient& out, FieldLinks* = nullptr);
Json ToJson(const Gradient& value);

}  // namespace engine
