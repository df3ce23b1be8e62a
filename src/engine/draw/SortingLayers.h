#pragma once
// The named steps of the drawing order, from the back to the front: whatever lies on "Effect" covers whatever
// lies on "Block". Within a layer the order number decides, then the distance, then who was there first.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

namespace engine {

class FieldLinks;

// One of the layers. Converts from its name; an unknown name is "Default", with a line in the log.
class SortingLayer {
 public:
  SortingLayer() = default;
  SortingLayer(const char* name) : SortingLayer(std::string_view(name)) {}
  SortingLayer(const std::string& name) : SortingLayer(std::string_view(name)) {}
  SortingLayer(std::string_view name);
  static SortingLayer FromValue(int value);  // "Default" when there is none of that value

  int16_t Value() const { return m_value; }  // its place, from 0 at the very back
  const std::string& Name() const;
  bool operator==(const SortingLayer&) const = default;
  auto operator<=>(const SortingLayer&) const = default;

 private:
  int16_t m_value = 0;
};

class SortingLayers {
 public:
  static const std::vector<std::string>& Names();  // from the back to the front
  static bool Has(std::string_view name);
};

void FromJson(const Json& json, SortingLayer& out, FieldLinks* = nullptr);  // by name
Json ToJson(SortingLayer value);

}  // namespace engine
